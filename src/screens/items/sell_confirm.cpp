/*
 * Shows what the sale of an inventory entry brings and sends the order for it. Show keeps a
 * snapshot of the item, and FollowEntry looks the entry up at once and again whenever the
 * inventory reports to its listeners, so the rewards keep up with the stack. The dialog closes
 * when the entry or its template can't be found, or when the order went out.
 */
#include "screens/items/sell_confirm.h"

#include "core/data/data_store.h"
#include "core/data/item_rules.h"
#include "core/data/item_template.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "stores/inventory.h"
#include "ui/item_pool.h"
#include "ui/reward_row.h"

namespace game {

void SellConfirmDialog::InitDialog() {
  btConfirm->on_click.Add({this, &SellConfirmDialog::ConfirmSell});
  InventoryManager::GetInstance().AddEntriesListener({this, &SellConfirmDialog::FollowEntry});
}

void SellConfirmDialog::Show(const ItemSnapshot& item) {
  itemData_ = item;
  // Has to come before FollowEntry, which returns at once while the dialog isn't shown.
  Show();
  FollowEntry();
}

// The whole entry is sold, with what has come to it meanwhile.
void SellConfirmDialog::FollowEntry() {
  if (!object().shown()) return;
  const ItemSnapshot now = InventoryManager::GetInstance().GetNow(*itemData_);
  const ItemTemplate* known =
      now ? ScriptObjectManager::GetInstance().GetItemTemplate(*now) : nullptr;
  if (!known) return Hide();
  // Equipment counts as one piece, whatever its ItemParam says. For all else ItemParam is the
  // count, so a stack of 30 is valued as 30.
  ShowRewards(*known, known->itemType == ItemType::Equipment ? 1 : now->ItemParam.Value());
  rewardsContent->Rebuild();
}

void SellConfirmDialog::ShowRewards(const ItemTemplate& item, int count) {
  constexpr int kSoulStone = 19;
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  std::vector<ItemSellReward> rewards = GetSellRewards(data.dataTemplate(), item, count);
  const std::int64_t stones = GetSellPrice(item, count);
  // The price becomes one more row after the other rewards; a price of 0 adds none.
  if (const ItemTemplate* stone = data.GetItemTemplate(kSoulStone); stone && stones > 0) {
    rewards.push_back({stone, static_cast<int>(stones)});
  }
  ShowRows<UiBossRewardsItem>(uiBossRewardsItemTemplate, rewardsContent->object(), rewards,
                              [](UiBossRewardsItem& row, const ItemSellReward& reward) {
                                row.SetData(*reward.itemTemplate, reward.number.Value());
                              });
}

void SellConfirmDialog::ConfirmSell() {
  const proto::Int64Array2Data order =
      LongNumbers({itemData_->Id.Value(), itemData_->ItemType.Value()});
  if (OrderManager::GetInstance().Send(order, EDeleteItem)) Hide();
}

}  // namespace game
