/*
 * Keeps teams of players and comrades. A team has no object of its own: the roles in it carry the
 * leader's id as their team id, and 0 stands for no team. The handlers check a request and then go
 * through JoinTeam or LeaveTeam, and these, like a transfer or a lost leader, end in Reform, which
 * settles the leader, dissolves what is no team any more and tells the members. JoinTeam counts on
 * HasRoom having been asked first. As time passes, a lost leader is replaced and changed statuses
 * are sent.
 */
#include "server/people/team.h"

#include <algorithm>
#include <iterator>
#include <tuple>
#include <utility>

#include "core/rules.h"
#include "proto/meanings.h"
#include "proto/numbers.h"
#include "server/base/members.h"
#include "server/base/news.h"
#include "server/base/notes.h"
#include "server/base/places.h"
#include "server/people/comrades.h"
#include "server/people/invitation.h"
#include "server/people/matching.h"

namespace game::server {

namespace {

// A type of its own, since notes are looked up by type: questions about teams do not mix with
// other invitations.
struct TeamInvitations : Invitations {};

// What the client was told last, as a flat list of pairs: for roles 7 and 9 it holds 7, status of
// 7, 9, status of 9. Empty makes the next pass send all of it.
struct Statuses {
  proto::Int64Array2Data sent;
};

void SendTeam(World& world, Role& role) {
  world.Send(role, ERefreshTeamAllMember, TeamValue(world, role));
}

bool IsLeader(const Role& role) {
  return role.state().teamid() == role.id();
}

// Whose line was cut will be back in a moment, unless he plays another of his roles by now.
bool IsPlayed(World& world, const Role* role) {
  const auto isThere = [&world](const Role* other) { return world.IsPresent(*other); };
  if (role->IsComrade()) return false;
  return isThere(role) ||
         (!world.IsSilent(*role) &&
          std::ranges::none_of(world.RolesOf(world.accounts.at(role->accountId)), isThere));
}

// Who is played leads before who has gone, and he before a comrade. A team of one is none, and
// comrades do not stay without a player.
void Reform(World& world, const std::vector<Role*>& members, std::int64_t leader) {
  const bool isTeam = members.size() > 1 && !std::ranges::all_of(members, &Role::IsComrade);
  if (isTeam) {
    // Compared from left to right, so the wanted leader only wins among equals. If a played A
    // hands over to B, who has gone, A has (true, true, false) and B (false, true, true): A stays
    // leader.
    const auto claim = [&](const Role* role) {
      return std::tuple(IsPlayed(world, role), !role->IsComrade(), role->id() == leader);
    };
    leader = (*std::ranges::max_element(members, {}, claim))->id();
  }
  // All team ids are set before anybody is told, because TeamValue reads the whole team.
  for (Role* member : members) {
    world.SetTeam(*member, isTeam ? leader : 0);
    if (!member->IsComrade()) continue;
    if (isTeam) {
      member->position.reset();
    } else {
      SendHome(*member);
    }
  }
  for (Role* member : members) SendTeam(world, *member);
}

// Counts the member himself too, unlike HasMates.
bool IsTeamPlayed(World& world, Role& member) {
  return std::ranges::any_of(world.TeamOf(member),
                             [&world](const Role* role) { return IsPlayed(world, role); });
}

// Players at his side, not only comrades.
bool HasMates(World& world, Role& role) {
  return std::ranges::any_of(
      world.TeamOf(role), [&](const Role* mate) { return mate != &role && IsPlayed(world, mate); });
}

// Whose place in a full team the newcomer takes: a comrade's, if he is a player, and else that of a
// mate whom nobody plays by now. None: there is no room.
Role* FindWhoGivesWay(World& world, std::vector<Role*> members, const Role& newcomer) {
  // Comrades move to the front so that they are found first; the list is a copy, and the caller's
  // order stays. A comrade as newcomer displaces no other comrade, only a player who has gone.
  std::ranges::stable_partition(members, &Role::IsComrade);
  const auto givesWay = std::ranges::find_if(members, [&](const Role* member) {
    return !IsPlayed(world, member) && !(member->IsComrade() && newcomer.IsComrade());
  });
  return givesWay != members.end() ? *givesWay : nullptr;
}

// For whom others have decided it.
void SendAway(World& world, Role& member) {
  LeaveTeam(world, member);
  Inform(world, member, Notice::kOutOfTeam);
}

// Whoever plays leads before whoever has gone.
void ReplaceLostLeader(World& world, Role& role) {
  Role* leader = world.FindRole(role.state().teamid());
  // Only a played member takes over, so a team that all have left keeps its leader until one is
  // back. After the first takeover the leader is played, and the other members stop here.
  if (!leader || leader == &role || IsPlayed(world, leader) || !IsPlayed(world, &role)) return;
  Reform(world, world.TeamOf(role), leader->id());
}

// --- Requests.

void OnCheckTeam(Player player, const proto::Int64Data& version) {
  if (version.value() < player.role.teamVersion) SendTeam(player.world, player.role);
}

void OnInvite(Player player, const proto::Int64Data& id) {
  World& world = player.world;
  Role& role = player.role;
  Role* invited = world.FindRole(id.value());
  if (!invited || invited == &role) return player.client.Tell(Notice::kNoSuchPlayer);
  if (!world.IsPresent(*invited)) return player.client.Tell(Notice::kNotOnline);
  // A comrade whose team nobody plays is set free first, and can then be invited like one without
  // a team.
  LeaveDeserted(world, *invited);
  if (HasMates(world, *invited)) return player.client.Tell(Notice::kInTeam);
  if (!HasRoom(world, role, *invited)) return player.client.Tell(Notice::kNoRoom);
  // Comrades are not asked; they join at once.
  if (invited->IsComrade()) {
    JoinTeam(world, role, *invited);
    return player.client.Tell(Notice::kDone);
  }
  proto::TeamInviteData question;
  question.set_teamid(role.state().teamid());
  question.set_targetid(invited->id());
  question.set_inviterolename(role.state().name());
  question.set_inviteroleid(role.id());
  question.set_createtime(world.Now() / kSecond);
  player.client.Tell(NoteOf<TeamInvitations>(*invited).Ask(world, role, *invited, role.id(),
                                                           ETeamInviteMember, question));
}

// Whoever has found mates since he was asked keeps them, and takes in who has asked him.
void OnAccept(Player player) {
  World& world = player.world;
  // The question is used up here, even if a check below turns the player away.
  Role* member = world.FindRole(NoteOf<TeamInvitations>(player.role).Answer());
  if (!member) return player.client.Tell(Notice::kGone);
  const std::vector<Role*> team = world.TeamOf(*member);
  if (std::ranges::count(team, &player.role) > 0) return player.client.Tell(Notice::kDone);
  // It is enough that one player of the team is there; the asker himself may have gone.
  const auto isThere = [&](const Role* mate) {
    return !mate->IsComrade() && world.IsPresent(*mate);
  };
  if (std::ranges::none_of(team, isThere)) return player.client.Tell(Notice::kNotOnline);
  Role* newcomer = &player.role;
  if (HasMates(world, player.role)) {
    if (HasMates(world, *member)) return player.client.Tell(Notice::kInTeam);
    // The asker becomes the newcomer, as JoinTeam would otherwise take the player away from his
    // mates. Room is checked after the swap because it is the receiving team that needs it.
    std::swap(member, newcomer);
  }
  if (!HasRoom(world, *member, *newcomer)) return player.client.Tell(Notice::kNoRoom);
  JoinTeam(world, *member, *newcomer);
}

void OnLeave(Player player) {
  LeaveTeam(player.world, player.role);
}

// None unless the player leads the team that the role is in.
Role* FindLed(Player player, std::int64_t id) {
  Role* member = player.world.FindRole(id);
  const bool isLed =
      member && member != &player.role && member->state().teamid() == player.role.id();
  if (!isLed) player.client.Tell(Notice::kConditionUnmet);
  return isLed ? member : nullptr;
}

void OnTransfer(Player player, const proto::Int64Data& id) {
  const Role* member = FindLed(player, id.value());
  if (!member) return;
  Reform(player.world, player.world.TeamOf(player.role), id.value());
  // Reform may have kept the player as leader, because a comrade or somebody who has gone ranks
  // below him. Only then is he told why.
  if (!IsLeader(player.role)) return;
  player.client.Tell(member->IsComrade() ? Notice::kConditionUnmet : Notice::kNotOnline);
}

void OnKick(Player player, const proto::Int64Data& id) {
  Role* member = FindLed(player, id.value());
  if (!member) return;
  SendAway(player.world, *member);
}

void SendTeamAgain(Player player) {
  SendTeam(player.world, player.role);
  for (const Role* member : player.world.TeamOf(player.role)) {
    player.client.Send(ERefreshTeamMember, ValueFor(player.world, *member, player.role));
  }
  // Forgotten, so that the statuses are sent again on the next pass even if none has changed.
  NoteOf<Statuses>(player.role) = {};
}

MemberStatus StatusOf(const World& world, Role& member) {
  if (member.IsComrade()) return MemberStatus::kComrade;
  if (!world.IsPresent(member)) return MemberStatus::kOffline;
  return IsOnOwnMap(member) ? MemberStatus::kOnline : MemberStatus::kFights;
}

// Of all who fight beside the player, whenever one has changed.
void SendStatuses(World& world, Role& role) {
  const Client* client = world.ClientOf(role);
  // Nothing is remembered as sent while the client is not in the world.
  if (!client || !client->isInWorld) return;
  std::vector<Role*> company = world.TeamOf(role);
  std::ranges::copy(PartyOf(world, role), std::back_inserter(company));
  proto::Int64Array2Data statuses;
  for (Role* member : company) {
    statuses.add_values(member->id());
    statuses.add_values(static_cast<std::int64_t>(StatusOf(world, *member)));
  }
  proto::Int64Array2Data& sent = NoteOf<Statuses>(role).sent;
  if (std::ranges::equal(sent.values(), statuses.values())) return;
  sent = statuses;
  world.Send(role, ETeamMemberStatus, statuses);
}

}  // namespace

// Each call gives the role a new version, which OnCheckTeam compares with the client's. A role
// without a team is shown as the leader of its own, under its own id.
proto::TeamData TeamValue(World& world, Role& role) {
  role.teamVersion = world.NextNumber();
  const std::int64_t leader = role.state().teamid() != 0 ? role.state().teamid() : role.id();
  proto::TeamData team;
  team.set_id(leader);
  team.set_leaderid(leader);
  team.set_version(role.teamVersion);
  for (const Role* member : world.TeamOf(role)) {
    *team.add_teammembervalues() = ValueFor(world, *member, role);
  }
  return team;
}

// The list must not be empty, and its ids must exist. The first one leads unless another has a
// better claim in Reform.
void FormTeam(World& world, const std::vector<std::int64_t>& roleIds) {
  std::vector<Role*> members;
  for (const std::int64_t id : roleIds) members.push_back(&world.roles.at(id));
  Reform(world, members, roleIds.front());
}

bool HasRoom(World& world, Role& member, const Role& newcomer) {
  const std::vector<Role*> members = world.TeamOf(member);
  return members.size() < kTeamSize || FindWhoGivesWay(world, members, newcomer);
}

// The newcomer leaves his old team before the members are read. In a full team somebody must be
// able to give way, since the result is used without a check: call HasRoom first.
void JoinTeam(World& world, Role& member, Role& newcomer) {
  LeaveTeam(world, newcomer);
  std::vector<Role*> members = world.TeamOf(member);
  const std::int64_t leader = members.front()->id();
  if (members.size() == kTeamSize) {
    Role* mate = FindWhoGivesWay(world, members, newcomer);
    SendAway(world, *mate);
    // SendAway has changed the team, but not this list.
    std::erase(members, mate);
  }
  members.push_back(&newcomer);
  Reform(world, members, leader);
}

void LeaveTeam(World& world, Role& role) {
  const std::int64_t leader = role.state().teamid();
  if (leader == 0) return;
  // The others are read while the role still has its team id. If a player leaves a single comrade
  // behind, Reform gets a list of one, sets its team to 0 and sends it home.
  std::vector<Role*> others = world.TeamOf(role);
  std::erase(others, &role);
  world.SetTeam(role, 0);
  // Reform sees only the others, so a comrade who leaves is sent home here.
  if (role.IsComrade()) SendHome(role);
  SendTeam(world, role);
  Reform(world, others, leader);
}

void LeaveDeserted(World& world, Role& comrade) {
  if (comrade.IsComrade() && !IsTeamPlayed(world, comrade)) LeaveTeam(world, comrade);
}

Topic TeamTopic() {
  return {.routes = {{ECheckTeamData, &OnCheckTeam},
                     {ETeamInviteMember, &OnInvite},
                     {EAcceptTeamInvite, &OnAccept},
                     {ELeaveTeam, &OnLeave},
                     {ETransferTeamLeader, &OnTransfer},
                     {ETeamKickMember, &OnKick}},
          .passTimeFor =
              [](World& world, Role& role) {
                ReplaceLostLeader(world, role);
                SendStatuses(world, role);
              },
          .welcomeBack = &SendTeamAgain,
          .enter = [](World&, Role& role) { NoteOf<Statuses>(role) = {}; }};
}

}  // namespace game::server
