#pragma once

#include "core/data/role_snapshots.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "ui/item_cell.h"
#include "ui/list_adapter.h"

namespace game {

// A place in the bag, which may be empty. A tap tells about the item; while things are picked for
// sale it picks this one, too, or leaves it out again.
class UiInventoryItem : public engine::Component {
 public:
  engine::Handle<engine::Button> button;
  engine::Handle<ItemCell> cell;

  void SetData(const ItemSnapshot& item);

  void OnStart() override;

  FIELDS(button, cell)

 private:
  void OnClick();

  ItemSnapshot itemData_;
};

class UiInventoryAdapter : public BaseListAdapter<ItemSnapshot, UiInventoryItem> {
 public:
  engine::Template GetItemTemplate(int) override { return cellTemplate_; }

  FIELDS(cellTemplate_)

 private:
  engine::Template cellTemplate_;
};

}  // namespace game
