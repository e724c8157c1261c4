/*
 * Turns template lists into an attribute table and a skill list for a new unit.
 */
#include "core/data/state_values.h"

#include "core/data/skill_template.h"

namespace game {

StateValues ToStateValues(const std::vector<KeyValue<StateType, IntValue>>& states) {
  StateValues values;
  // A kind listed twice keeps its last value: 5, then 8 gives 8.
  for (const auto& [type, value] : states) values[type] = value;
  return values;
}

std::vector<CombatSkillData> ToCombatSkills(const std::vector<MobSkillDetail>& details) {
  std::vector<CombatSkillData> skills;
  for (const auto& [skill, level] : details) {
    // Entries without a skill are left out.
    if (skill) skills.push_back({skill, level, skill->coolTime.ValueAtLevel(level.Value())});
  }
  return skills;
}

}  // namespace game
