#pragma once

#include <limits>

#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/text/vectors.h"

namespace engine {

// Looks at the world from its object's place, straight ahead.
class Camera : public Component {
 public:
  float size = 16;  // half of the visible height, in units of the world
  // It sees only what is drawn in these orders, so two worlds can lie in the same place.
  int from_order = std::numeric_limits<int>::min();
  int to_order = std::numeric_limits<int>::max();
  bool is_lit = true;  // else it sees everything as bright as it was drawn
  int bright_order = std::numeric_limits<int>::max();  // from here on it does so in any case

  // Points of the screen are pixels of the game's part of the window, y up from its lower left
  // corner; without a canvas those of the design, 1080 x 1920.
  Vec2 ToWorld(Vec2 screen) const;
  Vec2 ToScreen(Vec2 world) const;
  float PixelsPerUnit() const;

  void OnActive(bool active) override;

  FIELDS(size, from_order, to_order, is_lit, bright_order)
};

}  // namespace engine
