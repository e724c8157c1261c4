#pragma once

#include "engine/scene/component.h"

namespace engine {

class Canvas;

// A component that can be seen. In the interface (its object has a Box) the tree gives the order;
// in the world the lower `draw_order` comes first, then the older one.
class Drawn : public Component {
 public:
  virtual void Draw(Canvas& canvas) const = 0;

  int draw_order = 0;
};

}  // namespace engine
