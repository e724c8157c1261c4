#pragma once

#include <google/protobuf/repeated_field.h>

#include "combat/fwd.h"

namespace game {

// Fighters who are somebody else's to move: each client plays its own side, and the server hands on
// where the others stand and how they are. Between two messages they fight on by themselves here,
// so a hero's hit points only ever rise to what is told, and a monster's only fall. At 0 both die.
void RaiseHp(CombatUnit& hero, int hp);
void LowerHp(CombatUnit& monster, int hp);

// By x and y. What is no place on the map moves nobody.
void PlaceAsTold(CombatUnit& unit, const google::protobuf::RepeatedField<float>& place);

}  // namespace game
