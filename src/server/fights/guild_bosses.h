#pragma once

#include "server/base/topic.h"

namespace game::server {

// Bosses of the guild hall: some are hunted alone, others wear down under the whole guild.
Topic GuildBossTopic();

}  // namespace game::server
