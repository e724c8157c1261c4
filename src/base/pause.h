#pragma once

#include <cstdint>

#include "base/time_helper.h"

namespace game {

// Keeps something from being done again too soon:
//
//   if (!pause_.Begin(1000)) return;
class Pause {
 public:
  // False while the last one lasts.
  bool Begin(std::int64_t millis) {
    const std::int64_t now = TimeHelper::GetInstance().ElapsedMillis();
    if (now < end_) return false;
    end_ = now + millis;
    return true;
  }
  void End() { end_ = 0; }

 private:
  std::int64_t end_ = 0;  // in elapsed milliseconds
};

}  // namespace game
