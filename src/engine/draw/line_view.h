#pragma once

#include <vector>

#include "engine/data/fields.h"
#include "engine/draw/drawn.h"
#include "engine/text/vectors.h"

namespace engine {

// A line through points of the world, fading from one colour to another along the way, or a row of
// beads.
class LineView : public WorldDrawn {
 public:
  std::vector<Vec3> points;
  Colour start_colour;
  Colour end_colour;
  float width = 0.1f;  // of a bead, too
  float width_factor = 1;
  Sprite bead;
  float gap = 0.3f;  // from one bead to the next

  void Draw(Canvas& canvas) const override;

  FIELDS(points, start_colour, end_colour, width, bead, gap, draw_order)

 private:
  void DrawBeads(Canvas& canvas) const;
};

}  // namespace engine
