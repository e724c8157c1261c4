#pragma once

#include <vector>

#include "engine/scene/service.h"
#include "engine/text/vectors.h"
#include "engine/ui/elements.h"

namespace engine {

class Canvas;
class Control;

// What the interface stands on: the objects at the top of the scene that have a Box, and all below
// them. Its units are design pixels, y up, with the middle of the screen at (0, 0).
class Screen : public Service<Screen> {
 public:
  // Hangs itself into the frame, and into the painter if there is one.
  Screen();
  ~Screen();

  // So many units span the whole width; the height follows the shape of the canvas.
  float reference_width() const { return reference_width_; }
  void SetReferenceWidth(float width) { reference_width_ = width; }
  Vec2 size() const;
  Rect rect() const;
  // From pixels of the canvas, y up from its lower left corner, and back.
  Vec2 FromPixels(Vec2 pixel) const;
  Vec2 ToPixels(Vec2 point) const;
  // The nearest way of whole pixels.
  float ToWholePixels(float way) const;

  // The topmost control under a point, or none when a picture lies over it or there is none.
  Control* FindControl(Vec2 point) { return Find(point).control; }
  Elements::Met Find(Vec2 point);

  void LayOut();
  void Draw(Canvas& canvas);

 private:
  void Follow();
  // Lays out for the picture that is about to be drawn.
  Rect FindOpening();
  void OnDrawing();

  float reference_width_ = 1080;
  std::vector<Object*> roots_;
  Elements elements_;
  bool laid_out_ = false;
  bool drawn_ = false;  // in this frame
};

}  // namespace engine
