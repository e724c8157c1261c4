#pragma once

#include <cstdint>

namespace game {

// Experience that a role of this level needs for the next one; beyond the last level more than
// anybody can have.
std::int64_t GetLevelUpExp(int level);

// Soul points that raising the soul power from there takes; whoever gains a level gets as many.
std::int64_t GetSoulPowerPrice(int soulPower);

}  // namespace game
