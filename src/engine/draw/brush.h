#pragma once

#include <SDL_render.h>

#include <array>
#include <memory>
#include <optional>

namespace engine {

class Picture;

// Something that is drawn, measured in pixels.
struct Stroke {
  Picture* picture = nullptr;  // none: plain colour
  SDL_Rect source = {};
  SDL_Rect place = {};
  SDL_Color tint = {};
  int flip = SDL_FLIP_NONE;
  bool covers = false;  // nothing shines through
};

// Brings strokes onto the canvas. This one has a graphics card, which takes each as it comes;
// without a card a PlainBrush stands in its place.
class Brush {
 public:
  explicit Brush(std::shared_ptr<SDL_Renderer> renderer) : renderer_(std::move(renderer)) {}
  virtual ~Brush() = default;

  // From now on nothing is drawn outside of it.
  void SetClip(const SDL_Rect& clip);
  const SDL_Rect& clip() const { return clip_; }

  // The world stands on a ground, and most of it lies behind something else. What is drawn after
  // it, the interface, hides hardly anything.
  virtual void BeginWorld(const SDL_Color& ground, const SDL_Rect& area);
  virtual void EndWorld() {}

  virtual void Lay(const Stroke& stroke);
  // From the lower left one round.
  using Corners = std::array<SDL_FPoint, 4>;
  virtual void LayTurned(Picture& picture, const SDL_Rect& source, const Corners& corners,
                         const SDL_Color& tint);
  // Each corner has its own colour, and they blend into one another.
  void LayBlend(const Corners& corners, const std::array<SDL_Color, 4>& colours);

  // Leaves no stroke waiting: their pictures may go now.
  virtual void Finish() {}
  // Nor the ground: what comes next needs all that lies below it.
  void FinishWithGround();

  // All that was laid has been shown.
  virtual void EndFrame() {}

 protected:
  SDL_Renderer& renderer() const { return *renderer_; }

  // The ground comes with the first thing that is drawn, unless that covers all of it: a map does.
  void LayGround(const SDL_Rect& first = {}, bool opaque = false);
  void Fill(const SDL_Rect& place, const SDL_Color& colour);
  void Copy(SDL_Texture* texture, const Stroke& stroke);

 private:
  void LayCorners(SDL_Texture* texture, const std::array<SDL_Vertex, 4>& corners);

  std::shared_ptr<SDL_Renderer> renderer_;
  SDL_Rect clip_ = {};
  std::optional<SDL_Color> ground_;  // still to be laid
  SDL_Rect ground_area_ = {};
};

}  // namespace engine
