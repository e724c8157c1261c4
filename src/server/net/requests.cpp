#include "server/net/requests.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/scene/contain.h"
#include "server/base/news.h"
#include "server/base/notes.h"
#include "server/base/scenes.h"
#include "server/fights/adventures.h"
#include "server/fights/duels.h"
#include "server/fights/dungeons.h"
#include "server/fights/guild_bosses.h"
#include "server/fights/map_battles.h"
#include "server/fights/maps.h"
#include "server/fights/world_bosses.h"
#include "server/hero/artifacts.h"
#include "server/hero/bags.h"
#include "server/hero/buffs.h"
#include "server/hero/cards.h"
#include "server/hero/equipment.h"
#include "server/hero/inventory.h"
#include "server/hero/items.h"
#include "server/hero/mail.h"
#include "server/hero/roles.h"
#include "server/people/accounts.h"
#include "server/people/chat.h"
#include "server/people/friends.h"
#include "server/people/guilds.h"
#include "server/people/matching.h"
#include "server/people/recruiting.h"
#include "server/people/team.h"
#include "server/trade/markets.h"
#include "server/trade/shops.h"

namespace game::server {

namespace {

// One a line, so that several people can add theirs at a time.
// clang-format off
const std::vector<Topic>& Topics() {
  static const std::vector<Topic> topics = {
      AccountTopic(),
      AdventureTopic(),
      ArtifactTopic(),
      BagTopic(),
      BuffTopic(),
      CardTopic(),
      ChatTopic(),
      DuelTopic(),
      DungeonTopic(),
      EquipmentTopic(),
      FriendTopic(),
      GuildBossTopic(),
      GuildTopic(),
      InventoryTopic(),
      ItemTopic(),
      MailTopic(),
      MapBattleTopic(),
      MapTopic(),
      MarketTopic(),
      MatchingTopic(),
      RecruitingTopic(),
      RoleTopic(),
      SceneTopic(),
      ShopTopic(),
      TeamTopic(),
      WorldBossTopic(),
  };
  return topics;
}
// clang-format on

// None for those that are passed over, the heartbeat among them.
const Route* FindRoute(std::int32_t id) {
  static const auto routes = [] {
    std::map<std::int32_t, const Route*> found;
    for (const Topic& topic : Topics()) {
      for (const Route& route : topic.routes) found.emplace(route.id, &route);
    }
    return found;
  }();
  const auto route = routes.find(id);
  return route != routes.end() ? route->second : nullptr;
}

// From now on the role is to be found here, and only here.
void Bind(World& world, Client& client, Role& role) {
  const bool isNewLine = client.roleId != role.id();
  SettleNews(world, role, isNewLine);
  if (!isNewLine) return;
  if (Client* former = world.ClientOf(role)) former->roleId = 0;
  client.roleId = role.id();
  client.hasInventory = client.hasSkills = client.isInWorld = false;
}

void WelcomeBack(Player player) {
  player.client.isInWorld = true;
  for (const Topic& topic : Topics()) {
    if (topic.welcomeBack) topic.welcomeBack(player);
  }
}

struct Calendar {
  std::int64_t day = 0;
};

void BeginDay(World& world) {
  for (Client* client : world.clients) {
    Role* role = client->isInWorld ? world.FindRole(client->roleId) : nullptr;
    if (!role) continue;
    for (const Topic& topic : Topics()) {
      if (topic.beginDay) {
        topic.beginDay({{{world, *client}, world.accounts.at(role->accountId)}, *role});
      }
    }
  }
}

// Whether the role has made this report before, over a connection that was lost since. Only reports
// have a version.
bool IsCopy(Role& role, const proto::CommonData& envelope) {
  if (envelope.version() == 0) return false;
  if (envelope.version() <= role.lastReport) return true;
  role.lastReport = envelope.version();
  return false;
}

}  // namespace

void Receive(World& world, Client& client, const proto::CommonData& envelope) {
  const Route* route = FindRoute(envelope.data_type());
  Call call{world, client, nullptr, nullptr, envelope.data()};
  client.language = envelope.lang();
  if (envelope.accountid() != 0) {
    call.account = world.FindAccount(envelope.accountid(), envelope.pass());
    if (!call.account) return client.Send(ENotLogin);
    client.pass = envelope.pass();
    // Two windows must not play one account.
    const bool isNewest = call.account->pass == client.pass;
    if (isNewest && envelope.data_type() == ERoleJoinGame) call.account->formerPasses.clear();
    // Before it enters the world, a client names the role of an earlier run, whosever that was.
    Role* role = world.FindRole(envelope.roleid());
    if (role && role->accountId == call.account->id) {
      call.role = role;
      role->heardAt = world.Now();
      Bind(world, client, *role);
      if (!client.isInWorld && route && route->when != When::kAnyTime) {
        WelcomeBack({{{world, client}, *call.account}, *role});
      }
      if (client.isInWorld) TellMissedNews(world, *role);
      if (IsCopy(*role, envelope)) return;
      const bool isInFight = IsInMapBattle(world, *role) || IsSurprised(world, *role);
      if (route && route->when == When::kInPeace && isInFight) return;
    }
  }
  if (route) route->answer(call);
}

void PassTime(World& world) {
  for (const Topic& topic : Topics()) {
    if (topic.passTime) engine::Contain("what is due", [&] { topic.passTime(world); });
  }
  const std::int64_t today = world.Today();
  if (std::exchange(NoteOf<Calendar>(world).day, today) != today) BeginDay(world);
}

void Enter(World& world, Role& role) {
  role.lastReport = 0;
  for (const Topic& topic : Topics()) {
    if (const auto enter = topic.enter ? topic.enter : topic.breakOff) enter(world, role);
  }
}

void Greet(Player player) {
  for (const Topic& topic : Topics()) {
    if (topic.greet) topic.greet(player);
  }
}

void BreakOff(World& world, Role& role) {
  for (const Topic& topic : Topics()) {
    if (topic.breakOff) topic.breakOff(world, role);
  }
}

}  // namespace game::server
