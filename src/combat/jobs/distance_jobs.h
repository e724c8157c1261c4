#pragma once

#include <cstdint>
#include <vector>

#include "engine/text/vectors.h"

namespace game {

// How far many targets are from one point, as AreaDistanceSq. Execute(i) does target i; targets are
// independent of one another. The caller gives all arrays their size.
struct TargetDistanceJob {
  engine::Vec3 ownPosition;
  std::vector<engine::Vec3> targetPositionArray;
  std::vector<float> resultArray;

  void Execute(int target);
};

// The same to the near edge of each target's body, and whether that is in reach. Height shortens
// the way from the middle of the body to its edge.
struct TargetReachJob {
  engine::Vec3 targetPosition;                 // the point
  float distanceSq = 0;                        // the reach
  std::vector<std::uint8_t> isNeedCheckArray;  // the others keep what their results hold
  std::vector<engine::Vec3> targetPositionArray;
  std::vector<float> targetBodyArray;  // radius
  std::vector<float> resultArray;
  std::vector<std::uint8_t> result2Array;  // in reach

  void Execute(int target);
};

}  // namespace game
