#include "combat/jobs/body_collision_jobs.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "combat/jobs/measures.h"
#include "engine/jobs/parallel.h"

namespace game {
namespace {

using engine::Vec3;

// How much shorter a way up or down looks than one to the side.
constexpr float kSlant = 0.7071f;

// Comes after all numbers of round parts and cells.
constexpr int kNone = std::numeric_limits<int>::max();

float SlantedDistanceSq(float x, float y) {
  const float stretched = y / kSlant;
  return x * x + stretched * stretched;
}

// By how much two bodies overlap whose middles are so far apart; none when they don't. They touch
// at a distance of `touch`.
struct Overlap {
  Overlap(float x, float y, float touch) : distance_sq(SlantedDistanceSq(x, y)), touch(touch) {}

  explicit operator bool() const { return distance_sq < touch * touch; }
  float depth() const { return touch - std::sqrt(distance_sq); }

  float distance_sq;
  float touch;
};

// What moves a body by that depth along the way.
Vec3 PushAlong(const Vec3& way, float depth) {
  const Vec3 direction = DirectionOf(way);
  return Vec3{direction.x, direction.y * kSlant, direction.z} * depth;
}

// A body that stands at `position` gets that much out of the way of what it met.
Vec3 PushWish(const Vec3& wish, const Vec3& position, const Vec3& push) {
  return (position + push) + (wish - position);
}

struct Square {
  explicit Square(TileCell cell)
      : left(static_cast<float>(cell.x)),
        right(static_cast<float>(cell.x + 1)),
        bottom(static_cast<float>(cell.y)),
        top(static_cast<float>(cell.y + 1)) {}

  bool IsReached(const Vec3& wish, float radius) const {
    return !(wish.y < bottom - radius || wish.x < left - radius || wish.x > radius + right ||
             wish.y > radius + top);
  }

  // Its diagonals part the map into four quarters. The body leaves through the side of the quarter
  // in which it stands; on a diagonal, or too near above the middle, it stays.
  void PushOut(const Vec3& at, float radius, Vec3& wish) const {
    constexpr float kGap = 1.05f;  // it then stands a little off
    const float gap = radius * kGap;
    const float middle_x = left + 0.5f;
    const float middle_y = bottom + 0.5f;
    if (at.y > radius + middle_y && at.x > (left - at.y) + top && at.x < (at.y + right) - top) {
      wish.y = gap + top;
    } else if (at.x > middle_x && at.y > (bottom - at.x) + right && at.y < (at.x + top) - right) {
      wish.x = gap + right;
    } else if (at.y < middle_y && at.x > at.y + (left - bottom) && at.x < (right + bottom) - at.y) {
      wish.y = bottom - gap;
    } else if (at.x < middle_x && at.y > at.x + (bottom - left) && at.y < (left + top) - at.x) {
      wish.x = left - gap;
    }
  }

