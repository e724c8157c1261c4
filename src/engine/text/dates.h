#pragma once

#include <cstdint>
#include <string>

namespace engine {

// A point in time as a calendar and a clock on the wall show it.
struct DateTime {
  int year = 1970;
  int month = 1;
  int day = 1;
  int hour = 0;
  int minute = 0;
  int second = 0;

  friend bool operator==(const DateTime&, const DateTime&) = default;
};

// The offset is what the time zone is ahead of UTC at that time. A time that no calendar of four
// digits holds gives its first or last days.
DateTime DateFromUnixMilliseconds(int64_t unixTime, int offsetMinutes);

// "2024-3-9 07:05", the one form in which the client shows dates.
std::string FormatDate(const DateTime& date);

}  // namespace engine
