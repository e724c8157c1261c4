/*
 * Turns Unix milliseconds and an offset into the fields of a local date and time, and writes such
 * fields as text, leaving out the seconds.
 */
#include "engine/text/dates.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

namespace engine {

using namespace std::chrono;

DateTime DateFromUnixMilliseconds(int64_t unixTime, int offsetMinutes) {
  // A day inside the years 1 to 9999, so that no offset leads out of them.
  constexpr sys_time<milliseconds> kFirst = sys_days{year{1} / 1 / 2};
  constexpr sys_time<milliseconds> kLast = sys_days{year{9999} / 12 / 31};
  const sys_time<milliseconds> utc{milliseconds{unixTime}};
  // Clamped before the offset is added, so even the most extreme input stays within the range the
  // calendar types can hold.
  const auto local = std::clamp(utc, kFirst, kLast) + minutes{offsetMinutes};
  // Rounds down, not towards zero, so times before 1970 work too: -1 ms at offset 0 falls on
  // 1969-12-31, 86399999 ms after midnight, which gives 23:59:59.
  const auto midnight = floor<days>(local);
  const year_month_day date{midnight};
  const hh_mm_ss time{floor<seconds>(local - midnight)};
  return {int{date.year()},
          static_cast<int>(unsigned{date.month()}),
          static_cast<int>(unsigned{date.day()}),
          static_cast<int>(time.hours().count()),
          static_cast<int>(time.minutes().count()),
          static_cast<int>(time.seconds().count())};
}

std::string FormatDate(const DateTime& date) {
  char text[64];
  std::snprintf(text, sizeof text, "%04d-%d-%d %02d:%02d", date.year, date.month, date.day,
                date.hour, date.minute);
  return text;
}

}  // namespace engine
