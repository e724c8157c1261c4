#include "screens/trade/shop_dialog.h"

#include <cstddef>

#include "core/data/content_templates.h"

namespace game {

void ShopDialog::InitDialog() {
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    buttons[i]->on_change.Add({this, [this, i](bool on) {
                                 if (on) Show(static_cast<int>(i));
                               }});
  }
}

void ShopDialog::Show(int place) {
  const auto tab = static_cast<std::size_t>(place);
  if (!shopTemplates.at(tab)) return;
  buttons.at(tab)->SetQuietly(true);
  Show(*shopTemplates[tab]);
}

void ShopDialog::Show(const ShopTemplate& shop) {
  uiShopAdapter->ShowShop(shop);
  object().SetShown(true);
}

}  // namespace game
