#pragma once

#include "server/requests.h"

namespace game::server {

// Challenges of players on the same map.
Topic MapBattleTopic();

}  // namespace game::server
