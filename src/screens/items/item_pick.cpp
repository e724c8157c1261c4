/*
 * Lists the owned entries that match an item and hands the chosen one to the caller's action.
 * PickItemByItemIndex filters the inventory into the adapter, which gives each cell its entry and
 * its own copy of the action. A click runs that copy and then hides the dialog, which drops the
 * adapter's action.
 */
#include "screens/items/item_pick.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "screens/items/item_lines.h"
#include "stores/inventory.h"

namespace game {

void UiInventoryPickItem::OnStart() {
  SetSwitchedOn(false);
  btClick->on_click.Add({this, &UiInventoryPickItem::OnItemClick});
}

void UiInventoryPickItem::SetData(const ItemSnapshot& item) {
  itemData_ = item;
  if (item) {
    cell->SetItem(*item);
  } else {
    cell->Clear();
  }
}

void UiInventoryPickItem::OnItemClick() {
  // A cell that was cleared has no entry, so a click on it neither runs the action nor closes the
  // dialog.
  if (!itemData_) return;
  clickListener_(itemData_);
  InventoryItemPickDialog::GetInstance().Hide();
}

void UiInventoryPickAdapter::InitItemView(const ItemSnapshot& item, int,
                                          UiInventoryPickItem& cell) {
  cell.SetData(item);
  cell.SetClickListener(clickListener);
}

void InventoryItemPickDialog::PickItemByItemIndex(int itemIndex, ItemType type, int forgeLevel,
                                                  PickAction picked) {
  const ItemTemplate* item = ScriptObjectManager::GetInstance().GetItemTemplate(type, itemIndex);
  if (!item) return;
  icon->SetItem(*item);
  txName->SetText(TitleWithLevel(*item, forgeLevel, " "));
  txName->SetColour(ItemTexts::GetInstance().GetRarityColor(item->rarity));

  // The action must be in place before the adapter is notified, because InitItemView copies it
  // into the cells.
  uiInventoryPickAdapter->clickListener = std::move(picked);
  uiInventoryPickAdapter->datas.clear();
  std::ranges::copy_if(
      InventoryManager::GetInstance().GetEntries(type),
      std::back_inserter(uiInventoryPickAdapter->datas), [&](const ItemSnapshot& entry) {
        // At forge level 3 only pieces at exactly +3 pass; for other types the extra value is not
        // compared.
        return !entry->IsBroken && !entry->IsLocked && entry->ItemIndex.Value() == itemIndex &&
               (type != ItemType::Equipment || entry->ItemExtraValue.Value() == forgeLevel);
      });
  uiInventoryPickAdapter->NotifyDataReplaced();
  Show();
}

void InventoryItemPickDialog::Hide() {
  BaseDialog::Hide();
  uiInventoryPickAdapter->clickListener = {};
}

}  // namespace game
