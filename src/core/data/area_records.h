#pragma once

#include <vector>

#include "base/values.h"
#include "core/data/fwd.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/scene/template.h"
#include "engine/sound/clip.h"

namespace game {

// A skill that an area fires.
struct AoeSkillInfo {
  const SkillTemplate* skillTemplate = nullptr;
  bool isTrigger = false;
  int level = 0;           // 0: the level of the area
  float effectChance = 1;  // for each unit, a fraction
  engine::Clip effectAudioClip;

  FIELDS(skillTemplate, isTrigger, level, effectChance, effectAudioClip)
};

// A buff that an area gives.
struct AoeBuffInfo {
  const BuffTemplate* buffTemplate = nullptr;
  int level = 0;  // 0: the level of the area
  int stack = 0;
  float during = 0;  // seconds
  bool duringChanged = false;
  float effectChance = 1;  // for each unit, a fraction
  engine::Clip effectAudioClip;

  FIELDS(buffTemplate, level, stack, during, duringChanged, effectChance, effectAudioClip)
};

// An area that a skill leaves on the ground.
struct AoeDetail {
  TargetInfluenceType targetInfluenceType{};
  float randomCenterRadius = 0;
  float targetArea = 0;  // radius in which units are looked for
  float duringTime = 0;  // seconds
  // Live ones of one creator. 0: one, or any number for a player's hero; below 0: any number.
  int aoeMaxCount = 0;
  int effectCount = 0;         // hits over its whole life; 0 or less: any
  float triggerFrequency = 0;  // seconds between two firings
  bool isRandomTarget = false;
  float effectDelay = 0;  // seconds from a firing to its effect
  float effectArea = 0;
  int targetNumber = 0;
  engine::Template aoeEffect;   // the area itself
  engine::Template areaEffect;  // the warning of a firing
  bool useDefaultEffect = true;
  engine::Template effectAnimationEffect;  // the effect of a firing
  AoeMoveType aoeMoveType{};
  SkillSpecialEffectType skillSpecialEffectType{};
  float moveSpeed = 0;  // units per second
  std::vector<AoeSkillInfo> triggerSkillInfos;
  std::vector<AoeBuffInfo> triggerBuffInfos;

  FIELDS(targetInfluenceType, randomCenterRadius, targetArea, duringTime, aoeMaxCount, effectCount,
         triggerFrequency, isRandomTarget, effectDelay, effectArea, targetNumber, aoeEffect,
         areaEffect, useDefaultEffect, effectAnimationEffect, aoeMoveType, skillSpecialEffectType,
         moveSpeed, triggerSkillInfos, triggerBuffInfos)
};

// A skill used in place of another while the checked unit carries a buff.
struct SpecialSkillEffectDetail {
  SpecialCheckTargetType specialCheckTarget{};
  const BuffTemplate* targetBuffTemplate = nullptr;
  const SkillTemplate* skillTemplate = nullptr;
  IntValue skillLevel;  // 0: the level of the skill it replaces

  FIELDS(specialCheckTarget, targetBuffTemplate, skillTemplate, skillLevel)
};

}  // namespace game
