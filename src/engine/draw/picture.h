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
// Drawn without smoothing. None when the renderer refuses it.
SDL_Texture* MakeTexture(SDL_Renderer& renderer, SDL_Surface& pixels);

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
  int number() const { return number_; }  // no other picture ever has it
  SDL_Surface& pixels();

  // What makes a part of it quicker to draw.
  struct Piece {
    bool opaque = true;  // nothing shines through
    bool plain = true;   // all of one colour, the first pixel's
    Uint32 first = 0;
    SDL_Rect solid = {};  // what isn't clear
  };
  const Piece& Look(const SDL_Rect& part);

  // None when the renderer refuses it.
  SDL_Texture* TextureFor(const std::shared_ptr<SDL_Renderer>& renderer);

  // For large pictures that can be made again: once they have been drawn, only the renderer keeps
  // their pixels. With it they are lost.
  void LeaveToRenderer();
  // A large one of a file is read again when somebody needs it: as long as others draw copies of
  // it, it takes no room.
  void Rest();
  bool has_pixels() const { return pixels_ || !file_.empty(); }
  bool lost() const { return !has_pixels() && renderer_.expired(); }

 private:
  static inline int count_ = 0;

  int number_ = ++count_;
  std::string file_;
  int width_ = 0;
  int height_ = 0;
  Surface pixels_;
  std::map<std::array<int, 4>, Piece> pieces_;  // as far as anybody has asked
  SDL_Texture* texture_ = nullptr;
  std::weak_ptr<SDL_Renderer> renderer_;  // takes its textures along when it goes
};

}  // namespace engine
