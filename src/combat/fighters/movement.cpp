/*
 * Turns the wishes of an actor to move into places that the collision system reads in its fixed
 * step. MovePosition records a wish, GetMovePosition hands out that wish or the held place, and
 * OnPushMovePosition takes the result and moves the figure. Forced moves and holds are both timed
 * by the collision system's step counter, not by a clock.
 */
#include "combat/fighters/movement.h"

#include <algorithm>
#include <cmath>

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/unit_buffs.h"
#include "engine/scene/clocks.h"
#include "engine/text/numbers.h"

namespace game {

using engine::Vec3;

// A wish for (10, -6) becomes (8, -4); z passes through unchanged.
Vec3 InField(const Vec3& place) {
  return {std::clamp(place.x, -8.0f, 8.0f), std::clamp(place.y, -4.0f, 5.0f), place.z};
}

void MovementModule::OnCreate() {
  combatModule_ = object().Find<CombatModule>();
}

void MovementModule::OnStart() {
  ColliderSystem::GetInstance().Add(*this);
}

void MovementModule::OnDestroy() {
  if (ColliderSystem::IsInitialized()) ColliderSystem::GetInstance().Remove(*this);
}

void MovementModule::MovePosition(float x, float y, float, bool force) {
  // An ordinary wish is dropped without a word to the listeners while a forced one waits or the
  // actor may not move.
  if (!force && (IsForced() || !IsMoveAble())) return;
  movePosition_ = InField({x, y, 0});
  if (force) {
    forcedStep_ = ColliderSystem::GetInstance().steps();
    // A hold still running goes on at the forced place; otherwise it would pull the actor back to
    // where the hold began.
    heldAt_ = movePosition_;
  }
  moveDirection_ = movePosition_ - GetPosition();
  moveListener_.Fire(movePosition_);
  isMoved_ = true;
}

void MovementModule::SetPosition(float x, float y, float) {
  // Without this a forced wish still waiting would make IsForced refuse the next ordinary move.
  forcedStep_ = -1;
  heldUntil_ = 0;
  movePosition_ = {x, y, 0};
  object().SetWorldPosition(movePosition_);
  moveListener_.Fire(movePosition_);
  isMoved_ = true;
}

bool MovementModule::IsForced() const {
  return forcedStep_ == ColliderSystem::GetInstance().steps();
}

void MovementModule::Hold(float seconds) {
  heldAt_ = GetPosition();
  // Rounded up, so that part of a step holds for a whole one. At step 100 a length of 3 gives 103:
  // steps 100, 101 and 102 are held.
  const int length = engine::ToInt(std::ceil(seconds / engine::Clocks::kFixedStep));
  // A shorter hold never cuts a longer one, though the place held is the newer one.
  heldUntil_ = std::max(heldUntil_, ColliderSystem::GetInstance().steps() + length);
  isMoved_ = true;
}

bool MovementModule::IsHeld() const {
  // An actor that may not move by itself has no wish to hold back, so the hold does not apply to
  // it.
  return ColliderSystem::GetInstance().steps() < heldUntil_ && !IsForced() && IsMoveAble();
}

Vec3 MovementModule::GetPlannedPosition() const {
  return IsForced() ? movePosition_ : GetPosition();
}

bool MovementModule::IsMoveAble() const {
  return isMoveAble_ &&
         !combatModule_->GetCombat()->buffComponent->HasStatusCondition(StatusCondition::MoveLimit);
}

Vec3 MovementModule::GetPosition() const {
  return object().world_position();
}

void MovementModule::OnPushMovePosition(const Vec3& position) {
  // The result becomes the new wish, so an actor that was pushed aside stays there and does not
  // walk back.
  movePosition_ = InField(position);
  // Most of a crowd stands still, and moving a figure touches all its parts.
  if (movePosition_ != GetPosition()) Walk(object(), movePosition_);
}

bool MovementModule::IsIgnoreCollider() const {
  const UnitRef& unit = combatModule_->GetCombat();
  // An actor without a unit blocks nobody, just like a dead one.
  return !unit || unit->IsDeadOrInactive();
}

CombatTag MovementModule::GetCombatTag() const {
  const UnitRef& unit = combatModule_->GetCombat();
  return unit ? unit->GetCombatTag() : CombatTag::None;
}

}  // namespace game
