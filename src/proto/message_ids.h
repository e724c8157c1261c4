#pragma once

#include <cstdint>

namespace game {

// What an envelope carries. The first two digits name the area, the others the operation in it.
// Most answers bear the id of their request; EChangeMap is answered by EMapLoad. Ids that nobody
// sends keep their numbers.
//
// Where a body is a bare list of numbers or texts, a few words say what they are: behind "->" what
// the client sends, behind "<-" what the server does. An index names a record of the data, an id
// one thing of the running game; a bar parts the int64Values of a body from its int32Values. What
// single numbers stand for is in proto/meanings.h.
enum MessageIds : std::int32_t {
  // Connection and announcements.
  EConnection = 10000,
  EHeartBeat = 10001,  // -> language, as in CommonData
  ENotice = 10002,     // -> notice id known, LanguageType
  EDiscord = 10003,    // <- web address

  // Server texts, notices, gift codes.
  EServerMsg = 12000,
  EServerNoticeMsg = 12001,
  EServerForgeNoticeMsg = 12002,
  EUseCdKey = 12003,         // -> code
  EServerTargetMsg = 12004,  // <- Notice
  EServerObtainItem = 12005,
  EServerFriendOnline = 12006,  // <- name of the friend
  EServerSummonNoticeMsg = 12007,

  // Account and chat.
  EAccountLogin = 20000,
  ERoleChat = 20001,
  EChatComplaint = 20002,  // -> chat id of the line

  // Artifacts.
  EAccountCompleteArtifactInfo = 21000,    // -> artifact index
  EAccountInProgressArtifactInfo = 21001,  // -> artifact index
  EAccountArtifactSubmitMaterial = 21002,
  ERoleSetShowArtifact = 21003,  // -> artifact index, row index

  // Roles: list, skills, levels, buffs.
  ERoleGetList = 30000,
  ERoleCreate = 30001,
  ERoleDelete = 30002,
  ERoleModify = 30003,
  ERoleLearnSkill = 30003,
  ERoleSkillList = 30004,
  ERoleAddSkill = 31001,      // -> skill index
  ERoleAddAbility = 31002,    // -> points for strength, dexterity, intelligence, mana, constitution
  ERoleDisableSkill = 31003,  // -> skill index, also to enable it
  ERoleLevelUp = 32000,       // <- role id | level
  ERoleGainExp = 32001,       // <- role id, exp, gain
  ERoleUnlockLevel = 32002,   // <- role id | soul power
  ERoleGlobalBuffList = 32003,     // -> version known
  ERoleBuffList = 32004,           // -> version known
  ERoleAddAutoBuffPotion = 32005,  // -> item index, also to end it
  EServerEventList = 32006,        // -> version known; <- version | events that run
  ERoleGainSoulExp = 32007,        // <- role id, soul points, gain

  // Teams.
  ERefreshTeamAllMember = 33000,
  ERefreshTeamMember = 33001,
  ETeamInviteMember = 33002,  // -> role id
  EAcceptTeamInvite = 33003,
  ELeaveTeam = 33004,
  ETransferTeamLeader = 33005,  // -> role id
  ETeamKickMember = 33006,      // -> role id
  ECheckTeamData = 33007,       // -> version known
  ETeamStartRecruit = 33008,
  ETeamCancelRecruit = 33009,
  EGetRecruitTeamList = 33010,
  EJoinRecruitTeam = 33011,   // -> role id of the recruiter
  ECheckRecruiting = 33012,   // <- 1 while the team recruits, else 0
  ETeamMemberStatus = 33013,  // <- role id and MemberStatus of each

  // Duels.
  EPk = 34007,                  // -> DuelType
  EPkResult = 34009,            // -> duel id, 1 if won, else 0
  EPkStatus = 34010,            // -> tier
  EFriendPk = 34011,            // -> role id
  ELoadRoleBattleData = 34012,  // -> role id
  EFriendTeamPk = 34013,        // -> role id

  // Matching.
  EMatchStatus = 35000,
  EMatchJoinList = 35001,    // -> kDungeonMatch, dungeon index
  EMatchCancelList = 35002,  // <- the search is over
  EMatchData = 35003,
  EMatchSuccess = 35004,
  EMatchSuccessJoin = 35005,

  // Other players on the map.
  EMapOtherRole = 36000,

