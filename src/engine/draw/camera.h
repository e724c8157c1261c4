#pragma once

#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/text/vectors.h"

namespace engine {

// Looks at the world from its object's place, straight ahead.
class Camera : public Component {
 public:
  float size = 16;  // half of the visible height, in units of the world

  // Points of the screen are pixels of the game's part of the window, y up from its lower left
  // corner; without a canvas those of the design, 1080 x 1920.
  Vec2 ToWorld(Vec2 screen) const;
  Vec2 ToScreen(Vec2 world) const;
  float PixelsPerUnit() const;

  void OnActive(bool active) override;

  FIELDS(size)
};

}  // namespace engine
