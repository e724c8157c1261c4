/*
 * Sells the picked bag entries one after the other, with the rows of the list adapter as the only
 * record of what is picked. A fixed-step tick sends an order for the front row but doesn't remove
 * that row itself: the row goes when the inventory tells its listeners and FollowEntries finds the
 * entry gone. Adding an entry, taking one out or closing the dialog ends a running sale first, so
 * the player's own changes never mix with it. A list that runs empty hides the dialog.
 */
#include "screens/items/batch_sell.h"

#include <algorithm>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/scene/clocks.h"
#include "engine/text/format.h"
#include "engine/ui/input.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "stores/inventory.h"

namespace game {

namespace {

constexpr float kSecondsPerSale = 1;

// Entries are matched by id and not by snapshot, because FollowEntries keeps replacing the
// snapshots with newer ones of the same entry.
auto Find(std::vector<ItemSnapshot>& list, const ItemSnapshot& item) {
  return std::ranges::find(list, item->Id.Value(),
                           [](const ItemSnapshot& entry) { return entry->Id.Value(); });
}

}  // namespace

void UiDeleteItem::OnStart() {
  SetSwitchedOn(false);
  button->on_click.Add({this, &UiDeleteItem::OnEntryClick});
}

void UiDeleteItem::SetData(const ItemSnapshot& item) {
  itemData_ = item;
  icon->SetItem(*item);
  const ItemTemplate* known = ScriptObjectManager::GetInstance().GetItemTemplate(*item);
  if (!known) return txNumber->SetText({});
  txNumber->SetText(known->itemType == ItemType::Equipment
                        ? known->GetName() + " " +
                              ItemTexts::GetInstance().FormatForgeLevelShowBroken(*item)
                        : engine::Format("{0} x{1}", known->GetName(), item->ItemParam));
}

void UiDeleteItem::OnEntryClick() {
  DeleteListDialog::GetInstance().RemoveItem(itemData_);
}

void DeleteListDialog::InitDialog() {
  btSellAll->on_click.Add({this, &DeleteListDialog::OnSellAllClick});
  InventoryManager::GetInstance().AddEntriesListener({this, &DeleteListDialog::FollowEntries});
}

// Whole entries are sold, with what has come to them meanwhile.
void DeleteListDialog::FollowEntries() {
  if (!IsOpened()) return;
  std::vector<ItemSnapshot>& list = uiDeleteItemAdapter->datas;
  // Each row takes on the present state of its entry. Those that come back null are dropped right
  // after, before Redraw reads the rows.
  for (ItemSnapshot& item : list) item = InventoryManager::GetInstance().GetNow(*item);
  std::erase(list, nullptr);
  Redraw();
  if (!list.empty()) return;
  SetSelling(false);
  Hide();
}

bool DeleteListDialog::IsInDeleteList(const ItemSnapshot& item) const {
  std::vector<ItemSnapshot>& list = uiDeleteItemAdapter->datas;
  return Find(list, item) != list.end();
}

void DeleteListDialog::AddItem(const ItemSnapshot& item) {
  SetSelling(false);
  if (!IsInDeleteList(item)) uiDeleteItemAdapter->datas.push_back(item);
  Show();
  // Brings the new row up to date and redraws. If the entry has left the bag meanwhile and nothing
  // else is picked, this hides the dialog again.
  FollowEntries();
  scrollRect->SetPosition(0);
}

void DeleteListDialog::RemoveItem(const ItemSnapshot& item) {
  std::vector<ItemSnapshot>& list = uiDeleteItemAdapter->datas;
  const auto entry = Find(list, item);
  if (entry == list.end()) return;
  SetSelling(false);
  list.erase(entry);
  Redraw();
  if (list.empty()) Hide();
}

void DeleteListDialog::ClearAll() {
  uiDeleteItemAdapter->datas.clear();
  Redraw();
}

void DeleteListDialog::Redraw() {
  uiDeleteItemAdapter->NotifyDataChanged();
  if (uiInventoryAdapter_) uiInventoryAdapter_->NotifyDataChanged();
}

void DeleteListDialog::OnCloseClick() {
  SetSelling(false);
  ClearAll();
  Hide();
}

void DeleteListDialog::OnSellAllClick() {
  engine::Input::Get().HoldBackClicked();
  sellTimer_ = kSecondsPerSale;  // the first one at once
  SetSelling(!isSelling_);
}

// Selling is only switched on by the toggle in OnSellAllClick, when it was off, so the tick is
// never registered twice.
void DeleteListDialog::SetSelling(bool selling) {
  isSelling_ = selling;
  txSell->SetText(Word(selling ? "停止" : "出售"));
  GameManager& game = GameManager::GetInstance();
  if (selling) {
    game.AddFixedUpdateEvent({this, &DeleteListDialog::SellTick});
  } else {
    game.RemoveFixedUpdateEvent({this, &DeleteListDialog::SellTick});
  }
}

// What is sold leaves the list with the bag. What the server keeps there ends the sale.
void DeleteListDialog::SellTick() {
  OrderManager& orders = OrderManager::GetInstance();
  sellTimer_ += engine::Clocks::kFixedStep;
  // The timer runs on while an order is due and is reset only when the next one is sent, so a late
  // answer isn't followed by another full second of waiting.
  if (sellTimer_ <= kSecondsPerSale || orders.IsDue(EDeleteItem)) return;
  sellTimer_ = 0;
  const ItemSnapshot sold = uiDeleteItemAdapter->datas.front();
  // Keeps its own copy of the entry, as the front row may be another one by the time this runs.
  const auto stopIfKept = [this, sold] {
    if (IsInDeleteList(sold)) SetSelling(false);
  };
  const bool isSent = orders.Send(LongNumbers({sold->Id.Value(), sold->ItemType.Value()}),
                                  EDeleteItem, {this, stopIfKept});
  if (!isSent) SetSelling(false);
}

}  // namespace game
