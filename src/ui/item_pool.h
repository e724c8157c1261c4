#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "base/singletons.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"

namespace game {

// Keeps what screens and maps copy from templates, so that a refresh uses the objects of the last
// one again:
//   pool.RecycleAll(rowTemplate);
//   for (...) pool.Get<UiFriendItem>(rowTemplate, list).SetData(...);
// T stands on the template's own object. An item used again is shown but otherwise as it was left.
class UiItemPool : public LazySingleton<UiItemPool> {
 public:
  // The item hidden first, or a new one. Without a parent it stays where it is.
  template <class T>
  T& Get(const engine::Template& source, engine::Object* parent) {
    T& item = Take<T>(source, parent);
    items_[source.number()].inUse.push_back(item);
    return item;
  }

  // Always the same item for a template and key, so a role keeps its mark. Key 0 is no key.
  template <class T>
  T& GetKeyed(const engine::Template& source, engine::Object* parent, std::int64_t key) {
    if (key == 0) return Get<T>(source, parent);
    Item& known = items_[source.number()].keyed[key];
    if (known) {
      Reuse(*known, parent);
    } else {
      known = Take<T>(source, parent);
    }
    return dynamic_cast<T&>(*known);
  }

  // Hides one that came from Get.
  void Recycle(const engine::Template& source, engine::Component& item);
  void RecycleAll(const engine::Template& source);

 private:
  using Item = engine::Handle<engine::Component>;
  struct Items {
    std::unordered_map<std::int64_t, Item> keyed;
    std::vector<Item> free;  // the one hidden first comes first
    std::vector<Item> inUse;
  };

  template <class T>
  T& Take(const engine::Template& source, engine::Object* parent) {
    engine::Component* free = TakeFree(source);
    if (!free) return source.Copy<T>(parent);
    Reuse(*free, parent);
    return dynamic_cast<T&>(*free);
  }

  // None when there is none.
  engine::Component* TakeFree(const engine::Template& source);
  static void Reuse(engine::Component& item, engine::Object* parent);

  std::unordered_map<std::uint32_t, Items> items_;  // by the template's number
};

// Fills a list with a row for each item, in their order; `fill(row, item)` writes a row. For lists
// of up to some dozen rows: longer ones have a RecyclerView, which keeps only what is in sight.
template <class Row, class Items, class Fill>
void ShowRows(const engine::Template& row, engine::Object& list, Items&& items, Fill&& fill) {
  UiItemPool& pool = UiItemPool::GetInstance();
  pool.RecycleAll(row);
  for (auto&& item : items) {
    Row& shown = pool.Get<Row>(row, &list);
    shown.object().MoveToLast();
    fill(shown, item);
  }
}

// The same for rows that take their item in SetData:
//   ShowRows<UiFriendItem>(rowTemplate, *list, friends);
template <class Row, class Items>
void ShowRows(const engine::Template& row, engine::Object& list, Items&& items) {
  ShowRows<Row>(row, list, items, [](Row& shown, auto&& item) { shown.SetData(item); });
}

}  // namespace game
