#pragma once

#include "core/data/fwd.h"
#include "engine/scene/object.h"
#include "engine/ui/label.h"

namespace game {

// Whether the guild has the level that the boss asks for; covers a boss that is locked, and says
// why.
bool IsUnlocked(const GuildHunterBossTemplate& boss, engine::Object& cover, engine::Label& text);

// Asks the server for a fight against the boss. False, with a notice, where it can't be asked now.
bool CallGuildBoss(const GuildHunterBossTemplate& boss, int message);

}  // namespace game
