/*
 * Lists the packages on sale and starts a purchase on a tap. The dialog gives each package a row,
 * and the row remembers the product id that it passes on when tapped. The build's configuration
 * decides which of two stores gets the order.
 */
#include "screens/store/gem_store.h"

#include <algorithm>

#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/numbers.h"
#include "screens/store/qoo_app.h"
#include "screens/store/store_purchases.h"
#include "ui/item_pool.h"

namespace game {

void GemStoreItemView::OnStart() {
  btClick->on_click.Add({this, &GemStoreItemView::OnPurchaseClick});
}

void GemStoreItemView::SetData(const GemStoreItem& item) {
  productId_ = item.productId;
  const auto special = std::ranges::find(specialContentStrings,
                                         LanguageManager::GetInstance().GetCurrentLanguageType(),
                                         &KeyValue<LanguageType, std::string>::key);
  // Without gems the row shows its text for the current language; if there is none, the label
  // stays as it was.
  if (item.gems > 0) {
    txGems->SetText(engine::Format("x{0}", item.gems));
  } else if (special != specialContentStrings.end()) {
    txGems->SetText(special->value);
  }
  txPrice->SetText(engine::Format("USD {0}$", engine::RoundEven(item.price.Value(), 2)));
}

void GemStoreItemView::OnPurchaseClick() {
  // Empty until SetData has given the row a product.
  if (productId_.empty()) return;
  if (GameManager::config().qooApp) {
    QooAppUtils::GetInstance().OnPurchase(productId_);
  } else {
    StorePurchaseManager::GetInstance().BuyProduct(productId_);
  }
}

void GemStoreDialog::Show() {
  BaseDialog::Show();
  // Both kinds of row go into the same container, each from its own template.
  RowRefresh gems(gemStoreItemViewPrefab, rectTransform.get());
  RowRefresh cards(specialVip1Prefab, rectTransform.get());
  for (const GemStoreItem& item : gemStoreItems_) {
    (item.gems > 0 ? gems : cards).Row<GemStoreItemView>(KeyOf(&item, 0)).SetData(item);
  }
}

}  // namespace game
