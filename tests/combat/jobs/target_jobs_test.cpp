/*
 * Runs the jobs that look for targets on small arrays filled by hand. Execute(i) handles entry i
 * alone, so the tests call it directly and read the result arrays afterwards. Distances are
 * squared, and teams are bits, so one mask can ask for several at once.
 */
#include <gtest/gtest.h>

#include <vector>

#include "combat/jobs/aoe_target_job.h"
#include "combat/jobs/distance_jobs.h"
#include "combat/jobs/nearest_jobs.h"

namespace game {
namespace {

using engine::Vec3;

TEST(AoeTargetJob, ListsTheUnitsInsideEachArea) {
  struct Area {
    bool fires;
    float x;
    float radius;
    int count;
    std::uint32_t tags;
    // Units are listed by index plus one, which leaves 0 free for an empty place. Each area owns a
    // row of six places, one for each unit.
    std::vector<int> listed;
  };
  // Units at x = 0, 1, 2 ... A radius of 1.7331 reaches one unit to the side, that end included.
  const Area areas[] = {
      {true, 2, 1.7331f, 0, 1, {2, 3, 4, 0, 0, 0}},  {true, 2, 1.7331f, 2, 1, {2, 3, 0, 0, 0, 0}},
      {true, 2, 1.7331f, 0, 6, {0, 0, 0, 0, 0, 0}},   // none of those teams
      {true, 5, 1.7331f, 0, 3, {5, 6, 0, 0, 0, 0}},   // unit 6 is of team 2
      {true, 2, 1.7331f, -1, 1, {0, 0, 0, 0, 0, 0}},  // ends after the first one tested
      {false, 2, 9, 0, 1, {0, 0, 0, 0, 0, 0}},
  };
  AoeTargetJob job;
  for (int unit = 0; unit < 6; ++unit) {
    // The units stand at height 3 and the areas at 0, so the listing must pay no heed to height.
    job.targetPositionArray.push_back({static_cast<float>(unit), 0, 3});
    job.targetTeamTagArray.push_back(unit == 5 ? 2 : 1);
    job.targetIsDead.push_back(false);
  }
  for (const Area& area : areas) {
    job.aoeTriggerArray.push_back(area.fires);
    job.aoeArray.push_back({area.x, 0, 0});
    job.aoeRadiusArray.push_back(area.radius);
    job.aoeTargetCountArray.push_back(area.count);
    job.aoeTargetTagArray.push_back(area.tags);
  }
  job.result.assign(std::size(areas) * 6, 0);
  for (int area = 0; area < static_cast<int>(std::size(areas)); ++area) {
    job.Execute(area);
    const auto row = job.result.begin() + area * 6;
    EXPECT_EQ(std::vector<int>(row, row + 6), areas[area].listed) << "area " << area;
  }

  // The row closes up over the dead unit: 2 and 4 follow each other without a gap.
  job.targetIsDead[2] = true;
  job.result.assign(job.result.size(), 0);
  job.Execute(0);
  EXPECT_EQ(job.result[0], 2);
  EXPECT_EQ(job.result[1], 4);
  EXPECT_EQ(job.result[2], 0);
}

TEST(DistanceJobs, MeasureToTheMiddleAndToTheEdge) {
  const struct {
    Vec3 point;
    float radius;
    float to_middle;
    float to_edge;
  } cases[] = {
      {{3, 0, 0}, 1, 27.032721f, 12.014544f},  {{0, 3, 0}, 1, 54.066609f, 24.029604f},
      {{3, 0, 4}, 1, 27.032721f, 17.300945f},   // height shortens the way to the edge
      {{0.5f, 0, 0}, 1, 0.750909f, 0.750909f},  // from inside the body
      {{3, 0, 0}, -1, 27.032721f, 48.058174f}, {{0, 0, 7}, 1, 0, 0},
  };
  for (const auto& [point, radius, to_middle, to_edge] : cases) {
    TargetDistanceJob distance{point, {{}}, {-1}};
    distance.Execute(0);
    EXPECT_FLOAT_EQ(distance.resultArray[0], to_middle);

    // The second unit is not to be checked; its -1 and 7 must survive, which shows that nothing is
    // written for it.
    TargetReachJob reach{point, to_edge, {true, false}, {{}, {}}, {radius, 1}, {-1, -1}, {7, 7}};
    reach.Execute(0);
    reach.Execute(1);
    EXPECT_FLOAT_EQ(reach.resultArray[0], to_edge);
    EXPECT_EQ(reach.resultArray[1], -1);
    EXPECT_EQ(reach.result2Array[1], 7);
    // The limit becomes the very value just computed, so the check shows that a distance equal to
    // the limit is still within reach.
    reach.distanceSq = reach.resultArray[0];
    reach.Execute(0);
    EXPECT_TRUE(reach.result2Array[0]);
  }
}

TEST(NearestJobs, PickTheFirstOfTheNearest) {
  NearestTargetJob target{{true, true, true, true}, {5, 2, 2, 7}};
  target.Execute();
  EXPECT_EQ(target.nearIndex, 1);
  target.isNeedCheckArray[1] = false;
  target.Execute();
  EXPECT_EQ(target.nearIndex, 2);
  EXPECT_EQ(target.nearestDistance, 2);
  // The flags still have four entries, so it is the distances that must bound the search. The
  // result of the run before has to be wiped as well.
  target.distanceSqArray.clear();
  target.Execute();
  EXPECT_EQ(target.nearIndex, -1);
  EXPECT_EQ(target.nearestDistance, kNoNearest);

  // Here distances are plain and include height. For team bit 2 and own 0, unit 2 at (1, 1, 0)
  // gives 2 and beats unit 3 with 4. With own -1 nobody is left out, so unit 0 finds itself at 0.
  const struct {
    int own;
    std::uint32_t teams;
    int found;
    float distance;
  } cases[] = {{0, 2, 2, 2}, {-1, 2, 0, 0}, {0, 4, 1, 1}, {0, 0, -1, kNoNearest}};
  for (const auto& [own, teams, found, distance] : cases) {
    NearestEnemyJob job{{{}},         {own}, {teams}, {{}, {0, 1, 0}, {1, 1, 0}, {0, 0, 2}},
                        {2, 4, 3, 2}, {0},   {0}};
    job.Execute(0);
    EXPECT_EQ(job.nearIndexes[0], found);
    EXPECT_EQ(job.nearestDistanceSq[0], distance);
  }
}

}  // namespace
}  // namespace game
