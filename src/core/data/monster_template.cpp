/*
 * Turns a monster template's lists into combat form; the attribute table is built on first use and
 * then kept.
 */
#include "core/data/monster_template.h"

namespace game {

const StateValues& MonsterTemplate::GetStateDictionary() const {
  if (!monsterStateDictionary) monsterStateDictionary = ToStateValues(states);
  return *monsterStateDictionary;
}

std::vector<CombatSkillData> MonsterTemplate::BuildCombatSkills() const {
  return ToCombatSkills(mobSkillDetails);
}

}  // namespace game
