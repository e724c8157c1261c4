#pragma once

#include <cstdint>
#include <string>

#include "base/singletons.h"
#include "engine/text/dates.h"

namespace game {

// What time it is, and times as the screens show them.
class TimeHelper : public LazySingleton<TimeHelper> {
 public:
  // The device's clock, for moments that the server names. The player may set it.
  std::int64_t UnixNowSeconds() const;
  std::int64_t UnixNowMillis() const;
  // Since the start of the client, for everything that waits or measures.
  std::int64_t ElapsedMillis() const;

  // As the clocks on the wall showed it at that moment, summer time included.
  engine::DateTime UnixToLocalDate(std::int64_t unixMillis) const;

  // The largest whole unit: "59s", "59m", "23h", "2d".
  std::string FormatShortDuration(std::int64_t seconds) const;
  // "59s", "59:59", "100:00:00".
  std::string FormatClock(std::int64_t seconds) const;
};

}  // namespace game
