#pragma once

#include <cstdint>

namespace game {

// What an envelope carries. The first two digits name the area, the others the operation in it. An
// answer bears the id of its request, with one exception: EChangeMap is answered by EMapLoad. Ids
// that nobody sends keep their numbers.
enum MessageIds : std::int32_t {
  // Connection and announcements.
  EConnection = 10000,
  EHeartBeat = 10001,
  ENotice = 10002,
  EDiscord = 10003,

  // Server texts, notices, gift codes.
  EServerMsg = 12000,
  EServerNoticeMsg = 12001,
  EServerForgeNoticeMsg = 12002,
  EUseCdKey = 12003,
  EServerTargetMsg = 12004,
  EServerObtainItem = 12005,
  EServerFriendOnline = 12006,
  EServerSummonNoticeMsg = 12007,

  // Account and chat.
  EAccountLogin = 20000,
  ERoleChat = 20001,
  EChatComplaint = 20002,

  // Artifacts.
  EAccountCompleteArtifactInfo = 21000,
  EAccountInProgressArtifactInfo = 21001,
  EAccountArtifactSubmitMaterial = 21002,
  ERoleSetShowArtifact = 21003,

  // Roles: list, skills, levels, buffs.
  ERoleGetList = 30000,
  ERoleCreate = 30001,
  ERoleDelete = 30002,
  ERoleModify = 30003,
  ERoleLearnSkill = 30003,
  ERoleSkillList = 30004,
  ERoleAddSkill = 31001,
  ERoleAddAbility = 31002,
  ERoleDisableSkill = 31003,
  ERoleLevelUp = 32000,
  ERoleGainExp = 32001,
  ERoleUnlockLevel = 32002,
  ERoleGlobalBuffList = 32003,
  ERoleBuffList = 32004,
  ERoleAddAutoBuffPotion = 32005,
  EServerEventList = 32006,
  ERoleGainSoulExp = 32007,

  // Teams.
  ERefreshTeamAllMember = 33000,
  ERefreshTeamMember = 33001,
  ETeamInviteMember = 33002,
  EAcceptTeamInvite = 33003,
  ELeaveTeam = 33004,
  ETransferTeamLeader = 33005,
  ETeamKickMember = 33006,
  ECheckTeamData = 33007,
  ETeamStartRecruit = 33008,
  ETeamCancelRecruit = 33009,
  EGetRecruitTeamList = 33010,
  EJoinRecruitTeam = 33011,
  ECheckRecruiting = 33012,
  ETeamMemberStatus = 33013,

  // Duels.
  EPk = 34007,
  EPkResult = 34009,
  EPkStatus = 34010,
  EFriendPk = 34011,
  ELoadRoleBattleData = 34012,
  EFriendTeamPk = 34013,

  // Matching.
  EMatchStatus = 35000,
  EMatchJoinList = 35001,
  EMatchCancelList = 35002,
  EMatchData = 35003,
  EMatchSuccess = 35004,
  EMatchSuccessJoin = 35005,

  // Other players on the map.
  EMapOtherRole = 36000,

  // Friends.
  EGetFriendList = 37000,
  EGetBlackList = 37001,
  EAddFriend = 37002,
  EAddBlack = 37003,
  ECheckBlack = 37004,
  ECheckPlayerInfo = 37005,
  ERemoveFriend = 37006,
  ECheckOtherPlayerInfo = 37007,

  // Guilds and their bosses.
  ECheckGuildInfo = 38000,
  ECreateGuild = 38001,
  EGuildInvite = 38002,
  EGuildInviteAccept = 38003,
  EGetGuildMember = 38004,
  EJoinGuild = 38005,
  EExitGuild = 38006,
  EDisbandGuild = 38007,
  ETransferGuildLeader = 38008,
  ESetGuildManager = 38009,
  EGuildKick = 38010,
  EGuildDonate = 38011,
  EGuildBossChallenge = 38012,
  EGuildBossDamage = 38013,
  EGuildBossDead = 38014,
  EGainGuildExp = 38015,
  EGuildBossChallengeLeftTimes = 38016,
  EGuildHunterBossChallengeLeftTimes = 38017,
  EGuildHunterBossDamage = 38018,
  EGuildHunterBossDead = 38019,
  EGuildHunterBossChallenge = 38020,
  EGuildHunterBossInfo = 38021,
  EGuildHunterBossDamageRankInfo = 38022,
  EEditGuildNotice = 38023,

  // Mail.
  ERoleMail = 40000,
  ERoleObtainMail = 40001,

