#pragma once

#include <cstdint>
#include <utility>

namespace game::server {

// A question that a player has been asked. His yes names nobody, and a no is not told at all, so
// for a minute nobody else may ask the same, unless the question gives way.
class Invitation {
 public:
  bool Ask(std::int64_t now, std::int64_t asker, bool givesWay = false) {
    constexpr std::int64_t kWait = 60'000;
    if (asker_ != 0 && asker_ != asker && now < heldUntil_) return false;
    asker_ = asker;
    heldUntil_ = givesWay ? now : now + kWait;
    return true;
  }

  // Whose question the yes is for; 0 for nobody's.
  std::int64_t Answer() { return std::exchange(asker_, 0); }

 private:
  std::int64_t asker_ = 0;
  std::int64_t heldUntil_ = 0;
};

}  // namespace game::server
