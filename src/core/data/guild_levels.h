#pragma once

#include <array>
#include <cstdint>

namespace game {

// The experience that a guild needs on each level, from the first on.
inline constexpr std::array<std::int64_t, 14> kGuildLevelExp = {
    22400,   60200,   123200,  227150,  397250,   673663,   1120175,
    1837784, 2985959, 4815863, 7722181, 12323851, 19589646, 31033273};

}  // namespace game
