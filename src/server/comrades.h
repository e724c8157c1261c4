#pragma once

#include "server/world.h"

namespace game::server {

// Roles that nobody plays stand in the village and answer when they are spoken to, so that a player
// who is alone meets somebody. They go along with whoever takes them into his team.
void AddComrades(World& world);

void SendHome(World& world, Role& comrade);

// Those in the role's team come to the map where it is.
void BringComrades(World& world, Role& role);

// A comrade, as strong and as well armed as the player whom he fights for or against.
proto::TeamMemberValue ComradeValue(const World& world, const Role& comrade, const Role& player);

}  // namespace game::server
