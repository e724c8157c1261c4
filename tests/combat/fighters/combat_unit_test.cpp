/*
 * Puts a single unit through healing, damage, death, recovery, threat and floating text positions,
 * reading its fields back after each change. Units come from the fixture's MakeMonster or Make and
 * reach their actor through combatModule, which a unit no longer has once its death is done with.
 * Time passes by Steps, one step being 20 ms, so timers are checked by counting steps on either
 * side of the moment they fall due.
 */
#include "combat/fighters/combat_unit.h"

#include <gmock/gmock.h>

#include <limits>
#include <string>

#include "../unit_test.h"
#include "combat/skills/damage_apply.h"

namespace game {
namespace {

using testing::ElementsAre;
using enum StateType;

class CombatUnitTest : public UnitTest {};

TEST_F(CombatUnitTest, RestoresStayWithinZeroAndTheMaximum) {
  constexpr int kHuge = std::numeric_limits<int>::max();
  // Results are cut to the range 0 to 1000: 950 plus 10% of the maximum would be 1050 and ends at
  // 1000. 15% of the current 500 is 75, hence 575. The kHuge rows would overflow a plain int sum
  // or product, so they fail if the limit is applied too late. Shield leaves the hit points alone.
  const struct {
    int hp;
    VitalType type;
    int amount;
    int left;
  } kCases[] = {
      {950, VitalType::HPMaxPercent, 10, 1000}, {500, VitalType::HPCurrentPercent, 15, 575},
      {500, VitalType::HPMaxPercent, -10, 400}, {20, VitalType::HP, -50, 0},
      {500, VitalType::HP, kHuge, 1000},        {500, VitalType::HPMaxPercent, kHuge, 1000},
      {500, VitalType::Shield, 100, 500},
  };
  const UnitRef unit = MakeMonster(1000);
  for (const auto& [hp, type, amount, left] : kCases) {
    unit->SetHp(hp);
    unit->RestoreVital(type, amount);
    EXPECT_EQ(unit->vitals.hp.Value(), left) << static_cast<int>(type) << " by " << amount;
  }
  unit->SetHp(1);
  // Type 12 heals nothing despite its amount of 100, and the entry after it still counts: 1 + 9 =
  // 10.
  unit->ApplyRestores({{0, SkillHealType(12), 100}, {0, SkillHealType::HP, 9}});
  EXPECT_EQ(unit->vitals.hp.Value(), 10);
}

TEST_F(CombatUnitTest, DiesOnceAndStaysDead) {
  const UnitRef killer = MakeMonster();
  const UnitRef unit = MakeMonster(10);
  // Fetched while the unit still has its actor, because combatModule is empty by the end of the
  // test.
  engine::Object& actor = unit->combatModule->object();
  actor.SetWorldPosition({3, 4, 0});

  std::vector<std::string> told;
  unit->AddDamageTakenListener([&](CombatModule*, const UnitRef& other, int skill, int damage) {
    EXPECT_EQ(other, killer);
    told.push_back("took " + std::to_string(damage) + " of " + std::to_string(skill));
  });
  killer->AddDamageDealtListener([&](CombatModule*, const UnitRef& other, int, int) {
    EXPECT_EQ(other, unit);
    told.push_back("dealt");
  });
  // A hit of 0 reaches neither listener. The first 25 kills and is reported in full although 10
  // points were left, to the victim's listener before the killer's. The second 25 meets a dead
  // unit and is silent.
  unit->TakeDamage(killer, 7, 0);
  unit->TakeDamage(killer, 7, 25);
  unit->TakeDamage(killer, 7, 25);
  EXPECT_THAT(told, ElementsAre("took 25 of 7", "dealt"));
  EXPECT_EQ(unit->vitals.hp.Value(), 0);

  // The actor comes back to life with another unit.
  actor.SetWorldPosition({9, 9, 0});
  // An idle action state, a buff and a heal must not revive the unit, and 260 steps outlast a
  // recovery interval. Its position stays where it died, not where the actor went.
  unit->actionState = ActionState::Idle;
  BuffTemplate buff;
  Give(unit, buff, 1, 1, 10, killer);
  unit->RestoreVital(VitalType::HP, 5);
  Steps(260);
  EXPECT_TRUE(unit->IsDeadOrInactive());
  EXPECT_TRUE(unit->buffComponent->buffs().empty());
  EXPECT_EQ(unit->vitals.hp.Value(), 0);
  EXPECT_EQ(unit->GetPosition(), (engine::Vec3{3, 4, 0}));
  EXPECT_FALSE(unit->combatModule);
}

TEST_F(CombatUnitTest, WithLockedHitPointsDiesOnlyByTheServer) {
  const UnitRef killer = MakeMonster();
  const UnitRef boss = MakeMonster(100);
  boss->hpLocked = true;
  boss->TakeDamage(killer, 0, 500);
  EXPECT_EQ(boss->vitals.hp.Value(), 100);
  // Setting the points below zero does not kill by itself; the next hit, even of 1, completes the
  // death.
  boss->SetHp(-5);
  EXPECT_FALSE(boss->IsReleased());
  boss->TakeDamage(killer, 0, 1);
  EXPECT_TRUE(boss->IsReleased());
}

TEST_F(CombatUnitTest, RecoversAndReadiesItsAttackWhileItsActorIsShown) {
  const UnitRef unit = Make({.combatTag = CombatTag::Mob,
                             .states = States({{MaxHp, 100}, {HpRecover, 5}, {AttackSpeed, 100}})});
  unit->SetHp(10);
  unit->combatModule->object().SetShown(false);
  // Hidden steps are not saved up: neither the attack counter nor the recovery gains from these
  // 300.
  Steps(300);
  EXPECT_EQ(unit->vitals.attackCounter.Value(), 0);

  unit->combatModule->object().SetShown(true);
  Steps(49);
  EXPECT_FALSE(unit->IsAttackReady());
  Steps(2);
  EXPECT_TRUE(unit->IsAttackReady());
  // 49 + 2 + 199 makes 250 shown steps, or 5 s, and the points are still 10; step 251 pays the
  // recovery.
  Steps(199);
  EXPECT_EQ(unit->vitals.hp.Value(), 10);
  Steps(1);
  EXPECT_EQ(unit->vitals.hp.Value(), 10 + 5 + 2);  // two points come to everybody
}

TEST_F(CombatUnitTest, StateListenerIsHeldOnce) {
  const UnitRef unit = MakeMonster();
  int calls = 0;
  // The same named Action goes into each call, so that the second add and the removal can
  // recognise it. Adding calls it at once, which accounts for the first count.
  const engine::Action<> listener = [&] { ++calls; };
  unit->AddStateChangedListener(listener);
  unit->AddStateChangedListener(listener);
  EXPECT_EQ(calls, 1);
  unit->SetHp(5);
  EXPECT_EQ(calls, 2);
  unit->RemoveStateChangedListener(listener);
  unit->SetHp(6);
  EXPECT_EQ(calls, 2);
}

TEST_F(CombatUnitTest, FloatingTextsRiseWhileTheyFollowClosely) {
  const UnitRef unit = MakeMonster();
  unit->combatModule->beHitEffectPosition = {0, 2, 0};
  // A gap of 4 steps (80 ms) still lifts the next text by 0.45, while 5 steps (100 ms) start again
  // at the base height of 2. Texts that are not attacks stand 1 to the side, and the first of them
  // is already raised by 0.45.
  const struct {
    int steps;  // of 20 ms, before it
    bool attack;
    engine::Vec3 position;
  } kCases[] = {
      {5, true, {0, 2, 0}},          {4, true, {0, 2 + 0.45f, 0}}, {4, true, {0, 2 + 0.9f, 0}},
      {0, false, {1, 2 + 0.45f, 0}}, {0, false, {1, 2 + 0.9f, 0}}, {5, true, {0, 2, 0}},
      {0, false, {1, 2 + 0.45f, 0}},
  };
  for (const auto& [steps, attack, position] : kCases) {
    Steps(steps);
    EXPECT_EQ(unit->NextFloatingTextPosition(attack, 1), position);
  }
}

TEST_F(CombatUnitTest, ThreatFallsWithHiding) {
  const UnitRef unit =
      Make({.combatTag = CombatTag::Mob, .states = States({{Threat, 50}, {Hide, 30}})});
  // The numbers fit 100 + 50 - 30.
  EXPECT_EQ(unit->GetThreat(), 120);
}

}  // namespace
}  // namespace game
