#pragma once

#include "engine/scene/action.h"
#include "engine/ui/control.h"

namespace game {

// A button that acts as soon as it is pressed and, while it is held, again and again. One handler
// can serve several buttons: each passes on its own number.
class MyButton : public engine::Control {
 public:
  // Each holds one callback of a kind; a second one takes its place.
  void AddClickListener(engine::Action<int> callback) { numberedClick_ = std::move(callback); }
  void AddClickListener(engine::Action<> callback) { click_ = std::move(callback); }
  void AddLongTouchListener(engine::Action<int> callback) { numberedTouch_ = std::move(callback); }
  void AddLongTouchListener(engine::Action<> callback) { touch_ = std::move(callback); }

  void SetData(int number) { number_ = number; }
  // Seconds between two calls while it is held.
  void SetLongTouchDelay(float seconds) { repeatInterval_ = seconds; }

  void OnDown(engine::Vec2) override;
  void OnUp(engine::Vec2) override { pressed_ = false; }
  void OnLeave() override { pressed_ = false; }

 private:
  engine::Routine Repeat();

  engine::Action<int> numberedClick_;
  engine::Action<int> numberedTouch_;
  engine::Action<> click_;
  engine::Action<> touch_;
  int number_ = 0;
  float repeatInterval_ = 0.05f;

  bool pressed_ = false;
  double pressTime_ = 0;
  engine::RoutineId repeating_ = engine::RoutineId::kNone;
};

}  // namespace game
