#include "engine/draw/font.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>
#include <string>

namespace engine {
namespace {

constexpr int kCell = 16;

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
    for (const char* folder : kFolders) {
      const std::string file = std::string(folder) + name;
      if (!std::filesystem::exists(file)) continue;
      faces_.emplace_back(TTF_OpenFont(file.c_str(), kCell));
      if (!faces_.back()) throw std::runtime_error(TTF_GetError());
      TTF_SetFontHinting(faces_.back().get(), TTF_HINTING_NONE);
      break;
    }
  }
  if (faces_.empty()) {
    throw std::runtime_error("the font GNU Unifont is missing (package fonts-unifont)");
  }
}

TTF_Font* Font::FaceWith(char32_t character, int size) {
  TTF_Font* face = faces_.front().get();
  for (const auto& other : faces_) {
    if (!TTF_GlyphIsProvided32(other.get(), character)) continue;
    face = other.get();
    break;
  }
  TTF_SetFontSize(face, size);
  return face;
}

float Font::Advance(char32_t character) {
  const auto [known, added] = advances_.try_emplace(character, 0.0f);
  if (added) {
    int advance = kCell;
    TTF_GlyphMetrics32(FaceWith(character, kCell), character, nullptr, nullptr, nullptr, nullptr,
                       &advance);
    known->second = static_cast<float>(advance) / kCell;
  }
  return known->second;
}

Font::Glyph Font::Draw(char32_t character, int size) {
  TTF_Font* face = FaceWith(character, size);
  int left = 0;
  TTF_GlyphMetrics32(face, character, &left, nullptr, nullptr, nullptr, nullptr);
  return {Surface(TTF_RenderGlyph32_Blended(face, character, {255, 255, 255, 255})),
          std::min(left, 0)};
}

}  // namespace engine
