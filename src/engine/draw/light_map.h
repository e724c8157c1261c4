#pragma once

#include <SDL_render.h>

#include <memory>
#include <vector>

#include "engine/draw/picture.h"
#include "engine/text/free_with.h"

namespace engine {

// How much light falls where on a picture of this size. Made when it first gets dark.
class LightMap {
 public:
  LightMap(std::shared_ptr<SDL_Renderer> renderer, int width, int height);

  // Fades towards its edge; in pixels of the picture.
  struct Glow {
    SDL_FPoint middle;
    float radius;
    SDL_Color colour;
  };
  // Leaves of everything drawn so far only what this light shows.
  void Shade(const SDL_Color& everywhere, const std::vector<Glow>& glows);

 private:
  void Make();

  std::shared_ptr<SDL_Renderer> renderer_;
  SDL_Point size_;
  std::unique_ptr<SDL_Texture, FreeWith<SDL_DestroyTexture>> map_;
  std::unique_ptr<Picture> glow_;
};

}  // namespace engine
