#pragma once

#include <string>
#include <vector>

#include "base/growth_values.h"
#include "base/key_values.h"
#include "base/values.h"
#include "core/data/area_records.h"
#include "core/data/charge_records.h"
#include "core/data/fwd.h"
#include "core/data/index_template.h"
#include "core/data/skill_records.h"

namespace game {

struct SkillTemplate : IndexTemplate {
  std::vector<std::string> skillDialogues;
  std::vector<KeyValue<LanguageType, std::string>> globalSkillDialogues;
  SkillUseType skillUseType{};
  std::vector<WeaponType> weaponTypes;  // empty: any
  std::vector<SubHandsType> subHandsTypes;
  bool hideInList = false;
  std::vector<IntValue> learnLevels;  // soul power needed for each level
  GFXDetail gfxDetail;
  bool ignoreLimit = false;
  GrowFloatValue coolTime;
  SkillTargetDetail skillTargetDetail;
  std::vector<KeyValue<SkillCostType, GrowIntValue>> costList;
  SkillMoveDetail skillMoveDetail;
  TargetMoveDetail targetMoveDetail;
  std::vector<SkillDamageDetail> skillDamageDetails;
  std::vector<SkillHealDetail> skillHealDetails;
  std::vector<SkillBuffDetail> ownerSkillBuffDetails;
  std::vector<SkillBuffDetail> targetSkillBuffDetails;
  std::vector<KeyValue<IntValue, const BuffTemplate*>> ownerRemoveBuffs;  // by chance in percent
  std::vector<KeyValue<IntValue, const BuffTemplate*>> targetRemoveBuffs;
  std::vector<AoeDetail> aoeEffects;
  std::vector<SpecialSkillEffectDetail> specialSkillEffectDetails;
  std::vector<SpecialSkillEffectDetail> specialSkillEffectedDetails;
  std::vector<ChargeDetail> chargeDetails;
  std::vector<KeyValue<StateType, GrowIntValue>> passives;
  std::vector<StateTransDetail> stateTransDetails;
  std::vector<StatusCondition> immuneConditions;

  // The description with the values of that level.
  std::string GetLevelDescription(int level) const;
  // What the unit says when it uses the skill.
  std::string GetSkillDialogue() const;

  template <class F>
  void Fields(F&& field) {
    IndexTemplate::Fields(field);
    field("skillDialogues", skillDialogues);
    field("globalSkillDialogues", globalSkillDialogues);
    field("skillUseType", skillUseType);
    field("weaponTypes", weaponTypes);
    field("subHandsTypes", subHandsTypes);
    field("hideInList", hideInList);
    field("learnLevels", learnLevels);
    field("gfxDetail", gfxDetail);
    field("ignoreLimit", ignoreLimit);
    field("coolTime", coolTime);
    field("skillTargetDetail", skillTargetDetail);
    field("costList", costList);
    field("skillMoveDetail", skillMoveDetail);
    field("targetMoveDetail", targetMoveDetail);
    field("skillDamageDetails", skillDamageDetails);
    field("skillHealDetails", skillHealDetails);
    field("ownerSkillBuffDetails", ownerSkillBuffDetails);
    field("targetSkillBuffDetails", targetSkillBuffDetails);
    field("ownerRemoveBuffs", ownerRemoveBuffs);
    field("targetRemoveBuffs", targetRemoveBuffs);
    field("aoeEffects", aoeEffects);
    field("specialSkillEffectDetails", specialSkillEffectDetails);
    field("specialSkillEffectedDetails", specialSkillEffectedDetails);
    field("chargeDetails", chargeDetails);
    field("passives", passives);
    field("stateTransDetails", stateTransDetails);
    field("immuneConditions", immuneConditions);
  }
};

}  // namespace game
