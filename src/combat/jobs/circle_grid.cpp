#include "combat/jobs/circle_grid.h"

#include <cmath>

namespace game {

// A little wider than the reach, for what rounding may hide.
CircleGrid::Axis CircleGrid::MakeAxis(float low, float high, double reach, double most_cells) {
  const double length = static_cast<double>(high) - low;
  const double width = std::max(reach * 1.001, length / most_cells);
  return {.start = low, .cells_per_unit = 1 / width, .last = std::min(most_cells, length / width)};
}

void CircleGrid::Sort(double reach_x, double reach_y) {
  if (empty()) return;
  Circle low = added_[0];
  Circle high = added_[0];
  for (const Circle& circle : added_) {
    low.x = std::min(low.x, circle.x);
    low.y = std::min(low.y, circle.y);
    high.x = std::max(high.x, circle.x);
    high.y = std::max(high.y, circle.y);
  }
  const double most_cells = 8 + 2 * std::sqrt(static_cast<double>(added_.size()));
  x_ = MakeAxis(low.x, high.x, reach_x, most_cells);
  y_ = MakeAxis(low.y, high.y, reach_y, most_cells);
  columns_ = static_cast<std::size_t>(x_.last) + 3;
  const std::size_t rows = static_cast<std::size_t>(y_.last) + 3;

  // Counts the circles of each cell, adds the counts up to where each cell ends, and fills the
  // cells from their ends: backwards, so that the order of adding stays.
  starts_.assign(rows * columns_ + 1, 0);
  cells_.resize(added_.size());
  for (std::size_t i = 0; i < added_.size(); ++i) {
    cells_[i] = static_cast<std::uint32_t>(CellOf(added_[i].x, added_[i].y));
    ++starts_[cells_[i]];
  }
  std::uint32_t end = 0;
  for (std::uint32_t& start : starts_) start = end += start;
  sorted_.resize(added_.size());
  for (std::size_t i = added_.size(); i-- > 0;) sorted_[--starts_[cells_[i]]] = added_[i];
}

}  // namespace game
