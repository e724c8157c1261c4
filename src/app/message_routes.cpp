/*
 * Decides who gets each kind of message that the server sends. A static table pairs message ids
 * with handlers, and FillMessageRoutes hands the pairs to the dispatcher. Route wraps functions
 * and operations with different parameters into one handler type: it parses the envelope's bytes
 * into the class that the parameter names, and looks up a singleton only when a message arrives.
 * Many rows lead straight to a manager or dialog; the functions at the top serve messages that
 * need a check, a conversion or several receivers.
 */
#include "app/message_routes.h"

#include <string>
#include <type_traits>

#include "combat/fighters/server_buffs.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "net/announcements.h"
#include "net/api_client.h"
#include "net/buffered_messages.h"
#include "net/dispatcher.h"
#include "net/listener_registry.h"
#include "net/orders.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/arena/arena_dialog.h"
#include "screens/arena/map_battle_list.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "screens/guild/damage_ranking.h"
#include "screens/guild/guild_creation.h"
#include "screens/guild/guild_dialog.h"
#include "screens/guild/hunter_boss.h"
#include "screens/guild/shared_boss.h"
#include "screens/items/item_detail.h"
#include "screens/items/offer_dialogs.h"
#include "screens/social/black_list.h"
#include "screens/social/chat_sender.h"
#include "screens/team/member_card.h"
#include "screens/team/other_player.h"
#include "screens/trade/buy_dialog.h"
#include "screens/trade/gem_shop.h"
#include "stores/account.h"
#include "stores/artifacts.h"
#include "stores/forge_status.h"
#include "stores/friends.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "stores/skills.h"
#include "stores/skins.h"
#include "stores/worn_equipment.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "ui/obtain_notice.h"
#include "world/adventures/adventure_run.h"
#include "world/bosses/guild_bosses.h"
#include "world/bosses/summoned_boss.h"
#include "world/bosses/world_boss.h"
#include "world/duels/friend_duel.h"
#include "world/duels/map_battle.h"
#include "world/duels/ranked_duel.h"
#include "world/dungeons/dungeon_run.h"
#include "world/dungeons/instant_dungeon.h"
#include "world/dungeons/team_match.h"
#include "world/fragments/map_fragments.h"
#include "world/maps/other_players.h"
#include "world/mobs/mob_counter.h"
#include "world/party/team.h"

