/*
 * Runs the soul stone market, where besides all offers and the player's own there is a view of
 * those meant for him. The two filters exclude each other: switching one on clears the other
 * before the list is asked for. ExGoodsData brings the pages of either view to OnGoodsData.
 */
#include "screens/trade/trading_post.h"

#include "core/text/language.h"
#include "engine/text/format.h"
#include "net/listener_registry.h"
#include "proto/message_ids.h"
#include "screens/items/item_detail.h"
#include "stores/inventory.h"
#include "stores/roles.h"

namespace game {

void UiExGoodsItem::SetData(const proto::ExPutOnTheShelfData& offer) {
  // Copied, since OnGoodsClick later passes its address on.
  goodsData_ = offer;
  ShowOffer(offer, offer.price());
  lbTarget->SetShown(RoleStateManager::GetInstance().CurrentRole()->id.Value() ==
                     offer.targetroleid());
}

void UiExGoodsItem::OnGoodsClick() {
  ItemDetailManager::GetInstance().ShowSoldGoodsNotice(&goodsData_, nullptr);
}

ExchangePanel::ExchangePanel() : MarketPanel("ExchangePanel", EExGetGoodsList, EExRefresh) {}

void ExchangePanel::InitPanel() {
  MarketPanel::InitPanel();
  btGemExchange->on_click.Add({this, [this] { OpenOther(*gemExchangePanel); }});
  toggleTarget->on_change.Add({this, &ExchangePanel::OnTargetToggle});
  MessageListenerRegistry::GetInstance().AddTypeListener<proto::ExGoodsData>(
      {this, &ExchangePanel::OnGoodsData});
}

int ExchangePanel::GetPageRequest() const {
  // Offers kept for the player have a request of their own.
  return targetOnly_ ? EExGetGoodsListTarget : MarketPanel::GetPageRequest();
}

std::string_view ExchangePanel::GetEmptyText() const {
  return targetOnly_ ? Word("没有留给你的东西") : MarketPanel::GetEmptyText();
}

void ExchangePanel::RefreshBalance() {
  txGold->SetText(engine::Format("{0:N0}", InventoryManager::GetInstance().GetSoulStones()));
}

void ExchangePanel::OnMineToggle(bool on) {
  if (on) {
    targetOnly_ = false;
    // Quietly, so that the other toggle's handler doesn't ask for the list a second time.
    toggleTarget->SetQuietly(false);
  }
  // Comes last because it sends the request, whose message depends on targetOnly_.
  MarketPanel::OnMineToggle(on);
}

void ExchangePanel::OnTargetToggle(bool on) {
  targetOnly_ = on;
  if (on) {
    mineOnly_ = false;
    toggleMine->SetQuietly(false);
  }
  // Switching off returns to all offers, since mineOnly_ was already cleared when this filter went
  // on.
  ReadFromTop();
}

void ExchangePanel::OnGoodsData(const proto::ExGoodsData& page) {
  ShowPage<UiExGoodsItem>(page.pageindex(), uiExGoodsItemTemplate, page.exputontheshelfdata());
}

}  // namespace game
