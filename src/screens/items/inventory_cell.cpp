/*
 * Fills one bag cell from a snapshot and turns a tap into either the item's detail or a change to
 * the sale list, depending on whether the sale dialog is open. SetData keeps the snapshot that
 * OnClick later acts on.
 */
#include "screens/items/inventory_cell.h"

#include "engine/ui/input.h"
#include "screens/items/batch_sell.h"
#include "screens/items/item_detail.h"

namespace game {

void UiInventoryItem::OnStart() {
  SetSwitchedOn(false);
  button->on_click.Add({this, &UiInventoryItem::OnClick});
}

void UiInventoryItem::SetData(const ItemSnapshot& item) {
  itemData_ = item;
  if (!item) {
    cell->Clear();
    // A locked item may have left the button disabled.
    button->SetInteractable(true);
    return;
  }
  const DeleteListDialog& sale = DeleteListDialog::GetInstance();
  cell->SetItem(*item);
  cell->ShowChosen(sale.IsInDeleteList(item));
  button->SetInteractable(!(sale.IsOpened() && item->IsLocked));
}

void UiInventoryItem::OnClick() {
  if (!itemData_) return;
  DeleteListDialog& sale = DeleteListDialog::GetInstance();
  if (!sale.IsOpened()) return ItemDetailManager::GetInstance().ShowBagItemDetail(itemData_);
  engine::Input::Get().HoldBackClicked();
  if (sale.IsInDeleteList(itemData_)) {
    sale.RemoveItem(itemData_);
  } else {
    sale.AddItem(itemData_);
  }
}

}  // namespace game
