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
#include "engine/data/fields.h"

namespace game {

struct SkillTemplate : IndexTemplate {
  static constexpr int kHighestLevel = 4;  // that a role can learn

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

  // The description with the values of that level. They stand in a table behind it; a translation
  // has one of its own only where its values differ.
  std::string GetLevelDescription(int level) const;
  // What the unit says when it uses the skill.
  std::string GetSkillDialogue() const;

  FIELDS_OF(IndexTemplate, skillDialogues, globalSkillDialogues, skillUseType, weaponTypes,
            subHandsTypes, hideInList, learnLevels, gfxDetail, ignoreLimit, coolTime,
            skillTargetDetail, costList, skillMoveDetail, targetMoveDetail, skillDamageDetails,
            skillHealDetails, ownerSkillBuffDetails, targetSkillBuffDetails, ownerRemoveBuffs,
            targetRemoveBuffs, aoeEffects, specialSkillEffectDetails, specialSkillEffectedDetails,
            chargeDetails, passives, stateTransDetails, immuneConditions)
};

}  // namespace game
