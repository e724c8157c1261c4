#pragma once

#include "combat/fwd.h"
#include "engine/scene/handle.h"

namespace game {

// One showing of an effect, for whoever ends it. Effects are shown again in turn: once this showing
// is over, also because somebody else has taken the effect over, there is none.
class EffectShowing {
 public:
  EffectShowing() = default;
  explicit EffectShowing(AnimationEffect* effect);

  AnimationEffect* get() const;
  void End();

 private:
  engine::Handle<AnimationEffect> effect_;
  int number_ = 0;  // among the showings of the effect
};

}  // namespace game
