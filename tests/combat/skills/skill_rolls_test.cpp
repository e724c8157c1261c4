/*
 * Checks the numbers rolled for a skill before anything is applied to a unit. SkillRolls is built
 * from the user, the unit aimed at, a trigger flag and a factor; RollHits then yields one record
 * per hit and RollRestores one per heal. The unit aimed at and the unit struck are kept apart
 * here, because dodging and blocking come from the first and defence and reduction from the
 * second. Draws are scripted in the order the rolls take them. The last test covers the factors
 * for fights between heroes.
 */
#include "combat/skills/skill_rolls.h"

#include <gmock/gmock.h>

#include <limits>

#include "../fight_test.h"
#include "combat/battle_modes.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::FieldsAre;
using testing::IsEmpty;
using enum CombatTag;
using enum StateType;

// Members are public so that the captureless lambdas in the damage table can change them through a
// reference to this class.
class SkillRollsTest : public FightTest {
 public:
  SkillRollsTest() {
    skill.index = 7;
    skill.skillDamageDetails = {{.attackScale = {100},
                                 .skillAttack = {5},
                                 .fixedDamage = {3},
                                 .damageScale = {200},
                                 .damageTimes = {1}}};
    skill.skillHealDetails = {{.skillHealType = SkillHealType::MP,
                               .attackScale = {50},
                               .skillAttack = {10},
                               .fixedValue = {4},
                               .valueScale = {150},
                               .healTimes = {1}}};
    Set(user, {{Intelligence, 20},
               {MeleeMinAttack, 10},
               {MeleeMaxAttack, 40},
               {MagicMinAttack, 10},
               {MagicMaxAttack, 20},
               {Damage, 4}});
    Set(target, {{Defence, 24}, {DamageReduce, 6}});
  }
  // Fetches the reference anew on each call, since the damage test assigns the whole skill again
  // between rows.
  SkillDamageDetail& detail() { return skill.skillDamageDetails[0]; }

  SkillTemplate skill;
  const UnitRef user = Add(PlayerHero);
  const UnitRef aimedAt = Add(Mob);
  const UnitRef target = Add(Mob);
  bool isTrigger = true;
  int factor = 1;
};

TEST_F(SkillRollsTest, DamageOfOneHit) {
  using Test = SkillRollsTest;
  const struct {
    const char* what;
    void (*change)(Test&);
    float block;  // the draws: below 0.5 a block succeeds, below 2 a critical
    int critical;
    DamageType type;
    int damage;
  } kCases[] = {
      {"plain", [](Test&) {}, 0.5f, 2, DamageType::Normal, 57},
      {"critical", [](Test&) {}, 0.5f, 1, DamageType::Critical, 113},
      {"blocked", [](Test&) {}, 0.4f, 2, DamageType::Blocked, 15},
      {"blocked critical", [](Test&) {}, 0.4f, 1, DamageType::Blocked, 29},
      {"never critical", [](Test& t) { t.detail().disableCritical = true; }, 0.5f, 0,
       DamageType::Normal, 57},
      {"twice", [](Test& t) { t.factor = 2; }, 0.5f, 2, DamageType::Normal, 116},
      {"more than the whole attack", [](Test& t) { t.detail().attackScale = {150}; }, 0.5f, 2,
       DamageType::Normal, 97},
      {"penetrating",
       [](Test& t) {
         Set(t.user, {{Penetrate, 50}});
       },
       0.5f, 4, DamageType::Normal, 101},
      {"reduced",
       [](Test& t) {
         Set(t.target, {{DamageReducePercent, 50}});
       },
       0.5f, 2, DamageType::Normal, 27},
      {"increased",
       [](Test& t) {
         Set(t.user, {{DamageIncrease, 100}});
       },
       0.5f, 2, DamageType::Normal, 116},
      {"a higher level", [](Test& t) { t.target->setup.level = 15; }, 0.66f, 2, DamageType::Normal,
       47},
      {"a lower level", [](Test& t) { t.target->setup.level = 1; }, 0.5f, 2, DamageType::Normal,
       57},
      {"never below 1",
       [](Test& t) {
         Set(t.target, {{DamageReduce, 600}});
       },
       0.5f, 2, DamageType::Normal, 1},
  };
  // The block values go on the unit aimed at and not on target, so the blocked rows also prove
  // whose block counts.
  Set(aimedAt, {{Block, 49}, {BlockStrength, 2}});
  // The expected damages fit 56 for the scaled attack, 3 fixed and 4 - 6 = -2 flat. Plain is 56 +
  // 3 - 2 = 57. A critical doubles and a block quarters the 56 alone: 112 + 1 = 113, 14 + 1 = 15,
  // and 28 + 1 = 29 for both. The factor and the percentages also cover the fixed 3 but not the
  // flat part: 59 * 2 - 2 = 116, and 59 / 2 - 2 = 27.5, cut to 27.
  const StateArray usersOwn = user->states;
  const StateArray targetsOwn = target->states;
  const SkillTemplate skillItself = skill;
  for (const auto& [what, change, block, critical, type, damage] : kCases) {
    user->states = usersOwn;
    user->SetState(Critical, 4);
    target->states = targetsOwn;
    target->setup.level = 10;
    // Rows edit the skill's details as well, so it is restored along with both units' states and
    // the level.
    skill = skillItself;
    factor = 1;
    change(*this);
    runtime.random.ScriptBetween({0.5f, block, 30});
    // A skill that can't be critical takes no critical draw, so none is scripted and the 0 in its
    // row goes unused.
    if (!detail().disableCritical) runtime.random.ScriptWhole({critical});
    EXPECT_THAT(SkillRolls(*user, *aimedAt, isTrigger, factor).RollHits(*target, skill, 1),
                ElementsAre(FieldsAre(7, type, damage, DamageTriggerType::SkillAttack)))
        << what;
  }
}

