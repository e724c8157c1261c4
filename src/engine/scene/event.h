#pragma once

#include <algorithm>
#include <cstddef>
#include <memory>
#include <vector>

#include "engine/scene/action.h"
#include "engine/scene/contain.h"

namespace engine {

// Calls its listeners in the order of adding. One added while it fires waits for the next firing,
// one removed meanwhile is not called; it may fire again from inside, and its owner may go away.
// Firing allocates nothing. A listener that fails ends only itself.
template <class... Args>
class Event {
 public:
  using Listener = Action<Args...>;

  void Add(Listener listener) {
    OwnList().push_back(std::make_shared<Entry>(Entry{std::move(listener)}));
  }

  // Takes out the first equal one, if any.
  void Remove(const Listener& listener) {
    const std::size_t place = Find(listener);
    if (place == size()) return;
    std::vector<std::shared_ptr<Entry>>& list = OwnList();
    list[place]->removed = true;
    list.erase(list.begin() + static_cast<std::ptrdiff_t>(place));
  }

  void Clear() {
    if (!list_) return;
    for (const auto& entry : *list_) entry->removed = true;
    list_.reset();
  }

  bool Has(const Listener& listener) const { return Find(listener) < size(); }
  std::size_t size() const { return list_ ? list_->size() : 0; }
  bool empty() const { return size() == 0; }

  void Fire(Args... args) const {
    const std::shared_ptr<List> fired = list_;
    if (!fired) return;
    for (const std::shared_ptr<Entry>& entry : *fired) {
      if (!entry->removed) Contain("listener", [&] { entry->listener(args...); });
    }
  }

 private:
  struct Entry {
    Listener listener;
    bool removed = false;
  };
  using List = std::vector<std::shared_ptr<Entry>>;

  std::size_t Find(const Listener& listener) const {
    if (!list_) return 0;
    const auto found = std::find_if(list_->begin(), list_->end(),
                                    [&](const auto& entry) { return entry->listener == listener; });
    return static_cast<std::size_t>(found - list_->begin());
  }

  // A list that is being fired stays as it is; changes go to a copy.
  List& OwnList() {
    if (!list_) {
      list_ = std::make_shared<List>();
    } else if (list_.use_count() > 1) {
      list_ = std::make_shared<List>(*list_);
    }
    return *list_;
  }

  std::shared_ptr<List> list_;
};

}  // namespace engine
