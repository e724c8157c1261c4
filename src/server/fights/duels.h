#pragma once

#include "server/base/topic.h"

namespace game::server {

// Duels with friends, and duels for points with opponents of the same tier. Clients fight them by
// themselves.
Topic DuelTopic();

}  // namespace game::server
