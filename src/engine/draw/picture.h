#pragma once

#include <SDL_render.h>

#include <memory>
#include <string>

namespace engine {

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// Every surface has this format, so that nothing is converted while drawing.
constexpr Uint32 kPixelFormat = SDL_PIXELFORMAT_ARGB8888;
Surface MakeSurface(int width, int height);  // clear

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

  // None when the renderer refuses it.
  SDL_Texture* TextureFor(const std::shared_ptr<SDL_Renderer>& renderer);

 private:
  std::string file_;
  int width_ = 0;
  int height_ = 0;
  Surface pixels_;
  SDL_Texture* texture_ = nullptr;
  std::weak_ptr<SDL_Renderer> renderer_;  // takes its textures along when it goes
};

}  // namespace engine
