#include <gtest/gtest.h>

#include "../fighters.h"
#include "combat/battle_modes.h"
#include "combat/targeting/combat_targets.h"
#include "core/game_manager.h"
#include "screens/login/title_panel.h"
#include "support/test_client.h"
#include "world/maps/map_manager.h"

namespace game {
namespace {

constexpr CombatTag kHeroes[] = {CombatTag::PlayerHero};
constexpr CombatTag kRivals[] = {CombatTag::EnemyHero};

// Seconds until one side is down: one of each job against the same three, with weapon and boots.
double Duel(int seed) {
  TestClient client;
  client.runtime.random = engine::Random(seed);
  client.runtime.scene.FindFirst<MainPenal>()->Hide();
  BattleModes::GetInstance().Register(BattleMode::kFriendDuel, {.isRunning = [] { return true; }});
  MapManager::GetInstance().OpenMap(PrefabManager::GetInstance().GetPkMapModule());
  constexpr int kWeapons[] = {1, 3, 2}, kBoots = 10;
  for (int job = 1; job <= 3; ++job) {
    const float y = 2.0f - static_cast<float>(job);
    for (const bool isRival : {false, true}) {
      AddHero(job, 10, 2, {kWeapons[job - 1], kBoots}, {isRival ? 4.0f : -4.0f, y, 0}, isRival);
    }
  }
  const CombatTargetManager& targets = CombatTargetManager::GetInstance();
  int steps = 0;
  while (targets.CountUnitsOfTags(kHeroes) && targets.CountUnitsOfTags(kRivals) &&
         steps < 50 * 600) {
    client.Step();
    ++steps;
  }
  return steps / 50.0;
}

// Hits count a tenth in duels, and healing a quarter: with careless numbers none would end.
TEST(Duel, OfThreeAgainstThreeTakesOneToThreeMinutes) {
  double total = 0;
  for (int seed = 1; seed <= 4; ++seed) total += Duel(seed);
  EXPECT_GT(total / 4, 60);
  EXPECT_LT(total / 4, 180);
}

}  // namespace
}  // namespace game
