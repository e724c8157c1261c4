#pragma once

#include "server/base/topic.h"

namespace game::server {

// Dungeons are fought wave by wave within a time. Whoever leaves one can go on until that is over.
Topic DungeonTopic();

}  // namespace game::server
