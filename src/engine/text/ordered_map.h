#pragma once

#include <cstddef>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

// A map that is walked in the order in which its keys came in. Entries may be added while it is
// walked by place; a reference to a value holds until the next entry is added or removed.
template <class K, class V>
class OrderedMap {
 public:
  struct Entry {
    K key;
    V value;
  };

  V* Find(const K& key) {
    const auto place = places_.find(key);
    return place == places_.end() ? nullptr : &entries_[place->second].value;
  }
  const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  bool Has(const K& key) const { return places_.contains(key); }

  // The value of the key; a new one comes last.
  V& operator[](const K& key) {
    const auto [place, added] = places_.try_emplace(key, entries_.size());
    if (added) entries_.push_back(Entry{key, V()});
    return entries_[place->second].value;
  }

  bool Remove(const K& key) {
    const auto found = places_.find(key);
    if (found == places_.end()) return false;
    const std::size_t place = found->second;
    places_.erase(found);
    entries_.erase(entries_.begin() + static_cast<std::ptrdiff_t>(place));
    for (std::size_t i = place; i < entries_.size(); ++i) places_[entries_[i].key] = i;
    return true;
  }

  void Clear() {
    entries_.clear();
    places_.clear();
  }

  std::size_t size() const { return entries_.size(); }
  bool empty() const { return entries_.empty(); }
  Entry& at(std::size_t place) { return entries_.at(place); }
  const Entry& at(std::size_t place) const { return entries_.at(place); }
  auto begin() { return entries_.begin(); }
  auto end() { return entries_.end(); }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }

 private:
  std::vector<Entry> entries_;
  std::unordered_map<K, std::size_t> places_;
};

}  // namespace engine
