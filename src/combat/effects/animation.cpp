/*
 * Translates what an actor does into parameters of its animator: speed and forced moves are
 * lasting values, while attack, hit, birth and death are triggers. OnBirth puts the figure back to
 * its start, so that one object can serve unit after unit.
 */
#include "combat/effects/animation.h"

#include "engine/scene/object.h"

namespace game {
namespace {

constexpr engine::ParameterId kMoveSpeed = "MoveSpeed";
constexpr engine::ParameterId kForceMove = "ForceMove";
constexpr engine::ParameterId kAttack = "Attack";
constexpr engine::ParameterId kGetDamage = "GetDamage";
constexpr engine::ParameterId kBirth = "Birth";
constexpr engine::ParameterId kDead = "Dead";

}  // namespace

void AnimationModule::OnCreate() {
  animator_ = object().FindBelow<engine::Animator>();
  // A figure that cannot move passes over whatever it is told.
  if (!animator_) animator_ = object().Add<engine::Animator>();
}

void AnimationModule::SetMoveSpeed(float speed) {
  // Only a changed speed is passed on, so a caller may repeat it in each step.
  if (speed == moveSpeed_) return;
  moveSpeed_ = speed;
  animator_->SetFloat(kMoveSpeed, speed);
}

void AnimationModule::SetForceMove(bool force) {
  animator_->SetFlag(kForceMove, force);
}

void AnimationModule::AnimationAttack() {
  animator_->SetTrigger(kAttack);
}

void AnimationModule::OnGetDamage() {
  animator_->SetTrigger(kGetDamage);
}

void AnimationModule::OnBirth() {
  // The last unit may have been taken away on its way.
  SetForceMove(false);
  SetMoveSpeed(0);
  ResetAnimation();
  // ResetAnimation leaves the animator switched off, so it has to come on again before the birth
  // is triggered.
  animator_->SetSwitchedOn(true);
  animator_->SetTrigger(kBirth);
}

void AnimationModule::ResetAnimation() {
  animator_->Advance(0);
  animator_->SetSwitchedOn(false);
}

void AnimationModule::OnDead() {
  SetForceMove(false);
  animator_->SetTrigger(kDead);
}

void AnimationModule::SetFlipX(bool flip) {
  const int factor = flip ? -1 : 1;
  // A negative width mirrors the figure. Listeners hear the factor afterwards, -1 or 1, even if it
  // is the same as before.
  object().SetScale({static_cast<float>(factor), 1});
  flipXListener_.Fire(factor);
}

}  // namespace game
