#include "engine/draw/picture.h"

#include <SDL_image.h>

#include <algorithm>
#include <array>
#include <fstream>

#include "engine/data/source.h"
#include "engine/text/log.h"

namespace engine {
namespace {

// Width and height stand at a fixed place in every PNG file.
std::pair<int, int> ReadSize(const std::string& file) {
  std::array<unsigned char, 24> head{};
  std::ifstream stream(file, std::ios::binary);
  stream.read(reinterpret_cast<char*>(head.data()), head.size());
  if (!stream || head[1] != 'P' || head[2] != 'N' || head[3] != 'G') {
    throw DataError(file + ": no PNG picture");
  }
  const auto number = [&](int at) {
    return head[at] << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3];
  };
  return {number(16), number(20)};
}

}  // namespace

Surface MakeSurface(int width, int height) {
  Surface surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, kPixelFormat));
  if (!surface) throw std::runtime_error(SDL_GetError());
  return surface;
}

Uint32* PixelRow(const SDL_Surface& surface, int y) {
  return reinterpret_cast<Uint32*>(static_cast<char*>(surface.pixels) + y * surface.pitch);
}

Picture::Picture(std::string file) : file_(std::move(file)) {
  std::tie(width_, height_) = ReadSize(file_);
}

Picture::Picture(Surface pixels)
    : width_(pixels->w), height_(pixels->h), pixels_(std::move(pixels)) {}

Picture::~Picture() {
  if (const auto renderer = renderer_.lock()) SDL_DestroyTexture(texture_);
}

SDL_Surface& Picture::pixels() {
  if (!pixels_) {
    const Surface decoded(IMG_Load(file_.c_str()));
    if (decoded) pixels_.reset(SDL_ConvertSurfaceFormat(decoded.get(), kPixelFormat, 0));
    if (!pixels_) {
      LogError(file_ + ": " + SDL_GetError());
      pixels_ = MakeSurface(width_, height_);
    }
  }
  return *pixels_;
}

bool Picture::IsOpaque(const SDL_Rect& part) {
  const auto [known, is_new] = opaque_.try_emplace({part.x, part.y, part.w, part.h}, true);
  if (!is_new) return known->second;
  const SDL_Surface& all = pixels();
  for (int y = part.y; y < part.y + part.h && known->second; ++y) {
    const Uint32* row = PixelRow(all, y);
    known->second = std::all_of(row + part.x, row + part.x + part.w,
                                [](Uint32 pixel) { return pixel >> 24 == 0xFF; });
  }
  return known->second;
}

SDL_Texture* Picture::TextureFor(const std::shared_ptr<SDL_Renderer>& renderer) {
  if (renderer_.owner_before(renderer) || renderer.owner_before(renderer_)) {
    renderer_ = renderer;
    texture_ = SDL_CreateTextureFromSurface(renderer.get(), &pixels());
    if (texture_) {
      SDL_SetTextureBlendMode(texture_, SDL_BLENDMODE_BLEND);
      SDL_SetTextureScaleMode(texture_, SDL_ScaleModeNearest);
    } else {
      LogError(SDL_GetError());
    }
  }
  return texture_;
}

}  // namespace engine
