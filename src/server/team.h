#pragma once

#include <cstdint>
#include <vector>

#include "server/requests.h"

namespace game::server {

// Everything that another device needs to let the role fight.
proto::TeamMemberValue MemberValue(const Role& role);

// The team as this role gets it, under a new version.
proto::TeamData TeamValue(World& world, Role& role);

// Tells the whole team what a role has become. Only this changes its hero; other messages reach
// the screens alone.
void SendMember(World& world, Role& role);

// Makes a team of roles that have been alone, the leader first, and tells each of them.
void FormTeam(World& world, const std::vector<std::int64_t>& roleIds);

Topic TeamTopic();

}  // namespace game::server
