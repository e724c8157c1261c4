/*
 * Describes a kind of buff. Live buffs point to this record as const and keep their own level,
 * stack and time left, so one record serves many of them and must outlive them.
 */
#pragma once

#include <vector>

#include "base/growth_values.h"
#include "base/key_values.h"
#include "base/values.h"
#include "core/data/charge_records.h"
#include "core/data/index_template.h"
#include "core/data/skill_records.h"
#include "engine/data/fields.h"

namespace game {

struct BuffTemplate : IndexTemplate {
  BuffType buffType{};
  BuffGfxDetail buffGfxDetail;
  // Live charge triggers hold plain pointers to such details, so the list must not grow or shrink
  // during a fight.
  std::vector<ChargeDetail> chargeDetails;
  IntValue triggerCostStack;  // stacks lost each time one of its charges fires
  GrowIntValue skillMaxEffectStack;
  // Grows with a level, so the limit is not one number per buff.
  GrowIntValue maxStack;
  GrowIntValue passiveMaxEffectStack;
  std::vector<BuffStackEventDetail> buffStackEventDetails;
  std::vector<KeyValue<StateType, GrowIntValue>> passives;
  std::vector<StateTransDetail> stateTransDetails;
  std::vector<SkillStrengthenDetail> skillStrengthenDetails;
  std::vector<StatusCondition> statusConditions;
  std::vector<StatusCondition> immuneConditions;

  FIELDS_OF(IndexTemplate, buffType, buffGfxDetail, chargeDetails, triggerCostStack,
            skillMaxEffectStack, maxStack, passiveMaxEffectStack, buffStackEventDetails, passives,
            stateTransDetails, skillStrengthenDetails, statusConditions, immuneConditions)
};

}  // namespace game
