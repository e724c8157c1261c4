/*
 * Draws a rectangular part of a surface as a parallelogram, working out each pixel on the CPU.
 * Around gives the box of whole pixels that encloses the shape. Draw goes through a given box,
 * maps each pixel back into the part, writes the result to a streaming texture and has the
 * renderer copy that, tinted, to the screen. The texture is kept between calls and only ever
 * grows.
 */
#include "engine/draw/turned.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "engine/draw/picture.h"

namespace engine {

SDL_Rect Turned::Around(const Corner& corner) {
  const auto [at, across, down] = corner;
  // An edge that leads left or up pulls the start of the box with it: at.x 10, across.x -4 and
  // down.x 3 give a left of 6 and a right of 13.
  const float left = at.x + std::min(across.x, 0.0f) + std::min(down.x, 0.0f);
  const float top = at.y + std::min(across.y, 0.0f) + std::min(down.y, 0.0f);
  const float right = left + std::abs(across.x) + std::abs(down.x);
  const float bottom = top + std::abs(across.y) + std::abs(down.y);
  const int x = static_cast<int>(std::floor(left));
  const int y = static_cast<int>(std::floor(top));
  return {x, y, static_cast<int>(std::ceil(right)) - x, static_cast<int>(std::ceil(bottom)) - y};
}

void Turned::Draw(SDL_Renderer& renderer, const SDL_Surface& from, const SDL_Rect& part,
                  const Corner& corner, const SDL_Rect& place, const SDL_Color& tint) {
  const auto [at, across, down] = corner;
  // Negative for a mirrored part, which the divisions below carry through. At 0 the shape is a
  // line or a point, and they would divide by zero.
  const float area = across.x * down.y - across.y * down.x;
  if (area == 0) return;
  if (place.w > size_.x || place.h > size_.y) {
    size_ = {std::max(place.w, size_.x), std::max(place.h, size_.y)};
    texture_.reset(
        SDL_CreateTexture(&renderer, kPixelFormat, SDL_TEXTUREACCESS_STREAMING, size_.x, size_.y));
    SDL_SetTextureBlendMode(texture_.get(), SDL_BLENDMODE_BLEND);
  }
  const SDL_Rect used = {0, 0, place.w, place.h};
  void* pixels = nullptr;
  int pitch = 0;
  if (SDL_LockTexture(texture_.get(), &used, &pixels, &pitch) != 0) return;

  // Each pixel takes what lies under its middle. One step to the right leads so far in the part, in
  // parts of a pixel.
  constexpr float kOne = 1 << 16;
  const float columns = static_cast<float>(part.w) * kOne / area;
  const float rows = static_cast<float>(part.h) * kOne / area;
  // Both steps come from the inverse of the two edges. A part 32 wide drawn unturned at 64 gives a
  // step_x of 32768, half a source pixel.
  const auto step_x = static_cast<std::int64_t>(down.y * columns);
  const auto step_y = static_cast<std::int64_t>(-across.y * rows);
  const auto width = static_cast<std::uint64_t>(part.w);
  const auto height = static_cast<std::uint64_t>(part.h);
  const Uint32* const source = PixelRow(from, part.y) + part.x;
  const int source_pitch = from.pitch / 4;
  for (int y = 0; y < place.h; ++y) {
    auto* const to = reinterpret_cast<Uint32*>(static_cast<char*>(pixels) + y * pitch);
    const float dx = static_cast<float>(place.x) + 0.5f - at.x;
    const float dy = static_cast<float>(place.y + y) + 0.5f - at.y;
    auto column = static_cast<std::int64_t>((dx * down.y - dy * down.x) * columns);
    auto row = static_cast<std::int64_t>((dy * across.x - dx * across.y) * rows);
    for (int x = 0; x < place.w; ++x, column += step_x, row += step_y) {
      const std::int64_t from_x = column >> 16;
      const std::int64_t from_y = row >> 16;
      // A negative index turns into a huge unsigned one, so one comparison checks both ends.
      const bool inside =
          static_cast<std::uint64_t>(from_x) < width && static_cast<std::uint64_t>(from_y) < height;
      // Pixels outside must be written too, because a locked streaming texture need not hold its
      // former content.
      to[x] = inside ? source[from_y * source_pitch + from_x] : 0;
    }
  }
  SDL_UnlockTexture(texture_.get());
  SDL_SetTextureColorMod(texture_.get(), tint.r, tint.g, tint.b);
  SDL_SetTextureAlphaMod(texture_.get(), tint.a);
  SDL_RenderCopy(&renderer, texture_.get(), &used, &place);
}

}  // namespace engine
