#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/text/vectors.h"

namespace engine {

class Box;
class Canvas;
class Control;
class Drawn;
class Fitted;
class Image;
class Object;
class ScrollView;

// The shown objects of a part of the interface, flat and in the order of drawing, so that what
// happens in every frame looks up nothing and allocates nothing.
class Elements {
 public:
  // Takes in the roots and what is shown below them. Cheap while nothing has changed.
  void Follow(std::span<Object* const> roots);

  // Gives every rectangle its place and fits it to its content.
  void LayOut();
  // The place of the last board that fills this rectangle, behind which nothing is seen; 0: none.
  std::size_t FindFront(const Rect& rect) const;
  // From there on.
  void Draw(Canvas& canvas, std::size_t front) const;
  // What boards across the whole width leave of it between them.
  Rect FindOpening(const Rect& rect) const;
  // What a press there meets: a control, or only a picture that keeps it from what lies behind.
  struct Met {
    Control* control = nullptr;
    bool anything = false;
  };
  Met Find(Vec2 point) const;

  const std::vector<ScrollView*>& scroll_views() const { return scroll_views_; }

 private:
  struct Element {
    std::uint32_t number;    // of the object
    std::size_t components;  // how many it had
    std::size_t above;       // its own place for a root
    std::size_t end;         // behind the last one below it
    std::size_t first_drawn;
    std::size_t end_drawn;
    Box* box;  // none for the parts of a figure
    Control* control;
    Fitted* fitted;
    const Image* board;  // if it blocks what lies behind
  };

  bool Matches(const Object& object, std::size_t& next) const;
  void Append(const Object& object, std::size_t above);
  // Both return the place behind the element.
  std::size_t Draw(std::size_t place, std::size_t front, Canvas& canvas) const;
  std::size_t Find(std::size_t place, Vec2 point, Control* above, Met& met) const;

  std::vector<Element> list_;
  std::vector<const Drawn*> drawn_;
  std::vector<ScrollView*> scroll_views_;
};

}  // namespace engine
