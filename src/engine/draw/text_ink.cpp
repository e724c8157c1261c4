/*
 * Turns laid-out runs of text into a surface of pixels. WriteText writes the characters with a Pen
 * for each run, then lays the edge under them and puts the pictures in last, so that they get
 * none. A Pen first spreads each row of dots across, then mixes these covers downwards into rows
 * of pixels and inks them. Packed colours hold their alpha in the top byte, and the other channels
 * are not multiplied by it.
 */
#include "engine/draw/text_ink.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/draw/blend.h"
#include "engine/draw/font.h"

namespace engine {
namespace {

constexpr Colour kEdge = {0.09f, 0.08f, 0.13f, 1};

int ToPixels(float value) {
  return static_cast<int>(std::lround(value));
}

// The font is sharp at multiples of 16 pixels, so what is nearly that high is written that high.
int SharpSize(float pixels) {
  // It may shrink further than it may grow: 18 becomes 16 and 31 becomes 32, but 30 stays, since
  // 32 is more than 1.05 times as much. The result is at least 1, so that no height is zero.
  const float sharp = std::round(pixels / 16) * 16;
  const bool near = sharp > 0 && sharp >= pixels * 0.85f && sharp <= pixels * 1.05f;
  return std::max(1, ToPixels(near ? sharp : pixels));
}

Uint32 Pack(const Colour& colour, float alpha) {
  const auto byte = [](float part) {
    return static_cast<Uint32>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255));
  };
  return byte(alpha) << 24 | byte(colour.r) << 16 | byte(colour.g) << 8 | byte(colour.b);
}

// One colour over another, both with their alpha.
Uint32 Over(Uint32 upper, Uint32 lower) {
  const Uint32 alpha = upper >> 24;
  // The lower colour counts only as far as the upper lets it through: an upper alpha of 128 over
  // 255 leaves 127, 255 as a whole. Returning early when nothing is left also keeps the division
  // below from meeting zero.
  const Uint32 below = (lower >> 24) * (255 - alpha) / 255;
  if (below == 0) return upper;
  const Uint32 whole = alpha + below;
  const auto mix = [&](int shift) {
    return ((upper >> shift & 0xFF) * alpha + (lower >> shift & 0xFF) * below) / whole << shift;
  };
  return whole << 24 | mix(16) | mix(8) | mix(0);
}

Uint32 Fade(Uint32 colour, Uint32 cover) {
  return (colour >> 24) * cover / 255 << 24 | (colour & 0xFFFFFF);
}

// How much of every pixel of a row is covered, from 0 to 255.
using Cover = std::vector<Uint8>;

// Turns the dots of one height into pixels. Where a dot is no whole number of pixels, strokes begin
// on one and end within one, so that all of them look alike.
class Pen {
 public:
  Pen(int height, bool heavy) : dot_(static_cast<float>(height) / Font::kRows), heavy_(heavy) {}

  // `colours` has one for each row of pixels.
  void Write(SDL_Surface& to, const Font::Glyph& glyph, int left, int top,
             const std::vector<Uint32>& colours) {
    // No gap between two strokes closes: those of wide characters are narrower.
    const float growth = !heavy_ ? 0 : glyph.advance == 1 ? dot_ / 3 : dot_ * 2 / 3;
    // With dots of 3 pixels, heavy strokes are 4 wide in a wide character and 5 in others.
    stroke_ = dot_ + growth;
    // Each row of dots is spread across only once, however many rows of pixels it reaches into.
    for (std::size_t row = 0; row < rows_.size(); ++row) CoverRow(glyph.rows[row], rows_[row]);
    left += ToPixels(static_cast<float>(glyph.left) * dot_);
    // Rows beyond the surface are cut off, and so are those for which there is no colour.
    const int bottom = std::min(to.h - top, static_cast<int>(colours.size()));
    for (int y = std::max(0, -top); y < bottom; ++y) {
      MixRows(y);
      Put(PixelRow(to, top + y), to.w, left, colours[static_cast<std::size_t>(y)]);
    }
  }

 private:
  // Small dots share pixels and keep their exact places.
  float Start(int dot) const {
    // At 2.5 pixels a dot, the first four begin at 0, 2, 5 and 7.
    const float start = static_cast<float>(dot) * dot_;
    return dot_ < 1 ? start : std::floor(start);
  }

  static Uint8 Byte(float part) { return static_cast<Uint8>(std::clamp(part, 0.0f, 1.0f) * 255); }

