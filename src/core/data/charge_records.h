#pragma once

#include <vector>

#include "base/growth_values.h"
#include "base/values.h"
#include "core/data/fwd.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/scene/template.h"
#include "engine/sound/clip.h"

namespace game {

// A skill as a unit uses it in a fight.
struct CombatSkillData {
  const SkillTemplate* skillTemplate = nullptr;
  IntValue skillLevel;
  FloatValue skillCoolDownCounter;  // seconds left; ready at or below 0

  FIELDS(skillTemplate, skillLevel, skillCoolDownCounter)
};

// A skill that the current role has learned.
struct RoleSkillSlot {
  LongValue SkillId;
  IntValue SkillIndex;
  IntValue SkillUnlockLevel;
  IntValue SkillLearnLevel;
  IntValue Disable;  // 1 when the player switched it off
  const SkillTemplate* skillTemplate = nullptr;
  FloatValue skillCoolDownCounter;

  FIELDS(SkillId, SkillIndex, SkillUnlockLevel, SkillLearnLevel, Disable, skillTemplate,
         skillCoolDownCounter)
};

// A skill that a charge trigger casts.
struct SkillInfo {
  engine::Clip audioClip;
  engine::Template animationEffect;
  GrowIntValue effectChance;  // percent
  int effectGroupIndex = 0;
  EffectTargetType skillUserType{};
  EffectTargetType targetType{};
  SpecialCheckTargetType specialCheckTarget{};
  const BuffTemplate* targetBuffTemplate = nullptr;  // the checked unit must carry it, if any
  const SkillTemplate* skillTemplate = nullptr;
  bool isTrigger = false;
  GrowIntValue level;

  FIELDS(audioClip, animationEffect, effectChance, effectGroupIndex, skillUserType, targetType,
         specialCheckTarget, targetBuffTemplate, skillTemplate, isTrigger, level)
};

// A buff that a charge trigger gives.
struct BuffInfo {
  engine::Clip audioClip;
  engine::Template animationEffect;
  GrowFloatValue effectChance;  // percent
  int effectGroupIndex = 0;
  SpecialCheckTargetType specialCheckTarget{};
  const BuffTemplate* targetBuffTemplate = nullptr;
  EffectTargetType skillUserType{};
  EffectTargetType targetType{};
  const BuffTemplate* buffTemplate = nullptr;
  GrowIntValue level;
  GrowIntValue stack;
  GrowFloatValue during;  // seconds
  bool duringChanged = false;

  FIELDS(audioClip, animationEffect, effectChance, effectGroupIndex, specialCheckTarget,
         targetBuffTemplate, skillUserType, targetType, buffTemplate, level, stack, during,
         duringChanged)
};

// A buff that a charge trigger ends.
struct RemoveBuffInfo {
  EffectTargetType targetType{};
  const BuffTemplate* buffTemplate = nullptr;
  FloatValue during;
  IntValue stack;
  float effectChance = 1;  // a fraction
  int effectGroupIndex = 0;

  FIELDS(targetType, buffTemplate, during, stack, effectChance, effectGroupIndex)
};

struct DispelBuffDetail {
  EffectTargetType targetType{};
  IntValue buffNumbers;
  IntValue buffStack;
  FloatValue buffDuring;
  IntValue debuffNumbers;
  IntValue debuffStack;
  FloatValue debuffDuring;
  FloatValue effectChance = 1.0f;

  FIELDS(targetType, buffNumbers, buffStack, buffDuring, debuffNumbers, debuffStack, debuffDuring,
         effectChance)
};

struct EffectGroup {
  int groupIndex = 0;
  FloatValue effectChance;  // a fraction

  FIELDS(groupIndex, effectChance)
};

// The entries of one effect group.
struct EffectGroupDetail {
  EffectGroup effectGroup;
  int effectCount = 0;
  std::vector<SkillInfo> skillInfos;
  std::vector<BuffInfo> buffInfos;
  std::vector<RemoveBuffInfo> removeBuffs;

  FIELDS(effectGroup, effectCount, skillInfos, buffInfos, removeBuffs)
};

// Events of a fight build up charge; once there is enough, the next fitting event spends it on
// skills and buffs.
struct ChargeDetail {
  ChargeType chargeType{};   // what adds charge
  ChargeType triggerType{};  // what fires a ready trigger
  GrowIntValue perCharge;
  GrowIntValue maxCharge;
  GrowIntValue costCharge;
  std::vector<EffectGroup> effectGroups;
  std::vector<SkillInfo> skillInfos;
  std::vector<BuffInfo> buffInfos;
  std::vector<RemoveBuffInfo> removeBuffs;
  std::vector<DispelBuffDetail> dispelBuffDetails;
  std::vector<EffectGroupDetail> effectGroupDetails;

  FIELDS(chargeType, triggerType, perCharge, maxCharge, costCharge, effectGroups, skillInfos,
         buffInfos, removeBuffs, dispelBuffDetails, effectGroupDetails)
};

}  // namespace game
