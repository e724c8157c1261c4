#include "screens/items/sell_confirm.h"

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "ui/item_pool.h"
#include "ui/reward_row.h"

namespace game {

namespace {

// What the role gets where an item has no price.
constexpr int kSoulStone = 19;
constexpr int kForPets = 20;
constexpr int kForSkillBooks = 21;

const ItemTemplate* FindItem(int index) {
  return ScriptObjectManager::GetInstance().GetItemTemplate(index);
}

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

bool IsMasterBook(const ItemTemplate& item) {
  const auto& unlocked = item.suppliesDetail.skillUnlockDetails;
  return !unlocked.empty() && unlocked.front().skillLevel == 4;
}

}  // namespace

void SellConfirmDialog::InitDialog() {
  btConfirm->on_click.Add({this, &SellConfirmDialog::ConfirmSell});
}

void SellConfirmDialog::Show(const ItemSnapshot& item) {
  const auto type = static_cast<ItemType>(item->ItemType.Value());
  const ItemTemplate* known =
      ScriptObjectManager::GetInstance().GetItemTemplate(type, item->ItemIndex.Value());
  if (!known) return;
  itemData_ = item;
  UiItemPool::GetInstance().RecycleAll(uiBossRewardsItemTemplate);
  ShowRewards(*known, type == ItemType::Equipment ? 1 : item->ItemParam.Value());
  Show();
  rewardsContent->Rebuild();
}

void SellConfirmDialog::ShowRewards(const ItemTemplate& item, int count) {
  constexpr int kPagesOfBook = 20;
  if (item.price > 0) return AddReward(FindItem(kSoulStone), (item.price * count).Value());
  if (const auto* piece = dynamic_cast<const EquipmentTemplate*>(&item)) {
    const int reward =
        piece->equipmentType == EquipmentSlotType::Pet ? RewardForPet(item.rarity) : 0;
    if (reward > 0) AddReward(FindItem(kForPets), reward);
  } else if (IsMasterBook(item)) {
    AddReward(FindItem(kForSkillBooks), (IntValue(kPagesOfBook) * count).Value());
  }
  for (const ItemSellReward& reward : item.sellRewards) {
    AddReward(reward.itemTemplate, (reward.number * count).Value());
  }
}

void SellConfirmDialog::AddReward(const ItemTemplate* item, int number) {
  if (!item) return;
  auto& row = UiItemPool::GetInstance().Get<UiBossRewardsItem>(uiBossRewardsItemTemplate,
                                                               &rewardsContent->object());
  row.SetData(*item, number);
  row.object().MoveToLast();
}

void SellConfirmDialog::ConfirmSell() {
  HttpApiClient::GetInstance().SendServerMessage(
      LongNumbers({itemData_->Id.Value(), itemData_->ItemType.Value()}), EDeleteItem);
  Hide();
}

}  // namespace game
