/*
 * Holds the pixels of a picture and its texture, and makes each when it is first asked for.
 * pixels() decodes the file, Look examines a part, and TextureFor hands the pixels to a renderer.
 * Rest and LeaveToRenderer give memory back, so a reference from pixels() holds only until one of
 * them does so.
 */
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
    // The highest byte comes first: 0, 0, 1, 44 make 300.
    return head[at] << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3];
  };
  return {number(16), number(20)};
}

// The smallest part with all pixels that can be seen. Large pictures have hardly any others.
SDL_Rect FindSolid(const SDL_Surface& all, const SDL_Rect& part) {
  constexpr int kLarge = 256;
  if (part.w > kLarge || part.h > kLarge) return part;
  // Stays empty when nothing can be seen. SDL_UnionRect passes over an empty rectangle, so the
  // first line is taken as it is. The result counts from the corner of the whole picture, not of
  // the part.
  SDL_Rect solid = {};
  for (int y = part.y; y < part.y + part.h; ++y) {
    const Uint32* row = PixelRow(all, y);
    const auto seen = [](Uint32 pixel) { return pixel >> 24 != 0; };
    const Uint32* end = row + part.x + part.w;
    const Uint32* first = std::find_if(row + part.x, end, seen);
    if (first == end) continue;
    const Uint32* last = end;
    while (!seen(*--last)) continue;
    const SDL_Rect line = {static_cast<int>(first - row), y, static_cast<int>(last - first) + 1, 1};
    SDL_UnionRect(&solid, &line, &solid);
  }
  return solid;
}

}  // namespace

Surface MakeSurface(int width, int height) {
  Surface surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, kPixelFormat));
  if (!surface) throw std::runtime_error(SDL_GetError());
  return surface;
}

Uint32* PixelRow(const SDL_Surface& surface, int y) {
  // The pitch counts bytes, so the step is made on chars before the cast to pixels.
  return reinterpret_cast<Uint32*>(static_cast<char*>(surface.pixels) + y * surface.pitch);
}

SDL_Texture* MakeTexture(SDL_Renderer& renderer, SDL_Surface& pixels) {
  SDL_Texture* texture = SDL_CreateTextureFromSurface(&renderer, &pixels);
  if (texture) {
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeNearest);
  } else {
    LogError(SDL_GetError());
  }
  return texture;
}

Picture::Picture(std::string file) : file_(std::move(file)) {
  std::tie(width_, height_) = ReadSize(file_);
}

Picture::Picture(Surface pixels)
    : width_(pixels->w), height_(pixels->h), pixels_(std::move(pixels)) {}

Picture::~Picture() {
  // A renderer that is gone has destroyed its textures, and texture_ must not be used then.
  if (const auto renderer = renderer_.lock()) SDL_DestroyTexture(texture_);
}

SDL_Surface& Picture::pixels() {
  if (!pixels_) {
    const Surface decoded(IMG_Load(file_.c_str()));
    if (decoded) pixels_.reset(SDL_ConvertSurfaceFormat(decoded.get(), kPixelFormat, 0));
    if (!pixels_) {
      LogError(file_ + ": " + SDL_GetError());
      // Clear pixels of the same size stand in, so that callers get a surface anyway and the next
      // call doesn't try the file again.
      pixels_ = MakeSurface(width_, height_);
    }
  }
  return *pixels_;
}

const Picture::Piece& Picture::Look(const SDL_Rect& part) {
  // Each part is examined once, and pixels changed afterwards don't alter the answer. The
  // reference stays good when others are added, as std::map doesn't move its entries.
  const auto [known, is_new] = pieces_.try_emplace({part.x, part.y, part.w, part.h});
  Piece& piece = known->second;
  if (!is_new) return piece;
  const SDL_Surface& all = pixels();
  piece.solid = FindSolid(all, part);
  piece.first = PixelRow(all, part.y)[part.x];
  for (int y = part.y; y < part.y + part.h && (piece.opaque || piece.plain); ++y) {
    const Uint32* row = PixelRow(all, y) + part.x;
    piece.opaque &= std::all_of(row, row + part.w, [](Uint32 pixel) { return pixel >> 24 == 255; });
    piece.plain &=
        std::all_of(row, row + part.w, [&](Uint32 pixel) { return pixel == piece.first; });
  }
  return piece;
}

SDL_Texture* Picture::TextureFor(const std::shared_ptr<SDL_Renderer>& renderer) {
  // Compares owners, not addresses, so that a new renderer at the address of an old one is told
  // apart. A texture that was refused isn't tried again with the same renderer.
  if (renderer_.owner_before(renderer) || renderer.owner_before(renderer_)) {
    renderer_ = renderer;
    texture_ = MakeTexture(*renderer, pixels());
  }
  return texture_;
}

void Picture::Rest() {
  constexpr int kLarge = 1 << 18;  // pixels
  // A picture of 512 by 512 is just large enough to be let go.
  if (file_.empty() || width_ * height_ < kLarge) return;
  pixels_.reset();
  if (const auto renderer = renderer_.lock()) SDL_DestroyTexture(texture_);
  texture_ = nullptr;
  // Without an owner it differs from any live renderer, so TextureFor makes the texture anew.
  renderer_.reset();
}

void Picture::LeaveToRenderer() {
  // Before the first drawing there is no texture, and the pixels stay.
  if (texture_ && !renderer_.expired()) pixels_.reset();
}

}  // namespace engine