  float left, right, bottom, top;
};

}  // namespace

void BodyCollisionJob::Reset(std::size_t moving, std::size_t fixed) {
  moving_ = moving;
  const std::size_t count = moving + fixed;
  positions.assign(count, {});
  bodyRadius.assign(count, 0);
  bodyOffsets.assign(count, {});
  isMoved.assign(count, false);
  isActive.assign(count, false);
  isSkillMoved.assign(count, false);
  isIgnoreCollider.assign(count, false);
  fullTileColliders.clear();
  isTileColliders.assign(count, false);
  combatTags.assign(count, CombatTag::None);
  movePositions.assign(count, {});
  isBlocked.assign(count, false);
  blockedCount.assign(count, 0);
  pushMoves.assign(count, {});
}

void BodyCollisionJob::Execute() {
  SortObstacles();
  const int count = static_cast<int>(moving_);
  batches_.resize((moving_ + kBatch - 1) / kBatch);
  engine::RunBatches(count, kBatch, [this](int first, int end) {
    TestWishes(static_cast<std::size_t>(first), static_cast<std::size_t>(end),
               batches_[static_cast<std::size_t>(first / kBatch)]);
  });
  AddPushes();
  if (cells_.empty()) return;
  engine::RunBatches(count, kBatch, [this](int first, int end) {
    for (int i = first; i < end; ++i) LeaveCells(static_cast<std::size_t>(i));
  });
}

void BodyCollisionJob::SortObstacles() {
  bodies_.Clear();
  roundParts_.Clear();
  cells_.Clear();
  float widest = 0;
  float widest_part = 0;
  for (std::size_t i = 0; i < positions.size(); ++i) {
    const bool part = isTileColliders[i];
    float& largest = part ? widest_part : widest;
    largest = std::max(largest, std::abs(bodyRadius[i]));
    if (!isActive[i] || bodyRadius[i] <= 0) continue;
    const Vec3 middle = positions[i] + bodyOffsets[i];
    (part ? roundParts_ : bodies_).Add({middle.x, middle.y, bodyRadius[i], static_cast<int>(i)});
  }
  for (std::size_t i = 0; i < fullTileColliders.size(); ++i) {
    const Square square(fullTileColliders[i]);
    cells_.Add({square.left + 0.5f, square.bottom + 0.5f, 0, static_cast<int>(i)});
  }
  const double reach = 2.0 * widest;
  const double part_reach = static_cast<double>(widest) + widest_part;
  bodies_.Sort(reach, reach * kSlant);
  roundParts_.Sort(part_reach, part_reach * kSlant);
  cells_.Sort(0.5 + widest, 0.5 + widest);
}

void BodyCollisionJob::TestWishes(std::size_t first, std::size_t end, Batch& batch) {
  const auto tests = [this](std::size_t own) {
    return isMoved[own] && isActive[own] && !isIgnoreCollider[own];
  };
  batch.pair_count = 0;
  for (std::size_t own = first; own < end; ++own) {
    if (!isMoved[own]) isBlocked[own] = true;
    if (tests(own)) FindPairs(own, batch);
  }
  batch.pushes.clear();
  for (const Pair& pair : std::span(batch.pairs).first(batch.pair_count)) {
    const auto own = static_cast<std::size_t>(pair.own);
    const auto other = static_cast<std::size_t>(pair.other);
    const Vec3 way =
        positions[other] + bodyOffsets[other] - (movePositions[own] + bodyOffsets[own]);
    const Overlap overlap(way.x, way.y, bodyRadius[own] + bodyRadius[other]);
    if (overlap) batch.pushes.push_back({pair.other, PushAlong(way, overlap.depth())});
  }
  if (roundParts_.empty()) return;
  for (std::size_t own = first; own < end; ++own) {
    if (tests(own)) LeaveRoundPart(own);
  }
}

// Notes all that overlap and perhaps a few that nearly do. Which ones these are is a matter of
// chance that no processor foresees, so the loop has no branch for it.
void BodyCollisionJob::FindPairs(std::size_t own, Batch& batch) const {
  constexpr float kNearly = 1.0001f;
  const Vec3 middle = movePositions[own] + bodyOffsets[own];
  const float radius = bodyRadius[own];
  const int own_entry = static_cast<int>(own);
  bodies_.VisitNear(middle.x, middle.y, [&](std::span<const CircleGrid::Circle> circles) {
    const std::size_t room = batch.pair_count + circles.size();
    if (batch.pairs.size() < room) batch.pairs.resize(2 * room);
    Pair* pair = &batch.pairs[batch.pair_count];
    for (const auto& circle : circles) {
      const float x = middle.x - circle.x;
      const float y = middle.y - circle.y;
      const float touch = radius + circle.radius;
      const bool near = x * x + y * y * (1 / (kSlant * kSlant)) <= touch * touch * kNearly;
      *pair = {own_entry, circle.entry};
      pair += near & (circle.entry != own_entry);
    }
    batch.pair_count = static_cast<std::size_t>(pair - batch.pairs.data());
  });
}

void BodyCollisionJob::LeaveRoundPart(std::size_t own) {
  const Vec3 middle = movePositions[own] + bodyOffsets[own];
  int first = kNone;
  float depth = 0;
  roundParts_.VisitNear(middle.x, middle.y, [&](std::span<const CircleGrid::Circle> circles) {
    for (const auto& circle : circles) {
      const Overlap overlap(middle.x - circle.x, middle.y - circle.y,
                            bodyRadius[own] + circle.radius);
      if (!overlap) continue;
      blockedCount[own] = std::min(blockedCount[own] + 1, 2);
      if (circle.entry > first) continue;
      first = circle.entry;
      depth = overlap.depth();
    }
  });
  if (first == kNone) return;
  const auto part = static_cast<std::size_t>(first);
  const Vec3 way = middle - (positions[part] + bodyOffsets[part]);
  movePositions[own] = PushWish(movePositions[own], positions[own], PushAlong(way, depth));
}

void BodyCollisionJob::AddPushes() {
  for (const Batch& batch : batches_) {
    for (const Push& push : batch.pushes) {
      const auto body = static_cast<std::size_t>(push.body);
      pushMoves[body] += push.way;
      movePositions[body] += push.way;
    }
  }
}

void BodyCollisionJob::LeaveCells(std::size_t own) {
  if (!isMoved[own] || !isActive[own] || blockedCount[own] > 1) return;
  for (int cell = NextCell(own, -1); cell != kNone; cell = NextCell(own, cell)) {
    Square(fullTileColliders[static_cast<std::size_t>(cell)])
        .PushOut(positions[own], bodyRadius[own], movePositions[own]);
  }
}

int BodyCollisionJob::NextCell(std::size_t own, int previous) const {
  const Vec3& wish = movePositions[own];
  int next = kNone;
  cells_.VisitNear(wish.x, wish.y, [&](std::span<const CircleGrid::Circle> cells) {
    for (const auto& [x, y, radius, cell] : cells) {
      if (cell <= previous || cell >= next) continue;
      const Square square(fullTileColliders[static_cast<std::size_t>(cell)]);
      if (square.IsReached(wish, bodyRadius[own])) next = cell;
    }
  });
  return next;
}

void BodyCollisionHitJob::Execute(int body) {
  const auto own = static_cast<std::size_t>(body);
  if (!isMoved[own]) {
    isBlocked[own] = true;
  } else if (isIgnoreCollider[own] || LeaveBody(own)) {
    LeaveCells(own);
  }
}

bool BodyCollisionHitJob::LeaveBody(std::size_t own) {
  const Vec3 middle = movePositions[own] + bodyOffsets[own];
  for (std::size_t other = 0; other < positions.size(); ++other) {
    if (other == own || !isActive[other] || bodyRadius[other] <= 0) continue;
    const Vec3 way = middle - (positions[other] + bodyOffsets[other]);
    const Overlap overlap(way.x, way.y, bodyRadius[own] + bodyRadius[other]);
    if (!overlap) continue;
    onColliderIndex[own] = static_cast<int>(other);
    if (++blockedCount[own] > 1) return false;
    movePositions[own] =
        PushWish(movePositions[own], positions[own], PushAlong(way, overlap.depth()));
  }
  return true;
}

void BodyCollisionHitJob::LeaveCells(std::size_t own) {
  // Of a diamond, whose edges rise or fall by the slope for each unit to the side.
  constexpr float kHalfWidth = 0.5f;
  constexpr float kHeight = 0.5f;
  constexpr float kHalfHeight = 0.25f;
  constexpr float kSlope = 0.5f;
  constexpr float kEdge = 1.118f;  // the length of an edge for each unit to the side
  // The way straight out of an edge, of length 1, and its slope added to that of the edge.
  constexpr float kOutX = 0.4472136f;
  constexpr float kOutY = 0.8944272f;
  constexpr float kBothSlopes = 2.5f;

  const float r = bodyRadius[own];
  const Vec3& offset = bodyOffsets[own];
  for (const TileCell cell : fullTileColliders) {
    // The lower corner of the diamond and the middle of the body.
    const float cx = static_cast<float>(cell.x - cell.y) * kHalfWidth;
    const float cy = static_cast<float>(cell.x + cell.y) * kHalfHeight;
    const float bx = offset.x + movePositions[own].x;
    const float by = offset.y + movePositions[own].y;
    if (by <= cy - r || bx <= (cx - kHalfWidth) - r || bx >= r + (cx + kHalfWidth) ||
        by >= r + (cy + kHeight)) {
      continue;
    }

    // How far the body is beyond the two lower edges and inside the two upper ones, measured at
    // the middles of the edges.
    const float left = (cx + (cx - kHalfWidth)) * 0.5f;
    const float right = (cx + (cx + kHalfWidth)) * 0.5f;
    const float lower = (cy + kHalfHeight) + cy;
    const float upper = (cy + kHeight) + (cy + kHalfHeight);
    const float falling = bx * -kSlope - by;
    const float rising = bx * kSlope - by;
    if (((lower + left) * 0.5f + falling) / kEdge >= r ||
        ((lower - right) * 0.5f + rising) / kEdge >= r ||
        ((upper - left) * 0.5f + rising) / kEdge <= -r ||
        ((upper + right) * 0.5f + falling) / kEdge <= -r) {
      continue;
    }

    // Straight above, below or beside the middle no edge is the nearest.
    if (bx == cx || by == cy + kHalfHeight) {
      movePositions[own] = positions[own];
      continue;
    }
    if (isSkillMoved[own]) {
      movePositions[own] = positions[own];
      return;
    }

    // From the nearest point of the nearest edge's line outward by the radius.
    const bool on_right = bx > cx;
    const bool on_top = by > cy + kHalfHeight;
    const float out_x = r * (on_right ? kOutX : -kOutX);
    const float out_y = r * (on_top ? kOutY : -kOutY);
    const float corner = on_top ? cy + kHeight : cy;
    float x;
    float y;
    if (on_right == on_top) {
      const float line = corner + cx * kSlope;
      const float across = by - (bx + bx);
      x = out_x + (line - across) / kBothSlopes;
      y = out_y + ((line + line) + across * 0.5f) / kBothSlopes;
    } else {
      const float line = corner - cx * kSlope;
      const float across = by + (bx + bx);
      x = out_x - (line - across) / kBothSlopes;
      y = out_y - (line * -2 - across * 0.5f) / kBothSlopes;
    }
    movePositions[own] = {x - offset.x, y - offset.y, 0 - offset.z};
  }
}

}  // namespace game
