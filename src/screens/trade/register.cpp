/*
 * Registers the panels, dialogs, list adapters and rows of the markets and shops, so that view
 * files can name them. The bases OfferRow and MarketPanel are absent: they are abstract, and their
 * fields come in through FIELDS_OF in the derived types.
 */
#include "screens/trade/register.h"

#include "base/read_values.h"
#include "engine/data/views.h"
#include "screens/trade/buy_dialog.h"
#include "screens/trade/gem_shop.h"
#include "screens/trade/gem_trading.h"
#include "screens/trade/map_shop.h"
#include "screens/trade/shop_dialog.h"
#include "screens/trade/shop_row.h"
#include "screens/trade/trading_post.h"

namespace game {

void RegisterTrade(engine::Views& views) {
  views.Register<ExchangePanel>();
  views.Register<UiExGoodsItem>();
  views.Register<GemExchangePanel>();
  views.Register<UiExGemGoodsItem>();
  views.Register<ShopDialog>();
  views.Register<MapShopDialog>();
  views.Register<UiShopAdapter>();
  views.Register<UiShopItem>();
  views.Register<BuyItemDialog>();
  views.Register<GemShopDialog>();
  views.Register<UiGemShopAdapter>();
  views.Register<UiGemShopItem>();
}

}  // namespace game
