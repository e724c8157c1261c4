#include "screens/items/sell_confirm.h"

#include <algorithm>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/items/sell_rewards.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "stores/inventory.h"
#include "ui/item_pool.h"
#include "ui/reward_row.h"

namespace game {

void SellConfirmDialog::InitDialog() {
  btConfirm->on_click.Add({this, &SellConfirmDialog::ConfirmSell});
  for (const ItemType type :
       {ItemType::Equipment, ItemType::Item, ItemType::Supplies, ItemType::Special}) {
    InventoryManager::GetInstance().AddEntriesListener(type,
                                                       {this, &SellConfirmDialog::FollowEntry});
  }
}

// The whole entry is sold, with what has come to it meanwhile.
void SellConfirmDialog::FollowEntry() {
  if (!object().shown()) return;
  const auto& entries =
      InventoryManager::GetInstance().GetEntries(static_cast<ItemType>(itemData_->ItemType.Value()));
  const auto now = std::ranges::find(entries, itemData_->Id.Value(), [](const ItemSnapshot& entry) {
    return entry->Id.Value();
  });
  if (now == entries.end()) return Hide();
  if ((*now)->ItemParam.Value() != itemData_->ItemParam.Value()) Show(*now);
}

void SellConfirmDialog::Show(const ItemSnapshot& item) {
  const ItemTemplate* known = ScriptObjectManager::GetInstance().GetItemTemplate(*item);
  if (!known) return;
  itemData_ = item;
  ShowRewards(*known, known->itemType == ItemType::Equipment ? 1 : item->ItemParam.Value());
  Show();
  rewardsContent->Rebuild();
}

void SellConfirmDialog::ShowRewards(const ItemTemplate& item, int count) {
  constexpr int kSoulStone = 19;
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  std::vector<ItemSellReward> rewards;
  if (!(item.price > 0)) {
    rewards = GetSellRewards(data.dataTemplate(), item, count);
  } else if (const ItemTemplate* stone = data.GetItemTemplate(kSoulStone)) {
    rewards.push_back({stone, item.price * count});
  }
  ShowRows<UiBossRewardsItem>(uiBossRewardsItemTemplate, rewardsContent->object(), rewards,
                              [](UiBossRewardsItem& row, const ItemSellReward& reward) {
                                row.SetData(*reward.itemTemplate, reward.number.Value());
                              });
}

void SellConfirmDialog::ConfirmSell() {
  HttpApiClient::GetInstance().SendServerMessage(
      LongNumbers({itemData_->Id.Value(), itemData_->ItemType.Value()}), EDeleteItem);
  Hide();
}

}  // namespace game
