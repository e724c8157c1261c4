#pragma once

#include "server/base/world.h"

namespace game::server {

// Everything that another device needs to let the role fight. Somebody whom nobody plays is as
// strong as the viewer.
proto::TeamMemberValue ValueFor(const World& world, const Role& member, const Role& viewer);

// Tells the whole team what a role has become. Only this changes its hero; other messages reach
// the screens alone.
void SendMember(World& world, Role& role);
void SendMemberToOthers(World& world, Role& role);
// Tells the role of its comrades, who are always as strong as it is.
void SendComrades(World& world, Role& role);

}  // namespace game::server
