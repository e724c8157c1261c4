#pragma once

#include <SDL_render.h>

#include <array>
#include <map>
#include <memory>
#include <string>

#include "engine/text/free_with.h"

namespace engine {

using Surface = std::unique_ptr<SDL_Surface, FreeWith<SDL_FreeSurface>>;

// Every surface has this format, so that nothing is converted while drawing.
constexpr Uint32 kPixelFormat = SDL_PIXELFORMAT_ARGB8888;
Surface MakeSurface(int width, int height);  // clear
// The pixels of a surface of this format, from the top row down.
Uint32* PixelRow(const SDL_Surface& surface, int y);

// Pixels that can be drawn: those of a file or ones made at run time. They become a texture once,
// at the first drawing.
class Picture {
 public:
  // Reads the size only; the pixels follow when they are first needed.
  explicit Picture(std::string file);
  explicit Picture(Surface pixels);
  ~Picture();
  Picture(const Picture&) = delete;
  Picture& operator=(const Picture&) = delete;

  int width() const { return width_; }
  int height() const { return height_; }
  SDL_Surface& pixels();
  // Whether nothing shines through this part.
  bool IsOpaque(const SDL_Rect& part);

  // None when the renderer refuses it.
  SDL_Texture* TextureFor(const std::shared_ptr<SDL_Renderer>& renderer);

 private:
  std::string file_;
  int width_ = 0;
  int height_ = 0;
  Surface pixels_;
  std::map<std::array<int, 4>, bool> opaque_;  // by part, as far as anybody has asked
  SDL_Texture* texture_ = nullptr;
  std::weak_ptr<SDL_Renderer> renderer_;  // takes its textures along when it goes
};

}  // namespace engine
