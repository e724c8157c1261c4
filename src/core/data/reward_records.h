#pragma once

#include <vector>

#include "base/values.h"
#include "core/data/enums.h"
#include "core/data/fwd.h"

namespace game {

struct DropInfoWeightValue {
  const ItemTemplate* itemTemplate = nullptr;
  int weight = 0;
  int baseNum = 0;
  int extraNum = 0;  // so many more at the most
  bool isBound = false;
  bool isNotice = false;

  template <class F>
  void Fields(F&& field) {
    field("itemTemplate", itemTemplate);
    field("weight", weight);
    field("baseNum", baseNum);
    field("extraNum", extraNum);
    field("isBound", isBound);
    field("isNotice", isNotice);
  }
};

// A group of which one candidate drops.
struct DropInfoValue {
  FloatValue dropValue;  // chance of the group
  std::vector<DropInfoWeightValue> dropInfoWeightValues;

  template <class F>
  void Fields(F&& field) {
    field("dropValue", dropValue);
    field("dropInfoWeightValues", dropInfoWeightValues);
  }
};

struct DropDetail {
  IntValue baseSpriteStone;
  IntValue extraSpriteStone;
  FloatValue spriteStoneRate;
  IntValue exp;
  std::vector<DropInfoValue> dropInfoValues;

  template <class F>
  void Fields(F&& field) {
    field("baseSpriteStone", baseSpriteStone);
    field("extraSpriteStone", extraSpriteStone);
    field("spriteStoneRate", spriteStoneRate);
    field("exp", exp);
    field("dropInfoValues", dropInfoValues);
  }
};

// A group of contents of an item that can be opened.
struct ObtainInfoValue {
  float obtainRateValue = 0;  // 1 or more: always
  std::vector<DropInfoWeightValue> dropInfoWeightValues;

  template <class F>
  void Fields(F&& field) {
    field("obtainRateValue", obtainRateValue);
    field("dropInfoWeightValues", dropInfoWeightValues);
  }
};

struct MobInfoValue {
  const MonsterTemplate* monsterTemplate = nullptr;
  IntValue spawnNum;
  DropDetail dropDetail;

  template <class F>
  void Fields(F&& field) {
    field("monsterTemplate", monsterTemplate);
    field("spawnNum", spawnNum);
    field("dropDetail", dropDetail);
  }
};

// One wave of monsters.
struct TurnValue {
  std::vector<MobInfoValue> mobInfoValues;
  DropDetail dropDetail;

  template <class F>
  void Fields(F&& field) {
    field("mobInfoValues", mobInfoValues);
    field("dropDetail", dropDetail);
  }
};

struct SpawnDetail {
  std::vector<TurnValue> turnValues;

  template <class F>
  void Fields(F&& field) {
    field("turnValues", turnValues);
  }
};

struct AdventureRarityRateInfo {
  AdventureNodeType adventureNodeType{};
  int weight = 0;
  ItemRarity rarity{};
  std::vector<DropInfoValue> dropInfoValues;

  template <class F>
  void Fields(F&& field) {
    field("adventureNodeType", adventureNodeType);
    field("weight", weight);
    field("rarity", rarity);
    field("dropInfoValues", dropInfoValues);
  }
};

struct AdventureRandomMobInfo {
  int weight = 0;
  int mobLevel = 0;
  ItemRarity rarity{};
  const MonsterTemplate* monsterTemplate = nullptr;
  DropDetail dropDetail;

  template <class F>
  void Fields(F&& field) {
    field("weight", weight);
    field("mobLevel", mobLevel);
    field("rarity", rarity);
    field("monsterTemplate", monsterTemplate);
    field("dropDetail", dropDetail);
  }
};

struct AdventureGlobalMobInfo {
  const MonsterTemplate* monsterTemplate = nullptr;
  IntValue rebornTime;
  DropDetail dropDetail;

  template <class F>
  void Fields(F&& field) {
    field("monsterTemplate", monsterTemplate);
    field("rebornTime", rebornTime);
    field("dropDetail", dropDetail);
  }
};

struct ActiveDetail {
  ActiveTriggerType activeTriggerType{};
  DropDetail dropDetail;

