/*
 * GiveCard lengthens a role's card; CountCardDays tells whether it still runs.
 */
#pragma once

#include "proto/meanings.h"
#include "server/base/topic.h"

namespace game::server {

void GiveCard(World& world, Role& role, Card card, int days);
int CountCardDays(const World& world, Role& role, Card card);

Topic CardTopic();

}  // namespace game::server
