#pragma once

#include "server/net/requests.h"

namespace game::server {

// Whether somebody has put something on the market for this role alone.
bool HasGift(World& world, const Role& role);

// What players sell one another, for soul stones or for gems. Those whom nobody plays offer a few
// things every day.
Topic MarketTopic();

}  // namespace game::server
