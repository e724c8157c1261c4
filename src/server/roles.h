#pragma once

#include <string>

#include "core/data/fwd.h"
#include "server/requests.h"

namespace game::server {

// A role of level 1 on the start map, with its first skill learned.
Role& AddRole(World& world, std::int64_t id, const JobTemplate& job, const std::string& name);

// Roles that nobody plays stand in the village and answer when they are spoken to, so that a player
// who is alone meets somebody.
void AddMadeUpRoles(World& world);

void OnSkillList(Player player);

// Attributes, skills and buffs.
Topic RoleTopic();

}  // namespace game::server
