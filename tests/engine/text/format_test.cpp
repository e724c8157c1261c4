/*
 * Checks Format() with tables of pattern, value and expected text, then the conversion from Unix
 * milliseconds to a date. A placeholder names a value by its index and may add a form after a
 * colon. What cannot be read as a placeholder stays in the text unchanged.
 */
#include "engine/text/format.h"

#include <gtest/gtest.h>

#include <limits>

namespace engine {
namespace {

struct Holder {
  int value;
  // Differs from the value on purpose: "7" in the table shows that the conversion to FormatArg is
  // taken, where this one would give "-1".
  operator int() const { return -1; }
  operator FormatArg() const { return value; }
};

TEST(Format, WritesEveryFormOfAValue) {
  // Halves round away from zero, 2.5 to 3, and they are judged on the decimal form. A result of
  // zero loses its sign, as with -0.4. P multiplies by 100 first, so 0.005 is half a percent and
  // becomes 1%. Dates drop their seconds.
  const struct {
    const char* pattern;
    FormatArg value;
    const char* text;
  } cases[] = {
      {"{0}", -1234567, "-1234567"},
      {"{0}", std::numeric_limits<int64_t>::min(), "-9223372036854775808"},
      {"{0}", 1.0f, "1"},
      {"{0}", 0.1f, "0.1"},
      {"{0}", -0.0f, "0"},
      {"{0}", 0.00025, "0.00025"},
      {"{0}", 16777216.0f, "16777216"},
      {"{0}", 1e20, "100000000000000000000"},
      {"{0}", true, "True"},
      {"{0}", "魂石", "魂石"},
      {"{0:N0}", "魂石", "魂石"},
      {"{0}", Holder{7}, "7"},
      {"{0:P0}", std::numeric_limits<float>::quiet_NaN(), "NaN"},
      {"{0:N0}", 999, "999"},
      {"{0:N0}", -1234567, "-1,234,567"},
      {"{0:N0}", 999999.5f, "1,000,000"},
      {"{0:N0}", 2.5, "3"},
      {"{0:N0}", -0.4, "0"},
      {"{0:N}", 1234, "1,234.00"},
      {"{0:N}", 1.005, "1.01"},  // the double lies below the half, its decimal form on it
      {"{0:N}", 0.004f, "0.00"},
      {"{0:N}", 0.096f, "0.10"},
      {"{0:P}", 0.45f, "45.00%"},
      {"{0:P2}", 0.617283f, "61.73%"},
      {"{0:P2}", 0.0f, "0.00%"},
      {"{0:P0}", 0.005f, "1%"},
      {"{0:P0}", 12.5f, "1,250%"},
      {"{0:0}", 1234.5f, "1235"},
      {"{0:00}", 5, "05"},
      {"{0:00}", 100, "100"},
      {"{0:000}", 0, "000"},
      {"{0:D2}", -5, "-05"},
      {"{0}", DateTime{2024, 3, 9, 7, 5, 59}, "2024-3-9 07:05"},
      {"{0:g}", DateTime{2024, 12, 31, 23, 59, 0}, "2024-12-31 23:59"},
      {"{0:yyyy-M-d HH:mm}", DateTime{}, "1970-1-1 00:00"},
  };
  for (const auto& [pattern, value, text] : cases) EXPECT_EQ(Format(pattern, value), text);
}

TEST(Format, PlaceholdersComeInAnyOrderAndValuesAreNoPatterns) {
  // Inserted text is not searched again: the value "{1}" stands between the brackets as it is.
  EXPECT_EQ(Format("{1} x{2:N0} [{0}]{1}", "{1}", "{0}", 5000), "{0} x5,000 [{1}]{0}");
}

TEST(Format, ABrokenPlaceholderStandsAsWritten) {
  for (const char* pattern : {"{", "}", "{}", "{1}", "{-1}", "{0", "{0:N0", "{0:X}", "{0:g}",
                              "{0 }", "{99999999999999999999999}"}) {
    EXPECT_EQ(Format(pattern, 7), pattern);
    // Reading goes on right behind the broken part, so the intact placeholder that follows is
    // still filled in. "{" becomes "{7".
    EXPECT_EQ(Format(std::string(pattern) + "{0}", 7), std::string(pattern) + "7");
  }
}

TEST(Dates, FollowTheOffsetAndStayInTheCalendar) {
  EXPECT_EQ(DateFromUnixMilliseconds(0, 8 * 60), (DateTime{1970, 1, 1, 8, 0, 0}));
  // Rounds down, not towards zero: one millisecond before 1970 belongs to the last second of 1969.
  EXPECT_EQ(DateFromUnixMilliseconds(-1, 0), (DateTime{1969, 12, 31, 23, 59, 59}));
  // The offset is in minutes. One minute after 23:59:59 on 29 February of a leap year is 00:00:59
  // on 1 March.
  EXPECT_EQ(DateFromUnixMilliseconds(1709251199000, 1), (DateTime{2024, 3, 1, 0, 0, 59}));
  // The extremes are held within the years 1 to 9999, also with an offset that pushes further out.
  EXPECT_EQ(DateFromUnixMilliseconds(std::numeric_limits<int64_t>::max(), 0).year, 9999);
  EXPECT_EQ(DateFromUnixMilliseconds(std::numeric_limits<int64_t>::min(), -60).year, 1);
}

}  // namespace
}  // namespace engine
