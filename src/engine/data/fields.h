#pragma once

#include <algorithm>
#include <cstddef>
#include <string_view>

// Names the fields of a record, or those of a component that a view file fills, once and for all:
//   struct MobInfoValue {
//     MonsterTemplate* monsterTemplate = nullptr;
//     int spawnNum = 0;
//
//     FIELDS(monsterTemplate, spawnNum)
//   };
// Files call them by the same names, without the underscore that private ones end in. What is read
// or written under another name has a Fields function of its own (read.h). A macro, since nothing
// else can name a member.
#define FIELDS(...)                                         \
  template <class F>                                        \
  void Fields(F&& field) {                                  \
    ::engine::NameFields(#__VA_ARGS__, field, __VA_ARGS__); \
  }

// Those of a base class, and then these.
#define FIELDS_OF(Base, ...)                                \
  template <class F>                                        \
  void Fields(F&& field) {                                  \
    Base::Fields(field);                                    \
    ::engine::NameFields(#__VA_ARGS__, field, __VA_ARGS__); \
  }

namespace engine {

// Cuts the first name off a list like "price, goods_", without its underscore.
constexpr std::string_view CutName(std::string_view& names) {
  const std::size_t end = names.find_first_of(", \n");
  std::string_view name = names.substr(0, end);
  names.remove_prefix(name.size());
  names.remove_prefix(std::min(names.find_first_not_of(", \n"), names.size()));
  if (name.ends_with('_')) name.remove_suffix(1);
  return name;
}

template <class F, class... Members>
void NameFields(std::string_view names, F& field, Members&... members) {
  (field(CutName(names), members), ...);
}

}  // namespace engine
