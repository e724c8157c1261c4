#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

namespace game {

// What both ends of the wire go by: the client offers what the server then grants. A rule that is
// changed here changes for both. They stand in the order in which a player meets them.
//
// Some need more than numbers: what a level takes (core/data/level_table.h), how likely forging is
// (core/data/item_texts.h), and what can be done with a thing (core/data/item_rules.h).

// --- A new hero. Names are counted in characters.

constexpr int kShortestName = 2;
constexpr int kLongestName = 8;
constexpr int kStartMap = 56;      // where he wakes up, and is shown how to play
constexpr int kFirstBook = 577;    // the item that he has with him, and is shown how to read
constexpr int kDeletionPause = 2;  // hours until his account can delete another one

// --- What he becomes.

// Usual points are for strength, dexterity and intelligence. Special ones are for any attribute,
// and pay what the three take beyond the usual ones.
struct AttributePoints {
  std::int64_t usual = 0;
  std::int64_t special = 0;
};

// What he can still give. If special ones are below 0, he has given too many.
constexpr AttributePoints GetPointsLeft(int level, AttributePoints given) {
  const std::int64_t usual = level - 1 - given.usual;
  const std::int64_t special = level / 10 + 1 - given.special;
  return {std::max<std::int64_t>(usual, 0), special + std::min<std::int64_t>(usual, 0)};
}

constexpr int kSkillPointsPerLevel = 2;

constexpr int kHighestSoulPower = 66;
constexpr int kSoulPowerLead = 7;  // levels by which it may be ahead of the hero's own

// --- His bags and equipment.

constexpr int kMostBags = 4;  // worn at a time, each in a place of its own

constexpr int kHighestForgeLevel = 15;  // each has its values in core/data/forge_tables.cpp
constexpr int kForgeEvent = 1;          // the server's event that betters the chance of forging
constexpr int kStoneGem = 792;          // the item that pays a repair in place of gems

// --- Shops, and the market. Its fees follow from the price of all pieces together.

constexpr int kShopToken = 879;  // the item that skill books cost, and all that guilds sell

constexpr int kLowestStonePrice = 1;  // of a single piece, as the next ones
constexpr int kLowestGemPrice = 20;
constexpr int kHighestPrice = 999'999'999;

// In soul stones: for offering something, and for having sold it.
constexpr std::int64_t GetOfferFee(std::int64_t total) {
  return std::min<std::int64_t>(total * 5 / 400, 6000);
}
constexpr std::int64_t GetSaleFee(std::int64_t total) {
  return std::min<std::int64_t>(total * 5 / 100, 24'000);
}

// The same where gems are paid: soul stones, and gems.
constexpr int kGemOfferFee = 20'000;
constexpr std::int64_t GetGemSaleFee(std::int64_t total) {
  return std::min<std::int64_t>(total * 7 / 100, 3000);
}

// --- Company.

constexpr int kLongestChatLine = 200;  // characters
constexpr int kTeamSize = 4;           // also of a party that strangers form for a dungeon
constexpr int kInvitationPause = 10;   // seconds until the same player can be invited again

// The soul power that a team may look for; from the one to the other everybody is welcome.
constexpr int kLowestWantedPower = 1;
constexpr int kHighestWantedPower = 99;

// --- Dungeons and adventures.

// Once a day the tries can be bought anew, when all are used.
constexpr bool MayResetTries(int triesADay, int left, int used) {
  return left == 0 && used < 2 * triesADay;
}

constexpr int kTreasureMapPieces = 4;  // that lead to an adventure

// --- World bosses.

constexpr int kSeldomBossTime = 3600;   // seconds; one that is away for longer comes back seldom
constexpr int kSeldomBossReward = 906;  // the item that only such a boss brings
constexpr int kSummonedDropBonus = 30;  // percent; so much likelier are a summoned one's drops
constexpr int kBossExtension = 30;      // seconds more with a summoned one, for soul stones

// --- Attacks on other players, and ranked duels.

constexpr int kChallengesADay = 3;  // points; an attack costs one, and may rob another one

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
constexpr int kShortestGuildName = 2;
constexpr int kLongestGuildName = 16;
constexpr int kLongestGuildNotice = 200;  // characters
constexpr int kMostGuildManagers = 4;

// What a member gives at once: soul stones, each of which brings the guild one experience, or gems.
constexpr int GetStonesForGuild(int heroLevel) {
  return heroLevel < 30 ? 1000 : 10'000;
}
constexpr int kGemsForGuild = 10;

// The experience that a guild needs on each level, from the first on.
constexpr std::array<std::int64_t, 14> kGuildLevelExp = {
    22400,   60200,   123200,  227150,  397250,   673663,   1120175,
    1837784, 2985959, 4815863, 7722181, 12323851, 19589646, 31033273};

}  // namespace game