  // Maps.
  EMapLoad = 50000,
  EChangeMap = 50001,
  EMapUpdate = 50002,
  EMapNextTurn = 50003,
  ERoleJoinGame = 50004,
  ETrans = 50005,

  // Monsters and world bosses.
  EMapMobKill = 51000,
  EMapWorldBossDamage = 51001,
  EWorldBossList = 51002,
  ENotifyWorldBossSpawn = 51003,
  ENotifyWorldBossDead = 51004,
  ESummonWorldBossDamage = 51005,
  ESummonWorldBossList = 51006,
  ENotifySummonWorldBossSpawn = 51007,
  ENotifySummonWorldBossDead = 51008,
  ERoleSummonWorldBoss = 51009,
  EMapMobLoad = 52001,
  EMapMobDead = 52002,
  EWorldBossAdd = 52003,
  EWorldBossDead = 52004,
  EWorldBossUpdate = 52005,
  ESummonWorldBossDead = 52006,
  ESummonWorldBossUpdate = 52007,
  ESummonWorldBossExtendTime = 52008,

  // Dungeons.
  EDungeonRefreshState = 53000,
  EDungeonMobKill = 53001,
  EDungeonOver = 53002,
  EDungeonTimesCheck = 53003,
  EDungeonTimesReset = 53004,
  EDungeonGiveUp = 53005,
  EDungeonCostTime = 53006,
  EDungeonCostTimeRank = 53007,

  // Adventures and treasure maps.
  EStartAdventure = 54000,
  EAdventureMobKilled = 54001,
  EAdventureStatus = 54002,
  EAdventureChooseDoor = 54003,
  EAdventureOver = 54004,
  EAdventureGlobalMobDead = 54005,
  EMapFragment = 54006,
  EUseMapFragment = 54007,
  EDestroyMapFragment = 54008,

  // Map battles.
  EMapBattleChallenge = 55000,
  EMapBattleStatus = 55001,
  EMapBattleStatusUpdate = 55002,
  EMapBattleOver = 55003,
  EMapBattleLoadRoleData = 55004,
  EMapBattleGetMapRoleList = 55005,
  EMapBattleGetChallengeValue = 55006,
  EMapBattleGetSpawnSpeed = 55007,
  EMapBattleGiveUp = 55008,

  // Instant dungeons.
  EInstantDungeonMatchStart = 56000,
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
  EInventoryShowItem2Other = 60013,
  EUseItem = 61000,
  EDeleteItem = 61001,
  EInstallEquipment = 61002,
  EUnInstallEquipment = 61003,
  EForgeEquipment = 61004,
  ECombineItem = 61005,
  EWearBag = 61006,
  EUnWearBag = 61007,
  ERepairEquipment = 61008,
  EStoneRepairEquipment = 61009,
  EForgeEquipmentV2 = 61010,
  ELockItem = 61011,
  ELockEquipment = 61012,
  EUseItemV2 = 61013,
  EEquipmentUpdate = 62000,
  EEquipmentAdd = 62001,

  // Shop, gems and skins.
  EShopBuyItem = 63000,
  ECheckAccountVipLeftTimes = 63001,
  ECheckRoleTradeSlot = 63002,
  ECheckRoleVipLeftTimes = 63003,
  ECheckGems = 63004,
  EUnlockSkin = 63005,
  EChangeSkin = 63006,
  EGetJobUnlockSkins = 63007,
  EGetRoleVipLeftTimes = 63008,
  EGetItemLeftBuyTimes = 63009,

  // Trading post, for soul stones and for gems.
  EExPutOnTheShelf = 64000,
  EExGetGoodsList = 64001,
  EExGetOwnGoodsList = 64002,
  EExOffOwnGoods = 64003,
  EExBuyGoods = 64004,
  EExRefresh = 64005,
  EExCheckLowestPrice = 64006,
  EExGemPutOnTheShelf = 64007,
  EExGemGetGoodsList = 64008,
  EExGemGetOwnGoodsList = 64009,
  EExGemOffOwnGoods = 64010,
  EExGemBuyGoods = 64011,
  EExGemRefresh = 64012,
  EExGemCheckLowestPrice = 64013,
  EExGemCheckRoleTradeSlot = 64014,
  EExPutOnTheShelfV2 = 64015,
  EExGetGoodsListTarget = 64016,
  EExGetGoodsBuyerName = 64017,

  // End of the session, store receipts.
  ENotLogin = 70000,
  EGemStoreReceipt = 70001,
};

}  // namespace game
