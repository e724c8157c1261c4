#pragma once

#include <cstdint>

#include "engine/scene/handle.h"
#include "engine/ui/label.h"

namespace game {

// A label that says how long a fight still lasts and counts down by itself, in seconds of the game.
// It ends nothing: the server does, and may correct the time before that.
class TimeLeftLine {
 public:
  void Start(engine::Label& label, std::int64_t seconds);
  void Stop();

 private:
  void Tick();
  void Write();

  engine::Handle<engine::Label> label_;
  std::int64_t seconds_ = 0;
  float sinceSecond_ = 0;  // seconds
};

}  // namespace game
