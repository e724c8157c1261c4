#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/draw/text_layout.h"

namespace engine {

// How a stretch of text looks once its markup is read.
struct Look {
  float size = 0;
  Colour colour;
  Colour lower_colour;
  bool heavy = false;
  Sprite picture;
};

// Stands where a text picture goes.
constexpr char32_t kPictureMark = U'\uFFFC';

// Korean syllables make words with blanks between them, as letters do. Chinese and Japanese have
// none.
constexpr bool IsHangul(char32_t character) {
  return character >= 0xAC00 && character <= 0xD7A3;
}

struct MarkedText {
  struct Character {
    char32_t character;
    std::uint32_t look;
  };
  std::vector<Character> characters;
  std::vector<Look> looks;
};

MarkedText ReadMarkup(std::string_view text, const TextStyle& style);

}  // namespace engine
