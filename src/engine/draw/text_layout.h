#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/sprite.h"
#include "engine/draw/tones.h"
#include "engine/text/colour.h"
#include "engine/text/vectors.h"

namespace engine {

enum class TextAlign { kLeft, kMiddle, kRight };

// How a text is set. Sizes are in units of the space in which it is drawn: design pixels in the
// interface, where 16, 32 and 48 are sharp.
struct TextStyle {
  float size = 32;
  Colour colour;
  bool heavy = false;  // strokes grow by two units to the right and down, in Chinese by one
  Ground ground = Ground::kPanel;
  bool markup = true;
  TextAlign align = TextAlign::kLeft;  // of the lines, within the widest one
  float wrap_width = 0;                // 0: only line feeds break lines
  float line_spacing = 0;
  float outline = 0;  // dark edge for texts over the world, in the same units

  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// A text with its markup read, its lines broken and every character in its place. Setting it is
// dear, drawing it is cheap: keep it while text and style stay the same. Copies share all of it,
// also the picture that it becomes when it is first drawn.
//
// The markup: <color=#rgb>, <#rgb>, <b>, <size=n>, <gradient="name"> with their closing tags, and
// <sprite=n>, which stands for the picture text_n. Anything else in <> is plain text. Where texts
// are put together as in Chinese, "Level:12" and "Trade(Gems)", letters get the blank that they
// want.
class TextLayout {
 public:
  TextLayout() = default;
  TextLayout(std::string_view text, const TextStyle& style);

  Vec2 size() const;

  // Characters of one line that look alike.
  struct Run {
    std::u32string characters;
    Vec2 at;  // lower left corner, from the upper left corner of the text, y up
    float width = 0;
    float size = 0;
    Colour colour;
    Colour lower_colour;  // differs under a gradient
    bool heavy = false;
    Sprite picture;  // a text picture in place of characters
  };
  const std::vector<Run>& runs() const;

 private:
  friend class Canvas;

  // The text as pixels, `margin` of them beyond its size on every side.
  struct Ink {
    std::unique_ptr<Picture> picture;
    float scale = 0;  // pixels for a unit
    int margin = 0;
  };
  const Ink& InkAt(float scale) const;

  struct Content;
  class Known;
  std::shared_ptr<Content> content_;
};

}  // namespace engine
