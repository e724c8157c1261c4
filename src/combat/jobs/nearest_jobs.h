#pragma once

#include <array>
#include <cstdint>
#include <limits>
#include <vector>

#include "engine/text/vectors.h"

namespace game {

// Among equally near ones both jobs pick the first. They find nothing at or beyond this distance.
constexpr float kNoNearest = std::numeric_limits<float>::max();

// The nearest of many whose distances are known.
struct NearestTargetJob {
  std::vector<std::uint8_t> isNeedCheckArray;  // whether it may be picked
  std::vector<float> distanceSqArray;
  float nearestDistance = kNoNearest;  // squared as well
  int nearIndex = -1;                  // -1: none

  void Execute();
};

// For each of many searchers the nearest candidate of the teams it looks for, in plain distance.
// Execute(i) does searcher i; searchers are independent of one another. The caller gives all arrays
// their size.
struct NearestEnemyJob {
  // One entry for each searcher.
  std::vector<engine::Vec3> ownPositions;
  std::vector<int> ownPositionIndexes;  // its own place among the candidates, or -1
  std::vector<std::uint32_t> targetTeamTags;

  // One entry for each candidate.
  std::vector<engine::Vec3> positions;
  std::vector<std::uint32_t> teamTagArray;

  // One entry for each searcher.
  std::vector<float> nearestDistanceSq;
  std::vector<int> nearIndexes;  // -1: none

  void Execute(int searcher);
};

}  // namespace game
