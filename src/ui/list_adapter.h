#pragma once

#include <cstdint>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "ui/list_key.h"
#include "ui/recycler_view.h"

namespace game {

// What a RecyclerView asks of the component that holds the rows.
class IRecyclerAdapter {
 public:
  virtual int GetItemCount() const = 0;
  // Stays the same for a thing that has changed or moved.
  virtual std::int64_t GetItemKey(int position) const = 0;
  // What a new cell is copied from. It is authored shown, and all rows of a list share one.
  virtual engine::Template GetItemTemplate(int position) = 0;
  // Puts the cell at a place and fills it with a row.
  virtual void GetItemView(int position, engine::Object& view, const engine::Vec3& place) = 0;

 protected:
  ~IRecyclerAdapter() = default;
};

// The rows of a list and how each is shown. Stands beside the RecyclerView or above it:
//   class UiMailAdapter : public BaseListAdapter<proto::RoleMail, UiMailListItem> { ...
// V is the class of a cell, on the template's own object.
template <class T, class V>
class BaseListAdapter : public engine::Component, public IRecyclerAdapter {
 public:
  // In the order shown. Who changes them directly calls NotifyDataChanged.
  std::vector<T> datas;

  RecyclerView& GetRecyclerView() const {
    return *engine::Handle<RecyclerView>(object().template FindBelow<RecyclerView>());
  }

  void NotifyDataChanged() { GetRecyclerView().NotifyDataChanged(); }
  // For other rows than before, which are read from the first one.
  void NotifyDataReplaced() {
    NotifyDataChanged();
    GetRecyclerView().ScrollToTop();
  }
  void RemoveView(int position) { GetRecyclerView().RemoveView(position); }

  void AddItem(T item) {
    datas.push_back(std::move(item));
    NotifyDataChanged();
  }
  void RemoveItem(int position) {
    if (position < 0 || position >= GetItemCount()) return;
    datas.erase(datas.begin() + position);
    RemoveView(position);
    NotifyDataChanged();
  }

  int GetItemCount() const override { return static_cast<int>(datas.size()); }
  std::int64_t GetItemKey(int position) const override {
    return KeyOf(datas.at(static_cast<std::size_t>(position)), position);
  }

  void GetItemView(int position, engine::Object& view, const engine::Vec3& place) override {
    view.SetPosition(place);
    const auto [known, first] = itemViewCache_.try_emplace(view.number());
    if (first) known->second = view.Find<V>();
    InitItemView(datas.at(static_cast<std::size_t>(position)), position, *known->second);
  }

 protected:
  // Fills a cell anew: it may have shown another row.
  virtual void InitItemView(const T& item, int, V& view) {
    if constexpr (requires { view.SetData(item); }) view.SetData(item);
  }

 private:
  std::unordered_map<std::uint32_t, engine::Handle<V>> itemViewCache_;  // by the view's number
};

}  // namespace game