TEST_F(SkillRollsTest, MissesByTheUnitAimedAt) {
  Set(aimedAt, {{Dodge, 30}, {Block, 100}});
  Set(target, {{Dodge, 100}});
  detail().damageTimes = {2};
  detail().damageElementType = DamageElementType::Magic;  // which nobody blocks
  // With a dodge of 30, the draw 0.71 misses and 0.69 lands. The miss takes no further draws, and
  // Magic skips the block draw in spite of Block 100, so 12 is the second hit's attack value. The
  // target's own dodge of 100 plays no part.
  runtime.random.ScriptBetween({0.71f, 0.69f, 12});
  runtime.random.ScriptWhole({99});
  // Passing false as the trigger flag marks the landed hit NoTrigger, yet the miss keeps its Miss
  // trigger.
  EXPECT_THAT(SkillRolls(*user, *aimedAt, false, 1).RollHits(*target, skill, 1),
              ElementsAre(FieldsAre(7, DamageType::Miss, 0, DamageTriggerType::Miss),
                          FieldsAre(7, DamageType::Normal, 21, DamageTriggerType::NoTrigger)));

  // An imperative skill lands whatever the dodge, here 1000.
  detail().imperative = true;
  Set(aimedAt, {{Dodge, 1000}});
  EXPECT_EQ(SkillRolls(*user, *aimedAt, false, 1).RollHits(*target, skill, 1)[0].damageType,
            DamageType::Normal);
  EXPECT_THAT(SkillRolls(*user, *aimedAt, false, 1).RollHits(*target, skill, 0), IsEmpty());
}

TEST_F(SkillRollsTest, Restores) {
  // ((1.2 * 10 + 50 * roll / 100) * 150 / 100) + 4
  const struct {
    int roll;
    int critical;
    int factor;
    // A roll of 15 gives (12 + 7.5) * 1.5 + 4 = 33.25, cut to 33. A critical doubles before the
    // fixed 4 is added: 58.5 + 4 = 62.5, cut to 62. The last row would come to over 3 billion and
    // must stop at the largest int instead of overflowing.
    int value;
  } kCases[] = {{15, 5, 1, 33},
                {15, 5, 2, 66},
                {15, 4, 1, 62},
                {11, 5, 3, 90},
                {15, 5, 100'000'000, std::numeric_limits<int>::max()}};
  Set(user, {{Critical, 5}});
  for (const auto& [roll, critical, factor, value] : kCases) {
    runtime.random.ScriptWhole({roll, critical});
    EXPECT_THAT(SkillRolls(*user, *target, true, factor).RollRestores(skill, 1),
                ElementsAre(FieldsAre(7, SkillHealType::MP, value)));
  }

  Set(user, {{MagicMaxAttack, -5}, {Critical, 0}});  // a debuff can turn the bounds round
  // With a minimum of 10 and a maximum of -5 the result matches a roll of 10: (12 + 5) * 1.5 + 4 =
  // 29.5, cut to 29.
  EXPECT_EQ(SkillRolls(*user, *target, true, 1).RollRestores(skill, 1)[0].value, 29);
}

TEST_F(SkillRollsTest, HeroesGoEasyOnOneAnotherInADuel) {
  bool running = false;
  // The mode reads running through a reference, so flipping the variable starts the duel without
  // registering again.
  BattleModes::GetInstance().Register(BattleMode::kFriendDuel,
                                      {.keepsBusy = [&] { return running; }});
  const UnitRef rival = Add(EnemyHero);
  const UnitRef pet = Add(EnemyHeroBattlePet);
  const auto& manager = DamageApplyManager::GetInstance();
  EXPECT_EQ(manager.PvpDamageFactor(*user, *rival), 1);
  running = true;
  // During the duel, damage between heroes falls to a tenth and a hero's healing to a quarter,
  // while damage to a hero's pet keeps its full factor.
  EXPECT_EQ(manager.PvpDamageFactor(*user, *rival), 0.1f);
  EXPECT_EQ(manager.PvpRestoreFactor(*rival, *rival), 0.25f);
  EXPECT_EQ(manager.PvpDamageFactor(*user, *pet), 1);
}

}  // namespace
}  // namespace game
