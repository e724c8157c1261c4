#pragma once

#include <cmath>
#include <cstdint>
#include <limits>
#include <optional>
#include <string_view>
#include <type_traits>

namespace engine {

// Arithmetic whose result is defined for every input, whatever a server or a data file says. Sums
// and products wrap around by themselves: everything is compiled so.

// Cut toward zero and held at the limits of the type; 0 for infinities and "not a number".
int ToInt(double value);
int64_t ToLong(double value);

// Cut toward zero; 0 for the divisor 0.
template <std::signed_integral T>
constexpr T SafeDiv(T a, std::type_identity_t<T> b) {
  if (b == 0) return 0;
  return b == -1 ? -a : a / b;
}

// To a whole number. Halves go away from zero, or to the even neighbour.
inline float RoundAway(float value) {
  return std::round(value);
}
inline double RoundAway(double value) {
  return std::round(value);
}
inline float RoundEven(float value) {
  return std::nearbyint(value);
}
inline double RoundEven(double value) {
  return std::nearbyint(value);
}

// To so many decimals, halves to the even digit. The result is a double, because a float would show
// more digits than were kept.
double RoundEven(float value, int decimals);

// A decimal number that fills the whole text but for a sign and white space around it. None for
// anything else and for what the type cannot hold.
std::optional<int32_t> ParseInt(std::string_view text);
std::optional<int64_t> ParseLong(std::string_view text);

}  // namespace engine
