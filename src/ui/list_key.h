#pragma once

#include <cstdint>
#include <type_traits>

namespace game {

// Tells a thing from the others of its list, whatever has changed about it: by its number or, for a
// record of the game, by the record. What has neither is known by its place.
template <class T>
std::int64_t KeyOf(const T& thing, std::int64_t place) {
  const std::int64_t by_place = -1 - place;
  if constexpr (requires { thing.id(); }) {
    return thing.id();
  } else if constexpr (requires { thing.roleid(); }) {
    return thing.roleid();
  } else if constexpr (requires { thing->Id.Value(); }) {
    return thing ? thing->Id.Value() : by_place;
  } else if constexpr (std::is_pointer_v<T>) {
    return thing ? reinterpret_cast<std::intptr_t>(thing) : by_place;
  } else {
    return by_place;
  }
}

}  // namespace game
