#pragma once

#include <string_view>

#include "engine/data/fields.h"
#include "engine/draw/drawn.h"

namespace engine {

// A sprite in the world, or none.
class SpriteView : public WorldDrawn {
 public:
  Sprite sprite;
  Colour colour;
  bool flip = false;  // mirrored left to right

  // Values that its look reads; others are passed over:
  //   _Value          shows only this part of its width, from the left on the screen
  //   _FaceDirection  -1 undoes the mirroring of its parents
  //   _Scale          how much larger it is drawn than made: its borders keep their width
  void SetLook(std::string_view name, float value);
  float GetLook(std::string_view name) const;

  void Draw(Canvas& canvas) const override;
  void ShowFrame(const Sprite& frame) override { sprite = frame; }

  FIELDS(sprite, colour, flip, draw_order)

 private:
  struct Look {
    float value = 1;
    float face_direction = 1;
    float scale = 1;
  };
  static float Look::*FindLook(std::string_view name);

  Look look_;
};

}  // namespace engine
