/*
 * Drives the AI of one hero step by step and checks where it stands and which action state it is
 * in. The constructor sets speed and reach, steps once and then starts the AI; the tests add a mob
 * or send the hero to a point. Expected places follow from the speed of 300, which comes to 0.06
 * per step.
 */
#include <gtest/gtest.h>

#include "../fight_test.h"

namespace game {
namespace {

using engine::Vec3;

class UnitAiTest : public FightTest {
 protected:
  UnitAiTest() {
    Set(hero, {{StateType::MoveSpeed, 300}, {StateType::AttackDistance, 100}});
    Steps(1);  // its start
    ai.StartRunning();
  }

  const UnitRef hero = Add(CombatTag::PlayerHero);
  // Must stay below hero, from which it is taken.
  AiModule& ai = *hero->combatModule->GetAiModule();
};

TEST_F(UnitAiTest, WalksUpToItsTargetAndAttacks) {
  const UnitRef mob = Add(CombatTag::Mob, {4.02f, 0, 0});
  Steps(13);  // the first search
  EXPECT_EQ(hero->combatModule->GetCurrentTarget(), mob);
  EXPECT_FLOAT_EQ(hero->GetPosition().x, 0.06f);
  EXPECT_FALSE(hero->combatModule->GetFlipX());
  // Now 51 moves are made, 51 * 0.06 = 3.06. The gap to 4.02 is 0.96, the first one below the
  // reach of 1; a move earlier it was 1.02.
  Steps(50);
  EXPECT_EQ(hero->actionState, ActionState::Idle);
  EXPECT_NEAR(hero->GetPosition().x, 3.06, 1e-4);
  hero->vitals.attackCounter = 2;
  Steps(2);
  EXPECT_EQ(hero->actionState, ActionState::Attacking);
  EXPECT_NEAR(hero->GetPosition().x, 3.06, 1e-4);
}

TEST_F(UnitAiTest, StoppedBattlesLeaveOnlyTheSearch) {
  const UnitRef mob = Add(CombatTag::Mob, {-4, 0, 0});
  ai.StopBattle();
  Steps(20);
  EXPECT_EQ(hero->combatModule->GetCurrentTarget(), mob);
  EXPECT_EQ(hero->GetPosition(), Vec3());
  ai.StartBattle();
  // The target found during the stop is kept, so the very first step moves.
  Steps(1);
  EXPECT_FLOAT_EQ(hero->GetPosition().x, -0.06f);
  EXPECT_TRUE(hero->combatModule->GetFlipX());
}

TEST_F(UnitAiTest, ForcedMovesEndAtThePointOrWhereTheWayEnds) {
  const struct {
    Vec3 point;
    int steps;  // the last of which ends the move
    // 19 moves of 0.06 make 1.14: the walk ends one move short of 1.2, not on it.
    float y;
  } cases[] = {
      {{0, 1.2f, 0}, 20, 1.14f},
      {{0, 6, 0}, 85 + 25, 5},  // beyond the field: 0.5 s after it last came nearer
  };
  for (const auto& [point, steps, y] : cases) {
    hero->combatModule->GetMovementModule()->SetPosition(0, 0, 0);
    Steps(1);
    // This state lasts through the walk, so the change to Idle marks the step that ends it.
    hero->combatModule->SetCombatActionState(ActionState::Attacking);
    ai.ForceMove(point.x, point.y, point.z);
    Steps(steps - 1);
    EXPECT_EQ(hero->actionState, ActionState::Attacking) << point.y;
    Steps(1);
    EXPECT_EQ(hero->actionState, ActionState::Idle) << point.y;
    EXPECT_NEAR(hero->GetPosition().y, y, 1e-4) << point.y;
  }
}

TEST_F(UnitAiTest, TheDeadObeyNoForcedMove) {
  hero->combatModule->GetMovementModule()->SetActive(false);
  ai.ForceMove(1, 0, 0);
  Steps(5);
  EXPECT_EQ(hero->GetPosition(), Vec3());
}

}  // namespace
}  // namespace game
