/*
 * Converts the template's raw lists for combat; the state dictionary is cached, so later changes
 * to `states` go unseen.
 */
#include "core/data/fighter_template.h"

namespace game {

const StateValues& FighterTemplate::GetStateDictionary() const {
  if (!monsterStateDictionary) monsterStateDictionary = ToStateValues(states);
  return *monsterStateDictionary;
}

std::vector<CombatSkillData> FighterTemplate::BuildCombatSkills() const {
  return ToCombatSkills(mobSkillDetails);
}

}  // namespace game
