/*
 * Turns strokes, turned pictures and colour blends into calls to SDL's renderer. The ground colour
 * of the world is only noted at first and painted just before something is drawn on it, or not at
 * all when the first stroke hides it. BeginWorld therefore has to come before the world's strokes.
 */
#include "engine/draw/brush.h"

#include <utility>

#include "engine/draw/picture.h"

namespace engine {

void Brush::SetClip(const SDL_Rect& clip) {
  // Comes before the change, so that anything it still draws falls under the old clip.
  Finish();
  clip_ = clip;
  SDL_RenderSetClipRect(renderer_.get(), &clip_);
}

void Brush::BeginWorld(const SDL_Color& ground, const SDL_Rect& area) {
  ground_ = ground;
  ground_area_ = area;
}

void Brush::LayGround(const SDL_Rect& first, bool opaque) {
  if (!ground_) return;
  // Taking the colour out means that the ground is laid at most once for each BeginWorld.
  const SDL_Color colour = *std::exchange(ground_, std::nullopt);
  SDL_Rect covered = {};
  SDL_IntersectRect(&first, &ground_area_, &covered);
  // For a ground of 100 by 100 at 0, 0, an opaque stroke of 120 by 100 at the same place covers it
  // and saves the fill; one that starts at x = 10 leaves a strip, so the ground is painted.
  if (SDL_RectEmpty(&ground_area_) || (opaque && SDL_RectEquals(&covered, &ground_area_))) return;
  SDL_SetRenderDrawBlendMode(renderer_.get(), SDL_BLENDMODE_NONE);
  SDL_SetRenderDrawColor(renderer_.get(), colour.r, colour.g, colour.b, 255);
  SDL_RenderFillRect(renderer_.get(), &ground_area_);
}

void Brush::FinishWithGround() {
  Finish();
  LayGround();
}

void Brush::Lay(const Stroke& stroke) {
  if (stroke.picture) {
    Copy(stroke.picture->TextureFor(renderer_), stroke);
  } else {
    Fill(stroke.place, stroke.tint);
  }
}

void Brush::Fill(const SDL_Rect& place, const SDL_Color& colour) {
  // Goes first because it sets the renderer's blend mode and colour for itself.
  LayGround(place, colour.a == 255);
  SDL_SetRenderDrawBlendMode(renderer_.get(),
                             colour.a == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  SDL_SetRenderDrawColor(renderer_.get(), colour.r, colour.g, colour.b, colour.a);
  SDL_RenderFillRect(renderer_.get(), &place);
}

void Brush::Copy(SDL_Texture* texture, const Stroke& stroke) {
  // Leaves before the ground is touched: a stroke that draws nothing must not count as the one
  // that covers it.
  if (!texture) return;
  const auto& [picture, source, place, tint, flip, covers] = stroke;
  LayGround(place, covers);
  // Where nothing shines through, pixels are copied, which takes a fraction of the time.
  SDL_SetTextureBlendMode(texture, covers ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  // Tint and alpha stay with the texture from one draw to the next, so each copy sets them anew.
  SDL_SetTextureColorMod(texture, tint.r, tint.g, tint.b);
  SDL_SetTextureAlphaMod(texture, tint.a);
  if (flip == SDL_FLIP_NONE) {
    SDL_RenderCopy(renderer_.get(), texture, &source, &place);
  } else {
    SDL_RenderCopyEx(renderer_.get(), texture, &source, &place, 0, nullptr,
                     static_cast<SDL_RendererFlip>(flip));
  }
}

void Brush::LayTurned(Picture& picture, const SDL_Rect& source, const Corners& corners,
                      const SDL_Color& tint) {
  SDL_Texture* texture = picture.TextureFor(renderer_);
  if (!texture) return;
  const auto width = static_cast<float>(picture.width());
  const auto height = static_cast<float>(picture.height());
  // SDL wants texture places as fractions: x = 64 and w = 32 in a picture 256 wide give 0.25 and
  // 0.375.
  const float left = static_cast<float>(source.x) / width;
  const float right = static_cast<float>(source.x + source.w) / width;
  const float top = static_cast<float>(source.y) / height;
  const float bottom = static_cast<float>(source.y + source.h) / height;
  // Corners run from bottom left by bottom right and top right to top left.
  LayCorners(texture, {SDL_Vertex{corners[0], tint, {left, bottom}},
                       {corners[1], tint, {right, bottom}},
                       {corners[2], tint, {right, top}},
                       {corners[3], tint, {left, top}}});
}

void Brush::LayBlend(const Corners& corners, const std::array<SDL_Color, 4>& colours) {
  LayCorners(nullptr, {SDL_Vertex{corners[0], colours[0], {}},
                       {corners[1], colours[1], {}},
                       {corners[2], colours[2], {}},
                       {corners[3], colours[3], {}}});
}

void Brush::LayCorners(SDL_Texture* texture, const std::array<SDL_Vertex, 4>& corners) {
  // The corners are blended over what is there, so the ground has to be down already.
  FinishWithGround();
  if (texture) {
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    // The tint comes with the corners; one left on the texture by Copy would be multiplied in as
    // well.
    SDL_SetTextureColorMod(texture, 255, 255, 255);
    SDL_SetTextureAlphaMod(texture, 255);
  } else {
    SDL_SetRenderDrawBlendMode(renderer_.get(), SDL_BLENDMODE_BLEND);
  }
  // Two triangles share the diagonal from corner 0 to corner 2, which needs the corners in order
  // around the shape.
  constexpr int kTriangles[] = {0, 1, 2, 0, 2, 3};
  SDL_RenderGeometry(renderer_.get(), texture, corners.data(), 4, kTriangles, 6);
}

}  // namespace engine
