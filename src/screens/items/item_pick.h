#pragma once

#include "core/data/role_snapshots.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"
#include "ui/item_cell.h"
#include "ui/list_adapter.h"

namespace game {

// Gets the entry that the player picked.
using PickAction = engine::Action<const ItemSnapshot&>;

class UiInventoryPickItem : public engine::Component {
 public:
  engine::Handle<engine::Button> btClick;
  engine::Handle<ItemCell> cell;

  void SetData(const ItemSnapshot& item);
  void SetClickListener(PickAction listener) { clickListener_ = std::move(listener); }

  void OnStart() override;

  FIELDS(btClick, cell)

 private:
  void OnItemClick();

  ItemSnapshot itemData_;
  PickAction clickListener_;
};

class UiInventoryPickAdapter : public BaseListAdapter<ItemSnapshot, UiInventoryPickItem> {
 public:
  PickAction clickListener;

  engine::Template GetItemTemplate(int) override { return cellTemplate_; }

  FIELDS(cellTemplate_)

 protected:
  void InitItemView(const ItemSnapshot& item, int position, UiInventoryPickItem& cell) override;

 private:
  engine::Template cellTemplate_;
};

// Lets the player choose one of the pieces or stacks of an item that he owns.
class InventoryItemPickDialog : public BaseDialog<InventoryItemPickDialog> {
 public:
  engine::Handle<UiInventoryPickAdapter> uiInventoryPickAdapter;
  engine::Handle<ItemCell> icon;
  engine::Handle<engine::Label> txName;

  // Equipment must be forged exactly so often. Locked and broken things are not offered.
  void PickItemByItemIndex(int itemIndex, ItemType type, int forgeLevel, PickAction picked);
  void Hide() override;

  FIELDS(btClose, uiInventoryPickAdapter, icon, txName)
};

}  // namespace game
