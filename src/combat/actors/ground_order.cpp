/*
 * Keeps a figure's draw order in step with its height and shifts it beside its place.
 */
#include "combat/actors/ground_order.h"

#include "engine/scene/object.h"
#include "engine/text/numbers.h"

namespace game {

void GroundOrder::OnMove() {
  // Height 1.5 gives -30, height -2 gives 40.
  constexpr float kOrdersPerUnit = 20;
  const float height = object().world_position().y + beside_.y + back;
  if (drawn) drawn->draw_order = engine::ToInt(-kOrdersPerUnit * height);
}

void GroundOrder::SetBeside(engine::Vec2 beside) {
  if (!figure) return;
  const bool mirrored = object().scale().x < 0;
  // The mirrored object flips x once more, which keeps the side.
  const engine::Vec3 place = {mirrored ? -beside.x : beside.x, beside.y, 0};
  if (figure->position() == place) return;
  figure->SetPosition(place);
  beside_ = beside;
  OnMove();
}

}  // namespace game
