/*
 * Turns the stats of a user and the unit it aims at into records of hits and restores by random
 * draws. The constructor copies most of the user's stats, DefenceOf works out what a struck unit
 * sets against them, and the roll methods combine the two. Skill hits and the normal attack keep
 * the same order: hit or miss, block, roll, critical, then DamageOf. The records go back to the
 * caller, and no unit is changed here.
 */
#include "combat/skills/skill_rolls.h"

#include <algorithm>
#include <cstdint>

#include "combat/fighters/combat_unit.h"
#include "combat/skills/damage_apply.h"
#include "core/data/skill_template.h"
#include "engine/scene/runtime.h"
#include "engine/text/numbers.h"

namespace game {
namespace {

constexpr float Percent(int value) {
  return static_cast<float>(value) / 100;
}

// Where in the range of the attack its rolls begin.
float LowestRoll(int lowest, int highest, float accuracy) {
  // With an attack of 100 to 200 and an accuracy of 0.25 the rolls begin at 125. A negative
  // accuracy begins them below the lowest attack, but not below 0.
  const auto range = static_cast<float>(highest - lowest);
  return std::max(accuracy * range + static_cast<float>(lowest), 0.0f);
}

DamageType TypeOf(bool blocked, bool critical) {
  // A hit that is both is reported as blocked, though its damage still has the critical factor in
  // it.
  if (blocked) return DamageType::Blocked;
  return critical ? DamageType::Critical : DamageType::Normal;
}

}  // namespace

// The units are kept by reference, so both must outlive this object. The offsets make a stat of 0
// the plain case: a HitRate of 15 becomes 1.15, and a CriticalDamage of 50 becomes 2.5, where 0
// would just double.
SkillRolls::SkillRolls(const CombatUnit& user, const CombatUnit& aimedAt, bool isTrigger,
                       int amountFactor)
    : user_(user),
      aimedAt_(aimedAt),
      trigger_(isTrigger ? DamageTriggerType::SkillAttack : DamageTriggerType::NoTrigger),
      amountFactor_(amountFactor),
      pvpDamage_(DamageApplyManager::GetInstance().PvpDamageFactor(user, aimedAt)),
      pvpRestore_(DamageApplyManager::GetInstance().PvpRestoreFactor(user, aimedAt)),
      intelligence_(user.GetState(StateType::Intelligence)),
      accuracy_(user.GetState(StateType::Accuracy)),
      critical_(user.GetState(StateType::Critical)),
      penetrate_(user.GetState(StateType::Penetrate)),
      damage_(static_cast<float>(user.GetState(StateType::Damage))),
      hitRate_(Percent(user.GetState(StateType::HitRate)) + 1),
      criticalFactor_(Percent(user.GetState(StateType::CriticalDamage)) + 2),
      increase_(Percent(user.GetState(StateType::DamageIncrease)) + 1) {}

SkillRolls::Defence SkillRolls::DefenceOf(const CombatUnit& target) const {
  // Only a unit of a higher level has more to set against the user.
  const int gap = std::max((target.setup.level - user_.setup.level).Value(), 0);
  // Defence 100, a gap of 5 and penetration 30 give 100 + 10 - 30 = 80. Half of it, 40, comes off
  // each damage roll, and a critical stat of 20 is left with 20 - 5 - 6 = 9 percent.
  const int defence =
      std::max((target.GetState(StateType::Defence) + IntValue(gap) * 2 - penetrate_).Value(), 0);
  // The 2 makes a block halve the damage at strength 0; strength 2 leaves a quarter.
  const int blockStrength = aimedAt_.GetState(StateType::BlockStrength) + 2;
  const IntValue accuracy = accuracy_ - IntValue(gap) * 2 - aimedAt_.GetState(StateType::Agile);
  return {
      .hitChance = std::min(hitRate_ - Percent(aimedAt_.GetState(StateType::Dodge)), 0.95f),
      .blockChance = static_cast<float>(gap) * 0.03f + Percent(aimedAt_.GetState(StateType::Block)),
      .blockFactor = 1 / static_cast<float>(blockStrength),
      .accuracy = Percent(accuracy.Value()),
      .half = defence / 2,
      .criticalChance = (IntValue(critical_) - gap - defence / 12).Value(),
      .reduce = std::max(1 - Percent(target.GetState(StateType::DamageReducePercent)), 0.0f),
      .damageReduce = static_cast<float>(target.GetState(StateType::DamageReduce)),
  };
}

std::vector<HitData> SkillRolls::RollHits(const CombatUnit& target, const SkillTemplate& skill,
                                          int level) const {
  std::vector<HitData> hits;
  const Defence defence = DefenceOf(target);
  for (const SkillDamageDetail& detail : skill.skillDamageDetails) {
    RollHits(detail, level, skill.index.Value(), defence, hits);
  }
  return hits;
}

void SkillRolls::RollHits(const SkillDamageDetail& detail, int level, int skillIndex,
                          const Defence& defence, std::vector<HitData>& hits) const {
  engine::Random& chance = engine::Chance();
  const auto at = [level](const GrowIntValue& value) {
    return static_cast<float>(value.ValueAtLevel(level));
  };
  const auto [lowest, highest] = user_.GetAttackMinMax(detail.damageElementType);
  // More than the whole attack adds to the highest one, less takes from every roll.
  const float scale = at(detail.attackScale) / 100;
  // With a highest attack of 200, a scale of 150 percent gives a roll scale of 1 and an excess of
  // 100, while 60 percent gives 0.6 and no excess.
  const float rollScale = std::min(scale, 1.0f);
  const float excess = std::max(scale - 1, 0.0f) * static_cast<float>(highest);
  const float from = LowestRoll(lowest, highest, defence.accuracy);
  const float skillAttack = (static_cast<float>(intelligence_) / 20 + 1) * at(detail.skillAttack);
  const float damageScale = at(detail.damageScale) / 100;
  const float fixedDamage = at(detail.fixedDamage);
  const int times = detail.damageTimes.ValueAtLevel(level);

  for (int i = 0; i < times; ++i) {
    // An imperative hit skips the draw and cannot miss. A miss still gets a record with 0 damage,
    // so there is one entry for each of the times.
    if (!detail.imperative && !(chance.Between(0, 1) < defence.hitChance)) {
      hits.push_back({skillIndex, DamageType::Miss, 0, DamageTriggerType::Miss});
      continue;
    }
    const bool blocked = detail.damageElementType != DamageElementType::Magic &&
                         chance.Between(0, 1) <= defence.blockChance;
    const float roll = chance.Between(from, static_cast<float>(highest));
    float base = skillAttack + (excess + rollScale * roll) - static_cast<float>(defence.half);
    // Penetration is the floor before the critical and block factors, so a block can still bring
    // the base below it.
    base = std::max(base, static_cast<float>(penetrate_));
    const bool critical = !detail.disableCritical && chance.Whole(0, 100) < defence.criticalChance;
    if (critical) base = criticalFactor_ * base;
    if (blocked) base = defence.blockFactor * base;
    // The factor works before DamageOf, so the flat bonus and reduction there count once per hit.
    // A base of 100, a damageScale of 150 and a fixedDamage of 20 give 170, and a factor of 2
    // makes it 340.
    const float strength = (damageScale * base + fixedDamage) * static_cast<float>(amountFactor_);
    hits.push_back({skillIndex, TypeOf(blocked, critical), DamageOf(strength, defence), trigger_});
  }
}

HitData SkillRolls::RollNormalAttack() const {
  engine::Random& chance = engine::Chance();
  const Defence defence = DefenceOf(aimedAt_);
  if (!(chance.Between(0, 1) < defence.hitChance)) {
    return {0, DamageType::Miss, 0, DamageTriggerType::Miss};
  }
  const bool blocked = chance.Between(0, 1) < defence.blockChance;
  const auto [lowest, highest] = user_.GetAttackMinMax();
  const float roll =
      chance.Between(LowestRoll(lowest, highest, defence.accuracy), static_cast<float>(highest));
  float base = std::max(roll - static_cast<float>(defence.half), static_cast<float>(penetrate_));
  const bool critical = chance.Whole(0, 100) < defence.criticalChance;
  if (critical) base = criticalFactor_ * base;
  if (blocked) base = defence.blockFactor * base;
  return {0, TypeOf(blocked, critical), DamageOf(base, defence), DamageTriggerType::NormalAttack};
}

int SkillRolls::DamageOf(float strength, const Defence& defence) const {
  // Strength 200 with reduce 0.9, increase 1.2, flat damage 10 and flat reduction 30 gives 216 +
  // 10 - 30 = 196 before the pvp factor. However strong the defence, a landed hit takes at least
  // 1.
  const float damage =
      pvpDamage_ * (increase_ * (defence.reduce * strength) + damage_ - defence.damageReduce);
  return std::max(engine::ToInt(damage), 1);
}

std::vector<RestoreData> SkillRolls::RollRestores(const SkillTemplate& skill, int level) const {
  engine::Random& chance = engine::Chance();
  std::vector<RestoreData> restores;
  const auto [lowest, highest] = user_.GetAttackMinMax(DamageElementType::Magic);
  for (const SkillHealDetail& detail : skill.skillHealDetails) {
    const auto at = [level](const GrowIntValue& value) {
      return static_cast<float>(value.ValueAtLevel(level));
    };
    const float skillAttack = (Percent(intelligence_) + 1) * at(detail.skillAttack);
    const int times = detail.healTimes.ValueAtLevel(level);
    for (int i = 0; i < times; ++i) {
      const int roll = chance.Whole(lowest, highest);
      const float criticalFactor = chance.Whole(0, 100) < critical_ ? criticalFactor_ : 1;
      // Widened to 64 bits because scale times roll can pass the range of int: 50000 times 50000
      // is 2.5 billion.
      const std::int64_t attack = std::int64_t{detail.attackScale.ValueAtLevel(level)} * roll;
      const float base =
          (skillAttack + static_cast<float>(attack) / 100) * at(detail.valueScale) / 100;
      // The fixed value is added last, so critical, increase and pvp factor do not touch it. A
      // base of 90 with factors 2, 1.2 and 0.5 gives 108, and a fixed value of 20 makes it 128.
      const float value =
          pvpRestore_ * (increase_ * (criticalFactor * base)) + at(detail.fixedValue);
      restores.push_back(
          {skill.index.Value(), detail.skillHealType,
           engine::ToInt(static_cast<double>(engine::ToInt(value)) * amountFactor_)});
    }
  }
  return restores;
}

}  // namespace game
