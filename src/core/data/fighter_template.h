#pragma once

#include <optional>
#include <vector>

#include "base/key_values.h"
#include "base/values.h"
#include "core/data/index_template.h"
#include "core/data/skill_records.h"
#include "core/data/state_values.h"
#include "engine/data/fields.h"
#include "engine/scene/template.h"

namespace game {

// The base of all monsters and bosses: what a unit needs to take part in a fight.
struct FighterTemplate : IndexTemplate {
  IntValue level;
  FloatValue hpStrength;
  MobMoveType mobMoveType{};
  DamageElementType attackDamageElementType{};
  engine::Template combatModulePrefab;
  std::vector<KeyValue<StateType, IntValue>> states;
  std::vector<MobSkillDetail> mobSkillDetails;

  // Built at the first call and shared; a later entry of `states` wins.
  const StateValues& GetStateDictionary() const;
  // New ones at each call, since each unit counts its own cool-downs. They start full.
  std::vector<CombatSkillData> BuildCombatSkills() const;

  FIELDS_OF(IndexTemplate, level, hpStrength, mobMoveType, attackDamageElementType,
            combatModulePrefab, states, mobSkillDetails)

 private:
  mutable std::optional<StateValues> monsterStateDictionary;
};

}  // namespace game
