#pragma once

#include <cstdint>
#include <vector>

#include "engine/text/vectors.h"

namespace game {

// Lists the units inside each area that fires. Execute(i) does area i; areas are independent of one
// another. The caller fills all arrays, `result` with zeros.
struct AoeTargetJob {
  // One entry for each area.
  std::vector<std::uint8_t> aoeTriggerArray;  // whether it fires at all
  std::vector<engine::Vec3> aoeArray;         // its middle
  std::vector<int> aoeTargetCountArray;       // most units to list; 0: any number
  std::vector<float> aoeRadiusArray;
  std::vector<std::uint32_t> aoeTargetTagArray;  // CombatTagMask of those it reaches

  // One entry for each unit.
  std::vector<std::uint8_t> targetIsDead;
  std::vector<std::uint32_t> targetTeamTagArray;  // CombatTagMask
  std::vector<engine::Vec3> targetPositionArray;
  std::vector<float> targetBodySizeArray;  // areas reach the middle of a unit, whatever its size

  // A row of one place for each unit for every area: the numbers of the units inside, counted from
  // 1, and a 0 after the last.
  std::vector<int> result;

  void Execute(int area);
};

}  // namespace game
