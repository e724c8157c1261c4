/*
 * Turns height on the map into draw orders. Moving, stepping back, shifting the figure or bringing
 * the marks forward each lead to OnMove, which works out all orders anew from the position and the
 * stored offsets.
 */
#include "combat/effects/ground_order.h"

#include <cmath>

#include "engine/scene/object.h"
#include "engine/text/numbers.h"

namespace game {

void GroundOrder::OnMove() {
  constexpr float kOrdersPerUnit = 20;
  constexpr float kFeet = 1;  // in units: so much of a figure is below its face
  const float height = object().world_position().y + beside_.y + steppedBack_;
  const auto order = [](float at) { return engine::ToInt(-kOrdersPerUnit * at); };
  if (drawn) drawn->draw_order = order(height);
  // At height 2 the figure gets -40 and its marks -39, -38 and so on; brought forward, they start
  // at -19.
  int above = order(marksForward_ ? height - kFeet : height);
  for (const auto& mark : marks) mark->draw_order = ++above;
}

void GroundOrder::StepBack(float height) {
  if (steppedBack_ == height) return;
  steppedBack_ = height;
  OnMove();
}

void GroundOrder::SetMarksForward(bool forward) {
  if (marksForward_ == forward) return;
  marksForward_ = forward;
  OnMove();
}

void GroundOrder::SetBeside(engine::Vec2 beside) {
  if (!figure) return;
  const bool mirrored = object().scale().x < 0;
  const engine::Vec3 place = {mirrored ? -beside.x : beside.x, beside.y, 0};
  if (figure->position() == place) return;
  figure->SetPosition(place);
  // Needs the old beside_, so that is replaced afterwards.
  figure->SetWay(beside - beside_);
  beside_ = beside;
  OnMove();
}

bool GroundOrder::Covers(engine::Vec2 point) const {
  const engine::Vec3 place = object().world_position();
  // room is half the size: 1 covers 2 units across.
  return std::abs(point.x - place.x - beside_.x) < room.x &&
         std::abs(point.y - place.y - beside_.y - middle) < room.y;
}

}  // namespace game
