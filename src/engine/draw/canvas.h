#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/sprite.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/object.h"
#include "engine/scene/service.h"
#include "engine/text/colour.h"

union SDL_Event;

namespace engine {

// What is drawn on: a window or, without one, a picture in memory. Everything is drawn in the units
// of a view, y up, and lands on whole pixels where it can.
class Canvas : public Service<Canvas> {
 public:
  // A window that can be resized; without a size it is upright and as tall as the desktop allows.
  static std::unique_ptr<Canvas> Window(const std::string& title, int width = 0, int height = 0);
  // Works without a display. `like_a_card` draws as a window does on a machine with a graphics
  // card.
  static std::unique_ptr<Canvas> InMemory(int width, int height, bool like_a_card = false);
  ~Canvas();

  // The part of the window in which the game is drawn, in pixels. Where the window is wider than 3
  // to 4 this is its middle in that shape, with plain bars beside it.
  int width() const;
  int height() const;
  // The same of the one canvas there is; without one that of the design, 1080 x 1920.
  static Vec2 ScreenSize();
  // A point of the window, as the pointer tells it (y down), in the game's part: y up from its
  // lower left corner.
  Vec2 FromWindow(Vec2 point) const;

  // What happens to the window's graphics card: it may forget all pictures while a phone is in the
  // background or a desktop sleeps. They are made anew.
  void Take(const SDL_Event& event);

  // Whether nobody can see it: a window that is minimised.
  bool IsHidden() const;

  // Pictures a second that the display takes: showing one waits for it. 0 where nothing waits.
  int PicturesASecond() const;

  // Until the clip is popped, only a part of the picture is drawn on, in parts of its size, y up.
  // The rest must be covered later.
  void Begin(const Colour& ground, const Rect& open = {0, 0, 1, 1});
  void End();  // shows the picture

  // Which point of the drawn space lies in the middle, and how many pixels one unit has.
  struct View {
    Vec2 middle;
    float scale = 1;
  };
  void SetView(const View& view);
  const View& view() const;

  // Colours the sprite and fades it with the colour's alpha. `space` places its pivot. Of its width
  // only the first part may show.
  void Draw(const Sprite& sprite, const Object::Space& space, const Colour& colour = {},
            float part_shown = 1);
  // Fills a rectangle of that space; the sprite's borders keep their size of `border_scale` units a
  // pixel. No sprite: plain colour.
  void DrawStretched(const Sprite& sprite, const Object::Space& space, const Rect& rect,
                     const Colour& colour, float border_scale = 3);
  // `at` is the upper left corner in that space.
  void DrawText(const TextLayout& text, const Object::Space& space, Vec2 at,
                const Colour& colour = {});
  void DrawLine(Vec2 from, Vec2 to, float width, const Colour& from_colour,
                const Colour& to_colour);

  // Light that falls on a round patch of the view and fades towards its edge.
  struct Glow {
    Vec2 at;
    float radius;
    Colour colour;
  };
  // Leaves of everything drawn so far only what this light shows.
  void Shade(const Colour& everywhere, const std::vector<Glow>& glows);

  // Cuts off what lies outside a rectangle of the view, within the cut that holds already.
  void PushClip(const Rect& rect);
  void PopClip();

  // What End() has shown last, as a PNG file; of a window, what it shows next.
  void SavePicture(const std::string& file);

 private:
  struct Target;
  explicit Canvas(std::unique_ptr<Target> target);

  std::unique_ptr<Target> target_;
};

}  // namespace engine
