/*
 * Gives the time from the engine's clocks and writes spans of seconds as short texts. Moments come
 * from the Unix clock, waits from real time, so the two numbers must not be compared with each
 * other.
 */
#include "base/time_helper.h"

#include <cmath>

#include "engine/scene/clocks.h"
#include "engine/text/format.h"

namespace game {

namespace {
constexpr std::int64_t kMinute = 60;
constexpr std::int64_t kHour = 60 * kMinute;
constexpr std::int64_t kDay = 24 * kHour;
}  // namespace

std::int64_t TimeHelper::UnixNowSeconds() const {
  return UnixNowMillis() / 1000;
}

std::int64_t TimeHelper::UnixNowMillis() const {
  return engine::Clocks::Get().UnixMillis();
}

std::int64_t TimeHelper::ElapsedMillis() const {
  return std::llround(engine::Clocks::Get().RealTime() * 1000);
}

engine::DateTime TimeHelper::UnixToLocalDate(std::int64_t unixMillis) const {
  // The offset is that of the moment itself, not of today, so a winter date read in summer keeps
  // winter time.
  return engine::DateFromUnixMilliseconds(unixMillis,
                                          engine::Clocks::Get().zone_offset(unixMillis));
}

std::string TimeHelper::FormatShortDuration(std::int64_t seconds) const {
  if (seconds < kMinute) return engine::Format("{0}s", seconds);
  if (seconds < kHour) return engine::Format("{0}m", seconds / kMinute);
  if (seconds < kDay) return engine::Format("{0}h", seconds / kHour);
  return engine::Format("{0}d", seconds / kDay);
}

std::string TimeHelper::FormatClock(std::int64_t seconds) const {
  if (seconds < kMinute) return engine::Format("{0}s", seconds);
  if (seconds < kHour) {
    return engine::Format("{0:00}:{1:00}", seconds / kMinute, seconds % kMinute);
  }
  // 3725 gives 01:02:05: its 62 minutes leave 2 past the hour.
  return engine::Format("{0:00}:{1:00}:{2:00}", seconds / kHour, seconds / kMinute % 60,
                        seconds % kMinute);
}

}  // namespace game
