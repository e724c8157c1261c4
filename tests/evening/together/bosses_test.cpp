#include <gtest/gtest.h>

#include "evening/together/evening.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "server/team.h"
#include "support/together.h"
#include "ui/scene_curtain.h"
#include "world/bosses/world_boss.h"
#include "world/bosses/world_boss_state.h"
#include "world/maps/map_entry.h"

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
    EXPECT_GE(steps, 50);
    AwaitHome(guest);
  });
}

}  // namespace
}  // namespace game
