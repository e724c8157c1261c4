#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "combat/jobs/circle_grid.h"
#include "combat/unit_records.h"
#include "engine/text/vectors.h"

namespace game {

// A solid cell of a map: the square from (x, y) to (x + 1, y + 1).
struct TileCell {
  int x = 0;
  int y = 0;

  friend bool operator==(TileCell, TileCell) = default;
};

// Finds where the moving bodies of a map end up: a body pushes away all others that stand where it
// wants to be, is itself pushed out of a round part of the map and leaves solid cells through the
// side it came from. The map is seen at a slant: between two bodies a way up or down counts more
// than one to the side.
//
// First everybody tests its wish, as the job was given it, against where the others stand; then all
// pushes are added, in the order of the pushing bodies; then everybody leaves the solid cells. So
// the result is the same to the last bit for any number of threads.
class BodyCollisionJob {
 public:
  // One entry for each body: the moving ones first, then the round parts of the map.
  std::vector<engine::Vec3> positions;
  std::vector<float> bodyRadius;
  std::vector<engine::Vec3> bodyOffsets;  // from the position to the middle of the body
  std::vector<std::uint8_t> isMoved;      // the others stay where they are, unless they are pushed
  std::vector<std::uint8_t> isActive;
  std::vector<std::uint8_t> isSkillMoved;      // makes no difference here
  std::vector<std::uint8_t> isIgnoreCollider;  // pushes nobody
  std::vector<TileCell> fullTileColliders;     // solid cells; not one for each body
  std::vector<std::uint8_t> isTileColliders;   // a round part of the map
  std::vector<CombatTag> combatTags;           // bodies of all sides push one another
  std::vector<engine::Vec3> movePositions;     // before: the wishes; after: where the bodies end up
  std::vector<std::uint8_t> isBlocked;         // has not moved
  // Round parts of the map in which the body wants to be, counted up to 2. At 2 it has no place to
  // go, and its move position means nothing.
  std::vector<int> blockedCount;
  std::vector<engine::Vec3> pushMoves;  // what the others have pushed it

  // Sets all entries to zero.
  void Reset(std::size_t moving, std::size_t fixed);
  void Execute();

 private:
  struct Pair {
    int own;
    int other;
  };
  struct Push {
    int body;
    engine::Vec3 way;
  };
  // What one batch of bodies has found. It keeps its room.
  struct Batch {
    std::vector<Pair> pairs;  // the first pair_count
    std::size_t pair_count = 0;
    std::vector<Push> pushes;
  };
  static constexpr int kBatch = 64;

  void SortObstacles();
  void TestWishes(std::size_t first, std::size_t end, Batch& batch);
  void FindPairs(std::size_t own, Batch& batch) const;
  void LeaveRoundPart(std::size_t own);
  void AddPushes();
  void LeaveCells(std::size_t own);
  // Cells count in the order of their list: leaving one may lead into a later one, but none is
  // looked at twice.
  int NextCell(std::size_t own, int previous) const;

  std::size_t moving_ = 0;
  CircleGrid bodies_;
  CircleGrid roundParts_;
  CircleGrid cells_;
  std::vector<Batch> batches_;
};

// A variant in which every body only moves itself: it leaves the first other body that it overlaps
// and tells which one it met. Solid cells are diamonds, as on a map drawn in isometric tiles: cell
// (x, y) is one unit wide, half a unit high and has its lower corner at ((x - y) / 2, (x + y) / 4).
// Execute(i) does body i; bodies are independent of one another. The caller gives all arrays their
// size.
struct BodyCollisionHitJob {
  std::vector<engine::Vec3> positions;
  std::vector<float> bodyRadius;
  std::vector<engine::Vec3> bodyOffsets;
  std::vector<std::uint8_t> isMoved;
  std::vector<std::uint8_t> isActive;          // stands in the way of others
  std::vector<std::uint8_t> isSkillMoved;      // stays where it is rather than slide along a cell
  std::vector<std::uint8_t> isIgnoreCollider;  // heeds only the cells
  std::vector<TileCell> fullTileColliders;
  std::vector<engine::Vec3> movePositions;  // before: the wishes; after: where the bodies end up
  std::vector<std::uint8_t> isBlocked;      // has not moved
  std::vector<int> blockedCount;            // bodies met; the second ends the search
  std::vector<int> onColliderIndex;         // the last one met

  void Execute(int body);

 private:
  // False when the way is blocked.
  bool LeaveBody(std::size_t own);
  void LeaveCells(std::size_t own);
};

}  // namespace game