  template <class F>
  void Fields(F&& field) {
    field("activeTriggerType", activeTriggerType);
    field("dropDetail", dropDetail);
  }
};

struct ShopItemDetail {
  const ItemTemplate* itemTemplate = nullptr;
  IntValue num;
  IntValue price;  // soul stones; else `gem`, else `costItem`
  IntValue gem;
  IntValue soulExp;
  const ItemTemplate* costItem = nullptr;
  IntValue costItemNum;
  IntValue AccountLimit;  // 0: none, as for the others
  IntValue RoleLimit;
  IntValue AccountDailyLimit;
  IntValue GuildLevelRequire;
  IntValue RoleLimitDays;
  bool isNew = false;
  bool isBinding = false;

  template <class F>
  void Fields(F&& field) {
    field("itemTemplate", itemTemplate);
    field("num", num);
    field("price", price);
    field("gem", gem);
    field("soulExp", soulExp);
    field("costItem", costItem);
    field("costItemNum", costItemNum);
    field("AccountLimit", AccountLimit);
    field("RoleLimit", RoleLimit);
    field("AccountDailyLimit", AccountDailyLimit);
    field("GuildLevelRequire", GuildLevelRequire);
    field("RoleLimitDays", RoleLimitDays);
    field("isNew", isNew);
    field("isBinding", isBinding);
  }
};

struct MaterialItem {
  const ItemTemplate* itemTemplate = nullptr;
  IntValue requireNum;

  template <class F>
  void Fields(F&& field) {
    field("itemTemplate", itemTemplate);
    field("requireNum", requireNum);
  }
};

// A recipe.
struct CombineTargetDetail {
  IntValue index;
  const ItemTemplate* targetItemTemplate = nullptr;
  IntValue craftNum;
  IntValue cost;
  bool craftHide = false;
  std::vector<MaterialItem> materialItems;

  template <class F>
  void Fields(F&& field) {
    field("index", index);
    field("targetItemTemplate", targetItemTemplate);
    field("craftNum", craftNum);
    field("cost", cost);
    field("craftHide", craftHide);
    field("materialItems", materialItems);
  }
};

struct ItemSellReward {
  const ItemTemplate* itemTemplate = nullptr;
  IntValue number;
  bool isBand = false;

  template <class F>
  void Fields(F&& field) {
    field("itemTemplate", itemTemplate);
    field("number", number);
    field("isBand", isBand);
  }
};

struct SkillUnlockDetail {
  int successRate = 0;
  const SkillTemplate* skillTemplate = nullptr;
  int skillLevel = 0;

  template <class F>
  void Fields(F&& field) {
    field("successRate", successRate);
    field("skillTemplate", skillTemplate);
    field("skillLevel", skillLevel);
  }
};

struct BuffAttackDetail {
  const BuffTemplate* buffTemplate = nullptr;
  IntValue buffLevel;
  IntValue buffDuring;

  template <class F>
  void Fields(F&& field) {
    field("buffTemplate", buffTemplate);
    field("buffLevel", buffLevel);
    field("buffDuring", buffDuring);
  }
};

struct BossSummonDetail {
  const WorldBossTemplate* worldBossTemplate = nullptr;
  IntValue lifeTime;

  template <class F>
  void Fields(F&& field) {
    field("worldBossTemplate", worldBossTemplate);
    field("lifeTime", lifeTime);
  }
};

// What using an item does.
struct SuppliesDetail {
  IntValue requireLevel;
  bool showRate = false;
  bool hideContent = false;
  std::vector<ObtainInfoValue> dropItemValues;
  int useEquipmentSlotRequire = 0;
  int useItemSlotRequire = 0;
  int useSuppliesSlotRequire = 0;
  int useSpecialSlotRequire = 0;
  std::vector<SkillUnlockDetail> skillUnlockDetails;
  std::vector<SpecialEffectType> specialEffects;
  std::vector<BuffAttackDetail> buffAttackDetails;
  std::vector<BossSummonDetail> bossSummonDetails;

  template <class F>
  void Fields(F&& field) {
    field("requireLevel", requireLevel);
    field("showRate", showRate);
    field("hideContent", hideContent);
    field("dropItemValues", dropItemValues);
    field("useEquipmentSlotRequire", useEquipmentSlotRequire);
    field("useItemSlotRequire", useItemSlotRequire);
    field("useSuppliesSlotRequire", useSuppliesSlotRequire);
    field("useSpecialSlotRequire", useSpecialSlotRequire);
    field("skillUnlockDetails", skillUnlockDetails);
    field("specialEffects", specialEffects);
    field("buffAttackDetails", buffAttackDetails);
    field("bossSummonDetails", bossSummonDetails);
  }
};

}  // namespace game
