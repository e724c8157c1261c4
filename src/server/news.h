#pragma once

#include "server/world.h"

namespace game::server {

// To a player who is back, or has been silent: what he has missed.
void TellNews(World& world, Role& role);

}  // namespace game::server
