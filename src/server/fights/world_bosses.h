#pragma once

#include "server/base/topic.h"

namespace game::server {

// Bosses that everybody fights together: some wander the world map, others are summoned with an
// item and go by themselves.
Topic WorldBossTopic();

}  // namespace game::server
