#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Red, green, blue and alpha, each from 0 to 1.
struct Colour {
  float r = 1;
  float g = 1;
  float b = 1;
  float a = 1;

  // Opaque; hue, saturation and value from 0 to 1 each.
  static Colour FromHsv(float hue, float saturation, float value);

  // Reads "rgb", "rrggbb" or "rrggbbaa", in either case and without "#".
  static std::optional<Colour> FromHex(std::string_view digits);

  // "RRGGBBAA", as markup wants it.
  std::string ToHex() const;

  friend bool operator==(const Colour&, const Colour&) = default;
};

}  // namespace engine
