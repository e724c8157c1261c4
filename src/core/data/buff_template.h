#pragma once

#include <vector>

#include "base/growth_values.h"
#include "base/key_values.h"
#include "base/values.h"
#include "core/data/charge_records.h"
#include "core/data/index_template.h"
#include "core/data/skill_records.h"

namespace game {

struct BuffTemplate : IndexTemplate {
  BuffType buffType{};
  BuffGfxDetail buffGfxDetail;
  std::vector<ChargeDetail> chargeDetails;
  IntValue triggerCostStack;  // stacks lost each time one of its charges fires
  GrowIntValue skillMaxEffectStack;
  GrowIntValue maxStack;
  GrowIntValue passiveMaxEffectStack;
  std::vector<BuffStackEventDetail> buffStackEventDetails;
  std::vector<KeyValue<StateType, GrowIntValue>> passives;
  std::vector<StateTransDetail> stateTransDetails;
  std::vector<SkillStrengthenDetail> skillStrengthenDetails;
  std::vector<StatusCondition> statusConditions;
  std::vector<StatusCondition> immuneConditions;

  template <class F>
  void Fields(F&& field) {
    IndexTemplate::Fields(field);
    field("buffType", buffType);
    field("buffGfxDetail", buffGfxDetail);
    field("chargeDetails", chargeDetails);
    field("triggerCostStack", triggerCostStack);
    field("skillMaxEffectStack", skillMaxEffectStack);
    field("maxStack", maxStack);
    field("passiveMaxEffectStack", passiveMaxEffectStack);
    field("buffStackEventDetails", buffStackEventDetails);
    field("passives", passives);
    field("stateTransDetails", stateTransDetails);
    field("skillStrengthenDetails", skillStrengthenDetails);
    field("statusConditions", statusConditions);
    field("immuneConditions", immuneConditions);
  }
};

}  // namespace game
