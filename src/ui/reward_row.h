#pragma once

#include <vector>

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/item_cell.h"

namespace game {

// A line that names an item: what a boss may leave, or what is being sold.
class UiBossRewardsItem : public engine::Component {
 public:
  engine::Handle<engine::Image> icon;
  engine::Handle<ItemCell> cell;  // in some lists, with the icon in it
  engine::Handle<engine::Label> txName;

  void SetData(const ItemTemplate& item);
  void SetData(const ItemTemplate& item, int count);

  FIELDS(icon, cell, txName)
};

// All that it may leave, what is sure first.
std::vector<const ItemTemplate*> DropsOf(const WorldBossTemplate& boss);

}  // namespace game
