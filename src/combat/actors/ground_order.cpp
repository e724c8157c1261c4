#include "combat/actors/ground_order.h"

#include "engine/scene/object.h"
#include "engine/text/numbers.h"

namespace game {

void GroundOrder::OnMove() {
  constexpr float kOrdersPerUnit = 20;
  if (drawn) drawn->draw_order = engine::ToInt(-kOrdersPerUnit * object().world_position().y);
}

}  // namespace game
