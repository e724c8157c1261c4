#pragma once

namespace game {

// What a boss of the open world says to everybody when it comes and when it has fallen, shown like
// any other notice of the server. A number that no boss has says nothing.
void TellBossSpawned(int index);
void TellBossDead(int index);

}  // namespace game
