#pragma once

#include <vector>

#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "core/data/fwd.h"

namespace game {

// Rolls what one use of a skill deals and restores, or one normal attack. It goes by what the user
// can do when the use begins, and dodging, blocking and agility are those of the unit aimed at,
// whoever is hit.
class SkillRolls {
 public:
  // Hits of a trigger skill charge further triggers. The factor multiplies damage and restores.
  SkillRolls(const CombatUnit& user, const CombatUnit& aimedAt, bool isTrigger, int amountFactor);

  std::vector<HitData> RollHits(const CombatUnit& target, const SkillTemplate& skill,
                                int level) const;
  std::vector<RestoreData> RollRestores(const SkillTemplate& skill, int level) const;
  // On the unit aimed at.
  HitData RollNormalAttack() const;

 private:
  // What the hits on one unit have to overcome.
  struct Defence {
    float hitChance;
    float blockChance;
    float blockFactor;  // of what a blocked hit deals
    float accuracy;     // where in the range of the attack its rolls begin
    int half;
    int criticalChance;  // percent
    float reduce;
    float damageReduce;
  };

  Defence DefenceOf(const CombatUnit& target) const;
  void RollHits(const SkillDamageDetail& detail, int level, int skillIndex, const Defence& defence,
                std::vector<HitData>& hits) const;
  // What a hit of that strength takes from its unit.
  int DamageOf(float strength, const Defence& defence) const;

  const CombatUnit& user_;
  const CombatUnit& aimedAt_;
  DamageTriggerType trigger_;
  int amountFactor_;
  float pvpDamage_;
  float pvpRestore_;
  int intelligence_;
  int accuracy_;
  int critical_;
  int penetrate_;
  float damage_;
  float hitRate_;
  float criticalFactor_;
  float increase_;
};

}  // namespace game
