/*
 * Lets heroes fight whole duels by themselves and checks how long these last and who wins. Each
 * round adds heroes to both sides, lets FightOut step the client until one side is down, and calls
 * Clear so that the next round begins with empty sides. The tests judge an average or a number of
 * wins over several duels, since a single one may go either way.
 */
#include <gtest/gtest.h>

#include <cstddef>
#include <span>
#include <utility>
#include <vector>

#include "../fighters.h"
#include "combat/battle_modes.h"
#include "combat/fighters/combat_targets.h"
#include "core/game_manager.h"
#include "screens/login/title_panel.h"
#include "support/test_client.h"
#include "world/maps/map_manager.h"

namespace game {
namespace {

constexpr CombatTag kHeroes[] = {CombatTag::PlayerHero};
constexpr CombatTag kRivals[] = {CombatTag::EnemyHero};

class DuelTest : public testing::Test {
 protected:
  DuelTest() {
    client_.runtime.scene.FindFirst<MainPenal>()->Hide();
    BattleModes::GetInstance().Register(BattleMode::kFriendDuel,
                                        {.keepsBusy = [] { return true; }});
    MapManager::GetInstance().OpenMap(PrefabManager::GetInstance().GetPkMapModule());
  }

  // Seconds until one side is down.
  double FightOut() {
    int steps = 0;
    // Gives up after 600 seconds, so a duel without an end returns 600 instead of hanging the
    // test.
    for (; StandsAny(kHeroes) && StandsAny(kRivals) && steps < 50 * 600; ++steps) client_.Step();
    return steps / 50.0;
  }
  static bool StandsAny(std::span<const CombatTag> side) {
    return CombatTargetManager::GetInstance().CountUnitsOfTags(side) > 0;
  }
  static void Clear() {
    for (const CombatTag side : {CombatTag::PlayerHero, CombatTag::EnemyHero}) {
      CombatTargetManager::GetInstance().ClearCombatTag(side);
    }
  }

 private:
  TestClient client_;
};

// Hits count a tenth in duels, and healing a quarter: with careless numbers none would end.
TEST_F(DuelTest, OfThreeAgainstThreeTakesOneToThreeMinutes) {
  constexpr int kWeapons[] = {1, 3, 2}, kBoots = 10;
  double total = 0;
  for (int i = 0; i < 4; ++i) {
    for (int job = 1; job <= 3; ++job) {
      // Jobs 1, 2 and 3 stand at heights 1, 0 and -1, each opposite the rival of the same job, 8
      // away.
      const float y = 2.0f - static_cast<float>(job);
      for (const bool isRival : {false, true}) {
        AddHero(job, 10, 2, {kWeapons[job - 1], kBoots}, {isRival ? 4.0f : -4.0f, y, 0}, isRival);
      }
    }
    total += FightOut();
    Clear();
  }
  EXPECT_GT(total / 4, 60);
  EXPECT_LT(total / 4, 180);
}

// At the same level, in the same clothes. A duel lasts so long that a few percent more of anything
// decide it.
TEST_F(DuelTest, IsWonByEitherJobNowAndThen) {
  constexpr int kDuels = 30;
  const struct {
    int level;
    int skillLevel;
    std::vector<int> weapons;  // by job
    std::vector<int> worn;
  } kSteps[] = {{10, 2, {23, 24, 25}, {13, 14, 20, 21, 22, 26, 28}},
                {30, 4, {48, 49, 50}, {39, 40, 41, 45, 46, 47, 51, 52, 53}}};
  for (const auto& [level, skill_level, weapons, worn] : kSteps) {
    // The first job of a pair is on the player's side and the second is the rival. The two must
    // differ, since the job alone tells the side below.
    for (const auto& [own, other] : {std::pair(1, 2), {1, 3}, {2, 3}}) {
      int won = 0;
      for (int i = 0; i < kDuels; ++i) {
        for (const int job : {own, other}) {
          std::vector<int> pieces = worn;
          pieces.push_back(weapons[static_cast<std::size_t>(job - 1)]);
          const bool isRival = job == other;
          AddHero(job, level, skill_level, pieces, {isRival ? 6.0f : -6.0f, 0, 0}, isRival);
        }
        FightOut();
        won += StandsAny(kHeroes);
        Clear();
      }
      SCOPED_TRACE(testing::Message() << "job " << own << " against " << other << " at " << level);
      // A sixth of 30 is 5, so 5 to 25 wins of the player's side pass.
      EXPECT_GE(won, kDuels / 6);
      EXPECT_LE(won, kDuels - kDuels / 6);
    }
  }
}

}  // namespace
}  // namespace game
