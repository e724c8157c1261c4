/*
 * Checks over the real game data that every item asked for by a recipe, shop, relic or piece of
 * equipment can be had somewhere. FindSupplies starts from the drops found in the data lists and
 * widens that set through boxes, sales, shops and recipes until nothing new turns up. The test
 * then walks the demands and reports each item that the set lacks. Items are compared by address,
 * so both sides must come from the same loaded data.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <ranges>
#include <set>
#include <string>
#include <type_traits>

#include "core/data/data_lists.h"
#include "core/data/item_texts.h"
#include "engine/data/files.h"
#include "engine/data/read.h"

namespace game {
namespace {

using Items = std::set<const ItemTemplate*>;

// Everything that a record may drop, however deep it stands there.
template <class T>
void AddDrops(T& value, Items& items) {
  // Tested first so that a drop ends the descent with its item. Records are walked field by field
  // and ranges element by element; other types add nothing. Pointers are not followed, so a mere
  // reference to an item does not pull in what lies behind it.
  if constexpr (std::is_same_v<T, DropInfoWeightValue>) {
    items.insert(value.itemTemplate);
  } else if constexpr (engine::Record<T>) {
    value.Fields([&items](std::string_view, auto& field) { AddDrops(field, items); });
  } else if constexpr (std::ranges::range<T>) {
    for (auto& each : value) AddDrops(each, items);
  }
}

// What falls in the world, and whatever can be opened, bought, crafted and traded in with it.
Items FindSupplies(DataTemplate& data) {
  Items items;
  ForEachList(data, [&items](std::string_view stem, auto& list) {
    if (stem == "items") return;  // what a box holds comes with the box
    for (const auto& record : list) {
      if (record) AddDrops(*record, items);
    }
  });
  // Repeats until a pass adds nothing, as one find may open another: a box gives a material, the
  // material completes a recipe, and the product buys something in a shop. The set only grows and
  // the data is finite, so the loop ends.
  for (std::size_t known = 0; known != items.size();) {
    known = items.size();
    // Goes over a copy because the body inserts into the set; what is found now is opened in the
    // next pass.
    for (const ItemTemplate* item : Items(items)) {
      for (const ObtainInfoValue& group : item->suppliesDetail.dropItemValues) {
        for (const auto& content : group.dropInfoWeightValues) items.insert(content.itemTemplate);
      }
      for (const ItemSellReward& reward : item->sellRewards) items.insert(reward.itemTemplate);
    }
    for (const auto& shop : data.shopTemplates) {
      if (!shop) continue;
      for (const ShopItemDetail& goods : shop->shopItemDetails) {
        // Goods without a costItem need no other item and count at once.
        if (!goods.costItem || items.contains(goods.costItem)) items.insert(goods.itemTemplate);
      }
    }
    for (const CombineTargetDetail& recipe : data.combineTargetDetails) {
      // Amounts play no part: one source of a material is enough. A recipe without materials
      // counts as makeable, since all_of is true for an empty list.
      const bool canBeMade = std::ranges::all_of(recipe.materialItems, [&](const auto& material) {
        return items.contains(material.itemTemplate);
      });
      if (canBeMade) items.insert(recipe.targetItemTemplate);
    }
  }
  return items;
}

TEST(Supply, HoldsWhateverIsAskedFor) {
  // Must exist before LoadData, which reads the data through it.
  const engine::Files files(GAME_ROOT);
  const auto data = LoadData();
  const Items supplies = FindSupplies(*data);
  // A plain expectation, so one run lists all missing items instead of stopping at the first.
  const auto ask = [&supplies](const std::string& asker, const ItemTemplate* item) {
    EXPECT_TRUE(supplies.contains(item))
        << asker << " asks for " << item->name << ", which nothing gives";
  };

  for (const CombineTargetDetail& recipe : data->combineTargetDetails) {
    for (const MaterialItem& material : recipe.materialItems) {
      ask("the recipe of " + recipe.targetItemTemplate->name, material.itemTemplate);
    }
  }
  for (const auto& shop : data->shopTemplates) {
    if (!shop) continue;
    for (const ShopItemDetail& goods : shop->shopItemDetails) {
      if (goods.costItem) ask(shop->name, goods.costItem);
    }
  }
  for (const auto& relic : data->artifactTemplates) {
    if (!relic) continue;
    for (const ArtifactStateInfo& row : relic->artifactInfos) {
      for (const ArtifactValue& level : row.artifactValues) {
        for (const auto& wanted : level.requireItems) ask(relic->name, wanted.key);
      }
    }
  }
  for (const auto& piece : data->equipmentTemplates) {
    if (!piece) continue;
    ask("the game", piece.get());
    // Forging needs follow from the level through the tables of ItemTexts: a piece of level 10,
    // for example, asks for item 6 as its material.
    const int level = piece->level.Value();
    for (const int item :
         {ItemTexts::GetForgeMaterial(level), ItemTexts::GetEnchantScroll(level)}) {
      ask("forging " + piece->name, FindTemplate(data->itemTemplates, item));
    }
  }
}

}  // namespace
}  // namespace game
