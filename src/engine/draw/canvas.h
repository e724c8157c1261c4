#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/sprite.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/object.h"
#include "engine/scene/service.h"
#include "engine/text/colour.h"

namespace engine {

// What is drawn on: a window or, without one, a picture in memory. Everything is drawn in the units
// of a view, y up, and lands on whole pixels where it can.
class Canvas : public Service<Canvas> {
 public:
  // A window of this size in pixels.
  static std::unique_ptr<Canvas> Window(const std::string& title, int width, int height);
  // Works without a display.
  static std::unique_ptr<Canvas> InMemory(int width, int height);
  virtual ~Canvas();

  // The part of the window in which the game is drawn, in pixels; what lies beside it stays plain.
  int width() const;
  int height() const;

  void Begin(const Colour& ground);
  void End();  // shows the picture

  // Which point of the drawn space lies in the middle, and how many pixels one unit has.
  struct View {
    Vec2 middle;
    float scale = 1;
  };
  void SetView(const View& view);
  const View& view() const;

  // Colours the sprite and fades it with the colour's alpha. `space` places its pivot.
  void Draw(const Sprite& sprite, const Object::Space& space, const Colour& colour = {});
  // Fills a rectangle of that space; the sprite's borders keep their size of `border_scale` units a
  // pixel. No sprite: plain colour.
  void DrawStretched(const Sprite& sprite, const Object::Space& space, const Rect& rect,
                     const Colour& colour, float border_scale = 3);
  // `at` is the upper left corner in that space.
  void DrawText(const TextLayout& text, const Object::Space& space, Vec2 at,
                const Colour& colour = {});
  void DrawLine(Vec2 from, Vec2 to, float width, const Colour& from_colour,
                const Colour& to_colour);

  // Cuts off what lies outside a rectangle of the view, within the cut that holds already.
  void PushClip(const Rect& rect);
  void PopClip();

  // What End() has shown last, as a PNG file.
  void SavePicture(const std::string& file);

 protected:
  Canvas();
  struct Surface;
  std::unique_ptr<Surface> surface_;
};

}  // namespace engine
