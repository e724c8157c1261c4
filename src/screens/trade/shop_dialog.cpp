/*
 * Switches one window between shops, a picked tab leading to the template at the same index.
 */
#include "screens/trade/shop_dialog.h"

#include <cstddef>

#include "core/data/content_templates.h"
#include "ui/tabs.h"

namespace game {

void ShopDialog::InitDialog() {
  OnTabPicked(buttons, {this, &ShopDialog::Show});
}

void ShopDialog::Show(int place) {
  const auto tab = static_cast<std::size_t>(place);
  // A place without a shop changes nothing; one outside the list throws.
  if (!shopTemplates.at(tab)) return;
  buttons.at(tab)->SetQuietly(true);
  Show(*shopTemplates[tab]);
}

void ShopDialog::Show(const ShopTemplate& shop) {
  uiShopAdapter->ShowShop(shop);
  if (!object().shown()) Open();
}

}  // namespace game
