/*
 * Checks how the craft panel lays its recipes out in rows. A test adds made-up products, each with
 * a recipe pointing to it, and Show then installs them as the game's data, opens the panel on a
 * tab and returns the product numbers in their order, with 0 for a gap. The data are moved away in
 * doing so, which means that all recipes must be added first and Show can be called once per test.
 */
#include <gmock/gmock.h>

#include <memory>
#include <utility>
#include <vector>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "engine/scene/object.h"
#include "screens/craft/craft_panel.h"
#include "screens/items/bag.h"

namespace game {
namespace {

using testing::ElementsAre;

// Recipes for pieces and items that a test makes up, numbered in the order in which they are added.
class CraftRows : public testing::Test {
 protected:
  template <class T>
  T& Add() {
    auto product = std::make_unique<T>();
    T& added = *product;
    // Taken before the product is stored, so the first one gets 1 and 0 stays free to mean an
    // empty place.
    added.index = static_cast<int>(products.size()) + 1;
    products.push_back(std::move(product));
    CombineTargetDetail& recipe = data->combineTargetDetails.emplace_back();
    recipe.targetItemTemplate = &added;
    recipe.craftNum = 1;
    return added;
  }
  void AddPiece(EquipmentSlotType slot, int kind = 0, int level = 1) {
    auto& piece = Add<EquipmentTemplate>();
    piece.equipmentType = slot;
    piece.level = level;
    // The kind goes into weaponType for any slot but into armorType only outside the main hands,
    // so a weapon keeps its default armour type.
    piece.weaponType = static_cast<WeaponType>(kind);
    if (slot != EquipmentSlotType::MainHands) piece.armorType = static_cast<ArmorType>(kind);
  }
  void AddItem(ItemSortType sort) {
    auto& item = Add<ItemTemplate>();
    item.itemType = ItemType::Item;
    item.itemSortType = sort;
  }

  // The numbers of the products on a tab; 0 for an empty place.
  std::vector<int> Show(std::size_t tab) {
    ScriptObjectManager::GetInstance().SetDataTemplate(std::move(data));
    CraftPanel& panel = client.views.Get("CraftPanel").Copy<CraftPanel>();
    panel.Show();
    client.Steps(2);
    panel.tabButtons[tab]->SetOn(true);
    std::vector<int> shown;
    for (const CombineTargetDetail* recipe : panel.uiCraftAdapter->datas) {
      shown.push_back(recipe ? recipe->targetItemTemplate->index.Value() : 0);
    }
    return shown;
  }

  // Declared first and therefore destroyed last: the recipes refer to these products by address
  // and do not own them.
  std::vector<std::unique_ptr<ItemTemplate>> products;
  std::unique_ptr<DataTemplate> data = std::make_unique<DataTemplate>();
  BagClient client;
};

TEST_F(CraftRows, BeginAnewWithEachKindOfPiece) {
  AddPiece(EquipmentSlotType::Belt);
  AddPiece(EquipmentSlotType::Armor, 3);
  AddPiece(EquipmentSlotType::Hat, 3);
  AddPiece(EquipmentSlotType::MainHands, 1);
  AddPiece(EquipmentSlotType::MainHands, 0, 12);
  AddPiece(EquipmentSlotType::MainHands, 0, 1);
  AddPiece(EquipmentSlotType::Ring);
  // Product 7 is hidden and product 8 below yields nothing when crafted; neither may appear.
  data->combineTargetDetails.back().craftHide = true;
  AddPiece(EquipmentSlotType::Ring);
  data->combineTargetDetails.back().craftNum = 0;
  // Rows are five wide. Weapons of kind 0 come first, level 1 before level 12 (6, 5), then kind 1
  // (4), then the armour of kind 3 with the hat before the body (3, 2), then the belt (1). Each
  // group is filled up with zeros except the last.
  EXPECT_THAT(Show(0), ElementsAre(6, 5, 0, 0, 0, 4, 0, 0, 0, 0, 3, 2, 0, 0, 0, 1));
}

TEST_F(CraftRows, LeaveARowEmptyAfterAFullOne) {
  AddItem(ItemSortType::Forge);
  for (int i = 0; i < 5; ++i) AddItem(ItemSortType::NormalMaterial);
  // The five materials, 2 to 6, fill their row exactly, yet five zeros still follow before the
  // forge item 1, although it was added first.
  EXPECT_THAT(Show(1), ElementsAre(2, 3, 4, 5, 6, 0, 0, 0, 0, 0, 1));
}

}  // namespace
}  // namespace game
