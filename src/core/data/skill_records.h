#pragma once

#include <string>
#include <vector>

#include "base/growth_values.h"
#include "base/key_values.h"
#include "base/values.h"
#include "core/data/area_records.h"
#include "core/data/charge_records.h"
#include "core/data/fwd.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/template.h"
#include "engine/sound/clip.h"

namespace game {

// How a skill looks and sounds.
struct GFXDetail {
  int animationIndex = -1;  // below 1 the skill takes effect at once
  float animationSpeed = 1;
  float shootLineWidth = 0;
  engine::Clip useVoice;
  engine::Clip effectVoice;
  engine::Clip hitVoice;
  engine::Clip hitCriticalVoice;  // unset: hitVoice
  engine::Template useEffect;
  engine::Template effect;
  engine::Template hitEffect;
  engine::Template hitCriticalEffect;  // unset: hitEffect
  float shakeRange = 0;
  float shakeDuring = 0;
  float shakeTimes = 0;

  FIELDS(animationIndex, animationSpeed, shootLineWidth, useVoice, effectVoice, hitVoice,
         hitCriticalVoice, useEffect, effect, hitEffect, hitCriticalEffect, shakeRange, shakeDuring,
         shakeTimes)
};

// Whom a skill is aimed at and whom it reaches around that unit.
struct SkillTargetDetail {
  SkillUseLimit skillUseLimit{};
  PickTargetType pickTargetType{};
  PrecedenceType precedenceType{};
  SkillDistanceValueType skillDistanceValueType{};
  GrowFloatValue pickDistance;
  TargetInfluenceType targetInfluenceType{};
  GrowFloatValue influenceArea;
  GrowIntValue influenceNumber;

  FIELDS(skillUseLimit, pickTargetType, precedenceType, skillDistanceValueType, pickDistance,
         targetInfluenceType, influenceArea, influenceNumber)
};

struct SkillDamageDetail {
  DamageElementType damageElementType{};
  bool disableCritical = false;
  bool imperative = false;   // never misses
  GrowIntValue attackScale;  // percent of the rolled attack
  GrowIntValue skillAttack;
  GrowIntValue fixedDamage;
  GrowIntValue damageScale;  // percent
  GrowIntValue damageTimes;

  FIELDS(damageElementType, disableCritical, imperative, attackScale, skillAttack, fixedDamage,
         damageScale, damageTimes)
};

struct SkillHealDetail {
  SkillHealType skillHealType{};
  GrowIntValue attackScale;
  GrowIntValue skillAttack;
  GrowIntValue fixedValue;
  GrowIntValue valueScale;
  GrowIntValue healTimes;

  FIELDS(skillHealType, attackScale, skillAttack, fixedValue, valueScale, healTimes)
};

struct SkillBuffDetail {
  const BuffTemplate* buffTemplate = nullptr;
  GrowIntValue buffLevel;
  GrowIntValue stack;
  GrowIntValue buffRate;  // percent
  GrowIntValue during;    // seconds

  FIELDS(buffTemplate, buffLevel, stack, buffRate, during)
};

// How a skill moves its user.
struct SkillMoveDetail {
  SkillMoveDestinationType skillMoveDestinationType{};
  float moveSpeed = 0;
  float during = 0;

  FIELDS(skillMoveDestinationType, moveSpeed, during)
};

// How a skill moves its target.
struct TargetMoveDetail {
  TargetMoveDestinationType targetMoveDestinationType{};
  float moveSpeed = 0;
  float during = 0;

  FIELDS(targetMoveDestinationType, moveSpeed, during)
};

// Part of one attribute that is added to another.
struct StateTransDetail {
  StateType originStateType{};
  GrowIntValue proportionValue;
  StateType targetStateType{};

  FIELDS(originStateType, proportionValue, targetStateType)
};

// The same for a level that is known.
struct StateTransValue {
  StateType originStateType{};
  IntValue proportionValue;
  StateType targetStateType{};

  FIELDS(originStateType, proportionValue, targetStateType)
};

struct MobSkillDetail {
  const SkillTemplate* skillTemplate = nullptr;
  IntValue skillLevel;

  FIELDS(skillTemplate, skillLevel)
};

// While the buff lasts, the second skill is carried out in place of the first.
struct SkillStrengthenDetail {
  const SkillTemplate* skillTemplate = nullptr;
  const SkillTemplate* strengthenSkillTemplate = nullptr;

  FIELDS(skillTemplate, strengthenSkillTemplate)
};

// What happens when a buff has exactly so many stacks.
struct BuffStackEventDetail {
  IntValue triggerStack;
  IntValue triggerCostStack;
  std::vector<SkillInfo> skillInfos;
  std::vector<BuffInfo> buffInfos;
  std::vector<RemoveBuffInfo> removeBuffs;
  std::vector<DispelBuffDetail> dispelBuffDetails;

  FIELDS(triggerStack, triggerCostStack, skillInfos, buffInfos, removeBuffs, dispelBuffDetails)
};

struct BuffGfxDetail {
  engine::Template duringEffect;
  int animationTrans = 0;

  FIELDS(duringEffect, animationTrans)
};

// One level of an artifact row.
struct ArtifactValue {
  IntValue itemIndex;
  std::vector<KeyValue<StateType, IntValue>> states;
  std::vector<KeyValue<const ItemTemplate*, IntValue>> requireItems;

  FIELDS(itemIndex, states, requireItems)
};

// One row of an artifact.
struct ArtifactStateInfo {
  IntValue rowIndex;
  ItemRarity defaultRarity{};
  bool sameRarity = false;
  bool hideInlist = false;
  std::vector<KeyValue<LanguageType, std::string>> globalNames;
  std::vector<ArtifactValue> artifactValues;

  // Empty when the language has no name, Chinese included.
  std::string GetName() const;

  FIELDS(rowIndex, defaultRarity, sameRarity, hideInlist, globalNames, artifactValues)
};

struct EquipmentMainState {
  StateType stateType{};
  IntValue fixedValue;

  FIELDS(stateType, fixedValue)
};

struct EquipmentSubState {
  StateType stateType{};
  IntValue fixedValue;
  IntValue extraValue;

  FIELDS(stateType, fixedValue, extraValue)
};

// Another look for a job, with what it adds to the attributes.
struct JobSkinInfo {
  bool hide = false;
  IntValue index;
  engine::Sprite icon;
  std::string skinName;
  engine::Template combatModulePrefab;
  IntValue price;
  std::vector<KeyValue<LanguageType, std::string>> globalNames;
  std::vector<EquipmentMainState> combatState;

  std::string GetName() const;
  // One attribute after the other, with commas between them.
  std::string GetStatesText() const;

  FIELDS(hide, index, icon, skinName, combatModulePrefab, price, globalNames, combatState)
};

struct SkillInfluenceAreaDetail {
  TargetInfluenceType targetInfluenceType{};
  IntValue targetNum;
  float targetArea = 0;

  FIELDS(targetInfluenceType, targetNum, targetArea)
};

struct AoeEffectList {
  std::vector<AoeDetail> aoeEffects;

  FIELDS(aoeEffects)
};

}  // namespace game
