#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

namespace game {

// What both ends of the wire go by: the client offers what the server then grants. A rule that is
// changed here changes for both. They stand in the order in which a player meets them.

// --- A new hero.

constexpr int kStartMap = 56;  // where he wakes up, and is shown how to play

// --- What he becomes.

constexpr int kHighestSoulPower = 66;
constexpr int kSoulPowerLead = 7;  // levels by which it may be ahead of the hero's own

// --- His equipment.

constexpr int kHighestForgeLevel = 15;
constexpr int kStoneGem = 792;  // the item that pays a repair in place of gems

// --- Shops.

constexpr int kShopToken = 879;  // the item that skill books cost, and all that guilds sell

// --- The market. What it takes when something is offered, and from whoever has sold it; `total` is
// the price of all pieces together.

constexpr std::int64_t GetOfferFee(std::int64_t total) {
  return std::min<std::int64_t>(total * 5 / 400, 6000);
}
constexpr std::int64_t GetSaleFee(std::int64_t total) {
  return std::min<std::int64_t>(total * 5 / 100, 24'000);
}

// The same where gems are paid.
constexpr int kGemOfferFee = 20'000;  // soul stones
constexpr std::int64_t GetGemSaleFee(std::int64_t total) {
  return std::min<std::int64_t>(total * 7 / 100, 3000);
}

// --- Company.

constexpr int kTeamSize = 4;  // also of a party that strangers form for a dungeon

// --- World bosses.

constexpr int kSeldomBossTime = 3600;   // seconds; one that is away for longer comes back seldom
constexpr int kSeldomBossReward = 906;  // the item that only such a boss brings

// --- Ranked duels.

constexpr int kMostDuelTries = 5;
constexpr int kDuelTryTime = 300;  // seconds until there is one more

// Heroes meet others of their tier, and none below the first one. The last one also takes whoever
// is beyond it.
struct DuelTier {
  int from;  // soul power
  int to;
};
constexpr DuelTier kDuelTiers[] = {{20, 29}, {30, 39}, {40, 49}, {50, 60}};

// Counted from 1; 0: he has to become stronger first.
constexpr int GetDuelTier(int soulPower) {
  return static_cast<int>(std::ranges::count_if(
      kDuelTiers, [soulPower](const DuelTier& tier) { return tier.from <= soulPower; }));
}

// --- Guilds.

constexpr int kGuildFee = 3'000'000;  // soul stones that founding one takes
constexpr int kMostGuildManagers = 4;
constexpr int kLongestGuildNotice = 200;  // characters

// What a member gives at once: soul stones, each of which brings the guild one experience, or gems.
constexpr int GetGuildGift(int heroLevel) {
  return heroLevel < 30 ? 1000 : 10'000;
}
constexpr int kGuildGemGift = 10;

// The experience that a guild needs on each level, from the first on.
constexpr std::array<std::int64_t, 14> kGuildLevelExp = {
    22400,   60200,   123200,  227150,  397250,   673663,   1120175,
    1837784, 2985959, 4815863, 7722181, 12323851, 19589646, 31033273};

}  // namespace game
