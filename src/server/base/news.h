#pragma once

#include <string_view>

#include "server/base/world.h"

namespace game::server {

// What others do reaches each player once: as it happens, or when he is back. Only whose line
// breaks seconds after it hears it again.

// To the chat, which keeps it.
void SendNews(const World& world, Role& role, Notice notice, std::string_view about = {});
// What others decide about the role: whoever is there sees it at once.
void Inform(const World& world, Role& role, Notice notice);
// What whoever is there has seen himself.
void KeepNews(const World& world, Role& role, Notice notice, std::string_view about = {});

// The player has said something. Over a new line, he may have missed what came after his last word.
void SettleNews(const World& world, Role& role, bool isNewLine);
// To a player who is back, or has been silent.
void TellMissedNews(World& world, Role& role);

}  // namespace game::server
