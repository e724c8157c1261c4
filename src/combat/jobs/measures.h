#pragma once

#include <cmath>
#include <limits>

#include "engine/text/vectors.h"

namespace game {

// What several jobs measure with, in single precision and in this very order: their results must be
// the same on every machine.

// The squared distance by which areas reach their targets. The map is seen at a slant, so a way up
// or down counts more than one to the side; height counts nothing.
inline float AreaDistanceSq(const engine::Vec3& a, const engine::Vec3& b) {
  constexpr float kAcross = 1.7331f;  // by how much longer a way counts than it is
  constexpr float kUpOrDown = 2.451f;
  const float x = (a.x - b.x) * kAcross;
  const float y = (a.y - b.y) * kUpOrDown;
  return x * x + y * y;
}

// Of length 1; zero for what is too short to have a direction.
inline engine::Vec3 DirectionOf(const engine::Vec3& way) {
  const float length_sq = way.z * way.z + (way.x * way.x + way.y * way.y);
  if (!(length_sq > std::numeric_limits<float>::min())) return {};
  return way * (1 / std::sqrt(length_sq));
}

}  // namespace game
