/*
 * Builds the messages that describe a team and sends them to its members. The team is held
 * together by the team id in each role's state, which is the leader's role id, or 0 for a role
 * that is alone. TeamValue stamps the role with a new version, which OnCheckTeam compares with the
 * client's.
 */
#include "server/team.h"

namespace game::server {

proto::TeamMemberValue MemberValue(const Role& role) {
  proto::TeamMemberValue value;
  *value.mutable_statedata() = role.state();
  *value.mutable_roleequipmentdata() = role.data.roleequipmentdata();
  *value.mutable_skilldata() = role.data.skilldata();
  // The call creates the empty part, so that the receiver finds it present.
  value.mutable_roleartifactdata();
  return value;
}

proto::TeamData TeamValue(World& world, Role& role) {
  role.teamVersion = world.NextNumber();
  // A role that is alone is shown as the leader of its own team.
  const std::int64_t leader = role.state().teamid() != 0 ? role.state().teamid() : role.id();
  proto::TeamData team;
  team.set_id(leader);
  team.set_leaderid(leader);
  team.set_version(role.teamVersion);
  for (const Role* member : world.TeamOf(role)) *team.add_teammembervalues() = MemberValue(*member);
  return team;
}

void SendMember(World& world, Role& role) {
  const proto::TeamMemberValue value = MemberValue(role);
  for (const Role* member : world.TeamOf(role)) world.Send(*member, ERefreshTeamMember, value);
}

void FormTeam(World& world, const std::vector<std::int64_t>& roleIds) {
  // Every id is set before the first message goes out, or the first members would be told of an
  // incomplete team.
  for (const std::int64_t id : roleIds) world.roles.at(id).state().set_teamid(roleIds.front());
  for (const std::int64_t id : roleIds) {
    Role& role = world.roles.at(id);
    world.Send(role, ERefreshTeamAllMember, TeamValue(world, role));
  }
}

namespace {

void OnCheckTeam(Player player, const proto::Int64Data& version) {
  if (version.value() >= player.role.teamVersion) return;
  player.client.Send(ERefreshTeamAllMember, TeamValue(player.world, player.role));
}

void SendMembers(Player player) {
  for (const Role* member : player.world.TeamOf(player.role)) {
    player.client.Send(ERefreshTeamMember, MemberValue(*member));
  }
}

}  // namespace

Topic TeamTopic() {
  return {.routes = {{ECheckTeamData, &OnCheckTeam}}, .welcomeBack = &SendMembers};
}

}  // namespace game::server
