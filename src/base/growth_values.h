#pragma once

#include <cstdint>

#include "base/values.h"

namespace game {

// The highest level of skills and buffs.
inline constexpr std::int32_t kTopLevel = 4;

// A number that grows with the level of the skill or buff it belongs to. Levels count from 1; one
// above the maximum goes on growing, without the extra.
struct GrowIntValue {
  IntValue baseValue;        // at level 1
  IntValue everyLevelValue;  // for each further level
  IntValue maxLevelValue;    // on top at the maximum level alone

  // 0 at level 0: what is not learned does nothing.
  constexpr std::int32_t ValueAtLevel(std::int32_t level,
                                      std::int32_t maximumLevel = kTopLevel) const {
    if (level == 0) return 0;
    const IntValue grown = baseValue + everyLevelValue * (IntValue(level) - 1);
    return (level == maximumLevel ? grown + maxLevelValue : grown).Value();
  }
};

struct GrowFloatValue {
  FloatValue baseValue;
  FloatValue everyLevelValue;
  FloatValue maxLevelValue;

  // Level 0 is no exception here: one step below level 1.
  constexpr float ValueAtLevel(std::int32_t level, std::int32_t maximumLevel = kTopLevel) const {
    const float steps = static_cast<float>(level - 1);
    const float grown = baseValue.Value() + everyLevelValue.Value() * steps;
    return grown + (level == maximumLevel ? maxLevelValue.Value() : 0.0f);
  }
};

}  // namespace game
