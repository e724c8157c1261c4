#pragma once

#include <algorithm>
#include <cmath>

#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/scene/object.h"
#include "engine/ui/box.h"
#include "engine/ui/fitted.h"

namespace engine {

// Makes a window onto lines of one height as high as the rectangle above it has room for, without
// cutting the upper one.
class WholeLines final : public Component, public Fitted {
 public:
  void Spread() override {
    Box& box = Box::Of(*this);
    const float room = object().parent()->Find<Box>()->size().y;
    box.SetSize({box.size().x, std::max(0.0f, std::floor(room / height_) * height_)});
  }
  void FitContent() override {}

  FIELDS(height_)

 private:
  float height_ = 32;  // of a line, with the gap to the next
};

}  // namespace engine
