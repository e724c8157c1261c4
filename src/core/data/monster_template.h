#pragma once

#include <optional>
#include <vector>

#include "base/key_values.h"
#include "base/values.h"
#include "core/data/fwd.h"
#include "core/data/index_template.h"
#include "core/data/skill_records.h"
#include "core/data/state_values.h"

namespace game {

struct MonsterTemplate : IndexTemplate {
  ItemRarity rarity{};
  IntValue level;
  FloatValue hpStrength;
  bool isBossHpBar = false;
  MobMoveType mobMoveType{};
  DamageElementType attackDamageElementType{};
  engine::Template combatModulePrefab;
  std::vector<KeyValue<StateType, IntValue>> states;
  std::vector<MobSkillDetail> mobSkillDetails;

  // Built at the first call and shared; a later entry of `states` wins.
  const StateValues& GetStateDictionary() const;
  // New ones at each call, since each unit counts its own cool-downs. They start full.
  std::vector<CombatSkillData> BuildCombatSkills() const;

  template <class F>
  void Fields(F&& field) {
    IndexTemplate::Fields(field);
    field("rarity", rarity);
    field("level", level);
    field("hpStrength", hpStrength);
    field("isBossHpBar", isBossHpBar);
    field("mobMoveType", mobMoveType);
    field("attackDamageElementType", attackDamageElementType);
    field("combatModulePrefab", combatModulePrefab);
    field("states", states);
    field("mobSkillDetails", mobSkillDetails);
  }

 private:
  mutable std::optional<StateValues> monsterStateDictionary;
};

}  // namespace game
