#pragma once

#include "server/base/topic.h"

namespace game::server {

// Whether the role wants to hear nothing of the other.
bool HasBlocked(World& world, Role& role, const Role& other);

// Tells those who are there that a friend of theirs has come.
void TellFriends(World& world, const Role& role);

// Friends, whom a role has blocked, and what one may see of another player.
Topic FriendTopic();

}  // namespace game::server
