#pragma once

#include "server/base/world.h"

namespace game::server {

// Roles that nobody plays stand in the village and answer when they are spoken to, so that a player
// who is alone meets somebody. They go along with whoever takes them into his team: each player of
// it has them at his side, wherever he is.
void AddComrades(World& world);

void SendHome(Role& comrade);

}  // namespace game::server
