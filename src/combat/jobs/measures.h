#pragma once

#include <cmath>

#include "engine/text/vectors.h"

namespace game {

// What several jobs measure with, in single precision and in this very order: their results must be
// the same on every machine.

// The squared distance by which areas reach their targets. The map is seen at a slant, so a way up
// or down counts more than one to the side; height counts nothing.
inline float AreaDistanceSq(const engine::Vec3& a, const engine::Vec3& b) {
  const float x = (a.x - b.x) * 1.7331f;
  const float y = (a.y - b.y) * 2.451f;
  return x * x + y * y;
}

// Of length 1; zero for what is too short to have a direction.
inline engine::Vec3 DirectionOf(const engine::Vec3& way) {
  const float length_sq = way.z * way.z + (way.x * way.x + way.y * way.y);
  if (!(length_sq > 1.1754944e-38f)) return {};
  return way * (1 / std::sqrt(length_sq));
}

}  // namespace game
