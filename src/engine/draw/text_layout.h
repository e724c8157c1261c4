#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/sprite.h"
#include "engine/text/colour.h"
#include "engine/text/vectors.h"

namespace engine {

enum class TextAlign { kLeft, kMiddle, kRight };

// How a text is set. Sizes are in units of the space in which it is drawn: design pixels in the
// interface, where 16, 32 and 48 are sharp.
struct TextStyle {
  float size = 32;
  Colour colour;
  bool bold = false;
  bool markup = true;
  TextAlign align = TextAlign::kLeft;
  float wrap_width = 0;   // 0: only line feeds break lines
  float line_spacing = 0;
  float outline = 0;  // dark edge for texts over the world, in the same units

  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// A text with its markup read, its lines broken and every character in its place. Setting it is
// dear, drawing it is cheap: keep it while text and style stay the same.
class TextLayout {
 public:
  TextLayout() = default;
  TextLayout(std::string_view text, const TextStyle& style);

  Vec2 size() const { return size_; }

  // Characters of one line that look alike.
  struct Run {
    std::u32string characters;
    Vec2 at;  // lower left corner, from the upper left corner of the text, y up
    float size = 0;
    Colour colour;
    Colour right_colour;  // differs under a gradient
    bool bold = false;
    Sprite picture;       // a text picture in place of characters
  };
  const std::vector<Run>& runs() const { return runs_; }

 private:
  Vec2 size_;
  std::vector<Run> runs_;
};

}  // namespace engine
