/*
 * Linear searches that keep the best candidate so far and replace it only by a strictly nearer
 * one.
 */
#include "combat/jobs/nearest_jobs.h"

#include <cstddef>

namespace game {

void NearestTargetJob::Execute() {
  nearestDistance = kNoNearest;
  nearIndex = -1;
  for (std::size_t i = 0; i < distanceSqArray.size(); ++i) {
    // The negated comparison also skips a distance that is not a number.
    if (!isNeedCheckArray[i] || !(distanceSqArray[i] < nearestDistance)) continue;
    nearestDistance = distanceSqArray[i];
    nearIndex = static_cast<int>(i);
  }
}

void NearestEnemyJob::Execute(int searcher) {
  const auto own = static_cast<std::size_t>(searcher);
  float nearest_sq = kNoNearest;
  int found = -1;
  for (std::size_t i = 0; i < positions.size(); ++i) {
    const int candidate = static_cast<int>(i);
    if (candidate == ownPositionIndexes[own]) continue;
    // One shared bit is enough; a searcher whose mask is 0 finds nobody.
    if ((teamTagArray[i] & targetTeamTags[own]) == 0) continue;
    const engine::Vec3 way = positions[i] - ownPositions[own];
    const float distance_sq = way.z * way.z + (way.x * way.x + way.y * way.y);
    if (!(distance_sq < nearest_sq)) continue;
    nearest_sq = distance_sq;
    found = candidate;
  }
  // Written even without a find, as kNoNearest and -1, so no earlier result lingers.
  nearestDistanceSq[own] = nearest_sq;
  nearIndexes[own] = found;
}

}  // namespace game
