#pragma once

#include <vector>

#include "engine/data/fields.h"
#include "engine/draw/drawn.h"
#include "engine/text/vectors.h"

namespace engine {

// A line through points of the world, fading from one colour to another along the way.
class LineView : public WorldDrawn {
 public:
  std::vector<Vec3> points;
  Colour start_colour;
  Colour end_colour;
  float width = 0.1f;
  float width_factor = 1;

  void Draw(Canvas& canvas) const override;

  FIELDS(points, start_colour, end_colour, width, draw_order)
};

}  // namespace engine
