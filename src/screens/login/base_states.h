#pragma once

#include <string>
#include <string_view>

#include "core/enums.h"
#include "core/text/enum_names.h"
#include "engine/text/format.h"

namespace game {

// The five attributes that points are spent on, a line each, by a pattern like "{0}: {1}".
//   ListBaseStates("{0}: {1}", [&](StateType type) { return ... });
template <class GetValue>
std::string ListBaseStates(std::string_view pattern, GetValue&& getValue) {
  const LocalizedEnumNames& names = LocalizedEnumNames::GetInstance();
  std::string lines;
  for (const StateType type : {StateType::Strength, StateType::Dexterity, StateType::Intelligence,
                               StateType::Mana, StateType::Constitution}) {
    lines += engine::Format(pattern, names.GetEnumName(type), getValue(type)) + "\n";
  }
  return lines;
}

}  // namespace game
