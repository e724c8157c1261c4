#include "engine/draw/line_view.h"

#include "engine/draw/blend.h"
#include "engine/draw/canvas.h"

namespace engine {

void LineView::Draw(Canvas& canvas) const {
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
