#pragma once

#include <algorithm>

#include "engine/scene/clocks.h"

namespace game {

// When the server hears again how many monsters are left: every 5 seconds, and half a second after
// a kill. Further kills don't put that off.
class KillReport {
 public:
  // One fixed step. Whether the report goes out now.
  bool Tick() {
    seconds_ += engine::Clocks::kFixedStep;
    if (seconds_ <= kInterval) return false;
    seconds_ = 0;
    return true;
  }
  void Hurry() { seconds_ = std::max(seconds_, kInterval - 0.5f); }
  bool IsNear() const { return seconds_ >= kInterval - 0.5f; }
  void Restart() { seconds_ = 0; }

 private:
  static constexpr float kInterval = 5;

  float seconds_ = 0;  // since the last one
};

}  // namespace game
