/*
 * Extends the shared market with offers meant for one buyer: a mark on the row and a filter on the
 * panel. The filter works through the overrides of GetPageRequest and GetEmptyText, which the base
 * calls for each request.
 */
#pragma once

#include "engine/data/fields.h"
#include "proto/game_data.pb.h"
#include "screens/trade/market_panel.h"

namespace game {

class UiExGoodsItem : public OfferRow {
 public:
  engine::Handle<engine::Object> lbTarget;  // it is kept for the player

  void SetData(const proto::ExPutOnTheShelfData& offer);

  FIELDS_OF(OfferRow, lbTarget)

 protected:
  void OnGoodsClick() override;

 private:
  // The offer as last set, kept for the tap.
  proto::ExPutOnTheShelfData goodsData_;
};

// The market for soul stones, where an offer can be meant for one buyer.
class ExchangePanel : public MarketPanel {
 public:
  ExchangePanel();

  engine::Handle<engine::Button> btGemExchange;
  engine::Handle<BasePanel> gemExchangePanel;
  engine::Template uiExGoodsItemTemplate;
  engine::Handle<engine::Toggle> toggleTarget;
  engine::Handle<engine::Label> txGold;

  FIELDS_OF(MarketPanel, btGemExchange, gemExchangePanel, uiExGoodsItemTemplate, toggleTarget,
            txGold)

 protected:
  void InitPanel() override;
  int GetPageRequest() const override;
  std::string_view GetEmptyText() const override;
  void RefreshBalance() override;
  void OnMineToggle(bool on) override;

 private:
  void OnTargetToggle(bool on);
  void OnGoodsData(const proto::ExGoodsData& page);

  // Not true together with mineOnly_, as each toggle clears the other's flag when switched on.
  bool targetOnly_ = false;
};

}  // namespace game