namespace game {

namespace {

// --- Messages that take more than one call. Some mean nothing before a role plays.

bool IsPlaying() {
  // The current role is null until one plays. Handlers that ask here drop a message that comes too
  // early; none of them keeps it for later.
  return RoleStateManager::GetInstance().CurrentRole() != nullptr;
}

// The server sends finished text here, which is shown as it came, without a lookup in
// LanguageManager.
void OnServerMsg(const proto::CommonResponse& message) {
  RequestTextDialog::GetInstance().ShowWithAutoHide(message.msgstring(), 3000);
}

// Only a number comes here, so the dialog has to find the text for it, unlike in OnServerMsg.
void OnServerTargetMsg(const proto::Int32Data& message) {
  RequestTextDialog::GetInstance().ShowFixedMsg(message.value());
}

void OnPlayerInfo(const proto::TeamMemberValue& player) {
  if (IsPlaying()) TeamMemberInfoDialog::GetInstance().Show(player);
}

void OnOtherPlayerInfo(const proto::OtherPlayerInfo& player) {
  if (IsPlaying()) OtherPlayerInfoDialog::GetInstance().Show(player);
}

// One message id serves two panels. A guildid of 0, which is also what an unset field reads as,
// opens the creation dialog; 7 closes that dialog and shows the guild.
void OnGuildInfo(const proto::RoleGuildInfo& guild) {
  if (!IsPlaying()) return;
  if (guild.guildid() < 1) return GuildCreateDialog::GetInstance().Show();
  GuildCreateDialog::GetInstance().Hide();  // an invitation may have come first
  GuildInfoDialog::GetInstance().Show(guild);
}

// Only asks. The accept order goes out from the button's callback, after this function has
// returned, so the callback captures nothing from here. Its body is a default Int32Data and names
// no guild.
void OnGuildInvite(const proto::GuildInviteData& invitation) {
  const LanguageManager& language = LanguageManager::GetInstance();
  // Both names are text that other players chose, so they go through Inert before they join the
  // words that the dialog draws. For Ann and Foxes the pattern gives Ann, the invitation, [Foxes],
  // a comma and the question.
  const std::string question =
      engine::Format("{0} {1}[{2}],{3}", engine::Inert(invitation.inviterolename()),
                     language.GetWord("邀请你加入公会"),
                     engine::Inert(invitation.inviteguildname()), language.GetWord("是否接受?"));
  ConfirmDialog::GetInstance()
      .Create()
      .SetTitle(language.GetWord("提示"))
      .SetContent(question)
      .AddOkButton([] { OrderManager::GetInstance().Send(proto::Int32Data(), EGuildInviteAccept); },
                   0)
      .SetInvitation(EGuildInvite)
      .Show();
}

// The value is a difference, not a total: 50 is announced as the word followed by +50. The guild
// dialog is told before the notice appears.
void OnGainGuildExp(const proto::Int32Data& gain) {
  GuildInfoDialog::GetInstance().GainExp(gain.value());
  const std::string text = engine::Format("{0} +{1}", Word("公会经验"), gain.value());
  ObtainDialog::GetInstance().Create(text, {}, ObtainIconType::GuildExp);
}

// The days left of one kind of membership card.
void OnCardDays(const proto::Int32Array2Data& kindAndDays) {
  ItemDetailManager::GetInstance().OnInt32Array2Data(kindAndDays);
  GemShopDialog::GetInstance().RefreshRoleVipDays(kindAndDays);
}

void OnOtherPlayers(const proto::OtherPlayerData& players) {
  OtherPlayerManager::GetInstance().Refresh(players);
}

// Spreads one message over several receivers. Those who listen for the whole message by its class
// hear it first, before the team and the map get their parts.
void OnRoleJoinGame(const proto::RoleJoinGameData& world) {
  if (!IsPlaying()) return;
  MessageListenerRegistry::GetInstance().DispatchByType(world);
  TeamManager& party = TeamManager::GetInstance();
  // In protobuf an absent part reads as an empty message, not as null. Without the check, a
  // message without team data would be handled like one with an empty team.
  if (world.has_teamdata()) party.OnTeamData(world.teamdata());
  if (world.has_mapdata()) party.OnRoleJoinGameData(world.mapdata());
  // Passed on whether set or not. Number wraps the value into the Int32Data that the operation
  // expects, so it takes the same way as a separate EMapBattleGetChallengeValue message.
  MapBattleManager::GetInstance().OnInt32Data(Number(world.challengevalue()));
}

// --- Messages for whoever listens, by their class, by their id, or by their id alone.

template <class Payload>
void ToTypeListeners(const proto::CommonData& envelope) {
  // The message id is dropped here: listeners are found by Payload alone, so they couldn't tell
  // two ids with the same class apart. Rows must spell Payload out, as no parameter gives it away.
  MessageListenerRegistry::GetInstance().DispatchByType<Payload>(envelope.data());
}

// Hands on the id and the raw bytes, so the class they hold isn't checked here.
void ToIdListeners(const proto::CommonData& envelope) {
  MessageListenerRegistry::GetInstance().Dispatch(envelope.data_type(), envelope.data());
}

// For messages whose arrival is all the news, such as EExRefresh: the listeners get the call
// without the bytes.
void ToSignalListeners(const proto::CommonData& envelope) {
  MessageListenerRegistry::GetInstance().Dispatch(envelope.data_type());
}

void OnGems(const proto::CommonData& gems) {
  // The listeners go first, so that whatever OnAnswer sets off finds the new gems already
  // announced.
  ToIdListeners(gems);
  OrderManager::GetInstance().OnAnswer();  // it is what orders ask for
}

// Who handles a message: an operation of a manager or dialog, or a function. What it takes says
// what the message is; bytes that are no such message reach nobody. One that takes nothing is
// called whatever the bytes are, one that takes the envelope gets it as it came.
struct Route {
  std::int32_t id;
  // One type for each row, whatever the wrapped function takes; that lets them all stand in one
  // array.
  CommonDataDispatcher::Handler handler;

