#pragma once

#include "engine/data/fields.h"
#include "engine/draw/drawn.h"
#include "engine/scene/handle.h"
#include "engine/ui/label.h"

namespace engine {

// The ground of a label that stands in the world, as large as its text.
class TextPlate : public WorldDrawn {
 public:
  Sprite sprite;
  Handle<Label> label;
  Vec2 margin = {0.1f, 0.05f};
  float pixel = 0.025f;  // of the sprite's borders, in units of the world

  void Draw(Canvas& canvas) const override;

  FIELDS(sprite, label, margin, pixel, draw_order)
};

}  // namespace engine
