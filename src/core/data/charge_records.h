#pragma once

#include <vector>

#include "base/growth_values.h"
#include "base/values.h"
#include "core/data/enums.h"
#include "core/data/fwd.h"
#include "engine/scene/template.h"
#include "engine/sound/clip.h"

namespace game {

// A skill as a unit uses it in a fight.
struct CombatSkillData {
  const SkillTemplate* skillTemplate = nullptr;
  IntValue skillLevel;
  FloatValue skillCoolDownCounter;  // seconds left; ready at or below 0

  template <class F>
  void Fields(F&& field) {
    field("skillTemplate", skillTemplate);
    field("skillLevel", skillLevel);
    field("skillCoolDownCounter", skillCoolDownCounter);
  }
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

  template <class F>
  void Fields(F&& field) {
    field("SkillId", SkillId);
    field("SkillIndex", SkillIndex);
    field("SkillUnlockLevel", SkillUnlockLevel);
    field("SkillLearnLevel", SkillLearnLevel);
    field("Disable", Disable);
    field("skillTemplate", skillTemplate);
    field("skillCoolDownCounter", skillCoolDownCounter);
  }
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
  const BuffTemplate* targetBuffTemplate =
      nullptr;  // the checked unit must carry it; none: no condition
  const SkillTemplate* skillTemplate = nullptr;
  bool isTrigger = false;
  GrowIntValue level;

  template <class F>
  void Fields(F&& field) {
    field("audioClip", audioClip);
    field("animationEffect", animationEffect);
    field("effectChance", effectChance);
    field("effectGroupIndex", effectGroupIndex);
    field("skillUserType", skillUserType);
    field("targetType", targetType);
    field("specialCheckTarget", specialCheckTarget);
    field("targetBuffTemplate", targetBuffTemplate);
    field("skillTemplate", skillTemplate);
    field("isTrigger", isTrigger);
    field("level", level);
  }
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

  template <class F>
  void Fields(F&& field) {
    field("audioClip", audioClip);
    field("animationEffect", animationEffect);
    field("effectChance", effectChance);
    field("effectGroupIndex", effectGroupIndex);
    field("specialCheckTarget", specialCheckTarget);
    field("targetBuffTemplate", targetBuffTemplate);
    field("skillUserType", skillUserType);
    field("targetType", targetType);
    field("buffTemplate", buffTemplate);
    field("level", level);
    field("stack", stack);
    field("during", during);
    field("duringChanged", duringChanged);
  }
};

// A buff that a charge trigger ends.
struct RemoveBuffInfo {
  EffectTargetType targetType{};
  const BuffTemplate* buffTemplate = nullptr;
  FloatValue during;
  IntValue stack;
  float effectChance = 1;  // a fraction
  int effectGroupIndex = 0;

  template <class F>
  void Fields(F&& field) {
    field("targetType", targetType);
    field("buffTemplate", buffTemplate);
    field("during", during);
    field("stack", stack);
    field("effectChance", effectChance);
    field("effectGroupIndex", effectGroupIndex);
  }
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

  template <class F>
  void Fields(F&& field) {
    field("targetType", targetType);
    field("buffNumbers", buffNumbers);
    field("buffStack", buffStack);
    field("buffDuring", buffDuring);
    field("debuffNumbers", debuffNumbers);
    field("debuffStack", debuffStack);
    field("debuffDuring", debuffDuring);
    field("effectChance", effectChance);
  }
};

struct EffectGroup {
  int groupIndex = 0;
  FloatValue effectChance;  // a fraction

  template <class F>
  void Fields(F&& field) {
    field("groupIndex", groupIndex);
    field("effectChance", effectChance);
  }
};

// The entries of one effect group.
struct EffectGroupDetail {
  EffectGroup effectGroup;
  int effectCount = 0;
  std::vector<SkillInfo> skillInfos;
  std::vector<BuffInfo> buffInfos;
  std::vector<RemoveBuffInfo> removeBuffs;

  template <class F>
  void Fields(F&& field) {
    field("effectGroup", effectGroup);
    field("effectCount", effectCount);
    field("skillInfos", skillInfos);
    field("buffInfos", buffInfos);
    field("removeBuffs", removeBuffs);
  }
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

  template <class F>
  void Fields(F&& field) {
    field("chargeType", chargeType);
    field("triggerType", triggerType);
    field("perCharge", perCharge);
    field("maxCharge", maxCharge);
    field("costCharge", costCharge);
    field("effectGroups", effectGroups);
    field("skillInfos", skillInfos);
    field("buffInfos", buffInfos);
    field("removeBuffs", removeBuffs);
    field("dispelBuffDetails", dispelBuffDetails);
    field("effectGroupDetails", effectGroupDetails);
  }
};

}  // namespace game