  // Payload is deduced from the function's parameter, so the row needn't name it: OnServerMsg
  // makes it CommonResponse. Only functions that return nothing and take one const reference fit.
  template <class Payload>
  Route(std::int32_t id, void (*handle)(const Payload&))
      : id(id), handler(Reading<Payload>(handle)) {}

  // GetInstance runs inside the lambda, at each message. It must not run while the route is made,
  // because the table is built before SetUpClient makes the managers. Owner is the class that
  // declares the operation; for an inherited one the compiler deduces the base class, which then
  // needs a GetInstance of its own.
  template <class Owner, class Payload>
  Route(std::int32_t id, void (Owner::*handle)(const Payload&))
      : id(id), handler(Reading<Payload>([handle](const Payload& message) {
          (Owner::GetInstance().*handle)(message);
        })) {}

  // For messages that only set something off: ERoleDelete calls AccountManager::LoadRoleList,
  // whatever the envelope holds.
  template <class Owner>
  Route(std::int32_t id, void (Owner::*handle)())
      : id(id), handler([handle](const proto::CommonData&) { (Owner::GetInstance().*handle)(); }) {}

 private:
  template <class Payload, class Handle>
  static CommonDataDispatcher::Handler Reading(Handle handle) {
    // Decided at compile time, since each branch fits only its own kind of handle. An envelope
    // must not be parsed again: its data holds the bytes of the inner message, not another
    // envelope.
    if constexpr (std::is_same_v<Payload, proto::CommonData>) {
      return handle;
    } else {
      // Captures the handle by value, because the closure lives on in the table after this call.
      return [handle](const proto::CommonData& envelope) {
        // When Parse yields nothing, the message ends here without a word. If a handler is never
        // called, its parameter may be the wrong class for its id.
        if (const auto message = Parse<Payload>(envelope.data())) handle(*message);
      };
    }
  }
};

// Built during static initialisation, so a row may hold addresses of functions but must not touch
// a singleton. Go by the rows, not by likeness of names: ids with EGuildBoss lead to the
// GuildHunterBoss classes, while those with EGuildHunterBoss lead to the GuildShareBoss classes
// and the damage ranking. Ids may share a handler, as EMatchData and EMatchSuccess do. A new
// message needs a row here; its payload class follows from the handler.
const Route kRoutes[] = {
    {ENotice, &AnnouncementManager::SetAnnouncement},
    {EDiscord, &AnnouncementManager::OpenServerLink},

    {EServerMsg, &OnServerMsg},
    {EServerNoticeMsg, &ToTypeListeners<proto::NoticeData>},
    {EServerForgeNoticeMsg, &ToTypeListeners<proto::ForgeNotice>},
    {EServerTargetMsg, &OnServerTargetMsg},
    {EServerObtainItem, &ToTypeListeners<proto::ObtainItemNotice>},
    {EServerFriendOnline, &ToIdListeners},
    {EServerSummonNoticeMsg, &ToTypeListeners<proto::SummonNotice>},

    {EAccountLogin, &BufferedMessageManager::OnBufferedMessage},
    {ERoleChat, &ToTypeListeners<proto::RoleChatData>},

    {EAccountCompleteArtifactInfo, &ArtifactManager::OnArtifactRowInfo21000},
    {EAccountInProgressArtifactInfo, &ArtifactManager::OnArtifactRowInfo21001},

    {ERoleGetList, &BufferedMessageManager::OnBufferedMessage},
    {ERoleCreate, &BufferedMessageManager::OnBufferedMessage},
    {ERoleDelete, &AccountManager::LoadRoleList},
    {ERoleSkillList, &SkillManager::OnRoleSkillData},
    {ERoleAddSkill, &SkillManager::OnRoleSkillValue},
    {ERoleAddAbility, &RoleStateManager::OnRoleStateData},
    {ERoleDisableSkill, &SkillManager::OnRoleSkillValue},
    {ERoleLevelUp, &RoleStateManager::OnIntArrayData32000},
    {ERoleGainExp, &RoleStateManager::OnInt64Array2Data32001},
    {ERoleUnlockLevel, &RoleStateManager::OnIntArrayData32002},
    {ERoleGlobalBuffList, &BuffManager::OnBuffData32003},
    {ERoleBuffList, &BuffManager::OnBuffData32004},
    {EServerEventList, &ForgeStatusManager::OnIntArrayData},
    {ERoleGainSoulExp, &RoleStateManager::OnInt64Array2Data32007},

    {ERefreshTeamAllMember, &TeamManager::OnTeamData},
    {ERefreshTeamMember, &TeamManager::OnTeamMemberValue},
    {ETeamInviteMember, &TeamManager::OnTeamInviteData},
    {EGetRecruitTeamList, &TeamManager::OnTeamRecruitData},
    {ECheckRecruiting, &TeamManager::OnInt64Data},
    {ETeamMemberStatus, &TeamManager::OnInt64Array2Data},

    {EPk, &PkManager::OnPkData},
    {EPkStatus, &PkDialog::RefreshStatus},
    {EFriendPk, &FriendPkManager::OnFriendPkData},
    {ELoadRoleBattleData, &FriendPkManager::OnTeamMemberValue},

    {EMatchCancelList, &MatchManager::OnMatchOver},
    {EMatchData, &MatchManager::OnMatchData},
    {EMatchSuccess, &MatchManager::OnMatchData},

    {EGetFriendList, &FriendManager::OnFriendListData},
    {ECheckPlayerInfo, &OnPlayerInfo},
    {ERemoveFriend, &FriendManager::RequestFriendList},
    {ECheckOtherPlayerInfo, &OnOtherPlayerInfo},
    {EGetBlackList, &BlackListDialog::RefreshData},
    {ECheckBlack, &UnKnowRoleDialog::RefreshBlackStatus},

    {ECheckGuildInfo, &OnGuildInfo},
    {EGuildInvite, &OnGuildInvite},
    {EGuildInviteAccept, &ToIdListeners},
    {EGetGuildMember, &GuildInfoDialog::RefreshGuildMember},
    {EGainGuildExp, &OnGainGuildExp},

    {ERoleMail, &ToTypeListeners<proto::RoleMail>},

    {EGuildBossChallengeLeftTimes, &GuildHunterBossDialog::RefreshLeftTimes},
    {EGuildBossDamage, &GuildHunterBossBattleManager::OnGuildBossValue},
    {EGuildBossDead, &GuildHunterBossBattleManager::OnBattleOver},
    {EGuildHunterBossDamage, &GuildShareBossBattleManager::OnGuildBossValue},
    {EGuildHunterBossDead, &GuildShareBossBattleManager::OnBattleOver},
    {EGuildHunterBossInfo, &GuildShareBossDialog::RefreshStatus},
    {EGuildHunterBossDamageRankInfo, &GuildBossDamageRankDialog::Refresh},

    {EMapOtherRole, &OnOtherPlayers},

    {EMapLoad, &TeamManager::OnMapLoad},
    {EMapNextTurn, &TeamManager::OnRoleMapData50003},
    {ERoleJoinGame, &OnRoleJoinGame},

    {EMapBattleStatus, &MapBattleManager::OnMapBattleStatus},
    {EMapBattleOver, &MapBattleManager::OnBattleOver},
    {EMapBattleLoadRoleData, &MapBattleManager::OnTeamMemberValue},
    {EMapBattleGetMapRoleList, &MapBattleDialog::Refresh},
    {EMapBattleGetChallengeValue, &MapBattleManager::OnInt32Data},

    {EWorldBossList, &WorldBossManager::OnWorldBossData},
    {ENotifyWorldBossSpawn, &WorldBossManager::OnBossSpawnNotice},
    {ENotifyWorldBossDead, &WorldBossManager::OnBossDeadNotice},
    {ESummonWorldBossList, &SummonWorldBossManager::OnSummonWorldBossData},
    {ENotifySummonWorldBossSpawn, &SummonWorldBossManager::OnInt32Data51007},
    {ENotifySummonWorldBossDead, &SummonWorldBossManager::OnInt32Data51008},
    {EWorldBossDead, &WorldBossManager::OnBossKilled},
    {EWorldBossUpdate, &WorldBossManager::OnWorldBossValue},
    {ESummonWorldBossDead, &SummonWorldBossManager::OnInt32Data52006},
    {ESummonWorldBossUpdate, &SummonWorldBossManager::OnSummonWorldBossValue},

    {EDungeonRefreshState, &DungeonRunManager::OnDungeonState},
    {EDungeonOver, &DungeonRunManager::OnLeaveDungeon},
    {EDungeonTimesCheck, &DungeonDialog::RefreshLeftTimes},
    {EDungeonCostTime, &DungeonDialog::RefreshChallengeCostTime},
    {EDungeonCostTimeRank, &DungeonDialog::RefreshChallengeRank},
    {EInstantDungeonStatus, &InstantDungeonManager::OnDungeonState},

    {EAdventureStatus, &AdventureRunManager::ApplyAdventureStatus},
    {EAdventureOver, &AdventureRunManager::OnAdventureOver},
    {EAdventureGlobalMobDead, &AdventureRunManager::OnMobCleared},
    {EMapFragment, &AdventureMapFragmentManager::RefreshMapFragment},

    {EInventoryInfo, &InventoryManager::OnRoleInventoryData},
    {EInventoryItemList, &InventoryManager::OnRoleInventoryItemData60002},
    {EInventoryEquipmentList, &InventoryManager::OnRoleInventoryItemData60003},
    {EInventoryItemAdd, &InventoryManager::OnItemData60004},
    {EInventoryItemUpdate, &InventoryManager::OnItemData60005},
    {EEquipmentList, &EquipmentManager::OnRoleEquipmentData},
    {EInventorySuppliesList, &InventoryManager::OnRoleInventoryItemData60007},
    {EInventorySpecialList, &InventoryManager::OnRoleInventoryItemData60010},
    {EInventoryBagList, &BagManager::OnBagData},
    {EDeleteItem, &InventoryManager::OnInt64Array2Data},
    {EUnInstallEquipment, &EquipmentManager::OnInt64Data},
    {EEquipmentUpdate, &EquipmentManager::OnRoleEquipmentValue62000},
    {EEquipmentAdd, &EquipmentManager::OnRoleEquipmentValue62001},

    {ECheckGems, &OnGems},
    {EChangeSkin, &ToIdListeners},
    {EGetJobUnlockSkins, &SkinManager::OnInt32Array2Data},

    {ECheckAccountVipLeftTimes, &GemShopDialog::RefreshVipDays},
    {ECheckRoleTradeSlot, &ExchangePutDialog::RefreshTradeSlot},
    {EGetRoleVipLeftTimes, &OnCardDays},
    {EGetItemLeftBuyTimes, &BuyItemDialog::RefreshLimitInfo},

    {EExGetGoodsList, &ToTypeListeners<proto::ExGoodsData>},
    {EExRefresh, &ToSignalListeners},
    {EExCheckLowestPrice, &ExchangePutDialog::RefreshSinglePrice},
    {EExGetGoodsBuyerName, &ItemDetailManager::OnExBuyerInfo},
    {EExGemGetGoodsList, &ToTypeListeners<proto::ExGemGoodsData>},
    {EExGemRefresh, &ToSignalListeners},
    {EExGemCheckLowestPrice, &GemExchangePutDialog::RefreshSinglePrice},
    {EExGemCheckRoleTradeSlot, &GemExchangePutDialog::RefreshTradeSlot},

    {ENotLogin, &HttpApiClient::ShowDisconnectedDialog},
};

}  // namespace

// Must run once the dispatcher stands and before a connection can bring messages, which is why
// SetUpClient calls it right after the managers are made and checked.
void FillMessageRoutes() {
  CommonDataDispatcher& dispatcher = CommonDataDispatcher::GetInstance();
  for (const Route& route : kRoutes) dispatcher.SetHandler(route.id, route.handler);
}

}  // namespace game
