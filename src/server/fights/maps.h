#pragma once

#include "server/base/topic.h"

namespace game::server {

// Puts the role on a map, before the monsters of its first wave.
void EnterMap(World& world, Role& role, int mapIndex);

// The way into the world, journeys, and the monsters and players met there.
Topic MapTopic();

}  // namespace game::server
