#include "server/net/requests.h"

#include <algorithm>
#include <utility>

#include "engine/scene/contain.h"
#include "server/base/news.h"
#include "server/base/notes.h"
#include "server/base/places.h"
#include "server/fights/map_battles.h"

namespace game::server {

namespace {

// None for those that are passed over, the heartbeat among them.
const Route* FindRoute(const World& world, std::int32_t id) {
  for (const Topic& topic : world.topics) {
    const auto route = std::ranges::find(topic.routes, id, &Route::id);
    if (route != topic.routes.end()) return &*route;
  }
  return nullptr;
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
  for (const Topic& topic : player.world.topics) {
    if (topic.welcomeBack) topic.welcomeBack(player);
  }
  ReturnToPlace(player.world, player.role);
}

void PassTimeFor(World& world, Role& role, const Topic& topic) {
  if (topic.passTimeFor) topic.passTimeFor(world, role);
}

// Whatever was due while it slept comes before anything else.
void Wake(World& world, Role& role) {
  if (!world.awake.insert(role.id()).second) return;
  for (const Topic& topic : world.topics) PassTimeFor(world, role, topic);
}

void LetSleep(World& world) {
  constexpr std::int64_t kLongSilence = 7200 * kSecond;  // no fight and no company lasts so long
  std::erase_if(world.awake, [&world](std::int64_t id) {
    const Role* role = world.FindRole(id);
    return !role || (!role->IsComrade() && world.Now() - role->heardAt >= kLongSilence);
  });
}

struct Calendar {
  std::int64_t day = 0;
};

void BeginDay(World& world) {
  for (Client* client : world.clients) {
    Role* role = client->isInWorld ? world.FindRole(client->roleId) : nullptr;
    if (!role) continue;
    for (const Topic& topic : world.topics) {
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
  const Route* route = FindRoute(world, envelope.data_type());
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
      Wake(world, *role);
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
  const std::vector<Role*> awake = world.AwakeRoles();
  for (const Topic& topic : world.topics) {
    engine::Contain("what is due", [&] {
      if (topic.passTime) topic.passTime(world);
      for (Role* role : awake) PassTimeFor(world, *role, topic);
    });
  }
  for (Role* role : awake) {
    engine::Contain("what leads elsewhere", [&] { PassTimeInPlaces(world, *role); });
  }
  LetSleep(world);
  const std::int64_t today = world.Today();
  if (std::exchange(NoteOf<Calendar>(world).day, today) != today) BeginDay(world);
}

}  // namespace game::server
