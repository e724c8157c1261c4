#pragma once

#include <cstdint>

namespace game {

// Experience that a role of this level needs for the next one; beyond the last level more than
// anybody can have.
std::int64_t GetLevelUpExp(int level);

}  // namespace game
