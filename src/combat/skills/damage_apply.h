#pragma once

#include <span>
#include <vector>

#include "base/singletons.h"
#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "core/data/fwd.h"

namespace game {

// Makes hits and restores happen: numbers, effects and sounds, what the target loses or gets, and
// the events that charge buffs, equipment and skills.
class DamageApplyManager : public LazySingleton<DamageApplyManager> {
 public:
  // The hits take effect one after the other, each when its number appears: the first one within
  // the call. `gfx` is that of the skill; none for other hits.
  void ApplyHits(const UnitRef& user, const UnitRef& target, std::span<const HitData> hits,
                 const GFXDetail* gfx);

  // Takes effect at once and whole; the numbers follow.
  void ApplyRestore(const UnitRef& user, const UnitRef& target,
                    const std::vector<RestoreData>& restores, const GFXDetail* gfx);

  // Rolls one normal attack. Does nothing without a target or on a dead one.
  void ResolveNormalAttack(const UnitRef& attacker, const UnitRef& target);

  // Heroes hurt and heal one another less while they duel; 1 otherwise.
  float PvpDamageFactor(const CombatUnit& user, const CombatUnit& target) const;
  float PvpRestoreFactor(const CombatUnit& user, const CombatUnit& target) const;

 private:
  void TakeHit(const HitData& hit, const UnitRef& user, const UnitRef& target,
               const GFXDetail* gfx);
};

}  // namespace game
