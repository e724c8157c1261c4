#pragma once

#include <vector>

#include "core/data/content_templates.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "stores/inventory.h"
#include "ui/item_cell.h"
#include "ui/list_adapter.h"
#include "ui/price.h"

namespace game {

// What is paid for goods of a shop, red when the player can't pay it; nothing for goods without a
// price.
void ShowPrice(Price& price, const ShopItemDetail& goods);

// Goods of a shop. A tap opens the purchase dialog.
class GoodsRow : public engine::Component {
 public:
  engine::Handle<engine::Button> btClick;
  engine::Handle<ItemCell> icon;
  engine::Handle<engine::Label> txName;
  engine::Handle<Price> txPrice;

  void SetShopIndex(int index) { shopIndex_ = index; }
  virtual void SetData(const ShopItemDetail* goods);
  virtual void RefreshPrice();

  void OnStart() override;

  FIELDS(btClick, icon, txName, txPrice)

 protected:
  const ShopItemDetail* shopItemDetail_ = nullptr;

 private:
  void OnClick();

  int shopIndex_ = 0;
};

// The goods of the shop that is shown.
template <class Row>
class ShopAdapter : public BaseListAdapter<const ShopItemDetail*, Row> {
 public:
  engine::Template GetItemTemplate(int) override { return cellTemplate_; }

  void ShowShop(const ShopTemplate& shop) { ShowShop(shop, shop.shopItemDetails); }
  // Some of its goods.
  void ShowShop(const ShopTemplate& shop, const std::vector<ShopItemDetail>& goods) {
    shopIndex_ = shop.index.Value();
    this->datas.clear();
    for (const ShopItemDetail& detail : goods) this->datas.push_back(&detail);
    this->NotifyDataReplaced();
  }

  void OnCreate() override {
    InventoryManager& inventory = InventoryManager::GetInstance();
    inventory.AddItemsListener({this, &ShopAdapter::RefreshPrices});
    inventory.AddInventoryDataListener({this, &ShopAdapter::RefreshPrices});
  }

  FIELDS(cellTemplate_)

 protected:
  void InitItemView(const ShopItemDetail* const& goods, int, Row& row) override {
    row.SetShopIndex(shopIndex_);
    row.SetData(goods);
  }

 private:
  void RefreshPrices() {
    const engine::Object& list = this->GetRecyclerView().object();
    for (std::size_t i = 0; i < list.child_count(); ++i) {
      list.child(i).template Find<Row>()->RefreshPrice();
    }
  }

  engine::Template cellTemplate_;
  int shopIndex_ = 0;
};

class UiShopItem : public GoodsRow {
 public:
  engine::Handle<engine::Image> skillIcon;  // of a skill book, like its level
  engine::Handle<engine::Label> txSkillLevel;

  void SetData(const ShopItemDetail* goods) override;

  FIELDS_OF(GoodsRow, skillIcon, txSkillLevel)
};

class UiShopAdapter : public ShopAdapter<UiShopItem> {};

}  // namespace game
