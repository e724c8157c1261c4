/*
 * Shows one shop at a time together with what the player owns of its currencies. A shop comes from
 * the map manager's event or from a direct call to Show, and the remembered template then lets
 * inventory changes redraw the balances.
 */
#include "screens/trade/map_shop.h"

#include <algorithm>

#include "core/data/content_templates.h"
#include "core/data/item_template.h"
#include "engine/text/format.h"
#include "stores/inventory.h"
#include "world/maps/map_manager.h"

namespace game {

void MapShopDialog::InitDialog() {
  InventoryManager& inventory = InventoryManager::GetInstance();
  inventory.AddInventoryDataListener({this, &MapShopDialog::RefreshCurrencyPanels});
  inventory.AddItemsListener({this, &MapShopDialog::RefreshCurrencyPanels});
  MapManager::GetInstance().onNpcShop.Add(
      {this, [this](const ShopTemplate& shop, const std::vector<ShopItemDetail>* goods) {
         // Null goods mean the whole shop.
         Show(shop, goods ? *goods : shop.shopItemDetails);
       }});
}

void MapShopDialog::Show(const ShopTemplate& shop) {
  Show(shop, shop.shopItemDetails);
}

void MapShopDialog::Show(const ShopTemplate& shop, const std::vector<ShopItemDetail>& goods) {
  currentShopTemplate_ = &shop;
  icon->SetSprite(shop.sprite);
  txTitle->SetText(shop.GetName());
  uiShopAdapter->ShowShop(shop, goods);
  // A shop that replaces another in the open window only swaps the contents.
  if (!object().shown()) Open();
  RefreshCurrencyPanels();
}

void MapShopDialog::RefreshCurrencyPanels() {
  // The inventory listeners can fire before a shop has been shown.
  if (!currentShopTemplate_) return;
  // The currencies are those of the whole shop, even when Show was given only some of its goods.
  const std::vector<ShopItemDetail>& goods = currentShopTemplate_->shopItemDetails;
  const auto isPaidWith = [&](IntValue ShopItemDetail::*price) {
    return std::ranges::any_of(goods,
                               [&](const auto& detail) { return (detail.*price).Value() > 0; });
  };
  const InventoryManager& inventory = InventoryManager::GetInstance();
  ssPanel->SetShown(isPaidWith(&ShopItemDetail::price));
  txSS->SetText(engine::Format("{0:N0}", inventory.GetSoulStones()));
  gemPanel->SetShown(isPaidWith(&ShopItemDetail::gem));
  txGem->SetText(engine::Format("{0:N0}", inventory.roleInventoryData().gem()));

  const ItemTemplate* currency = nullptr;
  for (const ShopItemDetail& detail : goods) {
    // One item currency has room: if goods cost item A and later ones item B, B is shown.
    if (detail.costItemNum.Value() > 0) currency = detail.costItem;
  }
  itemPanel->SetShown(currency != nullptr);
  if (!currency) return;
  txItemNum->SetText(engine::Format("{0:N0}", inventory.GetItemCount(*currency)));
  iconItem->SetSprite(currency->sprite);
}

}  // namespace game
