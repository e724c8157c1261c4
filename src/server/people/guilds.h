#pragma once

#include <vector>

#include "server/base/topic.h"

namespace game::server {

// All members of the role's guild; it alone without one.
std::vector<Role*> GuildOf(World& world, Role& role);

// Both 0 without one.
std::int64_t GuildIdOf(World& world, const Role& role);
int GuildLevelOf(World& world, const Role& role);

// What became of the role's last one.
Notice WhyOutOfGuild(Role& role);

// Whether the role may ask the other one into its guild.
bool CanInvite(World& world, const Role& role, const Role& other);

Topic GuildTopic();

}  // namespace game::server
