/*
 * Converts colours from hue, saturation and value, and to and from hexadecimal digits, with each
 * part held as a float from 0 to 1 and written as one byte.
 */
#include "engine/text/colour.h"

#include <algorithm>
#include <cmath>

#include "engine/text/numbers.h"

namespace engine {
namespace {

int DigitValue(char digit) {
  if (digit >= '0' && digit <= '9') return digit - '0';
  if (digit >= 'A' && digit <= 'F') return digit - 'A' + 10;
  if (digit >= 'a' && digit <= 'f') return digit - 'a' + 10;
  return -1;
}

}  // namespace

Colour Colour::FromHsv(float hue, float saturation, float value) {
  // The hue circle has six sectors, and in each one part is full, one is low and one moves between
  // them. Hue 0.25 with full saturation and value gives turn 1.5, so sector 1 and rest 0.5: {0.5,
  // 1, 0}.
  const float turn = hue * 6;
  const float sector = std::floor(turn);
  const float rest = turn - sector;
  const float low = value * (1 - saturation);
  const float falling = value * (1 - saturation * rest);
  const float rising = value * (1 - saturation * (1 - rest));
  switch (ToInt(sector)) {
    case 1:
      return {falling, value, low};
    case 2:
      return {low, value, rising};
    case 3:
      return {low, falling, value};
    case 4:
      return {rising, low, value};
    case 5:
      return {value, low, falling};
    default:  // 0, and 6 for the full turn
      return {value, rising, low};
  }
}

std::optional<Colour> Colour::FromHex(std::string_view digits) {
  const std::size_t width = digits.size() == 3 ? 1 : 2;
  if (digits.size() != 3 && digits.size() != 6 && digits.size() != 8) return std::nullopt;
  // Alpha stays 1 when the digits give only three parts.
  float parts[] = {1, 1, 1, 1};
  for (std::size_t i = 0; i * width < digits.size(); ++i) {
    const int high = DigitValue(digits[i * width]);
    // In the short form this is the same digit again, so "8" reads as "88", 8 * 16 + 8 = 136.
    const int low = DigitValue(digits[i * width + width - 1]);
    if (high < 0 || low < 0) return std::nullopt;
    parts[i] = static_cast<float>(high * 16 + low) / 255;
  }
  return Colour{parts[0], parts[1], parts[2], parts[3]};
}

std::string Colour::ToHex() const {
  constexpr char kDigits[] = "0123456789ABCDEF";
  std::string text;
  for (const float part : {r, g, b, a}) {
    // The clamp keeps each part at two digits: 0.2 gives 51, written "33", and anything above 1
    // gives "FF".
    const int byte = std::clamp(ToInt(RoundEven(part * 255)), 0, 255);
    text += kDigits[byte / 16];
    text += kDigits[byte % 16];
  }
  return text;
}

}  // namespace engine
