#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/service.h"

namespace engine {

// Every clock of the client. They move once a frame, so all of a frame happens at one moment.
class Clocks : public Service<Clocks> {
 public:
  // Seconds of game time from one fixed step to the next.
  static constexpr float kFixedStep = 0.02f;
  // Game time moves so many seconds in one frame at most, or a stall would pile up steps.
  static constexpr double kLongestFrame = 1.0 / 3;

  // The device's clock: milliseconds since 1970, UTC.
  std::int64_t UnixMillis() const { return unix_millis_; }
  // Seconds since the start of the client.
  double RealTime() const { return real_time_; }
  // Follows game_speed; at 0 it stands still.
  double GameTime() const { return game_time_; }
  // Real and game seconds from the frame before to this one.
  double real_delta() const { return real_delta_; }
  double game_delta() const { return game_delta_; }

  float game_speed = 1;

  // The local zone's offset from UTC in minutes at a moment of the device's clock.
  std::function<int(std::int64_t unix_millis)> zone_offset;

  Clocks();
  void SetUnixMillis(std::int64_t now) { unix_millis_ = now; }
  void Advance(double real_seconds, std::int64_t unix_millis);

 private:
  std::int64_t unix_millis_ = 0;
  double real_time_ = 0;
  double game_time_ = 0;
  double real_delta_ = 0;
  double game_delta_ = 0;
};

}  // namespace engine
