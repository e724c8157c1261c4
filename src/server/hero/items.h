#pragma once

#include "core/data/fwd.h"
#include "server/base/topic.h"

namespace game::server {

// Whether the role's level allows it.
bool MayUse(const Role& role, const ItemTemplate& item);

// What is done with the things in the bag: using, selling, locking and crafting them.
Topic ItemTopic();

}  // namespace game::server
