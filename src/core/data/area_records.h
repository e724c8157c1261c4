#pragma once

#include <vector>

#include "base/values.h"
#include "core/data/enums.h"
#include "core/data/fwd.h"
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

  template <class F>
  void Fields(F&& field) {
    field("skillTemplate", skillTemplate);
    field("isTrigger", isTrigger);
    field("level", level);
    field("effectChance", effectChance);
    field("effectAudioClip", effectAudioClip);
  }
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

  template <class F>
  void Fields(F&& field) {
    field("buffTemplate", buffTemplate);
    field("level", level);
    field("stack", stack);
    field("during", during);
    field("duringChanged", duringChanged);
    field("effectChance", effectChance);
    field("effectAudioClip", effectAudioClip);
  }
};

// An area that a skill leaves on the ground.
struct AoeDetail {
  TargetInfluenceType targetInfluenceType{};
  float randomCenterRadius = 0;
  float targetArea = 0;  // radius in which units are looked for
  float duringTime = 0;  // seconds
  int aoeMaxCount =
      0;  // live ones of one creator; 0: one, or any number for a player's hero; below 0: any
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

  template <class F>
  void Fields(F&& field) {
    field("targetInfluenceType", targetInfluenceType);
    field("randomCenterRadius", randomCenterRadius);
    field("targetArea", targetArea);
    field("duringTime", duringTime);
    field("aoeMaxCount", aoeMaxCount);
    field("effectCount", effectCount);
    field("triggerFrequency", triggerFrequency);
    field("isRandomTarget", isRandomTarget);
    field("effectDelay", effectDelay);
    field("effectArea", effectArea);
    field("targetNumber", targetNumber);
    field("aoeEffect", aoeEffect);
    field("areaEffect", areaEffect);
    field("useDefaultEffect", useDefaultEffect);
    field("effectAnimationEffect", effectAnimationEffect);
    field("aoeMoveType", aoeMoveType);
    field("skillSpecialEffectType", skillSpecialEffectType);
    field("moveSpeed", moveSpeed);
    field("triggerSkillInfos", triggerSkillInfos);
    field("triggerBuffInfos", triggerBuffInfos);
  }
};

// A skill used in place of another while the checked unit carries a buff.
struct SpecialSkillEffectDetail {
  SpecialCheckTargetType specialCheckTarget{};
  const BuffTemplate* targetBuffTemplate = nullptr;
  const SkillTemplate* skillTemplate = nullptr;
  IntValue skillLevel;  // 0: the level of the skill it replaces

  template <class F>
  void Fields(F&& field) {
    field("specialCheckTarget", specialCheckTarget);
    field("targetBuffTemplate", targetBuffTemplate);
    field("skillTemplate", skillTemplate);
    field("skillLevel", skillLevel);
  }
};

}  // namespace game
