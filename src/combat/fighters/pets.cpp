/*
 * Lets pets trail behind their owners and keeps used ones for later. The owner's move listener
 * sets a target, OnFixedStep wishes for one short step towards it, and the collision system
 * answers through OnMovePosition or OnPushMovePosition. The manager files pets in use by owner and
 * idle ones by template number, so a pet always returns to the list of the template it was copied
 * from.
 */
#include "combat/fighters/pets.h"

#include "combat/fighters/combat_module.h"
#include "combat/fighters/movement.h"
#include "engine/draw/animator.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/runtime.h"

namespace game {
namespace {

using engine::Vec3;

// Squared: a pet sets out when its owner is farther away than the first and stops once it is nearer
// than the second.
constexpr float kSetOutSq = 1;
// About 0.71 units. The gap to the first distance keeps a pet from starting and stopping over and
// over at one border.
constexpr float kStopSq = 0.5f;

constexpr engine::ParameterId kMove = "Move";

}  // namespace

void PetModule::OnCreate() {
  spriteRenderer_ = object().Find<engine::SpriteView>();
  animator_ = object().Find<engine::Animator>();
}

void PetModule::OnStart() {
  ColliderSystem::GetInstance().Add(*this);
}

void PetModule::OnDestroy() {
  if (ColliderSystem::IsInitialized()) ColliderSystem::GetInstance().Remove(*this);
}

void PetModule::SetOwner(CombatModule* owner) {
  // The listener must leave the old owner before the handle is overwritten, or that owner's moves
  // would go on steering this pet.
  if (owner_) owner_->GetMovementModule()->RemoveMoveListener({this, &PetModule::OnPlayerMove});
  owner_ = owner;
  if (!owner) return;
  Rest();
  MovementModule& movement = *owner->GetMovementModule();
  movement.AddMoveListener({this, &PetModule::OnPlayerMove});
  const engine::Vec2 offset = engine::Chance().InDisc();
  // A random spot around the owner keeps several pets from landing on one point.
  movePosition_ = movement.GetPosition() + Vec3{offset.x, offset.y, 0};
  // Marks the wish as a move, so that the collision system takes it up though the pet is not
  // following yet.
  moved_ = true;
}

void PetModule::SetPosition(const Vec3& position) {
  Rest();
  // The target is set as well, so wish, target and figure agree on the new place.
  movePosition_ = followTarget_ = position;
  object().SetWorldPosition(position);
}

// It may still be on the way that it went for its last owner.
void PetModule::Rest() {
  following_ = false;
  moved_ = false;
  animator_->SetFlag(kMove, false);
}

void PetModule::OnPlayerMove(const Vec3& position) {
  // Measured from the pet to the place the owner wishes for. A distance of exactly 1 does not set
  // it out, and a wish that is too near leaves an earlier target as it was.
  if (DistanceSquared(position, GetPosition()) <= kSetOutSq) return;
  followTarget_ = position;
  following_ = true;
}

void PetModule::OnFixedStep() {
  if (!following_) return;
  const Vec3 position = GetPosition();
  const Vec3 way = followTarget_ - position;
  // At 0.8 units the square is 0.64 and the pet walks on; at 0.7 it is 0.49 and the pet stops
  // short of its target.
  following_ = LengthSquared(way) >= kStopSq;
  if (following_) {
    const Vec3 direction = Normalized(way);
    movePosition_ = position + direction * engine::Clocks::kFixedStep * moveSpeed;
    // The picture is mirrored on the way left; straight up or down it is not.
    spriteRenderer_->flip = direction.x < 0;
  }
  animator_->SetFlag(kMove, following_);
  moved_ = following_;
}

Vec3 PetModule::GetPosition() const {
  return object().world_position();
}

bool PetModule::IsActive() const {
  return object().shown();
}

void PetModule::OnMovePosition(const Vec3& position) {
  Walk(object(), position);
}

void PetModule::OnPushMovePosition(const Vec3& position) {
  // Records the place without moving the figure; OnMovePosition does that.
  movePosition_ = position;
}

PetModule* PetModuleManager::SpawnPet(std::int64_t ownerId, const engine::Template& pet) {
  PetModule& spawned = AcquirePet(pet);
  petsByOwner_[ownerId].emplace_back(spawned);
  return &spawned;
}

void PetModuleManager::RemovePets(std::int64_t ownerId) {
  const Pets* pets = petsByOwner_.Find(ownerId);
  if (!pets) return;
  // The pets go back to the idle lists first, because removing the entry destroys the list that
  // this loop walks.
  for (const auto& pet : *pets) ReleasePet(*pet);
  petsByOwner_.Remove(ownerId);
}

void PetModuleManager::ReleaseAllPets() {
  for (const auto& [owner, pets] : petsByOwner_) {
    for (const auto& pet : pets) ReleasePet(*pet);
  }
  petsByOwner_.Clear();
}

PetModule& PetModuleManager::AcquirePet(const engine::Template& pet) {
  Pets& idle = idlePetsByTemplate_[pet.number()];
  if (idle.empty()) {
    PetModule& made = pet.Copy<PetModule>();
    // ReleasePet finds the right idle list by this number, so it must be set before the pet can be
    // given back.
    made.SetPrefabHashCode(pet.number());
    return made;
  }
  PetModule& reused = *idle.front();
  idle.erase(idle.begin());
  // An idle pet still listens to its last owner. This takes the listener off before the pet is
  // shown again.
  reused.SetOwner(nullptr);
  reused.object().SetShown(true);
  return reused;
}

void PetModuleManager::ReleasePet(PetModule& pet) {
  pet.object().SetShown(false);
  idlePetsByTemplate_[pet.GetPrefabHashCode()].emplace_back(pet);
}

}  // namespace game