  // Friends.
  EGetFriendList = 37000,  // -> page, from 1
  EGetBlackList = 37001,
  EAddFriend = 37002,   // -> role id
  EAddBlack = 37003,    // -> role id, also to unblock
  ECheckBlack = 37004,  // -> role id; <- the same, if blocked
  ECheckPlayerInfo = 37005,
  ERemoveFriend = 37006,          // -> role id; <- the list has changed
  ECheckOtherPlayerInfo = 37007,  // -> role id

  // Guilds, the bosses that a member hunts for himself (GuildBoss), and those of the whole guild
  // (GuildHunterBoss).
  ECheckGuildInfo = 38000,
  ECreateGuild = 38001,        // -> name
  EGuildInvite = 38002,        // -> role id
  EGuildInviteAccept = 38003,  // <- name of a new member
  EGetGuildMember = 38004,     // -> page, from 1
  EJoinGuild = 38005,
  EExitGuild = 38006,
  EDisbandGuild = 38007,
  ETransferGuildLeader = 38008,          // -> role id
  ESetGuildManager = 38009,              // -> role id, also to dismiss
  EGuildKick = 38010,                    // -> role id
  EGuildDonate = 38011,                  // -> GiftType
  EGuildBossChallenge = 38012,           // -> boss index
  EGuildBossDamage = 38013,              // -> version, damage
  EGuildBossDead = 38014,                // <- the fight is over, won or not
  EGainGuildExp = 38015,                 // <- gain
  EGuildBossChallengeLeftTimes = 38016,  // <- tries left today
  EGuildHunterBossChallengeLeftTimes = 38017,
  EGuildHunterBossDamage = 38018,          // -> version, damage
  EGuildHunterBossDead = 38019,            // <- the fight is over, won or not
  EGuildHunterBossChallenge = 38020,       // -> boss index
  EGuildHunterBossInfo = 38021,            // -> boss indexes
  EGuildHunterBossDamageRankInfo = 38022,  // -> boss index
  EEditGuildNotice = 38023,                // -> text

  // Mail.
  ERoleMail = 40000,
  ERoleObtainMail = 40001,  // -> mail id

  // Maps.
  EMapLoad = 50000,
  EChangeMap = 50001,  // -> map index
  EMapUpdate = 50002,
  EMapNextTurn = 50003,
  ERoleJoinGame = 50004,  // -> map index
  ETrans = 50005,         // -> map index, to ride there

  // Monsters and world bosses.
  EMapMobKill = 51000,
  EMapWorldBossDamage = 51001,  // -> damage | boss index, version
  EWorldBossList = 51002,
  ENotifyWorldBossSpawn = 51003,   // <- boss index
  ENotifyWorldBossDead = 51004,    // <- boss index, to everybody
  ESummonWorldBossDamage = 51005,  // -> boss id, damage | boss index, version
  ESummonWorldBossList = 51006,
  ENotifySummonWorldBossSpawn = 51007,  // <- boss index
  ENotifySummonWorldBossDead = 51008,   // <- boss index, to everybody
  ERoleSummonWorldBoss = 51009,         // -> boss index, sum of GuestType
  EMapMobLoad = 52001,
  EMapMobDead = 52002,
  EWorldBossAdd = 52003,
  EWorldBossDead = 52004,  // <- boss index, to who fights it
  EWorldBossUpdate = 52005,
  ESummonWorldBossDead = 52006,  // <- boss index, to who fights it
  ESummonWorldBossUpdate = 52007,
  ESummonWorldBossExtendTime = 52008,  // -> boss id

  // Dungeons.
  EDungeonRefreshState = 53000,  // -> dungeon index, to enter it
  EDungeonMobKill = 53001,
  EDungeonOver = 53002,  // <- dungeon index
  // -> dungeon index; <- end of a run that goes on |, or | tries left, tries used (-1: no limit)
  EDungeonTimesCheck = 53003,
  EDungeonTimesReset = 53004,  // -> dungeon index
  EDungeonGiveUp = 53005,
  EDungeonCostTime = 53006,      // -> dungeon index; <- dungeon index, seconds of the best run
  EDungeonCostTimeRank = 53007,  // -> dungeon index

  // Adventures and treasure maps.
  EStartAdventure = 54000,
  EAdventureMobKilled = 54001,
  EAdventureStatus = 54002,
  EAdventureChooseDoor = 54003,  // -> door index
  EAdventureOver = 54004,
  EAdventureGlobalMobDead = 54005,  // <- monster index
  EMapFragment = 54006,
  EUseMapFragment = 54007,  // -> versions of the four, in their order
  EDestroyMapFragment = 54008,

