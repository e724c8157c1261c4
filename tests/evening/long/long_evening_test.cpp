/*
 * Lets four players in two pairs play round after round on one server, and checks that a client
 * holds hardly more objects and memory after the last round than after the first. In each round
 * the guests open and close the menu screens, then fight with their partners and alone, and then
 * the size is taken. The first round is the yardstick because much is made at first use and stays.
 * Partners wait for each other, so their parts must run at the same time.
 */
#include <gtest/gtest.h>
#include <malloc.h>

#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <map>
#include <string>
#include <string_view>

#include "evening/together/taps.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/guild/guild_dialog.h"
#include "screens/items/inventory_panel.h"
#include "screens/social/chat_row.h"
#include "server/base/members.h"
#include "server/hero/inventory.h"
#include "stores/roles.h"
#include "support/together.h"
#include "world/bosses/guild_bosses.h"
#include "world/duels/friend_duel.h"
#include "world/dungeons/dungeon_run.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

constexpr int kSecond = 50;  // steps
constexpr int kCulvert = 2;
constexpr int kSharedBoss = 2;

// Of two minutes each. LONG_EVENING=3 asks for three hours.
int CountRounds() {
  const char* hours = std::getenv("LONG_EVENING");
  // A round takes two minutes, so three hours are 90 rounds.
  if (hours) return std::atoi(hours) * 30;
#ifdef __SANITIZE_ADDRESS__
  return 2;
#else
  return 5;
#endif
}

// --- What a client holds.

struct Size {
  int objects = 0;
  std::size_t bytes = 0;
};

// Without the lines of the chat, which are as many as there is news, and what flies up for a
// moment: of these, as many are kept as were once needed together.
int CountObjects(const engine::Object& object) {
  const std::string_view name = object.name();
  if (name == "DamageNumber" || name == "LargeNumber" || name == "ObtainDialogItem" ||
      name.starts_with("effect_") || object.Find<UiChatItem>()) {
    // This comes before the walk through the children, so a whole branch is left out and not just
    // its top.
    return 0;
  }
  int count = 1;
  for (std::size_t i = 0; i < object.child_count(); ++i) count += CountObjects(object.child(i));
  return count;
}

Size SizeOf(const Guest& guest) {
  // These are the bytes that glibc's malloc has handed out and not got back, without large blocks
  // mapped on their own. Unlike the objects, they are not counted per guest.
  Size size{.bytes = mallinfo2().uordblks};
  for (const auto& top : guest.runtime.scene.tops()) size.objects += CountObjects(*top);
  return size;
}

// --- What the players do.

void Ask(std::int32_t id, const google::protobuf::MessageLite& body) {
  HttpApiClient::GetInstance().SendServerMessage(body, id);
}

const engine::Control* FindWayOut(Guest& guest, const engine::Object& object) {
  // A hidden object ends the search of its whole branch, since nothing below it can be seen
  // either.
  if (!object.shown()) return nullptr;
  const auto* control = object.Find<engine::Control>();
  // The name is not enough: a close button that cannot be tapped is passed over and the search
  // goes on.
  if (control && object.name() == "close" && guest.CanTap(*control)) return control;
  for (std::size_t i = 0; i < object.child_count(); ++i) {
    if (const auto* found = FindWayOut(guest, object.child(i))) return found;
  }
  return nullptr;
}

// Opens every screen of the menu and closes it again.
void LookAround(Guest& guest) {
  using Way = engine::Handle<engine::Button> InGamePanel::*;
  // These are pointers to members, so that one loop can tap each button through hud.*way. A new
  // menu button has to be added here to be looked at.
  constexpr Way kWays[] = {&InGamePanel::btOpenRoleState,
                           &InGamePanel::btOpenRoleSkill,
                           &InGamePanel::btOpenInventory,
                           &InGamePanel::btOpenMap,
                           &InGamePanel::btOpenArtifact,
                           &InGamePanel::btOpenExchange,
                           &InGamePanel::btOpenMail,
                           &InGamePanel::btGemStore,
                           &InGamePanel::btSettings,
                           &InGamePanel::btOpenCraft,
                           &InGamePanel::btGemShop,
                           &InGamePanel::btRelation,
                           &InGamePanel::btPk};
  const InGamePanel& hud = guest.Find<InGamePanel>();
  for (const Way way : kWays) {
    guest.Tap(*(hud.*way));
    guest.Steps(kSecond);
    const engine::Control* close = nullptr;
    for (const auto& top : guest.runtime.scene.tops()) {
      if (!close) close = FindWayOut(guest, *top);
    }
    // In a helper this leaves LookAround alone and not the test, which goes on with the failure
    // recorded.
    ASSERT_TRUE(close) << (hud.*way)->object().name();
    guest.Tap(*close);
    guest.Steps(5);
  }
}

void AwaitHome(Guest& guest) {
  // A busy moment starts the count again, so the loop ends after about five quiet seconds in a
  // row, 250 steps. A single quiet step would not do, as a fight or the way home may be just about
  // to begin.
  for (int quiet = 0; quiet < 5 * kSecond; ++quiet) {
    guest.Steps(1);
    if (MapEntryManager::GetInstance().IsBusy()) quiet = 0;
  }
  guest.Await([&] { return guest.CanTap(*guest.Find<InGamePanel>().btRelation); });
}

