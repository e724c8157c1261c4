#pragma once

#include <cstddef>
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "base/singletons.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "ui/list_key.h"

namespace game {

// Keeps what screens and maps copy from templates, so that the next one needed uses an object
// again. T stands on the template's own object. An item used again is shown but otherwise as it was
// left.
class UiItemPool : public LazySingleton<UiItemPool> {
 public:
  // The item hidden first, or a new one. Without a parent it stays where it is.
  template <class T>
  T& Get(const engine::Template& source, engine::Object* parent) {
    engine::Component* free = TakeFree(source, parent);
    T& item = free ? dynamic_cast<T&>(*free) : source.Copy<T>(parent);
    items_[source.number()].inUse.push_back({item});
    return item;
  }

  // Always the same item for a template and key. Key 0 is no key.
  template <class T>
  T& GetKeyed(const engine::Template& source, engine::Object* parent, std::int64_t key) {
    if (key == 0) return Get<T>(source, parent);
    engine::Handle<engine::Component>& known = items_[source.number()].keyed[key];
    if (known) {
      Reuse(*known, parent);
    } else {
      engine::Component* free = TakeFree(source, parent);
      known = free ? dynamic_cast<T&>(*free) : source.Copy<T>(parent);
    }
    return dynamic_cast<T&>(*known);
  }

  // Hides one that came from Get.
  void Recycle(const engine::Template& source, engine::Component& item);
  void RecycleAll(const engine::Template& source);

 private:
  friend class RowRefresh;

  struct Item {
    engine::Handle<engine::Component> component;
    std::int64_t key = 0;  // of a row
  };
  struct Items {
    std::unordered_map<std::int64_t, engine::Handle<engine::Component>> keyed;
    std::vector<Item> free;  // the one hidden first comes first
    std::vector<Item> inUse;
  };

  // None when there is none.
  engine::Component* TakeFree(const engine::Template& source, engine::Object* parent);
  static void Reuse(engine::Component& item, engine::Object* parent);

  std::unordered_map<std::uint32_t, Items> items_;  // by the template's number
};

// Fills a list anew, row by row, in their order. What is still there keeps its row, so that a
// finger that lies on it still means it. A row that has moved to where another one stood takes no
// tap at first; that the next thing comes where one has gone, the player foresees. The rows that
// were not asked for hide at the end:
//   RowRefresh rows(uiFriendItemTemplate, listParent.get());
//   for (const proto::FriendValue& value : friends) {
//     rows.Row<UiFriendItem>(value.roleid()).SetData(value);
//   }
class RowRefresh {
 public:
  RowRefresh(const engine::Template& source, engine::Object* list);
  ~RowRefresh();
  RowRefresh(const RowRefresh&) = delete;
  RowRefresh& operator=(const RowRefresh&) = delete;

  template <class T>
  T& Row(std::int64_t key) {
    engine::Component* known = TakeKnown(key);
    T& row = known ? dynamic_cast<T&>(*known) : pool_.Get<T>(source_, list_);
    pool_.items_[source_.number()].inUse.back().key = key;
    if (list_) {
      row.object().MoveToLast();
      rows_.push_back(&row.object());
    }
    return row;
  }

 private:
  engine::Component* TakeKnown(std::int64_t key);

  UiItemPool& pool_ = UiItemPool::GetInstance();
  const engine::Template source_;
  engine::Object* const list_;
  std::vector<UiItemPool::Item> before_;
  std::vector<const engine::Object*> stood_;  // in their order
  std::vector<const engine::Object*> rows_;   // the same of those that stand there now
};

// Fills a list with a row for each item; `fill(row, item)` writes a row. For lists of up to some
// dozen rows: longer ones have a RecyclerView, which keeps only what is in sight.
template <class Row, class Items, class Fill>
void ShowRows(const engine::Template& row, engine::Object& list, Items&& items, Fill&& fill) {
  RowRefresh rows(row, &list);
  std::int64_t place = 0;
  for (auto&& item : items) fill(rows.Row<Row>(KeyOf(item, place++)), item);
}

// The same for rows that take their item in SetData:
//   ShowRows<UiFriendItem>(rowTemplate, *list, friends);
template <class Row, class Items>
void ShowRows(const engine::Template& row, engine::Object& list, Items&& items) {
  ShowRows<Row>(row, list, items, [](Row& shown, auto&& item) { shown.SetData(item); });
}

inline void HideRows(const engine::Template& row, engine::Object& list) {
  RowRefresh(row, &list);
}

}  // namespace game
