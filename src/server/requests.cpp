/*
 * Turns an envelope from a client into a call of the handler for its data type. Receive looks up
 * the account and the role, the matching Route parses the body into the class that its handler
 * takes, and Answer builds the Visitor, Holder or Player to go with it. If the handler needs an
 * account or a role that wasn't found, the request ends there without an answer.
 */
#include "server/requests.h"

#include <algorithm>
#include <functional>
#include <string_view>
#include <type_traits>

#include "proto/parse.h"

namespace game::server {

namespace {

struct Call {
  World& world;
  Client& client;
  Account* account;
  Role* role;
  std::string_view body;
};

template <class Who, class... Body>
void Answer(const Call& call, void (*handler)(Who, Body...), const std::decay_t<Body>&... body) {
  const Visitor visitor{call.world, call.client};
  if constexpr (std::is_same_v<Who, Visitor>) {
    handler(visitor, body...);
  } else if constexpr (std::is_same_v<Who, Holder>) {
    if (call.account) handler({visitor, *call.account}, body...);
  } else {
    // The account needs no check of its own: Receive sets a role only after it has found the
    // account.
    if (call.role) handler({{visitor, *call.account}, *call.role}, body...);
  }
}

// The body's class follows from the handler.
struct Route {
  std::int32_t id;
  std::function<void(const Call&)> answer;

  template <class Who>
  Route(std::int32_t id, void (*handler)(Who))
      : id(id), answer([handler](const Call& call) { Answer(call, handler); }) {}

  template <class Who, class Body>
  Route(std::int32_t id, void (*handler)(Who, const Body&))
      : id(id), answer([handler](const Call& call) {
          // A body that can't be parsed ends the request here, without an answer.
          if (const auto body = Parse<Body>(call.body)) Answer(call, handler, *body);
        }) {}
};

// Others are passed over, the heartbeat among them.
const Route kRoutes[] = {
    {ENotice, &OnNotice},
    {EDiscord, &OnDiscord},
    {ERoleChat, &OnChat},
    {ERoleSkillList, &OnSkillList},
    {ERoleAddSkill, &OnAddSkill},
    {ERoleAddAbility, &OnAddAbility},
    {ERoleDisableSkill, &OnDisableSkill},
    {ERoleGlobalBuffList, &OnGlobalBuffList},
    {ERoleBuffList, &OnBuffList},
    {EServerEventList, &OnServerEventList},
    {ECheckTeamData, &OnCheckTeam},
    {EMapOtherRole, &OnMapOtherRole},
    {EChangeMap, &OnChangeMap},
    {ERoleJoinGame, &OnJoinGame},
    {EMapMobKill, &OnMobKill},
    {EInventoryInfo, &OnInventoryInfo},
    {EInventoryShowItem2Other, &OnShowItem},
    {ECheckGems, &OnCheckGems},
    {EUnlockSkin, &OnUnlockSkin},
    {EChangeSkin, &OnChangeSkin},
    {EGetJobUnlockSkins, &OnGetJobUnlockSkins},
};

// From now on the role is to be found here, and only here.
void Bind(World& world, Client& client, const Role& role) {
  // Without this return, each further request of the same role would clear the flags below.
  if (client.roleId == role.id()) return;
  if (Client* former = world.ClientOf(role)) former->roleId = 0;
  client.roleId = role.id();
  client.hasInventory = client.hasSkills = client.isInWorld = false;
}

}  // namespace

void Receive(World& world, Client& client, const proto::CommonData& envelope) {
  Call call{world, client, nullptr, nullptr, envelope.data()};
  if (envelope.accountid() != 0) {
    call.account = world.FindAccount(envelope.accountid(), envelope.pass());
    // A wrong id or pass ends the request before a route is looked up, even for handlers that need
    // no account.
    if (!call.account) return client.Send(ENotLogin);
    // Before it enters the world, a client names the role of an earlier run, whosever that was.
    Role* role = world.FindRole(envelope.roleid());
    // With somebody else's role the call goes on without one, so handlers that take a Visitor or
    // Holder still run.
    if (role && role->accountId == call.account->id) {
      call.role = role;
      Bind(world, client, *role);
    }
  }
  const auto route = std::ranges::find(kRoutes, envelope.data_type(), &Route::id);
  if (route != std::end(kRoutes)) route->answer(call);
}

}  // namespace game::server
