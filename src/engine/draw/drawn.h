#pragma once

#include "engine/draw/sprite.h"
#include "engine/scene/component.h"
#include "engine/text/colour.h"

namespace engine {

class Canvas;

// A component that can be seen. In the interface the tree gives the order; in the world the lower
// `draw_order` comes first, then the older one.
class Drawn : public Component {
 public:
  virtual void Draw(Canvas& canvas) const = 0;

  // What an animation gives it in place of its own sprite.
  virtual void ShowFrame([[maybe_unused]] const Sprite& frame) {}

  int draw_order = 0;
  Colour animated_colour;  // on top of its own
};

// One that is made for the world: it enters and leaves the painter by itself.
class WorldDrawn : public Drawn {
 public:
  void OnActive(bool active) override;
};

}  // namespace engine
