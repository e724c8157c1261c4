#pragma once

#include <algorithm>
#include <cstddef>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/values.h"
#include "engine/text/colour.h"

namespace game {

// An entry of the small tables in the game's data. They are lists, searched from the front: the
// first entry with a key wins.
template <class K, class V>
struct KeyValue {
  K key{};
  V value{};
};

// The value of a key, else the one at the fallback place, else an empty one: for a colour that is
// the fully transparent black. An empty list has no fallback either.
template <class K, class V>
V KeyValueLookup(const std::vector<KeyValue<K, V>>& list, const std::type_identity_t<K>& key,
                 int fallback = -1) {
  const auto found = std::ranges::find(list, key, &KeyValue<K, V>::key);
  if (found != list.end()) return found->value;
  if (fallback >= 0 && static_cast<std::size_t>(fallback) < list.size()) {
    return list[static_cast<std::size_t>(fallback)].value;
  }
  if constexpr (std::is_same_v<V, engine::Colour>) return {0, 0, 0, 0};
  return {};
}

// Runtime tables by role id.
class LongKeyValueListExtensions {
 public:
  template <class V>
  using List = std::vector<KeyValue<LongValue, V>>;

  // Without such a key `value` becomes an empty one.
  template <class V>
  static bool TryGetValue(const List<V>& list, LongValue key, V& value) {
    const auto found = Find(list, key);
    value = found != list.end() ? found->value : V{};
    return found != list.end();
  }

  template <class V>
  static V GetValue(const List<V>& list, LongValue key) {
    const auto found = Find(list, key);
    return found != list.end() ? found->value : V{};
  }

  template <class V>
  static void SetValue(List<V>& list, LongValue key, std::type_identity_t<V> value) {
    const auto found = Find(list, key);
    if (found != list.end()) {
      found->value = std::move(value);
    } else {
      list.push_back({key, std::move(value)});
    }
  }

  template <class V>
  static void Remove(List<V>& list, LongValue key) {
    const auto found = Find(list, key);
    if (found != list.end()) list.erase(found);
  }

 private:
  static auto Find(auto& list, LongValue key) {
    return std::ranges::find(list, key.Value(), [](const auto& pair) { return pair.key.Value(); });
  }
};

}  // namespace game
