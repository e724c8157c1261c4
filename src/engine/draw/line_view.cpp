/*
 * Draws the points either as pieces of line, whose colours are mixed by the number of the point
 * and not by distance, or as beads set at even distances along the whole path.
 */
#include "engine/draw/line_view.h"

#include "engine/draw/blend.h"
#include "engine/draw/canvas.h"
#include "engine/scene/object.h"

namespace engine {

void LineView::DrawBeads(Canvas& canvas) const {
  const float size = bead.pixels_per_unit() * width;
  float next = 0;  // how far along the piece the next one lies
  for (std::size_t i = 1; i < points.size(); ++i) {
    const float length = Distance(points[i - 1], points[i]);
    for (; next < length; next += gap) {
      const Vec3 place = Lerp(points[i - 1], points[i], next / length);
      Object::Space space;
      space.a = space.d = size / static_cast<float>(bead.width());
      space.origin = place;
      canvas.Draw(bead, space, start_colour * animated_colour);
    }
    // Carries the rest over the corner: with a gap of 0.3 on a piece of length 1, beads lie at 0,
    // 0.3, 0.6 and 0.9, and the next one 0.2 into the following piece.
    next -= length;
  }
}

void LineView::Draw(Canvas& canvas) const {
  if (bead) return DrawBeads(canvas);
  // With fewer than two points the loop below does not run, so nothing is divided by zero.
  const auto steps = static_cast<float>(points.size()) - 1;
  const auto colour = [&](std::size_t place) {
    return Mix(start_colour, end_colour, static_cast<float>(place) / steps) * animated_colour;
  };
  for (std::size_t i = 1; i < points.size(); ++i) {
    canvas.DrawLine({points[i - 1].x, points[i - 1].y}, {points[i].x, points[i].y},
                    width * width_factor, colour(i - 1), colour(i));
  }
}

}  // namespace engine
