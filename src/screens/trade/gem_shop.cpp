/*
 * Runs the gem shop: tabs of goods, the gems owned, and the days left on two cards. Show opens the
 * first tab and asks the server for both cards, whose days are put on show by RefreshVipDays and
 * RefreshRoleVipDays. Show with a place also serves the tab buttons, and opens the dialog only if
 * it isn't up yet.
 */
#include "screens/trade/gem_shop.h"

#include <cstddef>

#include "core/data/content_templates.h"
#include "engine/text/format.h"
#include "net/api_client.h"
#include "proto/meanings.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/store/gem_store.h"
#include "stores/inventory.h"
#include "ui/tabs.h"

namespace game {

namespace {

constexpr int kAccountCard = 1;
constexpr int kRoleCard = static_cast<int>(Card::kShop);

// A box with 0 days or fewer is hidden, though its text is still set.
void ShowDays(engine::Object& box, engine::Label& text, int days) {
  box.SetShown(days > 0);
  text.SetText(engine::Format("{0}", days));
}

}  // namespace

void UiGemShopItem::SetData(const ShopItemDetail* goods) {
  GoodsRow::SetData(goods);
  icon->ShowNew(goods->isNew);
}

void UiGemShopItem::RefreshPrice() {
  if (!shopItemDetail_) return;
  const int gems = shopItemDetail_->gem.Value();
  // Having exactly the price is enough: 50 gems pay for 50, not for 51.
  txPrice->SetGems(gems, InventoryManager::GetInstance().roleInventoryData().gem() >= gems);
}

void GemShopDialog::InitDialog() {
  btOpenGemAdd->on_click.Add([] { GemStoreDialog::GetInstance().Show(); });
  OnTabPicked(buttons, {this, &GemShopDialog::Show});
  InventoryManager::GetInstance().AddInventoryDataListener({this, &GemShopDialog::RefreshGem});
}

void GemShopDialog::Show() {
  Show(0);
  HttpApiClient& api = HttpApiClient::GetInstance();
  api.SendServerMessage(Number(kAccountCard), ECheckAccountVipLeftTimes);
  api.SendServerMessage(Number(kRoleCard), EGetRoleVipLeftTimes);
}

void GemShopDialog::Show(int place) {
  const auto tab = static_cast<std::size_t>(place);
  // A tab without a shop is passed over and what was shown stays. A place outside the list,
  // negative ones included, makes at() throw.
  if (!shopTemplates.at(tab)) return;
  buttons.at(tab)->SetQuietly(true);
  uiGemShopAdapter->ShowShop(*shopTemplates[tab]);
  if (!object().shown()) Open();
}

void GemShopDialog::RefreshGem() {
  txGem->SetText(
      engine::Format("{0:N0}", InventoryManager::GetInstance().roleInventoryData().gem()));
}

void GemShopDialog::RefreshVipDays(const proto::Int32Data& days) {
  ShowDays(*vip1Box, *txVip1Days, days.value());
}

void GemShopDialog::RefreshRoleVipDays(const proto::Int32Array2Data& kindAndDays) {
  // Other kinds of card, and messages that aren't a pair, leave the box as it is.
  if (kindAndDays.values_size() != 2 || kindAndDays.values(0) != kRoleCard) return;
  ShowDays(*roleVip2Box, *txRoleVip2Days, kindAndDays.values(1));
}

}  // namespace game
