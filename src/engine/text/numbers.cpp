/*
 * Turns doubles and text into whole numbers through two templates, one that saturates and one that
 * parses, so that both widths keep the same rules.
 */
#include "engine/text/numbers.h"

#include <charconv>

#include "engine/text/texts.h"

namespace engine {
namespace {

template <class T>
T Saturate(double value) {
  // 2^31 or 2^63: unlike the highest whole number of the type, a double holds it exactly.
  constexpr double kLimit = -static_cast<double>(std::numeric_limits<T>::min());
  // "Not a number" fails both comparisons below and would reach the cast, which is undefined for
  // it.
  if (!std::isfinite(value)) return 0;
  if (value >= kLimit) return std::numeric_limits<T>::max();
  if (value <= -kLimit) return std::numeric_limits<T>::min();
  return static_cast<T>(value);
}

template <class T>
std::optional<T> Parse(std::string_view text) {
  text = Trim(text);
  // from_chars takes a minus but no plus. "+-5" keeps its plus and so fails, instead of reading as
  // -5.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  T value;
  const char* end = text.data() + text.size();
  const auto [stop, error] = std::from_chars(text.data(), end, value);
  if (error != std::errc{} || stop != end) return std::nullopt;
  return value;
}

}  // namespace

int ToInt(double value) {
  return Saturate<int>(value);
}
int64_t ToLong(double value) {
  return Saturate<int64_t>(value);
}

double RoundEven(float value, int decimals) {
  const double scale = std::pow(10.0, decimals);
  // The product is a double, so this calls the overload in the header: 0.125 to 2 decimals gives
  // 12.5, then 12, then 0.12.
  return RoundEven(value * scale) / scale;
}

std::optional<int32_t> ParseInt(std::string_view text) {
  return Parse<int32_t>(text);
}
std::optional<int64_t> ParseLong(std::string_view text) {
  return Parse<int64_t>(text);
}

}  // namespace engine
