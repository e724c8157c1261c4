#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/text/vectors.h"

namespace game {

// Circles sorted by the cells of a grid, so that who asks what is near a point looks at a few of
// them instead of all. Built anew for every step and keeps its room.
class CircleGrid {
 public:
  struct Circle {
    float x;
    float y;
    float radius;
    int entry;  // whose circle it is
  };

  void Clear() { added_.clear(); }
  void Add(const Circle& circle) { added_.push_back(circle); }
  // After this, circles can be found by points that are less than so much away on both axes.
  void Sort(double reach_x, double reach_y);

  bool empty() const { return added_.empty(); }

  // Calls visit with runs of circles: all that are in reach of the point, and some others.
  template <class F>
  void VisitNear(float x, float y, F&& visit) const {
    if (empty()) return;
    const std::size_t middle = CellOf(x, y);
    for (const std::size_t cell : {middle - columns_, middle, middle + columns_}) {
      const std::uint32_t first = starts_[cell - 1];
      const std::uint32_t end = starts_[cell + 2];
      if (first != end) visit(std::span(&sorted_[first], &sorted_[0] + end));
    }
  }

 private:
  // Where the cells of one axis lie. Points beyond the last ones belong to these.
  struct Axis {
    double start = 0;
    double cells_per_unit = 0;
    double last = 0;

    // The order of the arguments sends "not a number" to the last cell.
    std::size_t CellOf(float place) const {
      const double cell = (place - start) * cells_per_unit;
      return static_cast<std::size_t>(std::max(0.0, std::min(last, cell)));
    }
  };
  static Axis MakeAxis(float low, float high, double reach, double most_cells);

  // Around the grid lies a frame of empty cells: every cell has neighbours on all sides.
  std::size_t CellOf(float x, float y) const {
    return (y_.CellOf(y) + 1) * columns_ + x_.CellOf(x) + 1;
  }

  std::vector<Circle> added_;
  std::vector<Circle> sorted_;
  std::vector<std::uint32_t> cells_;   // of the added ones
  std::vector<std::uint32_t> starts_;  // where the circles of each cell start
  Axis x_;
  Axis y_;
  std::size_t columns_ = 0;
};

}  // namespace game
