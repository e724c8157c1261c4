#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "engine/data/fields.h"

// An enumeration that counts up from 0 and whose members files call by the names that stand here:
//   ENUMERATION(MapPvpType, Normal, Share, Guild)
// It lists them in Members, as read.h tells. A macro, since nothing else can name a member.
#define ENUMERATION(Type, ...)                                     \
  enum class Type : std::int32_t { __VA_ARGS__ };                  \
  constexpr auto Members(Type) {                                   \
    using enum Type;                                               \
    return ::engine::NameMembers<Type>(#__VA_ARGS__, __VA_ARGS__); \
  }

namespace engine {

// A member of an enumeration and what files call it.
template <class E>
struct Member {
  std::string_view name;
  E value;
};

template <class E, class... Values>
constexpr auto NameMembers(std::string_view names, Values... values) {
  return std::array{Member<E>{CutName(names), values}...};
}

}  // namespace engine
