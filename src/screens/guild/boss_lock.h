#pragma once

#include "core/data/fwd.h"
#include "engine/scene/object.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"

namespace game {

// Locks the button of a boss that asks for a higher guild level, and says so.
void ShowGuildLimit(const GuildHunterBossTemplate& boss, engine::Button& button,
                    engine::Object& cover, engine::Label& text);

// Asks the server for a fight against the boss. False, with a notice, during another fight.
bool CallGuildBoss(const GuildHunterBossTemplate& boss, int message);

}  // namespace game
