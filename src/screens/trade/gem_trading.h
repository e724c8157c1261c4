/*
 * Builds the gem market from the shared market panel and offer row, which do the paging, filtering
 * and drawing. What is added is the message types, the gem price and balance, and a button to the
 * soul stone market.
 */
#pragma once

#include "engine/data/fields.h"
#include "proto/game_data.pb.h"
#include "screens/trade/market_panel.h"

namespace game {

class UiExGemGoodsItem : public OfferRow {
 public:
  void SetData(const proto::ExGemPutOnTheShelfData& offer);

 protected:
  void OnGoodsClick() override;

 private:
  // OnGoodsClick hands out its address, and SetData overwrites it.
  proto::ExGemPutOnTheShelfData gemGoodsData_;
};

// The market for gems.
class GemExchangePanel : public MarketPanel {
 public:
  GemExchangePanel();

  engine::Handle<engine::Button> btSoulStoneExchange;
  engine::Handle<BasePanel> soulStoneExchangePanel;
  engine::Template uiExGemGoodsItemTemplate;
  engine::Handle<engine::Label> txGem;

  FIELDS_OF(MarketPanel, btSoulStoneExchange, soulStoneExchangePanel, uiExGemGoodsItemTemplate,
            txGem)

 protected:
  void InitPanel() override;
  void RefreshBalance() override;

 private:
  void OnGoodsData(const proto::ExGemGoodsData& page);
};

}  // namespace game
