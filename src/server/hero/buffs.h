#pragma once

#include "core/data/supplies_records.h"
#include "server/base/topic.h"

namespace game::server {

// Begins anew when the role has it already. The hero's attributes change with it.
void AddBuff(World& world, Role& role, const BuffAttackDetail& buff);

// A client that comes into the world drops any list that is no newer than its own.
void RenewBuffs(World& world, Role& role);

// What potions do, and potions that are drunk by themselves.
Topic BuffTopic();

}  // namespace game::server
