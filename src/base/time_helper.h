#pragma once

#include <cstdint>
#include <string>

#include "base/singletons.h"
#include "engine/text/dates.h"

namespace game {

// The device's clock, and times as the screens show them.
class TimeHelper : public LazySingleton<TimeHelper> {
 public:
  std::int64_t UnixNowSeconds() const;
  std::int64_t UnixNowMillis() const;

  // As the clocks on the wall showed it at that moment, summer time included.
  engine::DateTime UnixToLocalDate(std::int64_t unixMillis) const;

  // The largest whole unit: "59s", "59m", "23h", "2d".
  std::string FormatShortDuration(std::int64_t seconds) const;
  // "59s", "59:59", "100:00:00".
  std::string FormatClock(std::int64_t seconds) const;
};

}  // namespace game
