#pragma once

#include <vector>

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "screens/trade/shop_row.h"
#include "ui/base_dialog.h"

namespace game {

// The shop of somebody whom the hero meets, or of the guild, with what the player owns of all that
// can be paid with there.
class MapShopDialog : public BaseDialog<MapShopDialog> {
 public:
  engine::Handle<engine::Image> icon;
  engine::Handle<engine::Label> txTitle;
  engine::Handle<engine::Object> ssPanel;  // soul stones
  engine::Handle<engine::Object> gemPanel;
  engine::Handle<engine::Object> itemPanel;
  engine::Handle<engine::Label> txSS;
  engine::Handle<engine::Label> txGem;
  engine::Handle<engine::Label> txItemNum;
  engine::Handle<engine::Image> iconItem;
  engine::Handle<UiShopAdapter> uiShopAdapter;

  using BaseDialog::Show;
  void Show(const ShopTemplate& shop);
  // Some of the shop's goods.
  void Show(const ShopTemplate& shop, const std::vector<ShopItemDetail>& goods);

  FIELDS(btClose, icon, txTitle, ssPanel, gemPanel, itemPanel, txSS, txGem, txItemNum, iconItem,
         uiShopAdapter)

 protected:
  void InitDialog() override;

 private:
  void RefreshCurrencyPanels();

  const ShopTemplate* currentShopTemplate_ = nullptr;
};

}  // namespace game
