#pragma once

#include <utility>

#include "combat/fwd.h"
#include "combat/jobs/body_collision.h"
#include "engine/scene/component.h"
#include "engine/scene/event.h"

namespace game {

// The nearest place inside the field, as high as before.
engine::Vec3 InField(const engine::Vec3& place);

// Where an actor wants to go. A mover only states a wish; the collision system places the actor at
// the end of the fixed step. To it the actor is a round body.
class MovementModule : public engine::Component, public ICollisionBody {
 public:
  using MoveListener = engine::Action<const engine::Vec3&>;

  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override;

  // Wishes to be there, inside the field and on the ground. Forced moves also take actors that may
  // not move by themselves, and no other wish replaces theirs before the next collision step.
  void MovePosition(float x, float y, float z, bool force);
  // Places the actor at once, wherever that is, and ends a hold.
  void SetPosition(float x, float y, float z);
  // Stays where it is for so long, whatever it wishes itself; a forced move takes it along.
  void Hold(float seconds);
  // Where the forced move under way leads in this step; without one, where the actor stands. The
  // next part of such a move starts from here.
  engine::Vec3 GetPlannedPosition() const;

  bool IsMoveAble() const;
  void SetMoveAble(bool able) { isMoveAble_ = able; }
  void SetActive(bool active) { isActive_ = active; }
  // From where it stood to its latest wish, not of length 1.
  const engine::Vec3& GetMoveDirection() const { return moveDirection_; }

  // Listeners get every new wish.
  void AddMoveListener(MoveListener listener) { moveListener_.Add(std::move(listener)); }
  void RemoveMoveListener(const MoveListener& listener) { moveListener_.Remove(listener); }

  engine::Vec3 GetPosition() const override;
  float GetBodyRadius() const override { return 0.3f; }
  engine::Vec3 GetBodyOffset() const override { return {}; }
  engine::Vec3 GetMovePosition() const override { return IsHeld() ? heldAt_ : movePosition_; }
  bool IsMoved() const override { return isMoved_; }
  bool IsSkillMoved() const override { return false; }
  bool IsActive() const override { return isActive_; }
  void OnMovePosition(const engine::Vec3&) override {}  // the next one places it
  void OnPushMovePosition(const engine::Vec3& position) override;
  bool IsIgnoreCollider() const override;
  CombatTag GetCombatTag() const override;

 private:
  bool IsForced() const;
  bool IsHeld() const;

  CombatModule* combatModule_ = nullptr;
  engine::Vec3 movePosition_;
  engine::Vec3 moveDirection_;
  bool isMoved_ = false;  // from its first move on: one who stands still goes on pushing
  bool isMoveAble_ = true;
  bool isActive_ = true;
  int forcedStep_ = -1;  // the collision step that the latest forced wish waits for
  engine::Vec3 heldAt_;
  int heldUntil_ = 0;  // the first collision step in which it is free again
  engine::Event<const engine::Vec3&> moveListener_;
};

}  // namespace game
