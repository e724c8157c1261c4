#pragma once

#include <SDL_render.h>

#include <memory>

#include "engine/text/free_with.h"

namespace engine {

// A part of a picture as a parallelogram. SDL's own renderer takes six times as long for its two
// triangles, and whoever strikes or falls is turned.
class Turned {
 public:
  // Where the part's upper left corner comes to lie, and how far its width and its height lead.
  struct Corner {
    SDL_FPoint at, across, down;
  };

  // The whole pixels that it touches.
  static SDL_Rect Around(const Corner& corner);

  // Draws what lies in this place.
  void Draw(SDL_Renderer& renderer, const SDL_Surface& from, const SDL_Rect& part,
            const Corner& corner, const SDL_Rect& place, const SDL_Color& tint);

 private:
  std::unique_ptr<SDL_Texture, FreeWith<SDL_DestroyTexture>> texture_;
  SDL_Point size_ = {};
};

}  // namespace engine
