#pragma once

#include <SDL_render.h>

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "engine/draw/cover.h"
#include "engine/text/free_with.h"

namespace engine {

class Picture;

// Parts of pictures in the size in which they are drawn, some of them mirrored. Without a graphics
// card a renderer would stretch them pixel by pixel in every frame.
class Stretched {
 public:
  struct Copy {
    std::unique_ptr<SDL_Texture, FreeWith<SDL_DestroyTexture>> texture;
    std::vector<ShownRow> rows;  // none of a large one
    std::uint32_t last_frame = 0;
  };

  // None until a part has come twice in this size, so that what grows or shrinks leaves nothing
  // behind. It stays until the end of the frame.
  const Copy* Find(SDL_Renderer& renderer, Picture& picture, const SDL_Rect& part, SDL_Point size,
                   int flip);
  // Forgets what has not come for some seconds.
  void EndFrame();

 private:
  // By the number of the picture, the part, the size and the flip.
  std::map<std::array<int, 8>, Copy> copies_;
  std::uint32_t frame_ = 0;
};

}  // namespace engine
