/*
 * Plays three whole fights through the client and gathers which skills were cast, which ones did
 * damage and which buffs appeared. Heroes and monsters are watched as they are added, Look samples
 * the units after each step, and the sets grow over all three fights before they are checked. A
 * number missing at the end means that this skill or buff never played a part.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <set>
#include <vector>

#include "../fighters.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/pets.h"
#include "combat/fighters/unit_buffs.h"
#include "combat/fighters/unit_skills.h"
#include "core/data/buff_template.h"
#include "core/data/skill_template.h"
#include "support/test_client.h"

namespace game {
namespace {

using testing::IsSupersetOf;

// A fight of all jobs, armed and fully taught, against every kind of monster.
class RecordsTest : public testing::Test {
 protected:
  void Watch(CombatModule& actor) {
    actor.GetCombat()->AddDamageDealtListener(
        [this](CombatModule*, const UnitRef&, int skill, int) { hits.insert(skill); });
  }

  // What every unit carries and has just begun to use.
  void Look() {
    CombatTargetManager::GetInstance().GetAllUnits(units);
    for (const UnitRef& unit : units) {
      for (const auto& buff : unit->buffComponent->buffs()) {
        buffs.insert(buff->buffTemplate->index.Value());
      }
      for (const auto& skill : unit->skillComponent->combatSkills()) {
        const float left = skill->skillCoolDownCounter.Value();
        const auto [known, first] = coolDowns.try_emplace(skill.get(), left);
        if (left > known->second) casts.insert(skill->skillTemplate->index.Value());
        known->second = left;
      }
    }
  }

  TestClient client;
  std::vector<UnitRef> units;
  std::map<const CombatSkillData*, float> coolDowns;
  std::set<int> casts;
  std::set<int> hits;
  std::set<int> buffs;
};

// Whoever falls early shows less, so there are fights against more and more monsters.
TEST_F(RecordsTest, EachPlaysItsPartInAFight) {
  constexpr int kSword = 1, kBow = 2, kWand = 3, kShield = 4, kRing = 5, kPet = 6;
  for (int number = 1; number <= 3; ++number) {
    Watch(AddHero(1, 12, 4, {kSword, kShield, kPet}, {-4, 1, 0}));
    Watch(AddHero(2, 12, 4, {kWand, kRing}, {-4, 2, 0}));
    Watch(AddHero(3, 12, 4, {kBow}, {-4, 3, 0}));
    for (int kind = 1; kind <= 6; ++kind) {
      for (int i = 0; i < number; ++i) {
        Watch(AddMonster(kind, {static_cast<float>(1 + i), static_cast<float>(kind) - 3, 0}));
      }
    }
    EXPECT_NE(client.runtime.scene.FindFirst<PetModule>(), nullptr);
    // 2000 steps of 0.02 s: 40 seconds of fighting.
    for (int step = 0; step < 40 * 50; ++step) {
      client.Step();
      Look();
    }
    for (const UnitRef& unit : units) unit->Release();
    client.Steps(50);
    // The keys are plain pointers. Skills of the next fight may be given the same addresses, and
    // an old value left there could hide a cast or feign one.
    coolDowns.clear();
  }
  // Supersets, because a fight may show more than is asked for; only a missing number fails.
  EXPECT_THAT(casts, IsSupersetOf({1, 2, 3, 4, 5, 6, 7, 10, 12, 14}));
  EXPECT_THAT(hits, IsSupersetOf({1, 2, 6, 7, 11, 12, 13, 14}));
  EXPECT_THAT(buffs, IsSupersetOf({2, 3, 4, 5, 6}));
}

}  // namespace
}  // namespace game
