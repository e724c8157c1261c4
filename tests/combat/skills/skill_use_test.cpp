/*
 * Checks when a skill may be used and on whom. Find asks FindSkillTarget, which returns the unit
 * to use the skill on, or null when the cost, distance, crowd or a use limit forbids it. Asking
 * changes nothing; paying is a separate call to TryPaySkillCost, and both must agree on what is
 * affordable. Each test starts from a skill that picks an enemy within 3 and then varies one
 * condition.
 */
#include <gmock/gmock.h>

#include "../fight_test.h"
#include "combat/skills/skill_execution.h"

namespace game {
namespace {

using enum CombatTag;

// A value without growth, the same at every level, so tests that don't concern levels can ignore
// them.
constexpr GrowFloatValue Always(float value) {
  return {value, 0.0f, 0.0f};
}

class SkillUseTest : public FightTest {
 protected:
  SkillUseTest() {
    skill.skillTargetDetail.pickTargetType = PickTargetType::Enemy;
    skill.skillTargetDetail.skillDistanceValueType = SkillDistanceValueType::SKillDistance;
    skill.skillTargetDetail.pickDistance = Always(3);
  }
  UnitRef Find(int level = 1) { return manager.FindSkillTarget(*user, skill, level); }

  SkillExecutionManager& manager = SkillExecutionManager::GetInstance();
  SkillTemplate skill;
  UnitRef user = Add(PlayerHero);
};

TEST_F(SkillUseTest, CostsAreTestedFirstAndThenPaidWhole) {
  // MP 1 comes first in each cost list, so an MP still at 10 shows that nothing is taken when the
  // second cost fails. Percentages of the maximum count from 1000: 50 needs exactly the 500 there
  // are, 51 needs 510. A share of current hp can't fail: 33% takes 165 and leaves 335, and 200%
  // stops at 0. A Shield cost is accepted with no shield to pay it from.
  const struct {
    SkillCostType type;
    int cost;
    bool paid;
    int hp;  // of 500
    int mp;  // of 10
  } kCases[] = {
      {SkillCostType::HP, 500, true, 0, 9},
      {SkillCostType::HP, 501, false, 500, 10},
      {SkillCostType::HPMaxPercent, 50, true, 0, 9},
      {SkillCostType::HPMaxPercent, 51, false, 500, 10},
      {SkillCostType::HPCurrentPercent, 33, true, 335, 9},
      {SkillCostType::HPCurrentPercent, 200, true, 0, 9},
      {SkillCostType::CPMaxPercent, 1, false, 500, 10},
      {SkillCostType::Shield, 900, true, 500, 9},
  };
  Add(Mob);
  for (const auto& [type, cost, paid, hp, mp] : kCases) {
    user->vitals = {.hp = 500, .mp = 10};
    skill.costList = {{SkillCostType::MP, {1}}, {type, {cost}}};
    EXPECT_EQ(Find() != nullptr, paid) << cost;
    EXPECT_EQ(manager.TryPaySkillCost(*user, skill, 1), paid) << cost;
    EXPECT_EQ(user->vitals.hp.Value(), hp) << cost;
    EXPECT_EQ(user->vitals.mp.Value(), mp) << cost;
  }
}

TEST_F(SkillUseTest, ReachesAsFarAsItsKindOfDistanceSays) {
  using enum SkillDistanceValueType;
  const struct {
    SkillDistanceValueType type;
    float own;
    float reach;
  } kCases[] = {
      {AttackDistance, 9, 2},         {SKillDistance, 3, 3},
      {AttackSKillMaxDistance, 3, 3}, {AttackSKillMaxDistance, 1, 2},
      {AttackSKillMinDistance, 3, 2}, {AttackSKillMinDistance, 0, 0},
  };
  // This is 2 units, against which the Max and Min kinds weigh the skill's own distance: own 3
  // gives 3 or 2, own 1 still gives 2 under Max, and own 0 gives 0 under Min.
  user->SetState(StateType::AttackDistance, 200);
  const UnitRef mob = Add(Mob);
  for (const auto& [type, own, reach] : kCases) {
    skill.skillTargetDetail.skillDistanceValueType = type;
    skill.skillTargetDetail.pickDistance = Always(own);
    mob->combatModule->GetMovementModule()->SetPosition(reach, 0, 0);
    EXPECT_EQ(Find(), mob) << reach;
    // The limit itself is within reach, and a thousandth beyond it is not.
    mob->combatModule->GetMovementModule()->SetPosition(reach + 0.001f, 0, 0);
    EXPECT_EQ(Find(), nullptr) << reach;
  }
}

TEST_F(SkillUseTest, WaitsForACrowdWhenItIsSoonReadyAgain) {
  skill.skillTargetDetail.targetInfluenceType = TargetInfluenceType::Enemy;
  // Grows by one a level: one enemy at level 1, two at level 2.
  skill.skillTargetDetail.influenceNumber = {1, 1, 0};
  skill.coolTime = Always(1.5f);
  const UnitRef mob = Add(Mob);
  Add(Mob, {8, 5});
  EXPECT_EQ(Find(1), mob);
  // The second monster at (8, 5) is too far off to count, so level 2 waits. With a cooldown of 2
  // instead of 1.5 it no longer does.
  EXPECT_EQ(Find(2), nullptr);
  skill.coolTime = Always(2);
  EXPECT_EQ(Find(2), mob);
  skill.coolTime = Always(1.5f);
  // The enemy hero stands exactly where the far monster does, so it is no closer to making a
  // crowd, yet its presence ends the waiting.
  Add(EnemyHero, {8, 5});
  EXPECT_EQ(Find(2), mob);
}

TEST_F(SkillUseTest, OnItselfOrItsSide) {
  SkillTargetDetail& detail = skill.skillTargetDetail;
  const UnitRef friendly = Add(PlayerBattlePet, {1, 0});
  detail.pickTargetType = PickTargetType::Friendly;
  // The pet is chosen although the user itself stands nearer; with LowHp, below, the user is a
  // candidate too.
  EXPECT_EQ(Find(), friendly);
  detail.precedenceType = PrecedenceType::LowHp;
  EXPECT_EQ(Find(), user);

  detail.pickTargetType = PickTargetType::Own;
  detail.targetInfluenceType = TargetInfluenceType::Enemy;
  EXPECT_EQ(Find(), user);
  // Once a skill on oneself has an area meant for enemies, one must be inside it. The monster at
  // exactly 2 is enough.
  detail.influenceArea = Always(2);
  EXPECT_EQ(Find(), nullptr);
  Add(Mob, {2, 0});
  EXPECT_EQ(Find(), user);
}

TEST_F(SkillUseTest, IsHeldBackWhileItsTargetHasEnough) {
  using enum SkillUseLimit;
  const struct {
    SkillUseLimit limit;
    int most;  // of 1000 with which it is still used
  } kCases[] = {{NoUseWhenMaxHp, 950}, {NoUseWhen75Hp, 750}, {NoUseWhen50Hp, 500},
                {NoUseWhen25Hp, 250},  {NoUseWhen10Hp, 100}, {NoUseWhenMaxMp, 950},
                {NoUseWhen75Mp, 750},  {NoUseWhen50Mp, 500}, {NoUseWhen25Mp, 250},
                {NoUseWhen10Mp, 100}};
  const UnitRef mob = Add(Mob);
  for (const auto& [limit, most] : kCases) {
    skill.skillTargetDetail.skillUseLimit = limit;
    // Relies on the enumerators' numbering, odd for the HP limits and even for the MP ones. A new
    // limit inserted in between would make rows test the wrong vital.
    const bool hp = static_cast<int>(limit) % 2 == 1;
    // Fills the other vital completely, so a limit that looked at the wrong one would refuse the
    // skill at once.
    mob->vitals = {.hp = hp ? most : 1000, .mp = hp ? 1000 : most};
    EXPECT_EQ(Find(), mob) << static_cast<int>(limit);
    (hp ? mob->vitals.hp : mob->vitals.mp) = most + 1;
    EXPECT_EQ(Find(), nullptr) << static_cast<int>(limit);
  }
  // Nothing of nothing is not too much.
  mob->vitals = {};
  // The loop's last limit, NoUseWhen10Mp, is still set, so this is the case of 0 MP out of 0.
  mob->SetState(StateType::MaxMp, 0);
  EXPECT_EQ(Find(), mob);
}

}  // namespace
}  // namespace game
