#pragma once

#include "server/base/topic.h"

namespace game::server {

// Tells the player whom he has found so far. Nothing while he looks for nobody.
void SendMatch(World& world, Role& role);
// The party found for a dungeon is dissolved, and the player told so. Nothing without one.
void EndMatch(World& world, Role& role);
// Whether it is whole, and for this dungeon.
bool HasParty(Role& role, int dungeon);
// Those who have been found so far, the role itself among them.
std::vector<Role*> PartyOf(World& world, Role& role);

// Finds players for a dungeon.
Topic MatchingTopic();

}  // namespace game::server
