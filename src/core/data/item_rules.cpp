/*
 * Decides whether an owned item can be traded or used up as a spare, and what selling it brings.
 * Selling has two exclusive outcomes: a positive price gives soul stones through GetSellPrice, and
 * otherwise GetSellRewards lists items, so a caller can ask for both.
 */
#include "core/data/item_rules.h"

#include <algorithm>

#include "core/data/item_template.h"
#include "core/data/skill_template.h"
#include "proto/game_data.pb.h"

namespace game {

namespace {

constexpr int kForPets = 20;
constexpr int kForSkillBooks = 21;

int RewardForPet(ItemRarity rarity) {
  switch (rarity) {
    case ItemRarity::SuperRare:
      return 1;
    case ItemRarity::Legend:
      return 2;
    case ItemRarity::Epic:
      return 6;
    case ItemRarity::Ancient:
      return 18;
    default:
      return 0;
  }
}

// For a single one.
int RewardForBook(const SuppliesDetail& book) {
  const auto& lessons = book.skillUnlockDetails;
  // Only the first lesson counts, and only when it teaches the highest level.
  return !lessons.empty() && lessons.front().skillLevel == SkillTemplate::kHighestLevel ? 20 : 0;
}

}  // namespace

bool MayTrade(const ItemTemplate& item, const proto::ItemData& owned) {
  return !item.cantTrade && !owned.isbinding() && !owned.isbroken() && !owned.islocked();
}

bool IsSpareFor(const proto::ItemData& broken, const proto::ItemData& other) {
  // The ids must differ so that a piece can't be used up to repair itself.
  return other.itemindex() == broken.itemindex() && other.id() != broken.id() &&
         !other.isbroken() && !other.islocked();
}

std::int64_t GetSellPrice(const ItemTemplate& item, int count) {
  // Widening before the product keeps big stacks from overflowing int; a negative price counts as
  // 0.
  return std::int64_t{std::max(item.price.Value(), 0)} * count;
}

std::vector<ItemSellReward> GetSellRewards(const DataTemplate& data, const ItemTemplate& item,
                                           int count) {
  std::vector<ItemSellReward> rewards;
  if (item.price > 0) return rewards;
  const auto add = [&](const ItemTemplate* reward, IntValue number, bool isBound) {
    // Drops rewards without a template or number, such as the 0 for a pet of a rarity that
    // RewardForPet doesn't list.
    if (reward && number > 0) rewards.push_back({reward, number, isBound});
  };
  if (const auto* piece = dynamic_cast<const EquipmentTemplate*>(&item)) {
    const bool isPet = piece->equipmentType == EquipmentSlotType::Pet;
    add(FindTemplate(data.itemTemplates, kForPets), isPet ? RewardForPet(item.rarity) : 0, false);
  } else {
    add(FindTemplate(data.itemTemplates, kForSkillBooks),
        IntValue(RewardForBook(item.suppliesDetail)) * count, false);
  }
  for (const ItemSellReward& reward : item.sellRewards) {
    add(reward.itemTemplate, reward.number * count, reward.isBand);
  }
  return rewards;
}

}  // namespace game
