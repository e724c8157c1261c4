#pragma once

#include <array>
#include <cstdint>

namespace game {

// The experience that a guild needs on each level, from the first on.
inline constexpr std::array<std::int64_t, 14> kGuildLevelExp = {
    22400,   60200,   123200,  227150,  397250,   673663,   1120175,
    1837784, 2985959, 4815863, 7722181, 12323851, 19589646, 31033273};

// The soul stones that a hero of this level gives his guild at once. Each brings it one experience.
constexpr int GetDonation(int heroLevel) {
  return heroLevel < 30 ? 1000 : 10'000;
}

}  // namespace game
