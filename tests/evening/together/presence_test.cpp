/*
 * Lets three clients act at random against one server and compares, after each of 60 rounds, the
 * team list on each screen with what the server knows. See reads a client's rows, and Know works
 * out the same rows from the server's world, in the same words, so that both can be compared as
 * strings. MakeReady first gives the roles what the deeds call for, and the effects of a deed get
 * time to settle before anyone looks.
 */
#include <gtest/gtest.h>

#include <array>
#include <map>
#include <set>
#include <string>

#include "engine/ui/input.h"
#include "evening/together/taps.h"
#include "net/api_client.h"
#include "net/connection.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/hud/member_row.h"
#include "server/base/members.h"
#include "server/base/places.h"
#include "server/hero/inventory.h"
#include "stores/roles.h"
#include "support/together.h"
#include "world/dungeons/dungeon_run.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

using Rows = std::set<std::string>;

// The set has sorted the rows, so the order in which a side lists its members makes no difference.
std::string Join(const Rows& rows) {
  std::string all;
  for (const std::string& row : rows) all += row + "; ";
  return all;
}

// The rows of the player's side.
std::string See(Guest& guest) {
  const engine::Object& list = *guest.Find<InGamePanel>().uiTeamMemberTransform;
  Rows rows;
  for (std::size_t i = 0; i < list.child_count(); ++i) {
    if (!list.child(i).shown()) continue;
    const UiTeamMemberItem& row = *list.child(i).Find<UiTeamMemberItem>();
    const engine::Colour lamp = row.onlineIcon->colour();
    // The fight icon is asked first, the lamp only when it is hidden: more green than red means
    // there. A leader in a fight reads "leader Alba fights; " once joined.
    rows.insert((row.teamMark->colour().a == 1 ? "leader " : "") + row.txRoleName->text() +
                (row.statusIcon->object().shown() ? " fights"
                 : lamp.g > lamp.r                ? " is there"
                                                  : " has gone"));
  }
  return Join(rows);
}

// What each player who is there should see.
std::map<std::string, std::string> Know(GameServer& server) {
  return server.With([](server::World& world) {
    std::map<std::string, std::string> known;
    for (auto& [id, role] : world.roles) {
      // Whoever is away gets no entry and so isn't checked, yet still stands as a row in the lists
      // of the others.
      if (role.accountId == 0 || !world.IsPresent(role)) continue;
      Rows rows;
      const std::vector<server::Role*> team = world.TeamOf(role);
      for (server::Role* member : team) {
        rows.insert((member == team.front() ? "leader " : "") + member->state().name() +
                    (!world.IsPresent(*member)     ? " has gone"
                     : server::IsOnOwnMap(*member) ? " is there"
                                                   : " fights"));
      }
      known[role.state().name()] = Join(rows);
    }
    return known;
  });
}

void MakeReady(GameServer& server) {
  server.With([](server::World& world) {
    for (auto& [id, role] : world.roles) {
      if (role.accountId == 0) continue;
      role.state().set_level(20);
      role.state().set_unlock_level(20);
      server::GiveSoulStones(world, role, 1'000'000);
      server::SendMember(world, role);
    }
  });
}

// Inviting stands here twice, so it comes up in two of seven draws; kDeeds is the count and must
// stay last.
enum Deed { kInvite, kInviteAgain, kTakeComrade, kLeave, kTravel, kFight, kLoseLine, kDeeds };

void Do(Guest& guest, int deed, std::int64_t other) {
  constexpr int kCulvert = 2;
  constexpr int kMoss = 1001;
  using Reachability = engine::Device::Reachability;
  // A player without a line spends the turn on getting it back, whatever deed was drawn.
  if (guest.device.reachability == Reachability::kNone) {
    guest.device.reachability = Reachability::kLocalNetwork;
    return;
  }
  switch (deed) {
    case kInvite:
    case kInviteAgain:
      return TeamManager::GetInstance().InviteToTeam(other);
    case kTakeComrade:
      return TeamManager::GetInstance().InviteToTeam(kMoss);
    case kLeave:
      return HttpApiClient::GetInstance().SendServerCommand(ELeaveTeam);
    case kTravel: {
      const int here = RoleStateManager::GetInstance().CurrentRole()->mapId.Value();
      return MapEntryManager::GetInstance().RequestMapChange(here == 56 ? 57 : 56);
    }
    case kFight:
      // Fighting and leaving share one deed: whoever is in a dungeon goes out, so that fights end
      // as well as begin.
      if (DungeonRunManager::GetInstance().GetDungeonState()) {
        return DungeonRunManager::GetInstance().LeaveDungeon(true);
      }
      return HttpApiClient::GetInstance().SendServerMessage(Number(kCulvert), EDungeonRefreshState);
    case kLoseLine:
      guest.device.reachability = Reachability::kNone;
      return TcpSocketClient::GetInstance().SocketQuit();
  }
}

// Whatever three players do, as chance has it, each sees who is there, fights or has gone.
TEST(Presence, IsShownAsTheServerKnowsIt) {
  const std::array<std::string, 3> names = {"Alba", "Bruno", "Cleo"};
  Together together({names.begin(), names.end()});
  together.All(&EnterWorld);
  together.Serve(&MakeReady);
  std::map<std::string, std::int64_t> ids;
  for (const std::string& name : names) {
    ids[name] = std::stoll(together.Tell(name, [](Guest&) {
      return std::to_string(RoleStateManager::GetInstance().CurrentRole()->id.Value());
    }));
  }
  engine::Random chance(5);  // the same for everybody
  for (int round = 0; round < 60; ++round) {
    const int who = chance.Whole(0, 3);
    const std::string& name = names.at(who);
    // Whole leaves out its upper bound, so the offset is 1 or 2 and nobody picks himself: Cleo (2)
    // with offset 2 gives 4 % 3 = 1, Bruno.
    const std::string& other = names.at((who + chance.Whole(1, 3)) % 3);
    const int deed = chance.Whole(0, kDeeds);
    together.Do(name, [&](Guest& guest) { Do(guest, deed, ids[other]); });
    together.All([](Guest& guest) {
      guest.Steps(30);
      const ConfirmDialog& question = ConfirmDialog::GetInstance();
      // Whoever has been asked something agrees, else an invitation would lead nowhere.
      if (question.object().shown()) engine::Click(*question.btOk);
      guest.Steps(270);  // until all curtains are open
    });
    std::map<std::string, std::string> known;
    together.Serve([&](GameServer& server) { known = Know(server); });
    together.All([](Guest& guest) { guest.Steps(10); });  // word of it may still be on its way
    std::map<std::string, std::string> seen;
    for (const std::string& viewer : names) seen[viewer] = together.Tell(viewer, &See);
    together.Serve([&](GameServer& server) {
      // The server is asked before and after the screens are read: if the two differ, the world
      // changed meanwhile and a difference would prove nothing, so the round is passed over.
      if (Know(server) != known) return;  // something has just ended
      for (const auto& [viewer, rows] : known) {
        EXPECT_EQ(seen[viewer], rows) << viewer << " after " << name << " did " << deed;
      }
    });
  }
}

}  // namespace
}  // namespace game
