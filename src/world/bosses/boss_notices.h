#pragma once

#include <cstdint>
#include <string_view>

namespace game {

// What a boss of the open world says to everybody when it comes and when it has fallen, shown like
// any other notice of the server. A number that no boss has says nothing.
void TellBossSpawned(int index);
void TellBossDead(int index);

// To whoever has fought one until the time was over: how much of it is left.
void TellTimeOver(std::string_view boss, std::int64_t hp, std::int64_t highest);

}  // namespace game
