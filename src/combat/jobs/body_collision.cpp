/*
 * Gathers the moving bodies and solid parts of a map and settles once per step where each body may
 * be. CollisionStep copies the bodies' answers and the round parts into the arrays of job_, runs
 * it and hands the resulting positions back. The Add and Remove calls change only the lists, so
 * they show from the next step on.
 */
#include "combat/jobs/body_collision.h"

#include <algorithm>
#include <utility>

#include "engine/data/read.h"

namespace game {
namespace {

template <class T, class Entry>
void RemoveFirst(std::vector<T>& list, const Entry& entry) {
  // Takes out one entry even if equal ones remain, so two maps' equal parts can be added and
  // removed independently; an unknown entry changes nothing.
  const auto found = std::ranges::find(list, entry);
  if (found != list.end()) list.erase(found);
}

}  // namespace

void Read(const engine::Source& source, TileCell& cell) {
  std::pair<int, int> place;
  engine::Read(source, place);
  cell = {place.first, place.second};
}

void Walk(engine::Object& body, const engine::Vec3& position) {
  constexpr float kLeap = 0.5f;  // units; the fastest push moves 0.1 in a step
  // Compares squares, so no root is needed: 0.4 units gives 0.16 < 0.25 and moves, while exactly
  // 0.5 already leaps.
  if (DistanceSquared(position, body.world_position()) < kLeap * kLeap) {
    body.MoveTo(position);
  } else {
    body.SetWorldPosition(position);
  }
}

void ColliderSystem::Add(std::span<const TileBodyCollider> tiles) {
  tileBodyColliders_.insert(tileBodyColliders_.end(), tiles.begin(), tiles.end());
}

void ColliderSystem::Add(std::span<const TileCell> cells) {
  fullTileColliders_.insert(fullTileColliders_.end(), cells.begin(), cells.end());
}

void ColliderSystem::Remove(const ICollisionBody& body) {
  RemoveFirst(collisionBodies_, &body);
}

void ColliderSystem::Remove(const TileBodyCollider& tile) {
  RemoveFirst(tileBodyColliders_, tile);
}

void ColliderSystem::Remove(std::span<const TileBodyCollider> tiles) {
  for (const TileBodyCollider& tile : tiles) Remove(tile);
}

void ColliderSystem::Remove(std::span<const TileCell> cells) {
  for (const TileCell cell : cells) RemoveFirst(fullTileColliders_, cell);
}

void ColliderSystem::CollisionStep() {
  const std::size_t moving = collisionBodies_.size();
  // Must come before the filling, as it clears every array; round parts keep isMoved false from
  // here and so never push.
  job_.Reset(moving, tileBodyColliders_.size());
  for (std::size_t i = 0; i < moving; ++i) {
    const ICollisionBody& body = *collisionBodies_[i];
    job_.positions[i] = body.GetPosition();
    job_.bodyOffsets[i] = body.GetBodyOffset();
    job_.bodyRadius[i] = body.GetBodyRadius();
    job_.movePositions[i] = body.GetMovePosition();
    job_.isMoved[i] = body.IsMoved();
    job_.isSkillMoved[i] = body.IsSkillMoved();
    job_.isActive[i] = body.IsActive();
    job_.isIgnoreCollider[i] = body.IsIgnoreCollider();
    job_.combatTags[i] = body.GetCombatTag();
  }
  for (std::size_t i = 0; i < tileBodyColliders_.size(); ++i) {
    const TileBodyCollider& tile = tileBodyColliders_[i];
    // Round parts follow the bodies: with 3 bodies, part 0 has entry 3.
    job_.positions[moving + i] = tile.position;
    job_.bodyOffsets[moving + i] = tile.bodyOffset;
    job_.bodyRadius[moving + i] = tile.bodyRadius;
    job_.isTileColliders[moving + i] = true;
    job_.isActive[moving + i] = true;
  }
  job_.fullTileColliders = fullTileColliders_;
  job_.Execute();
  ++steps_;
  for (std::size_t i = 0; i < moving; ++i) {
    // Caught between two round parts, a body gets neither call.
    if (job_.blockedCount[i] > 1) continue;
    collisionBodies_[i]->OnMovePosition(job_.movePositions[i]);
    collisionBodies_[i]->OnPushMovePosition(job_.movePositions[i]);
  }
}

}  // namespace game
