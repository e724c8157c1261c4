#pragma once

#include "engine/data/fields.h"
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

  FIELDS(global, colour, intensity, radius)
};

}  // namespace engine
