#pragma once

#include <string>
#include <vector>

#include "base/growth_values.h"
#include "base/key_values.h"
#include "base/values.h"
#include "core/data/area_records.h"
#include "core/data/charge_records.h"
#include "core/data/enums.h"
#include "core/data/fwd.h"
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

  template <class F>
  void Fields(F&& field) {
    field("animationIndex", animationIndex);
    field("animationSpeed", animationSpeed);
    field("shootLineWidth", shootLineWidth);
    field("useVoice", useVoice);
    field("effectVoice", effectVoice);
    field("hitVoice", hitVoice);
    field("hitCriticalVoice", hitCriticalVoice);
    field("useEffect", useEffect);
    field("effect", effect);
    field("hitEffect", hitEffect);
    field("hitCriticalEffect", hitCriticalEffect);
    field("shakeRange", shakeRange);
    field("shakeDuring", shakeDuring);
    field("shakeTimes", shakeTimes);
  }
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

  template <class F>
  void Fields(F&& field) {
    field("skillUseLimit", skillUseLimit);
    field("pickTargetType", pickTargetType);
    field("precedenceType", precedenceType);
    field("skillDistanceValueType", skillDistanceValueType);
    field("pickDistance", pickDistance);
    field("targetInfluenceType", targetInfluenceType);
    field("influenceArea", influenceArea);
    field("influenceNumber", influenceNumber);
  }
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

  template <class F>
  void Fields(F&& field) {
    field("damageElementType", damageElementType);
    field("disableCritical", disableCritical);
    field("imperative", imperative);
    field("attackScale", attackScale);
    field("skillAttack", skillAttack);
    field("fixedDamage", fixedDamage);
    field("damageScale", damageScale);
    field("damageTimes", damageTimes);
  }
};

struct SkillHealDetail {
  SkillHealType skillHealType{};
  GrowIntValue attackScale;
  GrowIntValue skillAttack;
  GrowIntValue fixedValue;
  GrowIntValue valueScale;
  GrowIntValue healTimes;

  template <class F>
  void Fields(F&& field) {
    field("skillHealType", skillHealType);
    field("attackScale", attackScale);
    field("skillAttack", skillAttack);
    field("fixedValue", fixedValue);
    field("valueScale", valueScale);
    field("healTimes", healTimes);
  }
};

struct SkillBuffDetail {
  const BuffTemplate* buffTemplate = nullptr;
  GrowIntValue buffLevel;
  GrowIntValue stack;
  GrowIntValue buffRate;  // percent
  GrowIntValue during;    // seconds

  template <class F>
  void Fields(F&& field) {
    field("buffTemplate", buffTemplate);
    field("buffLevel", buffLevel);
    field("stack", stack);
    field("buffRate", buffRate);
    field("during", during);
  }
};

// How a skill moves its user.
struct SkillMoveDetail {
  SkillMoveDestinationType skillMoveDestinationType{};
  float moveSpeed = 0;
  float during = 0;

  template <class F>
  void Fields(F&& field) {
    field("skillMoveDestinationType", skillMoveDestinationType);
    field("moveSpeed", moveSpeed);
    field("during", during);
  }
};

// How a skill moves its target.
struct TargetMoveDetail {
  TargetMoveDestinationType targetMoveDestinationType{};
  float moveSpeed = 0;
  float during = 0;

  template <class F>
  void Fields(F&& field) {
    field("targetMoveDestinationType", targetMoveDestinationType);
    field("moveSpeed", moveSpeed);
    field("during", during);
  }
};

// Part of one attribute that is added to another.
struct StateTransDetail {
  StateType originStateType{};
  GrowIntValue proportionValue;
  StateType targetStateType{};

  template <class F>
  void Fields(F&& field) {
    field("originStateType", originStateType);
    field("proportionValue", proportionValue);
    field("targetStateType", targetStateType);
  }
};

// The same for a level that is known.
struct StateTransValue {
  StateType originStateType{};
  IntValue proportionValue;
  StateType targetStateType{};

