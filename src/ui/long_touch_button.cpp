/*
 * Fires the click callbacks on the press, then repeats the touch callbacks from a routine while
 * pressed_ holds.
 */
#include "ui/long_touch_button.h"

#include "engine/scene/clocks.h"

namespace game {

void MyButton::OnDown(engine::Vec2) {
  pressed_ = true;
  pressTime_ = engine::Clocks::Get().RealTime();
  click_();
  numberedClick_(number_);
  // An earlier routine may still be waiting; it would find pressed_ true again and double the
  // calls.
  Stop(repeating_);
  repeating_ = Run(Repeat());
}

engine::Routine MyButton::Repeat() {
  constexpr double kLongTouchThreshold = 0.75;
  while (pressed_) {
    if (engine::Clocks::Get().RealTime() - pressTime_ > kLongTouchThreshold) {
      numberedTouch_(number_);
      touch_();
    }
    co_yield engine::Wait::RealSeconds(repeatInterval_);
  }
}

}  // namespace game
