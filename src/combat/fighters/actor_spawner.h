#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <unordered_map>
#include <vector>

#include "base/singletons.h"
#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "core/data/fwd.h"
#include "core/data/role_snapshots.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/text/vectors.h"

namespace game {

// Brings every fighter onto the map: takes an actor from the pool or makes one, gives it a new unit
// and places it. When an actor's life has ended, it comes back here and waits for the next unit
// with the same figure.
class CombatSpawner : public SingletonSerializedComponent<CombatSpawner> {
 public:
  // Heroes of the player's side and of the opposing one. None for a job that the data doesn't have.
  CombatModule* SpawnHero(const EncryptionRoleStateData& role,
                          const EncryptionRoleSkillData& skills,
                          const EncryptionRoleEquipmentData& equipment,
                          const EncryptionRoleArtifactData& artifacts,
                          const engine::Vec3& position);
  CombatModule* SpawnEnemyHero(const EncryptionRoleStateData& role,
                               const EncryptionRoleSkillData& skills,
                               const EncryptionRoleEquipmentData& equipment,
                               const EncryptionRoleArtifactData& artifacts,
                               const engine::Vec3& position);
  // The same, somewhere around x and between 0 and ySpread.
  CombatModule* SpawnHero(const EncryptionTeamMemberValue& member, float x, float ySpread);
  CombatModule* SpawnEnemy(const EncryptionTeamMemberValue& member, float x, float ySpread);

  // A monster or boss as its record has it, ready to fight.
  CombatModule& SpawnMonster(const FighterTemplate& monster, const engine::Vec3& position);
  // Any fighter without a role; without a figure of its own it gets mobCombatPrefab.
  CombatModule* SpawnCombat(const engine::Template& figure, const CombatUnitSetup& setup,
                            std::vector<std::shared_ptr<CombatSkillData>> skills,
                            const engine::Vec3& position, DamageElementType element);

  CombatModule& GetCombatModule(const engine::Template& figure);
  // One that waits already stays where it is.
  void Recycle(CombatModule& actor);
  // Those that are still falling: on another map nobody lies about.
  void RecycleFallen();

  engine::Template mobCombatPrefab;

  FIELDS(mobCombatPrefab)

 private:
  CombatModule* SpawnRole(CombatTag tag, const EncryptionRoleStateData& role,
                          const EncryptionRoleSkillData& skills,
                          const EncryptionRoleEquipmentData& equipment,
                          const EncryptionRoleArtifactData& artifacts,
                          const engine::Vec3& position);

  std::vector<engine::Handle<CombatModule>> actors_;  // all that were ever made
  // Who waits, by figure; the longest first.
  std::unordered_map<std::uint32_t, std::deque<engine::Handle<CombatModule>>> modulePools_;
};

}  // namespace game
