/*
 * Records for what an item yields when it is opened, sold or used. SuppliesDetail gathers the
 * effects of use: contents, skills, buffs and bosses, each as a list, so one item can combine
 * several and an empty list adds nothing. Its contents reuse the weighted candidates of the drop
 * records, while ItemSellReward stands apart from it.
 */
#pragma once

#include <vector>

#include "base/values.h"
#include "core/data/fwd.h"
#include "core/data/reward_records.h"
#include "core/enums.h"
#include "engine/data/fields.h"

namespace game {

// A group of contents of an item that can be opened.
struct ObtainInfoValue {
  // A fraction, not a percentage: 0.25 means one time in four.
  float obtainRateValue = 0;  // 1 or more: always
  std::vector<DropInfoWeightValue> dropInfoWeightValues;

  FIELDS(obtainRateValue, dropInfoWeightValues)
};

struct ItemSellReward {
  const ItemTemplate* itemTemplate = nullptr;
  IntValue number;
  bool isBand = false;

  FIELDS(itemTemplate, number, isBand)
};

struct SkillUnlockDetail {
  int successRate = 0;
  const SkillTemplate* skillTemplate = nullptr;
  int skillLevel = 0;

  FIELDS(successRate, skillTemplate, skillLevel)
};

// Level and duration are fixed values here, whereas those in SkillBuffDetail grow with a level.
struct BuffAttackDetail {
  const BuffTemplate* buffTemplate = nullptr;
  IntValue buffLevel;
  IntValue buffDuring;

  FIELDS(buffTemplate, buffLevel, buffDuring)
};

struct BossSummonDetail {
  const WorldBossTemplate* worldBossTemplate = nullptr;
  IntValue lifeTime;

  FIELDS(worldBossTemplate, lifeTime)
};

// What using an item does.
struct SuppliesDetail {
  IntValue requireLevel;
  bool showRate = false;
  bool hideContent = false;
  // Each group has a rate of its own.
  std::vector<ObtainInfoValue> dropItemValues;
  int useEquipmentSlotRequire = 0;
  int useItemSlotRequire = 0;
  int useSuppliesSlotRequire = 0;
  int useSpecialSlotRequire = 0;
  std::vector<SkillUnlockDetail> skillUnlockDetails;
  std::vector<SpecialEffectType> specialEffects;  // only named: potions work by their buffs
  std::vector<BuffAttackDetail> buffAttackDetails;
  std::vector<BossSummonDetail> bossSummonDetails;

  FIELDS(requireLevel, showRate, hideContent, dropItemValues, useEquipmentSlotRequire,
         useItemSlotRequire, useSuppliesSlotRequire, useSpecialSlotRequire, skillUnlockDetails,
         specialEffects, buffAttackDetails, bossSummonDetails)
};

}  // namespace game
