#include "engine/draw/picture.h"

#include <SDL_image.h>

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
