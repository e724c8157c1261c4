/*
 * Moves all clocks on in one step and supplies the system's time zone as the default offset.
 */
#include "engine/scene/clocks.h"

#include <algorithm>
#include <ctime>

namespace engine {

namespace {

int DeviceZoneOffset(std::int64_t unix_millis) {
  const std::time_t moment = static_cast<std::time_t>(unix_millis / 1000);
  std::tm local{};
  tzset();  // the zone may have changed since
  localtime_r(&moment, &local);
  return static_cast<int>(local.tm_gmtoff / 60);
}

}  // namespace

Clocks::Clocks() : zone_offset(&DeviceZoneOffset) {}

void Clocks::Advance(double real_seconds, std::int64_t unix_millis) {
  unix_millis_ = unix_millis;
  real_delta_ = real_seconds;
  real_time_ += real_seconds;
  // The limit applies after the speed: 0.25 s at speed 2 would be 0.5 s and is cut to a third.
  game_delta_ = std::min(real_seconds * game_speed, kLongestFrame);
  game_time_ += game_delta_;
}

}  // namespace engine
