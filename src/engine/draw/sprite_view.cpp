/*
 * Draws the sprite of a world object, mirrored, tinted or with its borders held to their width.
 * SetLook stores named values that Draw then combines with the flip, both colours and the space of
 * the object.
 */
#include "engine/draw/sprite_view.h"

#include "engine/draw/blend.h"
#include "engine/draw/canvas.h"
#include "engine/draw/drawn_space.h"
#include "engine/scene/object.h"

namespace engine {

// A pointer to the member serves setter and getter alike; for an unknown name it is null, so that
// the one changes nothing and the other answers 0.
float SpriteView::Look::*SpriteView::FindLook(std::string_view name) {
  if (name == "_Value") return &Look::value;
  if (name == "_FaceDirection") return &Look::face_direction;
  if (name == "_Scale") return &Look::scale;
  return nullptr;
}

void SpriteView::SetLook(std::string_view name, float value) {
  if (const auto member = FindLook(name)) look_.*member = value;
}

float SpriteView::GetLook(std::string_view name) const {
  const auto member = FindLook(name);
  return member ? look_.*member : 0;
}

void SpriteView::Draw(Canvas& canvas) const {
  const Sprite::Part* part = sprite.part();
  if (!part) return;
  Object::Space space = DrawnSpace(object(), canvas);
  // Two mirrorings cancel out: with flip set and a face direction of -1 the space stays as it is.
  if (flip != (look_.face_direction < 0)) {
    space.a = -space.a;
    space.b = -space.b;
  }
  const Colour shown = colour * animated_colour;
  if (look_.scale == 1) {
    canvas.Draw(sprite, space, shown, look_.value);
    return;
  }
  const float width = static_cast<float>(part->width) / part->pixels_per_unit;
  const float height = static_cast<float>(part->height) / part->pixels_per_unit;
  // The rectangle ignores the scale, which only enters the last value: 100 pixels per unit at
  // scale 2 give 1/200.
  canvas.DrawStretched(sprite, space,
                       {-part->pivot.x * width, -part->pivot.y * height, width, height}, shown,
                       1 / (part->pixels_per_unit * look_.scale));
}

}  // namespace engine
