/*
 * Measures targets one by one in slanted squared distance, either to a given position or to the
 * edge of a body.
 */
#include "combat/jobs/distance_jobs.h"

#include <cstddef>

#include "combat/jobs/measures.h"

namespace game {

void TargetDistanceJob::Execute(int target) {
  const auto i = static_cast<std::size_t>(target);
  resultArray[i] = AreaDistanceSq(ownPosition, targetPositionArray[i]);
}

void TargetReachJob::Execute(int target) {
  const auto i = static_cast<std::size_t>(target);
  if (!isNeedCheckArray[i]) return;
  const engine::Vec3& middle = targetPositionArray[i];
  // From inside the body the edge lies outward: 0.25 from the middle with radius 1 leaves 0.75.
  const engine::Vec3 edge = DirectionOf(targetPosition - middle) * targetBodyArray[i] + middle;
  resultArray[i] = AreaDistanceSq(targetPosition, edge);
  result2Array[i] = resultArray[i] <= distanceSq;
}

}  // namespace game
