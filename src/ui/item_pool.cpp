/*
 * Hands copies of a template out again instead of making new ones. Each template has its own
 * lists: Recycle moves an item from inUse to free, and TakeFree takes one out for the caller to
 * enter where it belongs. A RowRefresh pulls the rows of one list out of inUse at its start, gives
 * them back by key, and recycles in its destructor those that nobody asked for.
 */
#include "ui/item_pool.h"

#include <algorithm>
#include <utility>

#include "engine/ui/input.h"

namespace game {

namespace {

constexpr auto kGet = [](const auto& item) { return item.component.get(); };

}  // namespace

void UiItemPool::Recycle(const engine::Template& source, engine::Component& item) {
  Items& items = items_[source.number()];
  item.object().SetShown(false);
  // An item recycled twice must not be listed twice, or two callers would get the same object.
  if (std::ranges::find(items.free, &item, kGet) != items.free.end()) return;
  const auto used = std::ranges::find(items.inUse, &item, kGet);
  if (used != items.inUse.end()) items.inUse.erase(used);
  items.free.push_back({item});
}

void UiItemPool::RecycleAll(const engine::Template& source) {
  const auto known = items_.find(source.number());
  if (known == items_.end()) return;
  // Keyed items are only hidden. They stay under their key and never join the free ones here.
  for (const auto& [key, item] : known->second.keyed) {
    if (item) item->object().SetShown(false);
  }
  // Recycle looks through inUse and may erase from it, so the loop runs over a list taken out
  // beforehand.
  for (const Item& item : std::exchange(known->second.inUse, {})) {
    if (item.component) Recycle(source, *item.component);
  }
}

engine::Component* UiItemPool::TakeFree(const engine::Template& source, engine::Object* parent) {
  std::vector<Item>& free = items_[source.number()].free;
  // Some may have gone with the screen that they stood on.
  const auto alive = std::ranges::find_if(free, kGet);
  engine::Component* taken = alive == free.end() ? nullptr : alive->component.get();
  // Drops the dead entries in front along with the one taken: dead, dead, A, B leaves B. When none
  // is alive, the whole list is emptied.
  free.erase(free.begin(), taken ? alive + 1 : alive);
  if (!taken) return nullptr;
  Reuse(*taken, parent);
  return taken;
}

void UiItemPool::Reuse(engine::Component& item, engine::Object* parent) {
  item.object().SetShown(true);
  if (parent) item.object().SetParent(parent);
}

RowRefresh::RowRefresh(const engine::Template& source, engine::Object* list)
    : source_(source), list_(list) {
  // Rows that stand in other lists but come from the same template stay in use; entries whose
  // object is gone are dropped on the way.
  std::erase_if(pool_.items_[source.number()].inUse, [&](const UiItemPool::Item& item) {
    const bool isHere = item.component && item.component->object().parent() == list;
    if (isHere) before_.push_back(item);
    return isHere || !item.component;
  });
  for (const UiItemPool::Item& item : before_) stood_.push_back(&item.component->object());
}

// Compares place by place. If A, B becomes B alone, B now stands where A was, and A is gone, so
// the change counts as foreseen. If it becomes B, A, both have moved and neither is gone, so it
// doesn't.
RowRefresh::~RowRefresh() {
  for (std::size_t i = 0; i < std::min(rows_.size(), stood_.size()); ++i) {
    if (rows_[i] == stood_[i]) continue;
    const bool isGone = std::ranges::find(rows_, stood_[i]) == rows_.end();
    engine::Input::Get().HoldBack(*rows_[i], /*is_foreseen=*/isGone);
  }
  for (const UiItemPool::Item& item : before_) {
    if (item.component) pool_.Recycle(source_, *item.component);
  }
}

// The row goes to the back of inUse, where Row writes the key, just as it does for one from Get.
// It is copied before the erase, which makes the iterator invalid.
engine::Component* RowRefresh::TakeKnown(std::int64_t key) {
  const auto known = std::ranges::find(before_, key, &UiItemPool::Item::key);
  if (known == before_.end() || !known->component) return nullptr;
  const UiItemPool::Item item = *known;
  before_.erase(known);
  pool_.items_[source_.number()].inUse.push_back(item);
  return item.component.get();
}

}  // namespace game
