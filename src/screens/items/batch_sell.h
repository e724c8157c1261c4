#pragma once

#include "core/data/role_snapshots.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "screens/items/inventory_cell.h"
#include "ui/base_dialog.h"
#include "ui/item_cell.h"
#include "ui/list_adapter.h"

namespace game {

// Something picked for sale. A tap leaves it out again.
class UiDeleteItem : public engine::Component {
 public:
  engine::Handle<engine::Button> button;
  engine::Handle<ItemCell> icon;
  engine::Handle<engine::Label> txNumber;

  void SetData(const ItemSnapshot& item);

  void OnStart() override;

  FIELDS(button, icon, txNumber)

 private:
  void OnEntryClick();

  ItemSnapshot itemData_;
};

class UiDeleteItemAdapter : public BaseListAdapter<ItemSnapshot, UiDeleteItem> {
 public:
  engine::Template GetItemTemplate(int) override { return cellTemplate_; }

  FIELDS(cellTemplate_)

 private:
  engine::Template cellTemplate_;
};

// What the player has picked for sale, sold one after the other. While it holds something, taps on
// the bag pick things instead of telling about them.
class DeleteListDialog : public BaseDialog<DeleteListDialog> {
 public:
  engine::Handle<UiDeleteItemAdapter> uiDeleteItemAdapter;  // its rows are the list
  engine::Handle<engine::Button> btSellAll;
  engine::Handle<engine::Label> txSell;
  engine::Handle<engine::ScrollView> scrollRect;

  bool IsOpened() const { return !uiDeleteItemAdapter->datas.empty(); }
  bool IsInDeleteList(const ItemSnapshot& item) const;
  void AddItem(const ItemSnapshot& item);
  void RemoveItem(const ItemSnapshot& item);
  void ClearAll();
  // The bag's grid, which shows what is picked.
  void BindUiInventoryAdapter(UiInventoryAdapter& adapter) { uiInventoryAdapter_ = adapter; }

  FIELDS(btClose, uiDeleteItemAdapter, btSellAll, txSell, scrollRect)

 protected:
  void InitDialog() override;
  void OnCloseClick() override;

 private:
  void OnSellAllClick();
  void SellTick();
  void SetSelling(bool selling);
  void FollowEntries();
  void Redraw();

  engine::Handle<UiInventoryAdapter> uiInventoryAdapter_;
  bool isSelling_ = false;
  float sellTimer_ = 0;
};

}  // namespace game
