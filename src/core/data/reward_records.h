/*
 * Plain records for what monsters, waves, adventures and shops hand out, and for what recipes
 * consume. They nest: a SpawnDetail holds waves, a wave holds monster entries, and the wave and
 * its entries each carry a DropDetail, whose groups list weighted candidates. Templates are
 * referred to by raw pointers that own nothing and are null until set. Each record names all its
 * members in its FIELDS line, so a new member has to be added there as well.
 */
#pragma once

#include <vector>

#include "base/values.h"
#include "core/data/fwd.h"
#include "core/enums.h"
#include "engine/data/fields.h"

namespace game {

struct DropInfoWeightValue {
  const ItemTemplate* itemTemplate = nullptr;
  int weight = 0;
  // The smallest amount; with 2 here and an extraNum of 3, no more than 5 drop.
  int baseNum = 0;
  int extraNum = 0;  // so many more at the most
  bool isBound = false;
  bool isNotice = false;

  FIELDS(itemTemplate, weight, baseNum, extraNum, isBound, isNotice)
};

// A group of which one candidate drops.
struct DropInfoValue {
  FloatValue dropValue;  // chance of the group
  std::vector<DropInfoWeightValue> dropInfoWeightValues;

  FIELDS(dropValue, dropInfoWeightValues)
};

// Shared by waves, their monsters, adventure monsters and ActiveDetail, so a change here reaches
// all of them.
struct DropDetail {
  IntValue baseSpriteStone;
  IntValue extraSpriteStone;
  FloatValue spriteStoneRate;
  IntValue exp;
  std::vector<DropInfoValue> dropInfoValues;

  FIELDS(baseSpriteStone, extraSpriteStone, spriteStoneRate, exp, dropInfoValues)
};

struct MobInfoValue {
  const MonsterTemplate* monsterTemplate = nullptr;
  IntValue spawnNum;
  DropDetail dropDetail;

  FIELDS(monsterTemplate, spawnNum, dropDetail)
};

// One wave of monsters.
struct TurnValue {
  std::vector<MobInfoValue> mobInfoValues;
  DropDetail dropDetail;

  FIELDS(mobInfoValues, dropDetail)
};

struct SpawnDetail {
  std::vector<TurnValue> turnValues;

  FIELDS(turnValues)
};

// Holds its drop groups directly, without the stones and experience of a DropDetail.
struct AdventureRarityRateInfo {
  AdventureNodeType adventureNodeType{};
  int weight = 0;
  ItemRarity rarity{};
  std::vector<DropInfoValue> dropInfoValues;

  FIELDS(adventureNodeType, weight, rarity, dropInfoValues)
};

struct AdventureRandomMobInfo {
  int weight = 0;
  int mobLevel = 0;
  ItemRarity rarity{};
  const MonsterTemplate* monsterTemplate = nullptr;
  DropDetail dropDetail;

  FIELDS(weight, mobLevel, rarity, monsterTemplate, dropDetail)
};

// Has no weight, unlike AdventureRandomMobInfo, but a rebornTime.
struct AdventureGlobalMobInfo {
  const MonsterTemplate* monsterTemplate = nullptr;
  IntValue rebornTime;
  DropDetail dropDetail;

  FIELDS(monsterTemplate, rebornTime, dropDetail)
};

struct ActiveDetail {
  ActiveTriggerType activeTriggerType{};
  DropDetail dropDetail;

  FIELDS(activeTriggerType, dropDetail)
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

  FIELDS(itemTemplate, num, price, gem, soulExp, costItem, costItemNum, AccountLimit, RoleLimit,
         AccountDailyLimit, GuildLevelRequire, RoleLimitDays, isNew, isBinding)
};

struct MaterialItem {
  const ItemTemplate* itemTemplate = nullptr;
  IntValue requireNum;

  FIELDS(itemTemplate, requireNum)
};

// A recipe.
struct CombineTargetDetail {
  // The recipe's own number; CombineManager finds recipes by their place in the list and does not
  // read this.
  IntValue index;
  const ItemTemplate* targetItemTemplate = nullptr;
  IntValue craftNum;
  IntValue cost;
  bool craftHide = false;
  // GetCraftList passes over entries that have no item or whose item is equipment.
  std::vector<MaterialItem> materialItems;

  FIELDS(index, targetItemTemplate, craftNum, cost, craftHide, materialItems)
};

}  // namespace game
