#pragma once

#include "server/world.h"

namespace game::server {

// Puts the role on a map, before the monsters of its first wave.
void EnterMap(World& world, Role& role, int mapIndex);

// Leads everybody who is travelling on to the next map once it is time.
void MoveTravellers(World& world);

}  // namespace game::server
