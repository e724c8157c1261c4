#pragma once

#include <SDL_ttf.h>

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/picture.h"

namespace engine {

// GNU Unifont: every character stands in a cell as high as the text and half or just as wide. It
// covers all languages of the client and is sharp at multiples of 16 pixels. Main thread only.
class Font {
 public:
  // Opened at the first text, windows or not, since texts are measured without one too.
  static Font& Get();

  // In parts of the text's size.
  float Advance(char32_t character);
  static constexpr float kDescent = 0.125f;    // what hangs below the line
  static constexpr float kBoldStep = 0.0625f;  // what a bold character is wider

  // The character in white; its upper left corner lies `left` pixels from the pen.
  struct Glyph {
    Surface ink;  // none for a blank
    int left = 0;
  };
  Glyph Draw(char32_t character, int size);

 private:
  Font();
  TTF_Font* FaceWith(char32_t character, int size);

  std::vector<std::unique_ptr<TTF_Font, FreeWith<TTF_CloseFont>>> faces_;
  std::unordered_map<char32_t, float> advances_;
};

}  // namespace engine
