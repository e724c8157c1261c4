#pragma once

#include "engine/scene/component.h"

namespace game {

// Lets a window arrive from a little below when it opens. It stands still before it takes a press.
class Rise : public engine::Component {
 public:
  void OnActive(bool active) override;
  void OnFrame() override;

 private:
  void MoveTo(float way);

  double opened_ = 0;  // by the real clock
  float below_ = 0;    // its place
};

}  // namespace game
