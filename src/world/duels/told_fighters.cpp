/*
 * Applies told hit points and places to units that also fight on here. Both hit point functions
 * first ask Survives, which kills at 0 and leaves the dead as they are.
 */
#include "world/duels/told_fighters.h"

#include <cmath>

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/movement.h"

namespace game {

namespace {

// Whether it lives on.
bool Survives(CombatUnit& unit, int hp) {
  if (unit.IsDeadOrInactive()) return false;
  if (hp != 0) return true;
  unit.SetHp(0);
  unit.Release();
  return false;
}

}  // namespace

void RaiseHp(CombatUnit& hero, int hp) {
  // A hero at 80 who is told 60 keeps 80; told 95, he gets 95.
  if (Survives(hero, hp) && hp > hero.vitals.hp.Value()) hero.SetHp(hp);
}

void LowerHp(CombatUnit& monster, int hp) {
  if (Survives(monster, hp) && hp < monster.vitals.hp.Value()) monster.SetHp(hp);
}

void PlaceAsTold(CombatUnit& unit, const google::protobuf::RepeatedField<float>& place) {
  CombatModule* actor = unit.combatModule.get();
  // NaN and infinity are turned away, like a list that has not exactly two numbers.
  if (!actor || place.size() != 2 || !std::isfinite(place[0]) || !std::isfinite(place[1])) return;
  const engine::Vec3 inside = InField({place[0], place[1], 0});
  actor->GetMovementModule()->SetPosition(inside.x, inside.y, inside.z);
}

}  // namespace game
