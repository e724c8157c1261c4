#pragma once

#include <array>
#include <cstddef>
#include <string_view>

namespace engine {

// A member of an enumeration and what data files call it.
template <class E>
struct Member {
  std::string_view name;
  E value;
};

// The members of an enumeration that counts up from 0.
template <class E, class... Names>
constexpr auto FromZero(Names... names) {
  std::array<Member<E>, sizeof...(Names)> members{};
  std::size_t place = 0;
  ((members[place] = {names, static_cast<E>(place)}, ++place), ...);
  return members;
}

}  // namespace engine
