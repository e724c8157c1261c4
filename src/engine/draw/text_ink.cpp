#include "engine/draw/text_ink.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/blend.h"
#include "engine/draw/font.h"

namespace engine {
namespace {

constexpr Colour kEdge = {0.09f, 0.08f, 0.13f, 1};

int Round(float value) {
  return static_cast<int>(std::lround(value));
}

// The font is sharp at multiples of 16 pixels, so what is nearly that high is written that high.
int SharpSize(float pixels) {
  const float sharp = std::round(pixels / 16) * 16;
  const bool near = sharp > 0 && sharp >= pixels * 0.85f && sharp <= pixels * 1.05f;
  return std::max(1, Round(near ? sharp : pixels));
}

struct Stamp {
  Font::Glyph glyph;
  int x, y;       // upper left corner
  int bold_step;  // from the first stroke of a bold character to the second
  const TextLayout::Run* run;
};

Uint32 Pack(const Colour& colour, float alpha) {
  const auto byte = [](float part) {
    return static_cast<Uint32>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255));
  };
  return byte(alpha) << 24 | byte(colour.r) << 16 | byte(colour.g) << 8 | byte(colour.b);
}

// Lays a colour over a pixel that may be clear so far.
void Blend(Uint32& pixel, const Colour& colour, float alpha) {
  const float below = static_cast<float>(pixel >> 24) / 255;
  if (alpha >= 1 || below == 0) {
    pixel = Pack(colour, alpha);
    return;
  }
  const float whole = alpha + below * (1 - alpha);
  const auto mix = [&](float part, int shift) {
    const float old = static_cast<float>(pixel >> shift & 0xFF) / 255;
    return (part * alpha + old * below * (1 - alpha)) / whole;
  };
  pixel = Pack({mix(colour.r, 16), mix(colour.g, 8), mix(colour.b, 0)}, whole);
}

class Writer {
 public:
  explicit Writer(SDL_Surface& to) : to_(to) {}

  void Put(const Stamp& stamp, int dx, int dy, const Colour& upper, const Colour& lower) {
    PutOnce(*stamp.glyph.ink, stamp.x + dx, stamp.y + dy, upper, lower);
    if (stamp.bold_step == 0) return;
    PutOnce(*stamp.glyph.ink, stamp.x + dx + stamp.bold_step, stamp.y + dy, upper, lower);
  }

 private:
  void PutOnce(const SDL_Surface& ink, int left, int top, const Colour& upper,
               const Colour& lower) {
    for (int y = std::max(0, -top); y < std::min(ink.h, to_.h - top); ++y) {
      const float depth = ink.h > 1 ? static_cast<float>(y) / static_cast<float>(ink.h - 1) : 0;
      const Colour colour = Mix(upper, lower, depth);
      const Uint32* from = PixelRow(ink, y);
      Uint32* to = PixelRow(to_, top + y);
      for (int x = std::max(0, -left); x < std::min(ink.w, to_.w - left); ++x) {
        const Uint32 cover = from[x] >> 24;
        if (cover != 0) Blend(to[left + x], colour, static_cast<float>(cover) / 255 * colour.a);
      }
    }
  }

  SDL_Surface& to_;
};

void PutPicture(SDL_Surface& to, const Sprite::Part& part, SDL_Rect place) {
  const SDL_Rect source = {part.x, part.y, part.width, part.height};
  SDL_Surface& pixels = part.picture->pixels();
  SDL_SetSurfaceBlendMode(&pixels, SDL_BLENDMODE_NONE);
  SDL_BlitScaled(&pixels, &source, &to, &place);
}

}  // namespace

Surface WriteText(const std::vector<TextLayout::Run>& runs, Vec2 size, float scale, float outline,
                  int margin) {
  Surface surface = MakeSurface(static_cast<int>(std::ceil(size.x * scale)) + 2 * margin,
                                static_cast<int>(std::ceil(size.y * scale)) + 2 * margin);
  std::vector<Stamp> stamps;
  for (const TextLayout::Run& run : runs) {
    const int height = SharpSize(run.size * scale);
    const float base = (run.at.y + run.size * Font::kDescent) * scale;
    const int top = margin + Round(-base - static_cast<float>(height) * (1 - Font::kDescent));
    float pen = run.at.x;
    if (run.picture) {
      PutPicture(*surface, *run.picture.part(), {margin + Round(pen * scale), top, height, height});
      continue;
    }
    const int bold_step = run.bold ? std::max(1, Round(run.size * scale * Font::kBoldStep)) : 0;
    for (const char32_t character : run.characters) {
      Font::Glyph glyph = Font::Get().Draw(character, height);
      if (glyph.ink) {
        const int left = margin + Round(pen * scale) + glyph.left;
        stamps.push_back({std::move(glyph), left, top, bold_step, &run});
      }
      pen += (Font::Get().Advance(character) + (run.bold ? Font::kBoldStep : 0)) * run.size;
    }
  }

  Writer writer(*surface);
  const int edge = Round(outline);
  if (edge > 0) {
    for (const Stamp& stamp : stamps) {
      for (int dx = -edge; dx <= edge; ++dx) {
        for (int dy = -edge; dy <= edge; ++dy) writer.Put(stamp, dx, dy, kEdge, kEdge);
      }
    }
  }
  for (const Stamp& stamp : stamps) {
    writer.Put(stamp, 0, 0, stamp.run->colour, stamp.run->lower_colour);
  }
  return surface;
}

}  // namespace engine
