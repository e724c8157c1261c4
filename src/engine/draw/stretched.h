#pragma once

#include <SDL_render.h>

#include <array>
#include <cstdint>
#include <map>
#include <memory>

#include "engine/text/free_with.h"

namespace engine {

class Picture;

// Parts of pictures in the size in which they are drawn, some of them mirrored. Without a graphics
// card a renderer would stretch them pixel by pixel in every frame.
class Stretched {
 public:
  // None until a part has come twice in this size, so that what grows or shrinks leaves nothing
  // behind.
  SDL_Texture* Find(SDL_Renderer& renderer, Picture& picture, const SDL_Rect& part, SDL_Point size,
                    int flip);
  // Forgets what has not come for some seconds.
  void EndFrame();

 private:
  struct Copy {
    std::unique_ptr<SDL_Texture, FreeWith<SDL_DestroyTexture>> texture;
    std::uint32_t last_frame = 0;
  };

  // By the number of the picture, the part, the size and the flip.
  std::map<std::array<int, 8>, Copy> copies_;
  std::uint32_t frame_ = 0;
};

}  // namespace engine
