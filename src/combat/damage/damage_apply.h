#pragma once

#include <span>
#include <vector>

#include "base/singletons.h"
#include "combat/fwd.h"
#include "combat/unit/unit_records.h"
#include "core/data/enums.h"
#include "core/data/fwd.h"

namespace game {

// One hit on one unit, decided but not yet taken.
struct HitData {
  int skillIndex = 0;  // 0: no skill
  DamageType damageType = DamageType::Normal;
  int damage = 0;
  // NoTrigger for what comes from no attack, such as thorns: it sets off nothing further.
  DamageTriggerType damageTriggerType = DamageTriggerType::NoTrigger;
};

// One restore of one unit.
struct RestoreData {
  int skillIndex = 0;
  SkillHealType skillHealType = SkillHealType::HP;
  int value = 0;  // an amount, or percent
};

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
