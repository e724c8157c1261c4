/*
 * Tests the units one by one against a single area, by team tag, death and squared distance, and
 * lists those inside in that area's row.
 */
#include "combat/jobs/aoe_target_job.h"

#include <cstddef>
#include <limits>

#include "combat/jobs/measures.h"

namespace game {

void AoeTargetJob::Execute(int area) {
  const auto a = static_cast<std::size_t>(area);
  if (!aoeTriggerArray[a]) return;
  const int count = aoeTargetCountArray[a];
  const int limit = count == 0 ? std::numeric_limits<int>::max() : count;
  const float radius_sq = aoeRadiusArray[a] * aoeRadiusArray[a];

  const std::size_t units = targetTeamTagArray.size();
  int found = 0;
  for (std::size_t unit = 0; unit < units; ++unit) {
    if ((targetTeamTagArray[unit] & aoeTargetTagArray[a]) == 0 || targetIsDead[unit]) continue;
    if (AreaDistanceSq(aoeArray[a], targetPositionArray[unit]) <= radius_sq) {
      // With 10 units, the row of area 2 starts at place 20, and unit 3 is written as 4, since 0
      // marks the end.
      result[a * units + static_cast<std::size_t>(found++)] = static_cast<int>(unit) + 1;
    }
    if (found >= limit) return;
  }
}

}  // namespace game
