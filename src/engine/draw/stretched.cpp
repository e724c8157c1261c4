#include "engine/draw/stretched.h"

#include <algorithm>
#include <vector>

#include "engine/draw/picture.h"

namespace engine {
namespace {

Surface Stretch(const SDL_Surface& from, const SDL_Rect& part, SDL_Point size, int flip) {
  Surface to = MakeSurface(size.x, size.y);
  // Each pixel takes what lies under its middle.
  const auto under = [](int place, int length, int pixels, bool flipped) {
    const int found = (2 * place + 1) * pixels / (2 * length);
    return flipped ? pixels - 1 - found : found;
  };
  std::vector<int> columns;
  for (int x = 0; x < size.x; ++x) {
    columns.push_back(part.x + under(x, size.x, part.w, (flip & SDL_FLIP_HORIZONTAL) != 0));
  }
  for (int y = 0; y < size.y; ++y) {
    const Uint32* row =
        PixelRow(from, part.y + under(y, size.y, part.h, (flip & SDL_FLIP_VERTICAL) != 0));
    std::ranges::transform(columns, PixelRow(*to, y), [row](int x) { return row[x]; });
  }
  return to;
}

}  // namespace

SDL_Texture* Stretched::Find(SDL_Renderer& renderer, Picture& picture, const SDL_Rect& part,
                             SDL_Point size, int flip) {
  const auto [found, is_new] =
      copies_.try_emplace({picture.number(), part.x, part.y, part.w, part.h, size.x, size.y, flip});
  Copy& copy = found->second;
  copy.last_frame = frame_;
  if (!is_new && !copy.texture) {
    copy.texture.reset(MakeTexture(renderer, *Stretch(picture.pixels(), part, size, flip)));
  }
  return copy.texture.get();
}

void Stretched::EndFrame() {
  constexpr std::uint32_t kLong = 300;
  if (++frame_ % kLong != 0) return;
  std::erase_if(copies_,
                [this](const auto& copy) { return frame_ - copy.second.last_frame > kLong; });
}

}  // namespace engine
