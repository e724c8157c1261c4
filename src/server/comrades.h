#pragma once

#include "server/world.h"

namespace game::server {

// A role that nobody plays, as strong and as well armed as the player whom it fights for or
// against.
proto::TeamMemberValue ComradeValue(const World& world, const Role& comrade, const Role& player);

}  // namespace game::server
