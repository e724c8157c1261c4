#pragma once

#include <cstdint>
#include <vector>

#include "server/base/topic.h"

namespace game::server {

// The team as this role gets it, under a new version.
proto::TeamData TeamValue(World& world, Role& role);

// Makes a team of roles that have been alone, the leader first, and tells each of them.
void FormTeam(World& world, const std::vector<std::int64_t>& roleIds);

// Whether there is room for the newcomer. Comrades give way to players, and after them whoever
// isn't played.
bool HasRoom(World& world, Role& member, const Role& newcomer);
// From the team that it is in now, if any, to that of the member.
void JoinTeam(World& world, Role& member, Role& newcomer);

void LeaveTeam(World& world, Role& role);
// If nobody plays the role, and no player of its team is there: somebody else looks for company.
void LeaveDeserted(World& world, Role& comrade);

// Invitations, and the changes of a team.
Topic TeamTopic();

}  // namespace game::server
