/*
 * Moves units as part of a skill: the user when it casts, and the units it reaches when it
 * resolves. The destination type decides between a single jump and a step function handed to
 * ValueAnimationSupport. Those steps can run after the call has returned, so they hold their units
 * by value and check the combat module each time, as a unit may be released in between.
 */
#include <algorithm>
#include <cmath>

#include "base/value_animation.h"
#include "combat/effects/visual_effects.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/movement.h"
#include "combat/skills/skill_execution.h"
#include "core/data/skill_template.h"

namespace game {
namespace {

using engine::Vec3;

constexpr int kMoveEffect = 3;

// How long a way of that length looks on the slanted map.
float SlantedLength(Vec3 direction, float length) {
  // Only the y part shrinks: a length of 10 stays 10 along x and becomes about 7.07 along y.
  const float x = length * direction.x;
  const float y = length * direction.y * 0.7071f;
  return std::sqrt(x * x + y * y);
}

// Pushes the unit by speed times `during`, and a fifth more: the tween makes six steps of its five.
// A unit that was released stays where it is.
void Push(const UnitRef& unit, Vec3 direction, float speed, float during) {
  ValueAnimationSupport::GetInstance().InValue2ValueQueue(
      0, during, 0.05f, [=](float, float delta) {
        if (CombatModule* actor = unit->combatModule.get()) {
          MovementModule& movement = *actor->GetMovementModule();
          // With a speed of 10 and `during` 0.2 the steps add up to 2.4 rather than 2. A negative
          // speed turns the push round.
          const Vec3 place = movement.GetPlannedPosition() + speed * (direction * delta);
          movement.MovePosition(place.x, place.y, place.z, true);
        }
      });
}

// Keeps the unit at half the user's attack distance, or nearer if it stands nearer, while the user
// walks on.
void Hold(const UnitRef& user, const UnitRef& target) {
  const Vec3 way = target->GetPosition() - user->GetPosition();
  const Vec3 direction = Normalized(way);
  const float reach = SlantedLength(direction, 0.5f * user->GetAttackDistance());
  // Direction and distance are fixed here, while each step reads the user's position anew. With an
  // attack distance of 4 along x, a unit 5 away is set 2 from the user, and one 1.5 away is kept
  // at 1.5.
  const float distance = std::min(reach, Length(way));
  ValueAnimationSupport::GetInstance().InValue2ValueQueue(0, 0, 0.3f, [=](float, float) {
    CombatModule* actor = target->combatModule.get();
    if (!actor || !user->combatModule) return;
    const Vec3 place = user->GetPosition() + distance * direction;
    actor->GetMovementModule()->SetPosition(place.x, place.y, place.z);
  });
}

}  // namespace

void SkillExecutionManager::MoveUser(const UnitRef& user, const UnitRef& target,
                                     const SkillMoveDetail& detail) {
  if (detail.skillMoveDestinationType == SkillMoveDestinationType::None) return;
  const Vec3 from = user->GetPosition();
  const Vec3 to = target->GetPosition();
  const Vec3 direction = Normalized(to - from);
  EffectManager::GetInstance().CreateEffect(kMoveEffect, from, from + 0.01f * direction, {}, 0, 0,
                                            nullptr);

  const auto jump = [&](float side) {
    // Side 1 lands behind the target and -1 in front of it: coming from x 0 to a target at 10 with
    // an attack distance of 2, that is 12 or 8.
    const Vec3 place =
        to + direction * (side * SlantedLength(direction, user->GetAttackDistance()));
    user->combatModule->GetMovementModule()->MovePosition(place.x, place.y, place.z, true);
  };
  switch (detail.skillMoveDestinationType) {
    case SkillMoveDestinationType::TargetBackNoLimit:
      return jump(1);
    case SkillMoveDestinationType::TargetFrontNoLimit:
      return jump(-1);
    case SkillMoveDestinationType::Target:
      // One who would come nearer stays when near enough.
      if (detail.moveSpeed < 0 || DistanceSquared(from, to) > 0.8f * 0.8f) {
        Push(user, direction, detail.moveSpeed, detail.during);
      }
      return;
    default:
      return;
  }
}

void SkillExecutionManager::StartTargetMove(const UnitRef& user, const UnitRef& target,
                                            const Vec3& releasePosition,
                                            const TargetMoveDetail& detail) {
  const auto pushFrom = [&](const Vec3& centre) {
    Push(target, Normalized(target->GetPosition() - centre), detail.moveSpeed, detail.during);
  };
  switch (detail.targetMoveDestinationType) {
    case TargetMoveDestinationType::SkillUserDistance:
      return pushFrom(user->GetPosition());
    case TargetMoveDestinationType::SkillReleasePosition:
      return pushFrom(releasePosition);
    case TargetMoveDestinationType::SkillReleaseAttackDistance:
      return Hold(user, target);
    case TargetMoveDestinationType::None:
      return;
  }
}

}  // namespace game
