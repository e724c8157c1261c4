#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "base/singletons.h"
#include "combat/fwd.h"
#include "combat/jobs/body_collision.h"
#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/text/ordered_map.h"

namespace engine {
class Animator;
class SpriteView;
}  // namespace engine

namespace game {

// A pet that walks behind a hero and takes no part in the fight.
class PetModule : public engine::Component, public ICollisionBody {
 public:
  void OnCreate() override;
  void OnStart() override;
  void OnFixedStep() override;
  void OnDestroy() override;

  // Jumps to its new owner and follows it from then on.
  void SetOwner(CombatModule* owner);
  void SetPosition(const engine::Vec3& position);
  // Sets out for the place when it is far enough away.
  void OnPlayerMove(const engine::Vec3& position);

  void SetPrefabHashCode(std::uint32_t code) { prefabHashCode_ = code; }
  std::uint32_t GetPrefabHashCode() const { return prefabHashCode_; }

  engine::Vec3 GetPosition() const override;
  float GetBodyRadius() const override { return 0.1f; }
  engine::Vec3 GetBodyOffset() const override { return {}; }
  engine::Vec3 GetMovePosition() const override { return movePosition_; }
  bool IsMoved() const override { return moved_; }
  bool IsSkillMoved() const override { return false; }
  bool IsActive() const override;
  void OnMovePosition(const engine::Vec3& position) override;
  void OnPushMovePosition(const engine::Vec3& position) override;
  bool IsIgnoreCollider() const override { return !IsActive(); }
  CombatTag GetCombatTag() const override { return CombatTag::PlayerHero; }

  float moveSpeed = 1;  // units a second

  FIELDS(moveSpeed)

 private:
  void Rest();

  std::uint32_t prefabHashCode_ = 0;  // which template it was copied from
  engine::SpriteView* spriteRenderer_ = nullptr;
  engine::Animator* animator_ = nullptr;
  engine::Handle<CombatModule> owner_;
  bool following_ = false;
  engine::Vec3 followTarget_;
  bool moved_ = false;
  engine::Vec3 movePosition_;
};

// The pets of all heroes, by the owner's id. Those that nobody needs wait for the next owner.
class PetModuleManager : public LazySingleton<PetModuleManager> {
 public:
  // The caller places it or gives it to its owner.
  PetModule* SpawnPet(std::int64_t ownerId, const engine::Template& pet);
  void RemovePets(std::int64_t ownerId);
  void ReleaseAllPets();

 private:
  using Pets = std::vector<engine::Handle<PetModule>>;

  PetModule& AcquirePet(const engine::Template& pet);
  void ReleasePet(PetModule& pet);

  engine::OrderedMap<std::int64_t, Pets> petsByOwner_;
  std::unordered_map<std::uint32_t, Pets> idlePetsByTemplate_;  // the longest idle first
};

}  // namespace game