  void CoverRow(std::uint32_t dots, Cover& cover) const {
    cover.clear();
    // The lowest bit is the leftmost dot. Neighbours become one stroke, so that rounding opens no
    // gap within it: bits 0110 give first 1 and last 2.
    for (int first = 0; dots >> first != 0; ++first) {
      if ((dots >> first & 1) == 0) continue;
      int last = first;
      while ((dots >> last & 2) != 0) ++last;
      const float start = Start(first);
      const float end = Start(last) + stroke_;
      // Later strokes end further right, so this only grows the row, and the new pixels begin at
      // 0.
      cover.resize(static_cast<std::size_t>(std::ceil(end)));
      for (auto x = static_cast<std::size_t>(start); x < cover.size(); ++x) {
        const auto pixel = static_cast<float>(x);
        const float part = std::min(pixel + 1, end) - std::max(pixel, start);
        // Two strokes can share a pixel, so their parts add up, with 255 as the limit.
        cover[x] = static_cast<Uint8>(std::min(255, cover[x] + Byte(part)));
      }
      first = last;
    }
  }

  // One row of pixels, from the rows of dots that reach into it.
  void MixRows(int y) {
    const auto pixel = static_cast<float>(y);
    mixed_.clear();
    // Starts at the lowest row of dots that can touch this row of pixels and goes up until the ink
    // of one ends above it.
    int dot = std::min(Font::kRows - 1, static_cast<int>((pixel + 1) / dot_));
    for (; dot >= 0 && Start(dot) + stroke_ > pixel; --dot) {
      const float start = Start(dot);
      const float part = std::min(pixel + 1, start + stroke_) - std::max(pixel, start);
      if (part <= 0) continue;
      const Cover& row = rows_[static_cast<std::size_t>(dot)];
      // Full weight is 256, not 255, so that the shift by 8 leaves a cover of 255 whole.
      const auto weight = static_cast<int>(std::min(part, 1.0f) * 256);
      if (mixed_.size() < row.size()) mixed_.resize(row.size());
      for (std::size_t x = 0; x < row.size(); ++x) {
        const int cover = row[x] * weight >> 8;
        // Small dots each fill their own share of a pixel, so they add up. Larger ones can overlap
        // when heavy, and adding would make the overlap too dark.
        mixed_[x] = static_cast<Uint8>(dot_ < 1 ? std::min(255, mixed_[x] + cover)
                                                : std::max<int>(mixed_[x], cover));
      }
      if (weight == 256 || dot_ < 1 || dot + 1 == Font::kRows || pixel >= Start(dot + 1)) continue;
      // What goes on below has no seam.
      const Cover& below = rows_[static_cast<std::size_t>(dot + 1)];
      for (std::size_t x = 0; x < std::min(row.size(), below.size()); ++x) {
        mixed_[x] = std::max(mixed_[x], std::min(row[x], below[x]));
      }
    }
  }

  void Put(Uint32* to, int width, int left, Uint32 colour) const {
    const int end = std::min(static_cast<int>(mixed_.size()), width - left);
    for (int x = std::max(0, -left); x < end; ++x) {
      const Uint32 cover = mixed_[static_cast<std::size_t>(x)];
      if (cover == 0) continue;
      Uint32& pixel = to[left + x];
      const Uint32 ink = cover == 255 ? colour : Fade(colour, cover);
      // Full ink hides what is there and an empty pixel has nothing to blend with, so both skip
      // the mixing.
      pixel = ink >> 24 == 255 || pixel == 0 ? ink : Over(ink, pixel);
    }
  }

  float dot_;         // pixels for one
  float stroke_ = 0;  // how wide its ink is
  bool heavy_;
  std::array<Cover, Font::kRows> rows_;
  Cover mixed_;
};

