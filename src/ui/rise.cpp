/*
 * Slides a window up into place in 0.15 seconds: OnActive sets it 36 units low and switches on the
 * frames, and OnFrame lifts it and switches them off at the end.
 */
#include "ui/rise.h"

#include <algorithm>

#include "engine/scene/clocks.h"
#include "engine/ui/box.h"
#include "engine/ui/screen.h"

namespace game {

namespace {

constexpr float kWay = 36;
constexpr double kTime = 0.15;

}  // namespace

void Rise::OnActive(bool active) {
  opened_ = engine::Clocks::Get().RealTime();
  SetSwitchedOn(active);
  MoveTo(active ? kWay : 0);
}

void Rise::OnFrame() {
  const double passed = (engine::Clocks::Get().RealTime() - opened_) / kTime;
  const auto left = static_cast<float>(std::max(1 - passed, 0.0));
  // Squared, so that it slows down on arrival: after 0.075 seconds left is 0.5 and 9 units remain.
  MoveTo(kWay * left * left);
  if (left == 0) SetSwitchedOn(false);
}

void Rise::MoveTo(float way) {
  const float below = engine::Screen::Get().ToWholePixels(way);
  engine::Box& box = engine::Box::Of(*this);
  // Adds only the difference from the last call, so a move made by other code in between is kept.
  box.SetPosition(box.position() + engine::Vec2{0, below_ - below});
  below_ = below;
}

}  // namespace game
