#include "core/data/boss_templates.h"

namespace game {

std::string WorldBossTemplate::GetSpawnDialogue() const {
  return Translated(spawnDialogues, spawnDialogue);
}

std::string WorldBossTemplate::GetDeadDialogue() const {
  return Translated(deadDialogues, deadDialogue);
}

IntValue WorldBossTemplate::GetStateValue(StateType type) const {
  return KeyValueLookup(states, type);
}

const StateValues& WorldBossTemplate::GetStateDictionary() const {
  if (!monsterStateDictionary) monsterStateDictionary = ToStateValues(states);
  return *monsterStateDictionary;
}

std::vector<CombatSkillData> WorldBossTemplate::BuildCombatSkills() const {
  return ToCombatSkills(mobSkillDetails);
}

const StateValues& GuildHunterBossTemplate::GetStateDictionary() const {
  if (!monsterStateDictionary) monsterStateDictionary = ToStateValues(states);
  return *monsterStateDictionary;
}

std::vector<CombatSkillData> GuildHunterBossTemplate::BuildCombatSkills() const {
  return ToCombatSkills(mobSkillDetails);
}

}  // namespace game