// For a while, or until it is over.
template <class Leave>
void Fight(Guest& guest, std::int32_t id, const google::protobuf::MessageLite& where,
           Leave&& leave) {
  Ask(id, where);
  guest.Steps(20 * kSecond);
  // The fight may have ended by itself within the 20 seconds, and then there is nothing to leave.
  if (MapEntryManager::GetInstance().IsBusy()) leave();
  AwaitHome(guest);
}

void FightTogetherAndAlone(Guest& guest, bool leads, std::int64_t partner) {
  if (leads) {
    TeamManager::GetInstance().InviteToTeam(partner);
  } else {
    SayYes(guest);
  }
  const auto& team = TeamManager::GetInstance().Team().teamMemberValues;
  // The leader waits here for the partner's yes and the partner for the invitation to take effect.
  // team is a reference, so each look sees the present size.
  guest.Await([&] { return team.size() == 2; });
  guest.Steps(30 * kSecond);
  // One of the two leaves, and both wait until they are alone; the fights below start without a
  // team.
  if (!leads) HttpApiClient::GetInstance().SendServerCommand(ELeaveTeam);
  guest.Await([&] { return team.size() == 1; });

  Fight(guest, EDungeonRefreshState, Number(kCulvert),
        [] { DungeonRunManager::GetInstance().LeaveDungeon(true); });
  Fight(guest, EGuildHunterBossChallenge, Number(kSharedBoss),
        [] { GuildShareBossBattleManager::GetInstance().EndBattle(true); });
  Fight(guest, EFriendPk, LongNumber(partner),
        [] { FriendPkManager::GetInstance().EndDuel(true); });
}

void MakeReady(GameServer& server) {
  server.With([](server::World& world) {
    for (auto& [id, role] : world.roles) {
      // Roles without an account are left as they are.
      if (role.accountId == 0) continue;
      role.state().set_level(20);
      role.state().set_unlock_level(20);
      role.state().set_strength(100);
      role.state().set_constitution(200);
      server::GiveSoulStones(world, role, 100'000'000);
      // These changes were not asked for by the client, so the new state is sent to it, and the
      // member's entry is sent as well.
      world.Send(role, ERoleAddAbility, role.state());
      server::SendMember(world, role);
    }
  });
}

// The one of those whom nobody plays; they ask whoever has none.
void JoinGuild(Guest& guest) {
  guest.Steps(3 * kSecond);
  HttpApiClient::GetInstance().SendServerCommand(ECheckGuildInfo);
  SayYes(guest);
  guest.Steps(kSecond);
  guest.Tap(*GuildInfoDialog::GetInstance().btClose);
}

// Its places are made when the server first answers while it is open; later on that may take longer
// than a look.
void WaitForTheBag(Guest& guest) {
  const InventoryPanel& bag = guest.Find<InventoryPanel>();
  guest.Tap(*guest.Find<InGamePanel>().btOpenInventory);
  guest.Await([&] { return !bag.txSlotNum->text().empty(); });
  guest.Steps(2);
  guest.Tap(*bag.btClose);
}

TEST(LongEvening, LeavesNothingBehind) {
  const std::map<std::string, std::string, std::less<>> partners = {
      {"Alba", "Bruno"}, {"Bruno", "Alba"}, {"Cleo", "Dora"}, {"Dora", "Cleo"}};
  Together together({"Alba", "Bruno", "Cleo", "Dora"});
  together.All(&EnterWorld);
  together.Serve(&MakeReady);
  together.All(&JoinGuild);
  together.All(&WaitForTheBag);
  std::map<std::string, std::int64_t> ids;
  for (const auto& [name, partner] : partners) {
    // CurrentRole belongs to the client that asks, so each id is fetched on the partner's own
    // guest. Tell hands back text, hence the way through a string.
    ids[partner] = std::stoll(together.Tell(partner, [](Guest&) {
      return std::to_string(RoleStateManager::GetInstance().CurrentRole()->id.Value());
    }));
  }

  Size first;
  Size last;
  for (int round = 0; round < CountRounds(); ++round) {
    together.All(&LookAround);
    together.All([&](Guest& guest) {
      // The token holds the name that the guest was given, which is the key of partners.
      const std::string& partner = partners.at(guest.tap_tap.player.token->access_token);
      // Alba and Cleo lead, as their partners are Bruno and Dora. Each pair needs exactly one
      // leader, or nobody would accept the invitation.
      FightTogetherAndAlone(guest, partner == "Bruno" || partner == "Dora", ids.at(partner));
      last = SizeOf(guest);
    });
    if (round == 0) first = last;
  }
  // Whatever is used again stays for as many as a busy moment once needed: that grows a little.
  EXPECT_LE(last.objects, first.objects + first.objects / 100);
  // Memory may grow by a fiftieth, from 100 MB to 102, and the objects above by a hundredth, from
  // 5000 to 5050.
  EXPECT_LE(last.bytes, first.bytes + first.bytes / 50);
}

}  // namespace
}  // namespace game