  template <class F>
  void Fields(F&& field) {
    field("originStateType", originStateType);
    field("proportionValue", proportionValue);
    field("targetStateType", targetStateType);
  }
};

struct MobSkillDetail {
  const SkillTemplate* skillTemplate = nullptr;
  IntValue skillLevel;

  template <class F>
  void Fields(F&& field) {
    field("skillTemplate", skillTemplate);
    field("skillLevel", skillLevel);
  }
};

// While the buff lasts, the second skill is carried out in place of the first.
struct SkillStrengthenDetail {
  const SkillTemplate* skillTemplate = nullptr;
  const SkillTemplate* strengthenSkillTemplate = nullptr;

  template <class F>
  void Fields(F&& field) {
    field("skillTemplate", skillTemplate);
    field("strengthenSkillTemplate", strengthenSkillTemplate);
  }
};

// What happens when a buff has exactly so many stacks.
struct BuffStackEventDetail {
  IntValue triggerStack;
  IntValue triggerCostStack;
  std::vector<SkillInfo> skillInfos;
  std::vector<BuffInfo> buffInfos;
  std::vector<RemoveBuffInfo> removeBuffs;
  std::vector<DispelBuffDetail> dispelBuffDetails;

  template <class F>
  void Fields(F&& field) {
    field("triggerStack", triggerStack);
    field("triggerCostStack", triggerCostStack);
    field("skillInfos", skillInfos);
    field("buffInfos", buffInfos);
    field("removeBuffs", removeBuffs);
    field("dispelBuffDetails", dispelBuffDetails);
  }
};

struct BuffGfxDetail {
  engine::Template duringEffect;
  int animationTrans = 0;

  template <class F>
  void Fields(F&& field) {
    field("duringEffect", duringEffect);
    field("animationTrans", animationTrans);
  }
};

// One level of an artifact row.
struct ArtifactValue {
  IntValue itemIndex;
  std::vector<KeyValue<StateType, IntValue>> states;
  std::vector<KeyValue<const ItemTemplate*, IntValue>> requireItems;

  template <class F>
  void Fields(F&& field) {
    field("itemIndex", itemIndex);
    field("states", states);
    field("requireItems", requireItems);
  }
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

  template <class F>
  void Fields(F&& field) {
    field("rowIndex", rowIndex);
    field("defaultRarity", defaultRarity);
    field("sameRarity", sameRarity);
    field("hideInlist", hideInlist);
    field("globalNames", globalNames);
    field("artifactValues", artifactValues);
  }
};

struct EquipmentMainState {
  StateType stateType{};
  IntValue fixedValue;

  template <class F>
  void Fields(F&& field) {
    field("stateType", stateType);
    field("fixedValue", fixedValue);
  }
};

struct EquipmentSubState {
  StateType stateType{};
  IntValue fixedValue;
  IntValue extraValue;

  template <class F>
  void Fields(F&& field) {
    field("stateType", stateType);
    field("fixedValue", fixedValue);
    field("extraValue", extraValue);
  }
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

  template <class F>
  void Fields(F&& field) {
    field("hide", hide);
    field("index", index);
    field("icon", icon);
    field("skinName", skinName);
    field("combatModulePrefab", combatModulePrefab);
    field("price", price);
    field("globalNames", globalNames);
    field("combatState", combatState);
  }
};

struct SkillInfluenceAreaDetail {
  TargetInfluenceType targetInfluenceType{};
  IntValue targetNum;
  float targetArea = 0;

  template <class F>
  void Fields(F&& field) {
    field("targetInfluenceType", targetInfluenceType);
    field("targetNum", targetNum);
    field("targetArea", targetArea);
  }
};

struct AoeEffectList {
  std::vector<AoeDetail> aoeEffects;

  template <class F>
  void Fields(F&& field) {
    field("aoeEffects", aoeEffects);
  }
};

}  // namespace game
