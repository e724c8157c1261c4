/*
 * Starts things that take a while, sets the device's clock an hour back or forth in the middle,
 * and checks that they still come in time. Each row of kWaits says how to begin, how many seconds
 * to allow and how to tell that it has come. The one test runs each row with both shifts, ten
 * cases in all.
 */
#include <gmock/gmock.h>

#include <functional>
#include <ostream>
#include <string>
#include <tuple>

#include "../world_test.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "combat/fighters/movement.h"
#include "engine/draw/camera.h"
#include "engine/scene/object.h"
#include "world/adventures/adventure_doors.h"
#include "world/bosses/world_boss.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

// Something that comes after a while.
struct Wait {
  std::string name;
  std::function<void(TestClient&)> begin;
  int seconds;  // until it must have come
  std::function<bool(TestClient&)> hasCome;

  // gtest prints parameters with this, so a failure names the wait instead of showing its bytes.
  friend std::ostream& operator<<(std::ostream& out, const Wait& wait) { return out << wait.name; }
};

CombatModule& Hero() {
  return *LocalHeroManager::GetInstance().GetLocalHero();
}

// The table is built before a test has a world. Its functions therefore capture nothing and look
// up the hero and the managers only when they run.
const Wait kWaits[] = {
    {"a request is sent again",
     [](TestClient&) { MapEntryManager::GetInstance().RequestMapChange(kVillage); }, 6,
     [](TestClient& client) { return client.Sent(EChangeMap).size() == 2; }},

    {"the fallen come back", [](TestClient&) { Hero().GetCombat()->Release(); }, 3,
     [](TestClient&) { return TeamManager::GetInstance().MemberModules().size() == 1; }},

    {"the damage of a boss is told",
     [](TestClient& client) {
       proto::WorldBossValue boss;
       boss.set_index(1);
       MapEntryManager::GetInstance().EnterWorldBossBattle(boss);
       // Two and a half seconds for the battle to get going before the clock is moved.
       client.Steps(125);
     },
     8, [](TestClient& client) { return !client.Sent(EMapWorldBossDamage).empty(); }},

    {"a second door opens",
     [](TestClient& client) {
       AdventureDoorManager::Doors doors;
       doors.Add()->set_doorindex(1);
       AdventureDoorManager& manager = AdventureDoorManager::GetInstance();
       // With one place to choose from and no random offset, the door's position is known and the
       // hero can be put beside it.
       manager.randomPositions = {{-4, 0, 0}};
       client.runtime.random.ScriptDisc({{0, 0}});
       manager.RefreshDoor(doors);
       Hero().GetMovementModule()->SetPosition(-4, 0.5f, 0);
       client.Steps(10);
       // The first door must have been chosen before the clock moves, so that only the second
       // falls into the wait.
       EXPECT_EQ(client.Sent(EAdventureChooseDoor).size(), 1u);
       Hero().GetMovementModule()->SetPosition(-4, 0.4f, 0);
     },
     2, [](TestClient& client) { return client.Sent(EAdventureChooseDoor).size() == 2; }},

    {"a hero follows the finger",
     [](TestClient& client) {
       const engine::Camera& camera = *client.painter.main_camera();
       client.input.PressAt(camera.ToScreen({-1, 0}));
       client.Steps(10);
       // The finger stays down at x = 4 while the clock is set. Passing x = 2 shows that the hero
       // still follows.
       client.input.MoveTo(camera.ToScreen({4, 0}));
     },
     5, [](TestClient&) { return Hero().GetCombat()->GetPosition().x > 2; }},
};

class ClockTest : public WorldTest,
                  public testing::WithParamInterface<std::tuple<Wait, std::int64_t>> {};

// Waits go by the time that passes, whatever the device's clock is set to meanwhile.
TEST_P(ClockTest, MayBeSetWhileSomethingIsAwaited) {
  const auto& [wait, shift] = GetParam();
  Join(Map(kVillage));
  wait.begin(client);
  // Comes after begin, so a moment noted by the old clock is now an hour off. Set back, a wait
  // bound to that clock would last 3600 seconds longer than the few allowed.
  client.runtime.clocks.SetUnixMillis(client.runtime.clocks.UnixMillis() + shift);
  client.Steps(wait.seconds * 50);
  EXPECT_TRUE(wait.hasCome(client));
}

constexpr std::int64_t kHour = 3'600'000;
INSTANTIATE_TEST_SUITE_P(AnHour, ClockTest,
                         testing::Combine(testing::ValuesIn(kWaits),
                                          testing::Values(-kHour, kHour)));

}  // namespace
}  // namespace game
