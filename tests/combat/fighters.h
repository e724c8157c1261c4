/*
 * Builds heroes and monsters from the loaded game data, so the data store must be filled before
 * either function is called. AddHero turns plain numbers into the role, skill and equipment
 * records that the spawner expects, while AddMonster looks up a template and passes it on. Jobs
 * and monsters have to exist, since the results of the lookups are used without a check.
 */
#pragma once

#include <memory>
#include <vector>

#include "combat/fighters/actor_spawner.h"
#include "combat/fighters/combat_module.h"
#include "core/data/data_store.h"
#include "core/data/job_template.h"
#include "core/data/monster_template.h"
#include "core/data/skill_template.h"

namespace game {

// Fighters as the game's own records have them.

// A hero with all skills of its job and these pieces on; of the player's side unless a rival.
inline CombatModule& AddHero(int job, int level, int skillLevel, const std::vector<int>& pieces,
                             const engine::Vec3& place, bool isRival = false) {
  EncryptionRoleStateData role;
  role.id = job;
  role.jobId = job;
  role.level = level;
  EncryptionRoleSkillData skills;
  for (const auto& [slot, skill] :
       ScriptObjectManager::GetInstance().GetJobTemplate(job)->skillTemplates) {
    skills.roleSkillValues.push_back({slot.Value(), skill->index, skillLevel, skillLevel});
  }
  skills.roleJobValues.push_back({job, level});
  EncryptionRoleEquipmentData equipment;
  for (const int piece : pieces) {
    // The number of the piece serves both as the item's own Id and as the index of its template,
    // so two equal pieces would share an Id.
    equipment.encryptionRoleEquipmentValues.push_back(
        {0, std::make_shared<EncryptionItemData>(
                EncryptionItemData{.Id = piece, .ItemIndex = piece})});
  }
  CombatSpawner& spawner = CombatSpawner::GetInstance();
  return isRival ? *spawner.SpawnEnemyHero(role, skills, equipment, {}, place)
                 : *spawner.SpawnHero(role, skills, equipment, {}, place);
}

inline CombatModule& AddMonster(int kind, const engine::Vec3& place) {
  const MonsterTemplate& monster = *ScriptObjectManager::GetInstance().GetMonsterTemplate(kind);
  return CombatSpawner::GetInstance().SpawnMonster(monster, place);
}

}  // namespace game
