#pragma once

#include "proto/proto_data.pb.h"
#include "server/world.h"

namespace game::server {

// What a handler knows of the client that asks. A request is passed over when its handler wants to
// know more than the envelope says.
struct Visitor {
  World& world;
  Client& client;
};
struct Holder : Visitor {
  Account& account;
};
struct Player : Holder {
  Role& role;
};

// Takes an envelope that a client has sent: checks whom it names and calls the handler of its id.
void Receive(World& world, Client& client, const proto::CommonData& envelope);

// --- What everybody asks for.
void OnNotice(Visitor, const proto::Int32Array2Data& known);
void OnDiscord(Visitor);
void OnServerEventList(Holder, const proto::Int64Data& version);
void OnGlobalBuffList(Holder, const proto::Int64Data& version);

// --- Gems and skins of the account.
void OnCheckGems(Holder);
void OnGetJobUnlockSkins(Holder, const proto::Int32Data& job);
void OnUnlockSkin(Holder, const proto::Int32Array2Data& jobAndSkin);
void OnChangeSkin(Holder, const proto::IntArrayData& roleJobAndSkin);

// --- The role.
void OnSkillList(Player);
void OnAddSkill(Player, const proto::Int32Data& skill);
void OnDisableSkill(Player, const proto::Int32Data& skill);
void OnAddAbility(Player, const proto::Int32Array2Data& points);
void OnBuffList(Player, const proto::Int64Data& version);
void OnCheckTeam(Player, const proto::Int64Data& version);
void OnInventoryInfo(Player);

// --- Maps.
void OnJoinGame(Player);
void OnChangeMap(Player, const proto::Int32Data& map);
void OnMobKill(Player, const proto::RoleMapData& report);
void OnMapOtherRole(Player, const proto::OtherPlayerStatus& status);

// --- Chat.
void OnChat(Player, const proto::RoleChatData& line);
void OnShowItem(Player, const proto::IntArrayData& item);

}  // namespace game::server
