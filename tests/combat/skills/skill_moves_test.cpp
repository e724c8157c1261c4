/*
 * Checks where skills move their target and their user. Each test places the units, starts a move
 * through StartTargetMove or CastSkill, lets steps pass and compares positions. The expected
 * lengths fit the product of a move's two numbers times 1.2, while kinds based on attack distance
 * ignore those numbers and end at a fixed gap. That gap is shorter upwards, by a factor of 0.7071.
 */
#include <gmock/gmock.h>

#include "../fight_test.h"
#include "combat/skills/skill_execution.h"

namespace game {
namespace {

using enum TargetMoveDestinationType;
using engine::Vec3;

class SkillMovesTest : public FightTest {
 protected:
  void Place(const UnitRef& unit, Vec3 place) {
    unit->combatModule->GetMovementModule()->SetPosition(place.x, place.y, 0);
  }

  SkillExecutionManager& manager = SkillExecutionManager::GetInstance();
  const UnitRef user = Add(CombatTag::PlayerHero);
  const UnitRef mob = Add(CombatTag::Mob);
};

TEST_F(SkillMovesTest, OfTheTarget) {
  // From x = 1, a move of 2 for 1 ends at 1 + 2.4 = 3.4. The release point is (5, 0), so moving
  // away from it goes left: 3 - 2 * 0.5 * 1.2 = 1.8. The field ends at y = 5, which cuts short the
  // move of 9.
  const struct {
    const char* what;
    TargetMoveDetail move;
    Vec3 from;
    Vec3 to;
  } kCases[] = {
      {"away from the user", {SkillUserDistance, 2, 1}, {1, 0}, {3.4f, 0}},
      {"towards the user", {SkillUserDistance, -1, 1}, {0, 3}, {0, 1.8f}},
      {"away from the release", {SkillReleasePosition, 2, 0.5f}, {3, 0}, {1.8f, 0}},
      {"not beyond the field", {SkillUserDistance, 9, 1}, {0, 1}, {0, 5}},
      {"to half the attack distance", {SkillReleaseAttackDistance, 9, 9}, {3, 0}, {1, 0}},
      {"which is shorter upwards", {SkillReleaseAttackDistance, 9, 9}, {0, 3}, {0, 0.7071f}},
      {"but never away", {SkillReleaseAttackDistance, 9, 9}, {0.7f, 0}, {0.7f, 0}},
  };
  // 200 stands for 2 units, so half the attack distance is 1. A target already at 0.7 stays there.
  user->SetState(StateType::AttackDistance, 200);
  for (const auto& [what, move, from, to] : kCases) {
    Place(user, {});
    Place(mob, from);
    mob->combatModule->GetMovementModule()->Hold(0.2f);  // by the blow that moves it
    manager.StartTargetMove(user, mob, {5, 0}, move);
    Steps(10);
    EXPECT_NEAR(mob->GetPosition().x, to.x, 1e-5) << what;
    EXPECT_NEAR(mob->GetPosition().y, to.y, 1e-5) << what;
    // Keeps the rows apart, so that a hold still running does not drag the mob from its next
    // starting place.
    Steps(30);
  }
}

TEST_F(SkillMovesTest, HeldTargetsFollowUntilOneOfThemIsReleased) {
  const UnitRef other = Add(CombatTag::Mob, {0, 2});
  const TargetMoveDetail hold = {SkillReleaseAttackDistance};
  user->SetState(StateType::AttackDistance, 200);
  Place(mob, {1, 0});
  manager.StartTargetMove(user, mob, {}, hold);
  manager.StartTargetMove(mob, other, {}, hold);
  // The mob was held 1 to the right of the user, so with the user at x = 2 it must turn up at 3.
  Place(user, {2, 2});
  Steps(2);
  EXPECT_NEAR(mob->GetPosition().x, 3, 1e-5);
  const Vec3 left = other->GetPosition();

  // Its actor now serves another unit.
  CombatModule& actor = *mob->combatModule;
  // Releasing the mob must end both holds it is part of: the one on it, or its reused actor would
  // be pulled away from -5, and the one it has on the other unit, which must stay where it was
  // left.
  mob->ReleaseAndDestroy();
  actor.object().SetShown(true);
  actor.GetMovementModule()->SetPosition(-5, 0, 0);
  Steps(10);
  EXPECT_EQ(actor.object().world_position(), (Vec3{-5, 0, 0}));
  EXPECT_EQ(other->GetPosition(), left);
}

TEST_F(SkillMovesTest, OfTheUser) {
  using enum SkillMoveDestinationType;
  // With an attack distance of 1, the NoLimit kinds end 1 behind or in front of a target at 3, so
  // at 4 or 2. Kind Target covers 2.4 towards the mob but does not move when the mob is 0.7 away,
  // and a negative number backs off even then.
  const struct {
    SkillMoveDetail move;
    Vec3 mob;
    Vec3 to;
  } kCases[] = {
      {{TargetBackNoLimit}, {3, 0}, {4, 0}},       {{TargetFrontNoLimit}, {3, 0}, {2, 0}},
      {{TargetBackNoLimit}, {0, 3}, {0, 3.7071f}}, {{Target, 2, 1}, {4, 0}, {2.4f, 0}},
      {{Target, 2, 1}, {0.7f, 0}, {0, 0}},         {{Target, -2, 1}, {0.7f, 0}, {-2.4f, 0}},
      {{TargetFront, 2, 1}, {3, 0}, {0, 0}},
  };
  user->SetState(StateType::AttackDistance, 100);
  for (const auto& [move, place, to] : kCases) {
    SkillTemplate skill;
    skill.coolTime = {3.0f};
    skill.skillMoveDetail = move;
    const auto held = std::make_shared<CombatSkillData>(CombatSkillData{&skill, 1});
    Place(user, {});
    Place(mob, place);
    manager.CastSkill(user, mob, held, true);
    EXPECT_EQ(held->skillCoolDownCounter.Value(), 3);
    EXPECT_EQ(user->actionState, ActionState::Idle);  // there is no clip to wait for
    Steps(10);
    EXPECT_NEAR(user->GetPosition().x, to.x, 1e-5)
        << static_cast<int>(move.skillMoveDestinationType);
    EXPECT_NEAR(user->GetPosition().y, to.y, 1e-5)
        << static_cast<int>(move.skillMoveDestinationType);
  }
}

}  // namespace
}  // namespace game
