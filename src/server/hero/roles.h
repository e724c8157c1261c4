#pragma once

#include <string>

#include "core/data/fwd.h"
#include "server/base/topic.h"

namespace game::server {

// A role of level 1 on the start map, with its first skill learned.
Role& AddRole(World& world, std::int64_t id, const JobTemplate& job, const std::string& name);

// Whether a book of this level would open something: the skill is one of the role's job, and not
// open so far yet.
bool MayUnlock(const World& world, Role& role, const SkillTemplate& skill, int level);
void UnlockSkill(World& world, Role& role, const SkillTemplate& skill, int level);

void OnSkillList(Player player);

// Attributes, skills and soul power.
Topic RoleTopic();

}  // namespace game::server
