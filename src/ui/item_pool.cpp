#include "ui/item_pool.h"

#include <algorithm>

namespace game {

void UiItemPool::Recycle(const engine::Template& source, engine::Component& item) {
  Items& items = items_[source.number()];
  item.object().SetShown(false);
  if (std::ranges::find(items.free, &item, &Item::get) != items.free.end()) return;
  const auto used = std::ranges::find(items.inUse, &item, &Item::get);
  if (used != items.inUse.end()) items.inUse.erase(used);
  items.free.push_back(item);
}

void UiItemPool::RecycleAll(const engine::Template& source) {
  const auto known = items_.find(source.number());
  if (known == items_.end()) return;
  Items& items = known->second;
  for (const auto& [key, item] : items.keyed) {
    if (item) item->object().SetShown(false);
  }
  for (const Item& item : items.inUse) {
    if (!item) continue;
    item->object().SetShown(false);
    items.free.push_back(item);
  }
  items.inUse.clear();
}

engine::Component* UiItemPool::TakeFree(const engine::Template& source) {
  std::vector<Item>& free = items_[source.number()].free;
  // Some may have gone with the screen that they stood on.
  const auto alive = std::ranges::find_if(free, [](const Item& item) { return bool(item); });
  engine::Component* taken = alive == free.end() ? nullptr : alive->get();
  free.erase(free.begin(), taken ? alive + 1 : alive);
  return taken;
}

void UiItemPool::Reuse(engine::Component& item, engine::Object* parent) {
  item.object().SetShown(true);
  if (parent) item.object().SetParent(parent);
}

}  // namespace game
