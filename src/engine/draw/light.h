#pragma once

#include "engine/scene/component.h"
#include "engine/text/colour.h"

namespace engine {

// Shines while its object is active: a global light on the whole world, a local one around its
// place. Without any, and under a plain white global light, the world is as bright as it was drawn.
class Light : public Component {
 public:
  bool global = false;
  Colour colour;
  float intensity = 1;
  float radius = 3;  // of a local one, in units of the world

  void OnActive(bool active) override;

  template <class F>
  void Fields(F&& field) {
    field("global", global);
    field("colour", colour);
    field("intensity", intensity);
    field("radius", radius);
  }
};

}  // namespace engine
