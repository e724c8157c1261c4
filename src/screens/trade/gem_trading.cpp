/*
 * Fills the gem market. The base panel asks for pages with EExGemGetGoodsList, and each
 * ExGemGoodsData that arrives goes through OnGoodsData into rows priced by the offer's gem(). The
 * balance is the role inventory's gem count, drawn on show and again after inventory changes.
 */
#include "screens/trade/gem_trading.h"

#include "engine/text/format.h"
#include "net/listener_registry.h"
#include "proto/message_ids.h"
#include "screens/items/item_detail.h"
#include "stores/inventory.h"

namespace game {

void UiExGemGoodsItem::SetData(const proto::ExGemPutOnTheShelfData& offer) {
  // The row keeps its own copy because a later tap passes a pointer to it to the detail view.
  gemGoodsData_ = offer;
  ShowOffer(offer, offer.gem());
}

void UiExGemGoodsItem::OnGoodsClick() {
  ItemDetailManager::GetInstance().ShowGemGoodsDetail(&gemGoodsData_);
}

GemExchangePanel::GemExchangePanel()
    : MarketPanel("GemExchangePanel", EExGemGetGoodsList, EExGemRefresh) {}

void GemExchangePanel::InitPanel() {
  MarketPanel::InitPanel();
  btSoulStoneExchange->on_click.Add({this, [this] { OpenOther(*soulStoneExchangePanel); }});
  MessageListenerRegistry::GetInstance().AddTypeListener<proto::ExGemGoodsData>(
      {this, &GemExchangePanel::OnGoodsData});
}

void GemExchangePanel::RefreshBalance() {
  txGem->SetText(
      engine::Format("{0:N0}", InventoryManager::GetInstance().roleInventoryData().gem()));
}

void GemExchangePanel::OnGoodsData(const proto::ExGemGoodsData& page) {
  ShowPage<UiExGemGoodsItem>(page.pageindex(), uiExGemGoodsItemTemplate,
                             page.exgemputontheshelfdata());
}

}  // namespace game
