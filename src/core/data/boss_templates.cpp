/*
 * Answers for a world boss by lookup: the lines it speaks by language, its attributes by type.
 */
#include "core/data/boss_templates.h"

namespace game {

std::string WorldBossTemplate::GetSpawnDialogue() const {
  return Translated(spawnDialogues, spawnDialogue);
}

std::string WorldBossTemplate::GetDeadDialogue() const {
  return Translated(deadDialogues, deadDialogue);
}

IntValue WorldBossTemplate::GetStateValue(StateType type) const {
  return KeyValueLookup(states, type);
}

}  // namespace game
