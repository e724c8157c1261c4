#pragma once

#include <vector>

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "proto/default_data.pb.h"
#include "screens/trade/shop_row.h"
#include "ui/base_dialog.h"

namespace game {

// Goods for gems, new ones marked.
class UiGemShopItem : public GoodsRow {
 public:
  void SetData(const ShopItemDetail* goods) override;
  void RefreshPrice() override;
};

class UiGemShopAdapter : public ShopAdapter<UiGemShopItem> {};

// The shops in which the player spends gems, a tab for each. Shows also for how many days his
// membership cards still hold.
class GemShopDialog : public BaseDialog<GemShopDialog> {
 public:
  engine::Handle<engine::Button> btOpenGemAdd;
  engine::Handle<UiGemShopAdapter> uiGemShopAdapter;
  std::vector<const ShopTemplate*> shopTemplates;
  std::vector<engine::Handle<engine::Toggle>> buttons;  // by shop
  engine::Handle<engine::Label> txGem;
  engine::Handle<engine::Object> vip1Box;
  engine::Handle<engine::Label> txVip1Days;
  engine::Handle<engine::Object> roleVip2Box;
  engine::Handle<engine::Label> txRoleVip2Days;

  void Show() override;
  void Show(int place);

  void RefreshVipDays(const proto::Int32Data& days);
  // The kind of card, and its days.
  void RefreshRoleVipDays(const proto::Int32Array2Data& kindAndDays);

  FIELDS(btClose, btOpenGemAdd, uiGemShopAdapter, shopTemplates, buttons, txGem, vip1Box,
         txVip1Days, roleVip2Box, txRoleVip2Days)

 protected:
  void InitDialog() override;

 private:
  void RefreshGem();
};

}  // namespace game
