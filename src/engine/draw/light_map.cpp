/*
 * Darkens a finished picture by multiplying it with a small texture of light. Shade fills that
 * texture with the general light, adds each glow to it, and then stretches it over the picture.
 * Make runs at the first Shade and builds the texture and the one round glow that serves for all
 * lights.
 */
#include "engine/draw/light_map.h"

#include <algorithm>
#include <utility>

#include "engine/text/vectors.h"

namespace engine {
namespace {

// Light is soft, so its map needs only one cell for so many pixels.
constexpr int kCell = 4;

// White, and ever clearer from its middle to its edge.
Surface MakeGlow() {
  constexpr int kSize = 64;
  Surface glow = MakeSurface(kSize, kSize);
  for (int y = 0; y < kSize; ++y) {
    Uint32* row = PixelRow(*glow, y);
    for (int x = 0; x < kSize; ++x) {
      const Vec2 from_middle = {static_cast<float>(2 * x + 1) / kSize - 1,
                                static_cast<float>(2 * y + 1) / kSize - 1};
      // Halfway to the edge this is 0.75, whose square gives an alpha of 143. The corners lie
      // beyond the circle and would be negative without the max.
      const float light = std::max(0.0f, 1 - LengthSquared(from_middle));
      row[x] = static_cast<Uint32>(light * light * 255 + 0.5f) << 24 | 0xFFFFFF;
    }
  }
  return glow;
}

}  // namespace

// Rounds up so that the last pixels are covered too: 1081 pixels need 271 cells.
LightMap::LightMap(std::shared_ptr<SDL_Renderer> renderer, int width, int height)
    : renderer_(std::move(renderer)),
      size_{(width + kCell - 1) / kCell, (height + kCell - 1) / kCell} {}

void LightMap::Make() {
  glow_ = std::make_unique<Picture>(MakeGlow());
  map_.reset(
      SDL_CreateTexture(renderer_.get(), kPixelFormat, SDL_TEXTUREACCESS_TARGET, size_.x, size_.y));
  SDL_SetTextureBlendMode(map_.get(), SDL_BLENDMODE_MOD);
  SDL_SetTextureScaleMode(map_.get(), SDL_ScaleModeLinear);
}

void LightMap::Shade(const SDL_Color& everywhere, const std::vector<Glow>& glows) {
  // glow_ also tells that Make has run, so a texture that was refused is not asked for again at
  // every picture.
  if (!glow_) Make();
  if (!map_) return;  // the renderer refuses it
  SDL_Renderer* renderer = renderer_.get();
  SDL_SetRenderTarget(renderer, map_.get());
  SDL_SetRenderDrawColor(renderer, everywhere.r, everywhere.g, everywhere.b, 255);
  SDL_RenderClear(renderer);
  SDL_Texture* light = glow_->TextureFor(renderer_);
  // Adding lets lights that overlap brighten each other, up to full white.
  SDL_SetTextureBlendMode(light, SDL_BLENDMODE_ADD);
  for (const auto& [middle, radius, colour] : glows) {
    const SDL_FRect place = {(middle.x - radius) / kCell, (middle.y - radius) / kCell,
                             2 * radius / kCell, 2 * radius / kCell};
    SDL_SetTextureColorMod(light, colour.r, colour.g, colour.b);
    SDL_RenderCopyF(renderer, light, nullptr, &place);
  }
  SDL_SetRenderTarget(renderer, nullptr);
  // May reach up to three pixels past the picture, so that each cell keeps its exact size and the
  // lights stay in place.
  const SDL_Rect all = {0, 0, size_.x * kCell, size_.y * kCell};
  SDL_RenderCopy(renderer, map_.get(), nullptr, &all);
}

}  // namespace engine
