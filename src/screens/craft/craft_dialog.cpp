/*
 * Shows one recipe with its product, its materials and its cost in soul stones, and sends the
 * order to craft it. combineTargetDetail_ ties the parts together: ShowCraftDetail sets it,
 * drawing and ordering read it, and Hide clears it. The inventory listeners can therefore fire
 * while the dialog is closed without drawing anything. RefreshCurrent is the one way to draw, both
 * at opening and after a change in the inventory.
 */
#include "screens/craft/craft_dialog.h"

#include <string>

#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/data/recipes.h"
#include "core/data/text_markers.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/items/item_detail.h"
#include "screens/items/item_dialog.h"
#include "screens/items/item_lines.h"
#include "stores/inventory.h"
#include "ui/item_pool.h"
#include "ui/notice_dialog.h"
#include "ui/price.h"

namespace game {

namespace {

// What is rolled for each new piece is told as far as it is known.
std::string SubStateLine(const EquipmentSubState& state) {
  const ItemTexts& texts = ItemTexts::GetInstance();
  const int value = state.fixedValue.Value();
  // With nothing extra the value is exact. Otherwise a fixed part of 10 gives a range line built
  // from 10, and a fixed part of 0 gives the line for an unknown value.
  if (state.extraValue.Value() == 0) return texts.FormatStateLine(state.stateType, value);
  return value > 0 ? texts.FormatStateRangeLine(state.stateType, value)
                   : texts.FormatUnknownStateLine(state.stateType);
}

std::string ProductText(const EquipmentTemplate& piece) {
  std::string text = MainStateLines(piece, 0);
  for (const EquipmentSubState& state : piece.subState) text += "- " + SubStateLine(state) + "\n";
  return TrimOpenEnd(text + DescriptionLine(piece));
}

}  // namespace

// Returns true when the player has too few, not when the row is in order: 3 held of 5 gives true
// and a red number, 5 of 5 gives false and a green one.
bool UiCraftItem::SetData(const MaterialItem& material) {
  // Without a template nothing can be counted, so the material is taken as missing and the craft
  // button stays off.
  if (!material.itemTemplate) return true;
  const ItemTemplate& item = *material.itemTemplate;
  icon->SetItem(item);
  const int held = InventoryManager::GetInstance().GetItemCount(item);
  const bool isShort = held < material.requireNum.Value();
  const std::string wanted = ItemTexts::GetInstance().ColorizeByRarity(
      item.rarity, engine::Format("{0} x{1}", item.GetName(), material.requireNum));
  txText->SetText(
      engine::Format("{0}(<color={1}>{2}</color>)", wanted, isShort ? "#f33" : "#9e0", held));
  return isShort;
}

void CraftDialog::InitDialog() {
  btCraft->on_click.Add({this, &CraftDialog::OnCraftClick});
  InventoryManager& inventory = InventoryManager::GetInstance();
  inventory.AddEntriesListener({this, &CraftDialog::RefreshCurrent});
  inventory.AddInventoryDataListener({this, &CraftDialog::RefreshCurrent});
}

void CraftDialog::ShowCraftDetail(int index) {
  const CombineTargetDetail* recipe = CombineManager::GetInstance().GetCombineTargetDetail(index);
  if (recipe) ShowCraftDetail(*recipe);
}

void CraftDialog::ShowCraftDetail(const CombineTargetDetail& recipe) {
  // ShowProduct and OnCraftClick use the product without a check, so a recipe without one must not
  // get past this point.
  if (!recipe.targetItemTemplate) return;
  // Keeps a pointer and no copy: the recipe must last until Hide.
  combineTargetDetail_ = &recipe;
  Show();
  RefreshCurrent();
}

void CraftDialog::RefreshCurrent() {
  if (!combineTargetDetail_) return;
  const CombineTargetDetail& recipe = *combineTargetDetail_;
  ShowProduct(*recipe.targetItemTemplate);
  txCost->SetText(engine::Format("{0}:{1:N0}", Word("魂石"), recipe.cost));
  const bool isPayable = InventoryManager::GetInstance().GetSoulStones() >= recipe.cost.Value();
  ShowPayable(*txCost, isPayable);
  // ShowMaterials has to come first. It also draws the rows, and behind a false isPayable the &&
  // would skip it and leave the old rows standing.
  btCraft->SetInteractable(ShowMaterials() && isPayable);
  engine::Box::Of(*txState).Rebuild();
  content->Rebuild();
}

void CraftDialog::ShowProduct(const ItemTemplate& product) {
  const auto* piece = dynamic_cast<const EquipmentTemplate*>(&product);
  txLevel->SetText(piece ? engine::Format("Lv.{0}", piece->level) : "");
  txTitle->SetText(product.GetName());
  txTitle->SetColour(ItemTexts::GetInstance().GetRarityColor(product.rarity));
  txState->SetText(piece ? ProductText(*piece)
                         : ItemDetailManager::GetInstance().GetItemTemplateText(&product));
  // Flags for equipment start at 1, so type 0 gets flag 1; 0 is for a product that is not
  // equipment.
  ItemDialog::GetInstance().SetFlag(*imgFlag,
                                    piece ? static_cast<int>(piece->equipmentType) + 1 : 0);
  imgIcon->SetItem(product);
}

bool CraftDialog::ShowMaterials() {
  bool hasAll = true;
  ShowRows<UiCraftItem>(uiCraftItemPrefab, *materialListContent,
                        combineTargetDetail_->materialItems,
                        [&](UiCraftItem& row, const MaterialItem& material) {
                          // Goes on after a missing material, as the remaining rows still have to
                          // be drawn. A recipe without materials counts as having them all.
                          if (row.SetData(material)) hasAll = false;
                        });
  return hasAll;
}

void CraftDialog::Hide() {
  BaseDialog::Hide();
  combineTargetDetail_ = nullptr;
}

void CraftDialog::OnCraftClick() {
  if (!combineTargetDetail_) return;
  const ItemTemplate& product = *combineTargetDetail_->targetItemTemplate;
  const ItemType type = product.itemType;
  const InventoryManager& inventory = InventoryManager::GetInstance();
  // Space is counted for the product's own item type: with 50 slots and 50 entries of that type no
  // order goes out. The button's state does not cover this, hence the check at the tap.
  if (static_cast<int>(inventory.GetEntries(type).size()) >= inventory.GetSlots(type)) {
    return Notify(Word("背包空间不足"), 2000);
  }
  // Nothing is deducted here; the amounts shown change when the inventory listeners call
  // RefreshCurrent.
  OrderManager::GetInstance().Send(Number(combineTargetDetail_->index.Value()), ECombineItem);
}

}  // namespace game
