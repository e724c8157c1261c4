#pragma once

#include "combat/unit_records.h"
#include "engine/draw/animator.h"
#include "engine/scene/component.h"
#include "engine/scene/event.h"

namespace game {

// Moves an actor's figure, by the names that every figure's machine knows, and turns it round.
class AnimationModule : public engine::Component {
 public:
  // Listeners get -1 for an actor that faces left, else 1.
  using FlipXListener = engine::Action<int>;

  void OnCreate() override;

  void SetMoveSpeed(float speed);
  void SetFloat(engine::ParameterId name, float value) { animator_->SetFloat(name, value); }
  void SetInt(engine::ParameterId name, int value) { animator_->SetInt(name, value); }
  void SetTrigger(engine::ParameterId name) { animator_->SetTrigger(name); }
  void SetForceMove(bool force);

  void AnimationAttack();
  void OnGetDamage();
  void OnBirth();
  void OnDead();
  // Lets what was set take effect and holds the figure still until its next birth.
  void ResetAnimation();

  // Mirrors the whole actor; what must stay readable listens.
  void SetFlipX(bool flip);
  void AddFlipXListener(FlipXListener listener) { flipXListener_.Add(std::move(listener)); }
  void RemoveFlipXListener(const FlipXListener& listener) { flipXListener_.Remove(listener); }

 private:
  engine::Handle<engine::Animator> animator_;  // on its own object or the first below it
  float moveSpeed_ = 0;
  engine::Event<int> flipXListener_;
};

// Stands beside the machine of a figure and passes on what its clips tell at their key frames.
class AnimationEvent : public engine::Component {
 public:
  // What the clips of a death tell.
  static constexpr int kDeath = 999;

  using Listener = engine::Action<AnimationEventType, int>;
  void AddListener(Listener listener) { listeners_.Add(std::move(listener)); }

  void OnAttackEvent(int value) { listeners_.Fire(AnimationEventType::Effect, value); }
  void OnAttackAudio(int value) { listeners_.Fire(AnimationEventType::EffectAudio, value); }
  void OnAnimationOver(int value) { listeners_.Fire(AnimationEventType::AnimationOver, value); }

  template <class F>
  void Operations(F&& operation) {
    operation("OnAttackEvent", &AnimationEvent::OnAttackEvent);
    operation("OnAttackAudio", &AnimationEvent::OnAttackAudio);
    operation("OnAnimationOver", &AnimationEvent::OnAnimationOver);
  }

 private:
  engine::Event<AnimationEventType, int> listeners_;
};

}  // namespace game
