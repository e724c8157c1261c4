#pragma once

#include "server/requests.h"

namespace game::server {

// Membership cards, which let a role do more for some days.
enum class Card { kAutoUse = 1, kShop };

void GiveCard(World& world, Role& role, Card card, int days);
int CountCardDays(const World& world, Role& role, Card card);

Topic CardTopic();

}  // namespace game::server
