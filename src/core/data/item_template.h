#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/key_values.h"
#include "base/values.h"
#include "core/data/fwd.h"
#include "core/data/index_template.h"
#include "core/data/reward_records.h"
#include "core/data/skill_records.h"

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

  template <class F>
  void Fields(F&& field) {
    IndexTemplate::Fields(field);
    field("itemType", itemType);
    field("itemSortType", itemSortType);
    field("rarity", rarity);
    field("price", price);
    field("maxStack", maxStack);
    field("soulStoneTradeBand", soulStoneTradeBand);
    field("gemTradeBand", gemTradeBand);
    field("cantTrade", cantTrade);
    field("sellRewards", sellRewards);
    field("suppliesDetail", suppliesDetail);
    field("bagState", bagState);
  }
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
  std::vector<EquipmentMainState>
      mainState;  // of a weapon the first two are its lowest and highest attack
  std::vector<EquipmentSubState> subState;
  std::vector<MobSkillDetail> mobSkillDetails;
  std::vector<engine::Template> petModules;

  // The base value of the main state at a place; 0 when the piece has fewer.
  int GetMainStateValue(std::size_t place) const {
    return place < mainState.size() ? mainState[place].fixedValue.Value() : 0;
  }

  template <class F>
  void Fields(F&& field) {
    ItemTemplate::Fields(field);
    field("level", level);
    field("equipmentType", equipmentType);
    field("armorType", armorType);
    field("weaponType", weaponType);
    field("subHandsType", subHandsType);
    field("attackDamageElementType", attackDamageElementType);
    field("mainAttackSpeed", mainAttackSpeed);
    field("attackDistance", attackDistance);
    field("meleeDamageScale", meleeDamageScale);
    field("rangeDamageScale", rangeDamageScale);
    field("magicDamageScale", magicDamageScale);
    field("mainState", mainState);
    field("subState", subState);
    field("mobSkillDetails", mobSkillDetails);
    field("petModules", petModules);
  }
};

}  // namespace game
