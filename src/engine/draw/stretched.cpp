/*
 * Keeps parts of pictures as textures already scaled and flipped, so that a renderer can copy them
 * as they are. Find notes each request and has Stretch fill the copy when the request repeats;
 * EndFrame counts the frames by which old copies are told.
 */
#include "engine/draw/stretched.h"

#include <algorithm>
#include <vector>

#include "engine/draw/picture.h"

namespace engine {
namespace {

constexpr std::uint32_t kSecond = 60;  // frames
constexpr std::uint32_t kLong = 9 * kSecond;

void Stretch(Stretched::Copy& copy, SDL_Renderer& renderer, const SDL_Surface& from,
             const SDL_Rect& part, SDL_Point size, int flip) {
  copy.texture.reset(
      SDL_CreateTexture(&renderer, kPixelFormat, SDL_TEXTUREACCESS_STREAMING, size.x, size.y));
  SDL_Texture* texture = copy.texture.get();
  void* pixels = nullptr;
  int pitch = 0;
  if (!texture || SDL_LockTexture(texture, nullptr, &pixels, &pitch) != 0) return;
  constexpr int kLarge = 1 << 16;
  const bool is_large = size.x * size.y > kLarge;
  // Each pixel takes what lies under its middle.
  const auto under = [](int place, int length, int count, bool flipped) {
    // In whole numbers, 2 pixels stretched to 4 give 2/8, 6/8, 10/8 and 14/8, so 0, 0, 1, 1. The
    // 64 bits keep the product from overflowing.
    const int found = static_cast<int>((2 * std::int64_t{place} + 1) * count / (2 * length));
    return flipped ? count - 1 - found : found;
  };
  std::vector<int> columns;
  for (int x = 0; x < size.x; ++x) {
    columns.push_back(part.x + under(x, size.x, part.w, (flip & SDL_FLIP_HORIZONTAL) != 0));
  }
  const Uint32* last = nullptr;
  for (int y = 0; y < size.y; ++y) {
    const Uint32* row =
        PixelRow(from, part.y + under(y, size.y, part.h, (flip & SDL_FLIP_VERTICAL) != 0));
    auto* const to = reinterpret_cast<Uint32*>(static_cast<char*>(pixels) + y * pitch);
    if (row == last) {
      // The same source row gives the same result, so the finished row above is copied. The pitch
      // counts bytes, four for a pixel.
      std::copy_n(to - pitch / 4, size.x, to);
    } else {
      std::ranges::transform(columns, to, [row](int x) { return row[x]; });
    }
    if (!is_large) copy.rows.push_back(row == last ? copy.rows.back() : ShownRow::Of(to, size.x));
    last = row;
  }
  SDL_UnlockTexture(texture);
}

}  // namespace

const Stretched::Copy* Stretched::Find(SDL_Renderer& renderer, Picture& picture,
                                       const SDL_Rect& part, SDL_Point size, int flip) {
  // A map leaves its entries in place when others join, so a copy handed out stays valid until
  // EndFrame erases it.
  const auto [found, is_new] =
      copies_.try_emplace({picture.number(), part.x, part.y, part.w, part.h, size.x, size.y, flip});
  Copy& copy = found->second;
  copy.last_frame = frame_;
  // The first request only leaves an empty entry. If no texture can be made, later requests try
  // again.
  if (!is_new && !copy.texture) {
    Stretch(copy, renderer, picture.pixels(), part, size, flip);
    picture.Rest();
  }
  return copy.texture ? &copy : nullptr;
}

void Stretched::EndFrame() {
  if (++frame_ % kSecond != 0) return;
  // This runs on every 60th frame, so a copy goes 541 to 600 frames after its last use.
  std::erase_if(copies_,
                [this](const auto& copy) { return frame_ - copy.second.last_frame > kLong; });
}

}  // namespace engine
