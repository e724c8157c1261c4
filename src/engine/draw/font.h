#pragma once

#include <SDL_ttf.h>

#include <array>
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/text/free_with.h"

namespace engine {

// GNU Unifont: every character is made of dots in 16 rows, and half or just as wide. It covers all
// languages of the client and is sharp at multiples of 16 pixels. Main thread only.
class Font {
 public:
  // Opened at the first text, windows or not, since texts are measured without one too.
  static Font& Get();

  static constexpr int kRows = 16;
  struct Glyph {
    float advance = 1;  // in parts of the text's size
    int left = 0;       // of the first column, in dots from the pen
    // From the top down; the lowest bit is the first column.
    std::array<std::uint32_t, kRows> rows{};
  };
  // Read from the file once.
  const Glyph& Find(char32_t character);

  // In parts of the text's size.
  float Advance(char32_t character) { return Find(character).advance; }
  static constexpr float kDescent = 0.125f;     // what hangs below the line
  static constexpr float kHeavyStep = 0.0625f;  // what a heavy character is wider

 private:
  Font();
  Glyph Read(char32_t character);

  std::vector<std::unique_ptr<TTF_Font, FreeWith<TTF_CloseFont>>> faces_;
  std::unordered_map<char32_t, Glyph> glyphs_;
};

}  // namespace engine
