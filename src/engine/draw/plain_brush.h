#pragma once

#include <SDL_render.h>

#include <memory>
#include <optional>
#include <vector>

#include "engine/draw/brush.h"
#include "engine/draw/cover.h"
#include "engine/draw/stretched.h"
#include "engine/draw/turned.h"
#include "engine/text/free_with.h"

namespace engine {

// Draws without a graphics card: SDL's own renderer takes long for what is stretched, mirrored or
// turned, and for each thing that others hide.
class PlainBrush : public Brush {
 public:
  using Brush::Brush;

  void BeginWorld(const SDL_Color& ground, const SDL_Rect& area) override;
  void EndWorld() override { gathers_ = false; }
  void Lay(const Stroke& stroke) override;
  void LayTurned(Picture& picture, const SDL_Rect& source, const Corners& corners,
                 const SDL_Color& tint) override;
  void Finish() override;
  void EndFrame() override { stretched_.EndFrame(); }

 private:
  struct Prepared {
    Stroke stroke;
    const Stretched::Copy* copy = nullptr;  // mirrored, and mostly in the size of the place
    std::optional<Turned::Corner> corner;
  };

  void UseCopy(Prepared& prepared);
  void Put(const Prepared& prepared);
  void Make(const Prepared& prepared);
  void Uncover(Prepared& prepared);
  void FillWithVeil(const SDL_Rect& place, const SDL_Color& colour);

  // The strokes of the world wait until it is known what lies in front of them.
  bool gathers_ = false;
  std::vector<Prepared> waiting_;
  Cover cover_;

  Stretched stretched_;
  Turned turned_;
  std::unique_ptr<SDL_Texture, FreeWith<SDL_DestroyTexture>> veil_;
  Uint32 veil_pixel_ = 0;
  int veil_width_ = 0;
};

}  // namespace engine
