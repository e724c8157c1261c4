#pragma once

#include <span>
#include <vector>

#include "base/singletons.h"
#include "combat/jobs/body_collision_jobs.h"
#include "combat/unit_records.h"
#include "engine/data/fields.h"
#include "engine/text/vectors.h"

namespace engine {
class Source;
}

namespace game {

// Something round that moves on the map. It says where it wants to be; ColliderSystem says where it
// ends up.
class ICollisionBody {
 public:
  virtual engine::Vec3 GetPosition() const = 0;
  virtual float GetBodyRadius() const = 0;
  virtual engine::Vec3 GetBodyOffset() const = 0;  // from the position to the middle of the body
  virtual engine::Vec3 GetMovePosition() const = 0;
  virtual bool IsMoved() const = 0;
  virtual bool IsSkillMoved() const = 0;
  virtual bool IsActive() const = 0;
  virtual void OnMovePosition(const engine::Vec3& position) = 0;
  // Follows with the same position: the body takes it over as its own wish.
  virtual void OnPushMovePosition(const engine::Vec3& position) = 0;
  // Pushes nobody, but is still pushed.
  virtual bool IsIgnoreCollider() const = 0;
  virtual CombatTag GetCombatTag() const = 0;

 protected:
  ~ICollisionBody() = default;
};

// A round part of a map, such as a tree.
struct TileBodyCollider {
  engine::Vec3 position;
  float bodyRadius = 0;
  engine::Vec3 bodyOffset;

  friend bool operator==(const TileBodyCollider&, const TileBodyCollider&) = default;

  FIELDS(position, bodyRadius, bodyOffset)
};

void Read(const engine::Source& source, TileCell& cell);  // [x, y]

// Takes a body on by the step that it has made. What nobody can walk in one is a leap.
void Walk(engine::Object& body, const engine::Vec3& position);

// Keeps the bodies of the current map apart and out of its solid parts: at the end of every fixed
// step it asks each where it wants to be and tells it where it may be. Maps bring their solid parts
// when they open and take the same ones away when they close.
class ColliderSystem : public SingletonComponent<ColliderSystem> {
 public:
  // Once for each body. One that is out of play stays and answers that it is not active.
  void Add(ICollisionBody& body) { collisionBodies_.push_back(&body); }
  void Add(const TileBodyCollider& tile) { tileBodyColliders_.push_back(tile); }
  void Add(std::span<const TileBodyCollider> tiles);
  void Add(TileCell cell) { fullTileColliders_.push_back(cell); }
  void Add(std::span<const TileCell> cells);

  // The first equal one, if there is any.
  void Remove(const ICollisionBody& body);
  void Remove(const TileBodyCollider& tile);
  void Remove(std::span<const TileBodyCollider> tiles);
  void Remove(std::span<const TileCell> cells);

  // Only the moving bodies.
  void Clear() { collisionBodies_.clear(); }

  void CollisionStep();
  // How many there were: tells a body whether its latest wish is still open.
  int steps() const { return steps_; }

  void OnFixedStep() override { CollisionStep(); }
  int FixedStepRank() const override { return 1; }  // after everybody who moves

 private:
  std::vector<ICollisionBody*> collisionBodies_;
  std::vector<TileBodyCollider> tileBodyColliders_;
  std::vector<TileCell> fullTileColliders_;
  BodyCollisionJob job_;
  int steps_ = 0;
};

}  // namespace game
