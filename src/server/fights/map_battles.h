#pragma once

#include "server/base/topic.h"

namespace game::server {

// The challenges that the role may still make today. Some maps ask for them.
int CountChallenges(const World& world, Role& role);

// From the attack on, which its player hears of once the curtain is open.
bool IsInMapBattle(World& world, const Role& role);

// Challenges of players on the same map, and the battles that follow.
Topic MapBattleTopic();

}  // namespace game::server
