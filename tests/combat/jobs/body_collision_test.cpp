/*
 * Checks the collision jobs in two ways. BodyCollisionJob runs on random fields against a plain
 * version that compares each body with each other one, and the results must agree to the last bit
 * with one thread as with four. Small cases worked out by hand then pin down what pushing,
 * blocking and solid cells do. BodyCollisionHitJob, which handles one body per call, has its own
 * cases at the end. In the arrays of BodyCollisionJob the moving bodies come first and the fixed
 * round parts after them.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <random>
#include <vector>

#include "combat/jobs/body_collision_jobs.h"
#include "engine/jobs/parallel.h"

namespace game {
namespace {

using engine::Vec3;

// The collision step written out plainly: everybody looks at everybody.
class PlainCollision {
 public:
  // The wishes are copied before Run changes movePositions. Overlaps are tested against this copy,
  // so a body already shifted does not alter what later bodies meet.
  explicit PlainCollision(BodyCollisionJob& job) : job(job), wishes(job.movePositions) {}

  // Each pass ends for all moving bodies before the next begins. LeaveCells must be last: it reads
  // the blockedCount that TestWish settles and corrects positions that already hold the pushes.
  void Run(std::size_t moving) {
    for (std::size_t i = 0; i < moving; ++i) TestWish(i, moving);
    for (std::size_t i = 0; i < moving; ++i) Push(i, moving);
    for (std::size_t i = 0; i < moving; ++i) LeaveCells(i);
  }

 private:
  // The map is seen at a slant, so a way along y counts for more: 0.5 up measures about 0.7071.
  // Height is left out.
  static float DistanceSq(Vec3 a, Vec3 b) {
    const float x = a.x - b.x;
    const float y = (a.y - b.y) / 0.7071f;
    return x * x + y * y;
  }
  // The y part is shrunk again after scaling, which makes a step of the given depth fit the
  // stretched measure of DistanceSq. The negated test also catches NaN; two bodies on the same
  // spot get no direction and so no push. The grouping of the sum matters, as another order may
  // round differently.
  static Vec3 Direction(Vec3 way) {
    const float length_sq = way.z * way.z + (way.x * way.x + way.y * way.y);
    if (!(length_sq > 1.1754944e-38f)) return {};
    const float k = 1 / std::sqrt(length_sq);
    return {way.x * k, way.y * k * 0.7071f, way.z * k};
  }

  Vec3 Wish(std::size_t i) const { return wishes[i] + job.bodyOffsets[i]; }
  Vec3 Place(std::size_t i) const { return job.positions[i] + job.bodyOffsets[i]; }
  float Touch(std::size_t a, std::size_t b) const { return job.bodyRadius[a] + job.bodyRadius[b]; }
  // A body that fails this looks for no overlaps itself, but others that are moving can still push
  // it.
  bool Tests(std::size_t own) const {
    return job.isMoved[own] && job.isActive[own] && !job.isIgnoreCollider[own];
  }
  // Compares where own wants to go with where other stands at the start of the step. The
  // comparison is strict, so bodies that just touch do not overlap, and another body without a
  // radius is never met.
  bool Overlap(std::size_t own, std::size_t other) const {
    if (own == other || !job.isActive[other] || job.bodyRadius[other] <= 0) return false;
    const float touch = Touch(own, other);
    return DistanceSq(Wish(own), Place(other)) < touch * touch;
  }
  float Depth(std::size_t own, std::size_t other) const {
    return Touch(own, other) - std::sqrt(DistanceSq(Wish(own), Place(other)));
  }

  void TestWish(std::size_t own, std::size_t moving) {
    // Comes before the return below, so a body that stands still is marked as blocked even when it
    // is inactive.
    if (!job.isMoved[own]) job.isBlocked[own] = true;
    if (!Tests(own)) return;
    for (std::size_t part = moving; part < job.positions.size(); ++part) {
      if (!Overlap(own, part)) continue;
      // The first part met moves the body out; a second one only raises the count to 2 and ends
      // the search. The position then keeps the first correction, and LeaveCells leaves such a
      // body alone.
      if (++job.blockedCount[own] > 1) return;
      const Vec3 at = job.positions[own];
      // In plain arithmetic this is the wish plus the way out. It is written around the starting
      // place because the rounding has to match the job's.
      job.movePositions[own] = (at + Direction(Wish(own) - Place(part)) * Depth(own, part)) +
                               (job.movePositions[own] - at);
    }
  }

  // The mover itself does not give way here; the other body gets the full depth. Several movers
  // may push the same body, and since float sums depend on their order, own must run upwards.
  void Push(std::size_t own, std::size_t moving) {
    if (!Tests(own)) return;
    for (std::size_t other = 0; other < moving; ++other) {
      if (!Overlap(own, other)) continue;
      const Vec3 way = Direction(Place(other) - Wish(own)) * Depth(own, other);
      job.pushMoves[other] += way;
      job.movePositions[other] += way;
    }
  }

  // isIgnoreCollider is not asked, so solid cells also stop bodies that pass through others.
  void LeaveCells(std::size_t own) {
    if (!job.isMoved[own] || !job.isActive[own] || job.blockedCount[own] > 1) return;
    const float r = job.bodyRadius[own];
    // The body is set down a little further out than its radius. With r = 0.5 it rests 0.525 from
    // the edge, which the reach test below, using r, no longer counts as near this cell.
    const float h = r * 1.05f;
    const float px = job.positions[own].x;
    const float py = job.positions[own].y;
    float& a = job.movePositions[own].x;
    float& b = job.movePositions[own].y;
    // a and b refer to the result itself, so each cell sees the position the cells before it have
    // left.
    for (const TileCell cell : job.fullTileColliders) {
      const auto x0 = static_cast<float>(cell.x);
      const auto x1 = static_cast<float>(cell.x + 1);
      const auto y0 = static_cast<float>(cell.y);
      const auto y1 = static_cast<float>(cell.y + 1);
      const float xc = x0 + 0.5f;
      const float yc = y0 + 0.5f;
      if (b < y0 - r || a < x0 - r || a > r + x1 || b > r + y1) continue;
      // The diagonals of the cell cut the plane into four, and the quarter holding the starting
      // place names the side to leave by. For cell (0, 0) and a start at (0.5, 2), 2 lies above 1
      // and 0.5 between -1 and 2, so b becomes 1.525. A start exactly on a diagonal fits no branch
      // and the wish stands. Only this side also asks for a radius of distance from the middle.
      if (py > r + yc && px > (x0 - py) + y1 && px < (py + x1) - y1) {
        b = h + y1;
      } else if (px > xc && py > (y0 - px) + x1 && py < (px + y1) - x1) {
        a = h + x1;
      } else if (py < yc && px > py + (x0 - y0) && px < (x1 + y0) - py) {
        b = y0 - h;
      } else if (px < xc && py > px + (y0 - x0) && py < (x0 + y1) - px) {
        a = x0 - h;
      }
    }
  }

  BodyCollisionJob& job;
  const std::vector<Vec3> wishes;
};

struct Field {
  std::size_t moving;
  std::size_t parts;
  std::size_t cells;
  float size;
  float step;  // places are whole numbers of these: some touch without overlapping
};

// The draws come in a fixed order from one source, so the seed printed by a failing check brings
// the same field back.
void Fill(BodyCollisionJob& job, const Field& field, unsigned seed) {
  std::mt19937 source(seed);
  const auto whole = [&](int from, int to) {
    return std::uniform_int_distribution<int>(from, to)(source);
  };
  const auto place = [&](float size) {
    // Cut down to whole steps: a size below the step gives 0, so with a step of 0.125 the heights
    // from place(0.1f) are all 0.
    const int steps = static_cast<int>(size / field.step);
    return static_cast<float>(whole(-steps, steps)) * field.step;
  };
  job.Reset(field.moving, field.parts);
  for (std::size_t i = 0; i < field.moving + field.parts; ++i) {
    const bool part = i >= field.moving;
    job.positions[i] = {place(field.size), place(field.size), place(0.1f)};
    job.bodyOffsets[i] = {0, whole(0, 3) == 0 ? 0.25f : 0.0f, 0};
    // A part's radius runs from 0 to 1.5 in quarters; the 0 exercises the rule that such a body is
    // never met. About one mover in ten is small.
    job.bodyRadius[i] = part ? 0.25f * static_cast<float>(whole(0, 6)) : whole(0, 9) ? 0.3f : 0.1f;
    job.isTileColliders[i] = part;
    job.isActive[i] = part || whole(0, 9) > 0;
    if (part) continue;
    job.isMoved[i] = whole(0, 9) > 0;
    job.isIgnoreCollider[i] = whole(0, 9) == 0;
    job.movePositions[i] = job.positions[i] + Vec3{place(0.5f), place(0.5f), 0};
  }
  for (std::size_t i = 0; i < field.cells; ++i) {
    const int size = static_cast<int>(field.size);
    job.fullTileColliders.push_back({whole(-size, size), whole(-size, size)});
  }
}

// Stricter than ==: it tells 0 from -0 and finds equal NaNs equal. The sizes are compared first,
// so memcmp never reads past the shorter vector. It suits only types without padding.
template <class T>
bool SameBits(const std::vector<T>& a, const std::vector<T>& b) {
  return a.size() == b.size() && std::memcmp(a.data(), b.data(), a.size() * sizeof(T)) == 0;
}

TEST(BodyCollision, GivesWhatThePlainWayGivesToTheLastBit) {
  const Field fields[] = {{0, 3, 3, 5, 0.01f},       {1, 0, 1, 1, 0.01f},
                          {60, 0, 0, 3, 0.001f},     {200, 12, 60, 8, 0.001f},
                          {200, 12, 60, 8, 0.125f},  {300, 0, 300, 8, 0.05f},
                          {100, 40, 0, 100, 0.001f}, {3000, 100, 400, 40, 0.001f}};
  BodyCollisionJob quick;
  unsigned seed = 0;
  for (const Field& field : fields) {
    for (int round = 0; round < 20; ++round) {
      Fill(quick, field, ++seed);
      // The copy has to be taken before either side runs, as both write over their input.
      BodyCollisionJob plain = quick;
      PlainCollision(plain).Run(field.moving);
      engine::SetJobThreads(round % 2 ? 1 : 4);
      quick.Execute();
      ASSERT_TRUE(SameBits(quick.movePositions, plain.movePositions)) << "seed " << seed;
      ASSERT_TRUE(SameBits(quick.pushMoves, plain.pushMoves)) << "seed " << seed;
      ASSERT_EQ(quick.blockedCount, plain.blockedCount) << "seed " << seed;
      ASSERT_EQ(quick.isBlocked, plain.isBlocked) << "seed " << seed;
    }
  }
  engine::SetJobThreads(0);
}

// One body at the origin that wants to go to `wish`, with whatever else the case adds.
struct Walker : BodyCollisionJob {
  // Body 0 walks, the others follow it, and the parts come last. With a radius of 0.5 for each,
  // two bodies touch at a distance of 1.
  explicit Walker(Vec3 wish, std::size_t others = 0, std::size_t parts = 0) {
    Reset(1 + others, parts);
    for (std::size_t i = 0; i < positions.size(); ++i) {
      bodyRadius[i] = 0.5f;
      isActive[i] = true;
      isTileColliders[i] = i > others;
    }
    isMoved[0] = true;
    movePositions[0] = wish;
  }
};

// The first body is 0.75 from the wish, so it is pushed by 0.25 to 1.5. The second, 0.5 up,
// measures 0.7071; the missing 0.2929 shrinks to 0.2071 along y and takes it to 0.7071. The walker
// gets its wish in full.
TEST(BodyCollision, PushesOthersAwayOnTheSlantedMap) {
  Walker job({0.5f, 0, 0}, 3);
  job.positions[1] = job.movePositions[1] = {1.25f, 0, 0};
  job.positions[2] = job.movePositions[2] = {0.5f, 0.5f, 0};
  job.positions[3] = job.movePositions[3] = {-0.5f, 0, 0};  // exactly touching
  job.Execute();
  EXPECT_EQ(job.movePositions[0], Vec3(0.5f, 0, 0));
  EXPECT_FLOAT_EQ(job.movePositions[1].x, 1.5f);
  EXPECT_FLOAT_EQ(job.movePositions[2].y, 0.7071f);
  EXPECT_EQ(job.movePositions[3], Vec3(-0.5f, 0, 0));
}

// The part at 1 is 0.75 away from the wish at 0.25, so the walker is set back by 0.25 to 0. The
// part at -0.5 is also 0.75 from the wish; overlapping both makes the count 2.
TEST(BodyCollision, LeavesOneRoundPartAndIsStuckBetweenTwo) {
  Walker one({0.25f, 0, 0}, 0, 1);
  one.positions[1] = {1, 0, 0};
  one.Execute();
  EXPECT_EQ(one.blockedCount[0], 1);
  EXPECT_FLOAT_EQ(one.movePositions[0].x, 0);

  Walker two({0.25f, 0, 0}, 0, 2);
  two.positions[1] = {1, 0, 0};
  two.positions[2] = {-0.5f, 0, 0};
  two.Execute();
  EXPECT_EQ(two.blockedCount[0], 2);
}

// The wish is the middle of the cell each time, so only the starting place can decide the side.
// The walker ends 1.05 * 0.5 = 0.525 outside that edge.
TEST(BodyCollision, LeavesASolidCellThroughTheSideItCameFrom) {
  const struct {
    Vec3 from;
    Vec3 to;
  } cases[] = {{{0.5f, 2, 0}, {0.5f, 1.525f, 0}},
               {{2, 0.5f, 0}, {1.525f, 0.5f, 0}},
               {{0.5f, -1, 0}, {0.5f, -0.525f, 0}},
               {{-1, 0.5f, 0}, {-0.525f, 0.5f, 0}}};
  for (const auto& [from, to] : cases) {
    Walker job({0.5f, 0.5f, 0});
    job.positions[0] = from;
    job.fullTileColliders = {{0, 0}};
    job.Execute();
    EXPECT_FLOAT_EQ(job.movePositions[0].x, to.x);
    EXPECT_FLOAT_EQ(job.movePositions[0].y, to.y);
  }
}

// Body 0 alone gets a wish of its own; the others wish to stay where they are. The positions are
// copied into movePositions before they are moved from, and each array per body needs count
// entries.
BodyCollisionHitJob MakeHitJob(std::vector<Vec3> positions, Vec3 wish) {
  const std::size_t count = positions.size();
  BodyCollisionHitJob job;
  job.movePositions = positions;
  job.movePositions[0] = wish;
  job.positions = std::move(positions);
  job.bodyRadius.assign(count, 0.5f);
  job.bodyOffsets.resize(count);
  job.isMoved.assign(count, true);
  job.isActive.assign(count, true);
  job.isSkillMoved.resize(count);
  job.isIgnoreCollider.resize(count);
  job.isBlocked.resize(count);
  job.blockedCount.resize(count);
  job.onColliderIndex.resize(count);
  return job;
}

TEST(BodyCollisionHit, LeavesTheFirstBodyAndStopsAtTheSecond) {
  BodyCollisionHitJob job = MakeHitJob({{}, {9, 9, 0}, {1, 0, 0}}, {0.25f, 0, 0});
  job.Execute(0);
  EXPECT_FLOAT_EQ(job.movePositions[0].x, 0);
  EXPECT_EQ(job.blockedCount[0], 1);
  EXPECT_EQ(job.onColliderIndex[0], 2);

  // The body at (0, 0.1) overlaps too but is never reached: the search ends at the second one met,
  // whose index is the one kept.
  job = MakeHitJob({{}, {1, 0, 0}, {-0.5f, 0, 0}, {0, 0.1f, 0}}, {0.25f, 0, 0});
  job.Execute(0);
  EXPECT_EQ(job.blockedCount[0], 2);
  EXPECT_EQ(job.onColliderIndex[0], 2);
}

// Each wish lies inside the diamond, 0.1 off its middle both ways, and the start at (3, 3) is the
// same for all four. So the edge is chosen by the wish and not by the side the body came from.
TEST(BodyCollisionHit, StandsBesideTheNearestEdgeOfADiamond) {
  // The diamond of cell (0, 0) has its middle at (0, 0.25); its edges rise by half.
  for (const float side_x : {-1.0f, 1.0f}) {
    for (const float side_y : {-1.0f, 1.0f}) {
      const Vec3 wish{0.1f * side_x, 0.25f + 0.1f * side_y, 0};
      BodyCollisionHitJob job = MakeHitJob({{3, 3, 0}}, wish);
      job.fullTileColliders = {{0, 0}};
      job.Execute(0);
      const Vec3 at = job.movePositions[0];
      // Distance from the edge line, whose normal (0.5, 1) has the length 1.118034. It must equal
      // the radius of 0.5.
      const float beyond = (at.x * side_x * 0.5f + (at.y - 0.25f) * side_y - 0.25f) / 1.118034f;
      EXPECT_NEAR(beyond, 0.5f, 0.001f);

      // The first run has moved the body, so the wish is put back. A body moved by a skill returns
      // to its start instead of being set beside the edge.
      job.movePositions[0] = wish;
      job.isSkillMoved[0] = true;
      job.Execute(0);
      EXPECT_EQ(job.movePositions[0], job.positions[0]);
    }
  }
}

}  // namespace
}  // namespace game
