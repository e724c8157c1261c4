/*
 * Opens the font files that are installed and turns characters into rows of bits. Find answers
 * from glyphs_ and calls Read only for a character it has not met; Read takes the first face that
 * has the character.
 */
#include "engine/draw/font.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>
#include <string>

#include "engine/draw/picture.h"

namespace engine {
namespace {

// The second file has what lies beyond U+FFFF.
constexpr const char* kFolders[] = {
    "/usr/share/fonts/opentype/unifont/",
    "/usr/share/fonts/unifont/",
    "/usr/local/share/fonts/",
};
constexpr const char* kFiles[] = {"unifont.otf", "unifont_upper.otf"};

}  // namespace

Font& Font::Get() {
  // Never closed: texts may outlive everything else.
  static Font& font = *new Font();
  return font;
}

Font::Font() {
  if (TTF_Init() != 0) throw std::runtime_error(TTF_GetError());
  for (const char* name : kFiles) {
    // The first folder that has the file wins. A missing file is passed over, but one that is
    // there and cannot be opened throws.
    for (const char* folder : kFolders) {
      const std::string file = std::string(folder) + name;
      if (!std::filesystem::exists(file)) continue;
      faces_.emplace_back(TTF_OpenFont(file.c_str(), kRows));
      if (!faces_.back()) throw std::runtime_error(TTF_GetError());
      TTF_SetFontHinting(faces_.back().get(), TTF_HINTING_NONE);
      break;
    }
  }
  if (faces_.empty()) {
    throw std::runtime_error("the font GNU Unifont is missing (package fonts-unifont)");
  }
}

const Font::Glyph& Font::Find(char32_t character) {
  // The reference stays good while more glyphs are added, since an unordered_map does not move its
  // elements.
  const auto [known, added] = glyphs_.try_emplace(character);
  if (added) known->second = Read(character);
  return known->second;
}

Font::Glyph Font::Read(char32_t character) {
  // If no face has the character, the first one draws its sign for a missing glyph.
  TTF_Font* face = faces_.front().get();
  for (const auto& other : faces_) {
    if (!TTF_GlyphIsProvided32(other.get(), character)) continue;
    face = other.get();
    break;
  }
  Glyph glyph;
  int left = 0;
  int advance = kRows;
  TTF_GlyphMetrics32(face, character, &left, nullptr, nullptr, nullptr, &advance);
  // A half-wide character advances 8 dots of 16, which gives 0.5.
  glyph.advance = static_cast<float>(advance) / kRows;
  glyph.left = std::min(left, 0);
  const Surface drawn(TTF_RenderGlyph32_Blended(face, character, {255, 255, 255, 255}));
  if (!drawn) return glyph;  // a blank
  for (int y = 0; y < std::min(drawn->h, kRows); ++y) {
    const Uint32* row = PixelRow(*drawn, y);
    // A row has 32 bits, so further columns are cut off.
    for (int x = 0; x < std::min(drawn->w, 32); ++x) {
      // The top bit is set from an alpha of 128 upwards, which makes a dot either full or absent.
      if (row[x] >> 31 != 0) glyph.rows[static_cast<std::size_t>(y)] |= 1u << x;
    }
  }
  return glyph;
}

}  // namespace engine
