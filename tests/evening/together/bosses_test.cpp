/*
 * Plays boss fights with several clients against one server. Each test first prepares the roles
 * directly in the server's world and then goes on through the clients' own requests and dialogs.
 * One checks that every fighter sees the boss fall before the scene closes, the other that a boss
 * page left open is turned down once its player has left the team.
 */
#include <gtest/gtest.h>

#include "evening/together/evening.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/worldmap/summoned_boss_dialog.h"
#include "server/base/members.h"
#include "server/hero/inventory.h"
#include "server/people/team.h"
#include "support/together.h"
#include "ui/notice_dialog.h"
#include "ui/scene_curtain.h"
#include "world/bosses/summoned_boss.h"
#include "world/bosses/world_boss.h"
#include "world/bosses/world_boss_state.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

TEST(WanderingBoss, FallsBeforeTheEyesOfAllWhoFightIt) {
  Together together({"Alba", "Bruno"});
  together.All(&EnterWorld);
  together.Serve([](GameServer& server) {
    server.With([](server::World& world) {
      for (auto& [id, role] : world.roles) {
        role.state().set_strength(150);
        role.state().set_constitution(1000);
        server::SendMember(world, role);
      }
    });
  });
  together.All([](Guest& guest) {
    const WorldBossManager& bosses = WorldBossManager::GetInstance();
    HttpApiClient::GetInstance().SendServerCommand(EWorldBossList);
    // The data is null until the list has arrived, and the next call reads its first entry.
    guest.Await([&] { return bosses.GetWorldBossData() != nullptr; });
    MapEntryManager::GetInstance().EnterWorldBossBattle(
        bosses.GetWorldBossData()->worldbossvalues(0));
    const WorldBossStateDialog& boss = WorldBossStateDialog::GetInstance();
    guest.AwaitLong([&] { return boss.object().shown() && boss.slHp->value() == 0; });
    int steps = 0;
    guest.AwaitLong([&] {
      ++steps;
      return UiSwitchScene::GetInstance().IsClosing();
    });
    // Counts the checks between the empty health bar and the closing curtain. A scene that closed
    // at once would give 1.
    EXPECT_GE(steps, 50);
    AwaitHome(guest);
  });
}

using SummonedBoss = Evening;

TEST_F(SummonedBoss, IsNoLongerThereForWhoeverHasLeftItsTeam) {
  Raise(30, 300);
  together.Serve([](GameServer& server) {
    server.With([](server::World& world) {
      std::vector<std::int64_t> team;
      for (auto& [id, role] : world.roles) {
        // Comrades are left out, so the team holds only the players' own roles.
        if (role.IsComrade()) continue;
        server::GiveItem(world, role, *world.data->itemTemplates[25], 1, false);
        team.push_back(id);
      }
      server::FormTeam(world, team);
    });
  });
  together.Do("Alba", [](Guest&) { Send(Numbers({2, 1}), ERoleSummonWorldBoss); });  // for the team
  together.Do("Bruno", [](Guest& bruno) {
    const SummonWorldBossManager& bosses = SummonWorldBossManager::GetInstance();
    // Alba has summoned the boss, yet Bruno hears of it too, as he is still in her team here.
    bruno.Await([&] { return bosses.GetSummonBossData() != nullptr; });
    SummonWorldBossDialog& page = SummonWorldBossDialog::GetInstance();
    page.Show(bosses.GetSummonBossData()->summonworldbossvalues(0));
    bruno.Steps(50);  // it has asked for the list by now
    HttpApiClient::GetInstance().SendServerCommand(ELeaveTeam);
    bruno.Steps(10);
    // The page still shows the boss from before he left, so the challenge goes out and has to be
    // answered with the notice that the target no longer exists.
    bruno.Tap(*page.btChallenge);
    bruno.Await([] { return RequestTextDialog::GetInstance().txMsg->text() == "目标已不存在"; });
    AwaitHome(bruno);
  });
}

}  // namespace
}  // namespace game
