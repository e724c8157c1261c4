#pragma once

#include "engine/data/fields.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"

namespace game {

// Gives something that stands on the map its place among all others: what stands lower is drawn
// over what stands higher. The draw orders of the world, from below: the ground at -1000, shadows
// and marks on it up to -600, then all that stands, around 0; effects from 1000, bars, labels and,
// from 10000, numbers.
class GroundOrder : public engine::Component {
 public:
  void OnCreate() override { OnMove(); }
  void OnMove() override;

  engine::Handle<engine::SpriteView> drawn;

  FIELDS(drawn)
};

}  // namespace game
