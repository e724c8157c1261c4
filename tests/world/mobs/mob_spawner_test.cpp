/*
 * Checks how a map's list of monsters becomes waves, and how their deaths go back as reports. Open
 * hands the list to the spawner, Seconds lets time pass and Release ends a monster; the tests then
 * look at the living monsters, the events raised and the counts in the messages sent. Much depends
 * on timing, as a wave waits for its delay and a report follows about half a second after a kill.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "combat/fighters/actor_spawner.h"
#include "mob_test.h"
#include "world/maps/map_module.h"

namespace game {
namespace {

using enum MobSpawnEvent;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class MobSpawnerTest : public MobTest {
 protected:
  MobSpawnerTest() {
    spawner.SetSpawnAction([this](MobSpawnEvent event) { events.push_back(event); });
  }

  // What each report says is left of the map's first kind.
  std::vector<int> Reported() {
    std::vector<int> left;
    // Reports sent earlier are returned again, so the result grows through a test, as from 1 to 1,
    // 0, 0.
    for (const auto& map : client.Sent<proto::RoleMapData>(EMapMobKill)) {
      left.push_back(map.mobdamages(0).mobleftnum());
    }
    return left;
  }

  std::vector<MobSpawnEvent> events;
};

// The delay that the map asks for, and when the first wave comes, both in seconds.
class IntervalTest : public MobTest, public testing::WithParamInterface<std::pair<int, int>> {};

TEST_P(IntervalTest, PassesBeforeTheFirstWave) {
  const auto [delay, seconds] = GetParam();
  Open(Map(delay, {{kRat, 2}}));
  // The two checks lie two steps before and two steps after the expected moment, so a wave that is
  // early or late by more than that fails.
  Seconds(seconds - 0.04);
  EXPECT_THAT(Mobs(), IsEmpty());
  Seconds(0.08);
  EXPECT_THAT(Mobs(), SizeIs(2));
}

// A delay of 0 still waits two seconds, just as 2 does, while 3 is kept.
INSTANTIATE_TEST_SUITE_P(Delays, IntervalTest,
                         testing::Values(std::pair(0, 2), std::pair(2, 2), std::pair(3, 3)));

TEST_F(MobSpawnerTest, AWaveStandsAroundOnePointAndKeepsThePlayersLimit) {
  constexpr int kUnknown = 999;
  // A limit of 0 means no limit. Otherwise the kinds fill it in the order of the list: 6 takes all
  // five rats and then one ball. The unknown kind comes first but uses up nothing.
  const struct { int limit, rats, balls; } cases[] = {{0, 5, 4}, {3, 3, 0}, {6, 5, 1}};
  for (const auto& [limit, rats, balls] : cases) {
    SCOPED_TRACE(limit);
    counter.SetValue(limit);
    Open(Map(2, {{kUnknown, 2}, {kRat, 5}, {kBall, 4}}));
    // Time stops short of the wave and then goes on step by step, so that the monsters are seen
    // where they appeared, before they walk off.
    Seconds(1.9);
    while (Mobs().empty()) client.Step();

    const auto count = [](DamageElementType element) {
      return std::ranges::count(Mobs(), element, &CombatUnit::damageElementType);
    };
    EXPECT_EQ(count(DamageElementType::Melee), rats);
    EXPECT_EQ(count(DamageElementType::Range), balls);
    const auto& points = BaseMapModule::Find(grassland.mapModulePrefab)->spawnPoints;
    // One and the same point must be near all of them; a wave spread over several points fails.
    EXPECT_TRUE(std::ranges::any_of(points, [](const engine::Vec3& point) {
      return std::ranges::all_of(
          Mobs(), [&](const UnitRef& mob) { return Distance(mob->GetPosition(), point) < 2; });
    }));
  }
}

TEST_F(MobSpawnerTest, AMapHoldsSoManyAtATime) {
  Open(Map(2, {{kRat, 2'000'000'000}}));
  Seconds(1.9);
  while (Mobs().empty()) client.Step();
  EXPECT_THAT(Mobs(), SizeIs(CountedMobs::kMost));
}

TEST_F(MobSpawnerTest, KillsAreReportedUntilTheMapIsClear) {
  // With one monster at a time, the two rats make two waves.
  counter.SetValue(1);
  Open(Map(2, {{kRat, 2}}));
  Seconds(2.1);
  Mobs().at(0)->Release();
  Seconds(0.4);
  EXPECT_THAT(Reported(), IsEmpty());
  Seconds(0.2);
  EXPECT_THAT(Reported(), ElementsAre(1));

  Seconds(0.6);
  Mobs().at(0)->Release();
  EXPECT_THAT(events, ElementsAre(StartSpawn, StartSpawn, AllClear));
  // Long enough for the report of 0 to go out half a second after the last kill and once more
  // while no answer comes.
  Seconds(5.6);
  EXPECT_THAT(Reported(), ElementsAre(1, 0, 0));
  EXPECT_THAT(Mobs(), IsEmpty());
  EXPECT_THAT(events, SizeIs(3));
}

// Nothing else comes before the server says so, and the line may be dead.
TEST_F(MobSpawnerTest, TheLastKillAsksWhetherTheLineIsAlive) {
  client.game().heartBeat = true;
  Open(Map(2, {{kRat, 2}}));
  Seconds(2.1);
  for (const std::size_t asked : {0, 1}) {
    Mobs().at(0)->Release();
    Seconds(0.6);
    EXPECT_THAT(client.Sent(ECheckGems), SizeIs(asked));
  }
}

TEST_F(MobSpawnerTest, NoKillPutsOffTheReportOfAnotherOrMissesTheJourney) {
  Open(Map(2, {{kRat, 5}}));
  Seconds(2.1);
  // The kills come 0.2 seconds apart and 0.6 seconds pass in all. A report timed from the first
  // kill is out by then and holds all three, 5 - 3 = 2; if each kill began the wait anew, there
  // would be none yet.
  for (int i = 0; i < 3; ++i) {
    Mobs().at(0)->Release();
    Seconds(0.2);
  }
  EXPECT_THAT(Reported(), ElementsAre(2));
  Mobs().at(0)->Release();
  // The last kill is still waiting to be reported. Opening another map must send it at once, with
  // the old list's count of 1.
  Open(Map(2, {{kRat, 9}}));
  EXPECT_THAT(Reported(), ElementsAre(2, 1));
}

// Actors are pooled: that of a dead monster soon serves somebody else.
TEST_F(MobSpawnerTest, CaresForItsOwnMonstersAlone) {
  Open(Map(2, {{kRat, 3}}));
  Seconds(2.1);
  const std::vector<UnitRef> wave = Mobs();
  CombatModule* const actor = wave.at(0)->combatModule.get();
  wave[0]->Release();
  Seconds(1);
  // Spawned past the spawner, this one gets the actor of the dead rat, as the assertion makes
  // sure. A spawner that still watched that actor would take the stranger for its own.
  const CombatModule* stranger = CombatSpawner::GetInstance().SpawnCombat(
      engine::Views::Get().Get("mob"), {.combatTag = CombatTag::Mob}, {}, {},
      DamageElementType::Melee);
  ASSERT_EQ(stranger, actor);

  wave[1]->Release();
  spawner.ClearSpawnedMobs();
  EXPECT_THAT(Mobs(), ElementsAre(actor->GetCombat()));
  actor->GetCombat()->Release();
  Seconds(5.6);
  EXPECT_THAT(Reported(), ElementsAre(2, 1, 1));  // the cleared one and the stranger don't count
}

TEST_F(MobSpawnerTest, StandsStillWhileAnotherFightHasTheMap) {
  Open(Map(2, {{kRat, 1}}));
  // Six seconds are three times the map's delay, so a wave that was merely put off would show.
  spawner.SetSpawningActive(false);
  EXPECT_FALSE(counter.object().shown());
  Seconds(6);
  EXPECT_THAT(Mobs(), IsEmpty());
  EXPECT_THAT(Reported(), IsEmpty());
  EXPECT_THAT(events, ElementsAre(NotSpawn));

  spawner.SetSpawningActive(true);
  EXPECT_TRUE(counter.object().shown());
  Seconds(2.1);
  EXPECT_THAT(Mobs(), SizeIs(1));
}

}  // namespace
}  // namespace game