  // Map battles.
  EMapBattleChallenge = 55000,  // -> role id
  EMapBattleStatus = 55001,
  EMapBattleStatusUpdate = 55002,
  EMapBattleOver = 55003,
  EMapBattleLoadRoleData = 55004,       // -> role id
  EMapBattleGetMapRoleList = 55005,     // -> page, from 0
  EMapBattleGetChallengeValue = 55006,  // <- challenges left
  EMapBattleGetSpawnSpeed = 55007,
  EMapBattleGiveUp = 55008,

  // Instant dungeons.
  EInstantDungeonMatchStart = 56000,  // -> dungeon index
  EInstantDungeonMatchCancel = 56001,
  EInstantDungeonMatched = 56002,
  EInstantDungeonMatchedReady = 56003,
  EInstantDungeonMatchedStart = 56004,
  EInstantDungeonStatus = 56005,

  // Inventory and equipment.
  EObtain = 60000,
  EInventoryInfo = 60001,
  EInventoryItemList = 60002,
  EInventoryEquipmentList = 60003,
  EInventoryItemAdd = 60004,
  EInventoryItemUpdate = 60005,
  EEquipmentList = 60006,
  EInventorySuppliesList = 60007,
  EInventorySuppliesAdd = 60008,
  EInventorySuppliesUpdate = 60009,
  EInventorySpecialList = 60010,
  EInventoryBagList = 60011,
  EInventoryShowItem = 60012,
  EInventoryShowItem2Other = 60013,  // -> item id, partner's role id | item type, chat type
  EUseItem = 61000,                  // -> item id
  EDeleteItem = 61001,  // -> item id, type, to sell it; <- the same: it has left the bag
  EInstallEquipment = 61002,
  EUnInstallEquipment = 61003,  // -> item id, to take it off; <- the same: it is off
  EForgeEquipment = 61004,
  ECombineItem = 61005,           // -> recipe index
  EWearBag = 61006,               // -> item id
  EUnWearBag = 61007,             // -> bag id
  ERepairEquipment = 61008,       // -> item id, id of another one to use up, or 0
  EStoneRepairEquipment = 61009,  // -> the same
  EForgeEquipmentV2 = 61010,
  ELockItem = 61011,       // -> item id, type, also to unlock
  ELockEquipment = 61012,  // -> item id, also to unlock
  EUseItemV2 = 61013,
  EEquipmentUpdate = 62000,
  EEquipmentAdd = 62001,

  // Shop, gems and skins.
  EShopBuyItem = 63000,               // -> shop index, item index, type
  ECheckAccountVipLeftTimes = 63001,  // -> 1; <- days left of the account's card
  ECheckRoleTradeSlot = 63002,        // <- slots used, all
  ECheckRoleVipLeftTimes = 63003,
  ECheckGems = 63004,            // <- gems
  EUnlockSkin = 63005,           // -> job index, skin index
  EChangeSkin = 63006,           // -> role id | job index, skin index; <- the same
  EGetJobUnlockSkins = 63007,    // -> job index; <- job index, skin indexes
  EGetRoleVipLeftTimes = 63008,  // -> Card; <- the same, days left
  // -> shop index, item index, type; <- the same, times left, seconds until there are more
  EGetItemLeftBuyTimes = 63009,

  // Trading post, for soul stones and, with the same numbers, for gems.
  EExPutOnTheShelf = 64000,
  EExGetGoodsList = 64001,  // -> item type, page, 1 for own ones, sort type
  EExGetOwnGoodsList = 64002,
  EExOffOwnGoods = 64003,       // -> goods id | item type, also to collect the money
  EExBuyGoods = 64004,          // -> goods id | item type
  EExRefresh = 64005,           // <- goods have changed
  EExCheckLowestPrice = 64006,  // -> item index, type; <- the same, price
  EExGemPutOnTheShelf = 64007,
  EExGemGetGoodsList = 64008,
  EExGemGetOwnGoodsList = 64009,
  EExGemOffOwnGoods = 64010,
  EExGemBuyGoods = 64011,
  EExGemRefresh = 64012,
  EExGemCheckLowestPrice = 64013,
  EExGemCheckRoleTradeSlot = 64014,  // <- slots used, all
  EExPutOnTheShelfV2 = 64015,
  EExGetGoodsListTarget = 64016,  // -> as EExGetGoodsList
  EExGetGoodsBuyerName = 64017,

  // End of the session, store receipts.
  ENotLogin = 70000,
  EGemStoreReceipt = 70001,
};

}  // namespace game
