#pragma once

#include <string_view>

#include "server/world.h"

namespace game::server {

// To the chat, which keeps it. Whoever isn't there hears it once he is back.
void SendNews(const World& world, Role& role, Notice notice, std::string_view about = {});
// The same for what others decide about the role: whoever is there sees it at once.
void Inform(const World& world, Role& role, Notice notice);

// To a player who is back, or has been silent.
void TellMissedNews(World& world, Role& role);

}  // namespace game::server
