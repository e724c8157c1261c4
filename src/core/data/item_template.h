#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/key_values.h"
#include "base/values.h"
#include "core/data/fwd.h"
#include "core/data/index_template.h"
#include "core/data/skill_records.h"
#include "core/data/supplies_records.h"
#include "engine/data/fields.h"

namespace game {

struct ItemTemplate : IndexTemplate {
  ItemType itemType{};
  ItemSortType itemSortType{};
  ItemRarity rarity{};
  IntValue price;  // soul stones for selling one; without it `sellRewards`
  IntValue maxStack;
  bool soulStoneTradeBand = false;  // not to be traded for soul stones
  bool gemTradeBand = false;
  bool cantTrade = false;
  std::vector<ItemSellReward> sellRewards;
  SuppliesDetail suppliesDetail;
  std::vector<KeyValue<ItemType, IntValue>> bagState;  // what a bag adds, by kind of slot

  // Tells what an item unlocks whether the role has learned it; set by the skill store's owner.
  static std::function<int(int skill_index, int level)> skillLearnStatus;

  std::string GetName() const override;
  // The name in the colour of its rarity.
  std::string GetColoredName() const;
  std::string GetFullDescription() const;

  FIELDS_OF(IndexTemplate, itemType, itemSortType, rarity, price, maxStack, soulStoneTradeBand,
            gemTradeBand, cantTrade, sellRewards, suppliesDetail, bagState)
};

struct EquipmentTemplate : ItemTemplate {
  IntValue level;
  EquipmentSlotType equipmentType{};
  ArmorType armorType{};
  WeaponType weaponType{};
  SubHandsType subHandsType{};
  DamageElementType attackDamageElementType{};
  IntValue mainAttackSpeed;  // hundredths
  IntValue attackDistance;
  IntValue meleeDamageScale;
  IntValue rangeDamageScale;
  IntValue magicDamageScale;
  std::vector<EquipmentMainState> mainState;  // a weapon's lowest and highest attack come first
  std::vector<EquipmentSubState> subState;
  std::vector<MobSkillDetail> mobSkillDetails;
  std::vector<engine::Template> petModules;

  // The base value of the main state at a place; 0 when the piece has fewer.
  int GetMainStateValue(std::size_t place) const {
    return place < mainState.size() ? mainState[place].fixedValue.Value() : 0;
  }

  FIELDS_OF(ItemTemplate, level, equipmentType, armorType, weaponType, subHandsType,
            attackDamageElementType, mainAttackSpeed, attackDistance, meleeDamageScale,
            rangeDamageScale, magicDamageScale, mainState, subState, mobSkillDetails, petModules)
};

}  // namespace game
