#pragma once

#include "engine/data/fields.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/text/vectors.h"

namespace game {

// Gives something that stands on the map its place among all others: what stands lower is drawn
// over what stands higher. The draw orders of the world, from below: the ground at -1000, shadows
// and marks on it up to -600, then all that stands, around 0; effects from 1000, bars, labels and,
// from 10000, numbers.
class GroundOrder : public engine::Component {
 public:
  void OnCreate() override { OnMove(); }
  void OnMove() override;

  // Draws the figure beside its place, which stays what it is.
  void SetBeside(engine::Vec2 beside);
  engine::Vec2 beside() const { return beside_; }

  engine::Handle<engine::SpriteView> drawn;
  engine::Handle<engine::Object> figure;  // what moves with it; none for who is always in place
  engine::Vec2 room = {1, 0.95f};         // how far from its middle no other should be drawn

  float back = 0;  // drawn as if it stood so much higher: the large hide nobody who fights them

  FIELDS(drawn, figure, room, back)

 private:
  engine::Vec2 beside_;
};

}  // namespace game