// Lays a dark edge under all that is written so far.
void AddEdge(SDL_Surface& ink, int width) {
  const int columns = ink.w;
  const int rows = ink.h;
  // Spreading across here and downwards below gives a square around each pixel, 5 by 5 for a width
  // of 2, at less cost than visiting the whole square each time.
  Cover wide(static_cast<std::size_t>(columns * rows));
  const auto at = [columns](int x, int y) { return static_cast<std::size_t>(y * columns + x); };
  for (int y = 0; y < rows; ++y) {
    const Uint32* row = PixelRow(ink, y);
    for (int x = 0; x < columns; ++x) {
      const auto cover = static_cast<Uint8>(row[x] >> 24);
      if (cover == 0) continue;
      for (int near = std::max(0, x - width); near <= std::min(columns - 1, x + width); ++near) {
        wide[at(near, y)] = std::max(wide[at(near, y)], cover);
      }
    }
  }
  const Uint32 edge = Pack(kEdge, 1);
  Cover cover(static_cast<std::size_t>(columns));
  for (int y = 0; y < rows; ++y) {
    std::fill(cover.begin(), cover.end(), Uint8{0});
    for (int near = std::max(0, y - width); near <= std::min(rows - 1, y + width); ++near) {
      for (int x = 0; x < columns; ++x) {
        cover[static_cast<std::size_t>(x)] =
            std::max(cover[static_cast<std::size_t>(x)], wide[at(x, near)]);
      }
    }
    // The ink may be changed from here on, because the second pass reads only the spread covers;
    // an edge already laid does not spread again.
    Uint32* row = PixelRow(ink, y);
    for (int x = 0; x < columns; ++x) {
      const Uint32 under = cover[static_cast<std::size_t>(x)];
      if (under != 0 && row[x] >> 24 != 255) row[x] = Over(row[x], Fade(edge, under));
    }
  }
}

void PutPicture(SDL_Surface& to, const Sprite::Part& part, SDL_Rect place) {
  const SDL_Rect source = {part.x, part.y, part.width, part.height};
  SDL_Surface& pixels = part.picture->pixels();
  // Without blending, the picture replaces the pixels in its place, alpha included.
  SDL_SetSurfaceBlendMode(&pixels, SDL_BLENDMODE_NONE);
  SDL_BlitScaled(&pixels, &source, &to, &place);
}

// From the top of a run down, with what heavy strokes add below.
std::vector<Uint32> RowColours(const TextLayout::Run& run, int height) {
  // Pen::Write stops where the colours end, so without the extra rows the foot of heavy strokes
  // would be missing. They keep the lower colour, since the depth stops at 1.
  std::vector<Uint32> colours(static_cast<std::size_t>(height + height / Font::kRows + 1));
  for (std::size_t y = 0; y < colours.size(); ++y) {
    const float depth = std::min(1.0f, static_cast<float>(y) / static_cast<float>(height));
    const Colour colour = Mix(run.colour, run.lower_colour, depth);
    colours[y] = Pack(colour, colour.a);
  }
  return colours;
}

}  // namespace

Surface WriteText(const std::vector<TextLayout::Run>& runs, Vec2 size, float scale, float outline,
                  int margin) {
  Surface surface = MakeSurface(static_cast<int>(std::ceil(size.x * scale)) + 2 * margin,
                                static_cast<int>(std::ceil(size.y * scale)) + 2 * margin);
  const auto height_of = [scale](const TextLayout::Run& run) {
    return SharpSize(run.size * scale);
  };
  const auto top_of = [&](const TextLayout::Run& run) {
    // The line on which the characters stand is found from the size as set, then the top from the
    // height as written. So a run whose height SharpSize changes still stands level with its
    // neighbours.
    const float base = (run.at.y + run.size * Font::kDescent) * scale;
    return margin + ToPixels(-base - static_cast<float>(height_of(run)) * (1 - Font::kDescent));
  };
  for (const TextLayout::Run& run : runs) {
    if (run.picture) continue;
    Pen pen(height_of(run), run.heavy);
    const std::vector<Uint32> colours = RowColours(run, height_of(run));
    float x = run.at.x;
    for (const char32_t character : run.characters) {
      const Font::Glyph& glyph = Font::Get().Find(character);
      // The place is summed in units and rounded only here, so that rounding errors do not pile up
      // along the run.
      pen.Write(*surface, glyph, margin + ToPixels(x * scale), top_of(run), colours);
      x += (glyph.advance + (run.heavy ? Font::kHeavyStep : 0)) * run.size;
    }
  }
  // This must come after all characters and before the pictures. An outline under half a pixel
  // rounds to none.
  if (ToPixels(outline) > 0) AddEdge(*surface, ToPixels(outline));
  for (const TextLayout::Run& run : runs) {
    if (!run.picture) continue;
    const int height = height_of(run);
    PutPicture(*surface, *run.picture.part(),
               {margin + ToPixels(run.at.x * scale), top_of(run), height, height});
  }
  return surface;
}

}  // namespace engine
