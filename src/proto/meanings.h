#pragma once

#include <cstdint>

namespace game {

// What single numbers in messages stand for, where both ends name them.

// Where a chat line goes (ERoleChat).
enum ChatChannel : std::int32_t { kWorldChat, kTeamChat, kPrivateChat, kGuildChat };

// What somebody in the team does (ETeamMemberStatus). His row needs the sign alone.
enum class MemberStatus : std::int64_t { kComrade = -2, kOnline, kOffline, kFights };

// Who fights a ranked duel (EPk).
enum DuelType { kSingleDuel = 1, kTeamDuel };

// For what a party is looked for (EMatchJoinList).
constexpr int kDungeonMatch = 2;

// What a member gives his guild (EGuildDonate).
enum GiftType { kStoneGift = 1, kGemGift };

// Whom a summoner lets fight his boss, besides himself (ERoleSummonWorldBoss). They add up.
enum GuestType { kTeamGuests = 1, kGuildGuests = 2, kAllGuests = 4 };

// How the list of players on a map marks a name: whoever has robbed somebody today, and whoever has
// nothing left (EMapBattleGetMapRoleList).
enum NameMark { kNoMark, kRobberMark, kPoorMark };

// The status of an attack that has been decided (EMapBattleStatusUpdate).
constexpr int kBattleOver = 1;

// How a piece is forged (EForgeEquipmentV2).
enum ForgeType { kPlainForge = 1, kScrollForge };

// Cards that let a role do more for some days (EGetRoleVipLeftTimes).
enum class Card { kAutoUse = 1, kShop };

// The fixed messages (EServerTargetMsg) that tell a player why something is refused, or that it is
// done where he would not see it otherwise.
enum class Notice : std::int32_t {
  kSoulStonesShort = 1,
  kGemsShort,
  kBagFull,
  kConditionUnmet,
  kGone,
  kDone,
  kTextTooLong,
  kAsked,  // the answer is another player's
  kInTeam,
  kSold,
  kOutOfGuild,
  kOutOfTeam,
  kInDuel,
  kNotHere,
  kNoTries,
  kOtherDungeon,
  kNotOnline,
  kJustAsked,  // by somebody else
  kNoRoom,     // a limit is reached
  kSoldOut,
  kNoSuchPlayer,  // a number that was typed wrongly
  kFaultyCode,
  kMailed,
  kTimeUp,
  kAutoUseEnded,
  kGiftMailed,
  kKeptForYou,
  kReported,
  kNotSaved,
  kSavedAgain,
  kLeadsGuild,
  kAskedAlready,  // by the same player
  kChallenged,
  kPointLost,  // to another player, as all challenge points
  kPointWon,
  kBossFell,
  kGuildOfficeChanged,
  kGuildNameTooShort,
  kGuildNameTooLong,
  kGuildDisbanded,
};

}  // namespace game
