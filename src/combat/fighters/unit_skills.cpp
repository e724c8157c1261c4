/*
 * Decides which skills a unit has and derives attributes, immunities, transfers and charge
 * triggers from them. RefreshCombatSkills builds the list from the stored role data, the weapon
 * and the jobs; the other SetSkills takes a finished list and only filters it by job. Both then
 * rebuild the triggers and the sums, which must follow any change of the list or of a level.
 * TickCooldowns counts down on the same shared skill records that combatSkills() hands out.
 */
#include "combat/fighters/unit_skills.h"

#include <algorithm>
#include <utility>

#include "combat/fighters/combat_unit.h"
#include "combat/fighters/unit_equipment.h"
#include "core/data/data_store.h"
#include "core/data/job_template.h"
#include "core/data/skill_template.h"
#include "engine/scene/clocks.h"

namespace game {

namespace {

template <class T>
bool Allows(const std::vector<T>& list, T wanted) {
  // An empty list means no restriction.
  return list.empty() || std::ranges::find(list, wanted) != list.end();
}

// A new skill has half of its cool-down before it.
void Learn(CombatSkillData& skill, int level) {
  skill.skillLevel = level;
  skill.skillCoolDownCounter = skill.skillTemplate->coolTime.ValueAtLevel(level) / 2;
}

std::shared_ptr<CombatSkillData> NewSkill(const SkillTemplate& skill, int level) {
  const auto made = std::make_shared<CombatSkillData>(CombatSkillData{&skill});
  Learn(*made, level);
  return made;
}

// The level of a shared skill that the soul power of a job has reached.
int LevelReached(const SkillTemplate& skill, int power) {
  // Needs learnLevels in rising order. With 10, 20 and 40, a power of 25 stops at the third entry
  // and gives level 2, 5 gives 0 and 40 gives 3.
  const auto beyond = std::ranges::find_if(skill.learnLevels,
                                           [&](IntValue needed) { return needed.Value() > power; });
  return static_cast<int>(beyond - skill.learnLevels.begin());
}

// The longest cool-down first, then the one that reaches more units.
bool ComesBefore(const std::shared_ptr<CombatSkillData>& a,
                 const std::shared_ptr<CombatSkillData>& b) {
  const auto rank = [](const CombatSkillData& skill) {
    const int level = skill.skillLevel.Value();
    return std::pair(skill.skillTemplate->coolTime.ValueAtLevel(level),
                     skill.skillTemplate->skillTargetDetail.influenceNumber.ValueAtLevel(level));
  };
  // Strictly greater, so equal skills rank neither way and the stable sort leaves them in the
  // order in which they were learned.
  return rank(*a) > rank(*b);
}

}  // namespace

void UnitSkillComponent::Initialize(CombatUnit& owner) {
  owner_ = &owner;
}

void UnitSkillComponent::Release() {
  onStatesChanged_.Clear();
}

void UnitSkillComponent::SetSkills(const EncryptionRoleSkillData& data) {
  // Kept so that the list can be built again when the equipment changes.
  roleSkillData_ = data;
  RefreshCombatSkills();
}

void UnitSkillComponent::SetSkills(SkillList skills) {
  combatSkills_ = std::move(skills);
  FilterByJob();
  RebuildChargeEffects();
  RecalculateStates();
}

void UnitSkillComponent::RefreshCombatSkills() {
  // A unit that got a finished list has no role data and keeps that list when its equipment
  // changes.
  if (!roleSkillData_) return;
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  const UnitEquipmentComponent* equipment = owner_->equipmentComponent.get();
  // Without equipment the default weapon data is tested, so skills with a list of types are judged
  // by its defaults.
  const WeaponAttackData weapon =
      equipment && equipment->weaponData() ? *equipment->weaponData() : WeaponAttackData();

  // The old list is set aside for its cool-down counters, which the new records do not have.
  const SkillList before = std::exchange(combatSkills_, {});
  for (const EncryptionRoleSkillValue& learned : roleSkillData_->roleSkillValues) {
    const SkillTemplate* skill = data.GetSkillTemplate(learned.skillIndex.Value());
    if (!skill || learned.skillDisable || learned.skillLearnLevel < 1) continue;
    if (!Allows(skill->weaponTypes, weapon.weaponType)) continue;
    if (!Allows(skill->subHandsTypes, weapon.subHandsType)) continue;
    combatSkills_.push_back(NewSkill(*skill, learned.skillLearnLevel.Value()));
  }
  // Comes before the shared skills are added; afterwards it would strike out those that the job's
  // own list does not name. Shared skills also skip the weapon tests above.
  FilterByJob();
  for (const auto& [jobIndex, jobLevel] : roleSkillData_->roleJobValues) {
    if (const JobTemplate* job = data.GetJobTemplate(jobIndex.Value())) {
      for (const SkillTemplate* skill : job->shareSkills) AddShared(*skill, jobLevel.Value());
    }
  }
  // Those that it had already go on cooling down.
  for (const auto& skill : combatSkills_) {
    const auto known = std::ranges::find(before, skill->skillTemplate,
                                         [](const auto& held) { return held->skillTemplate; });
    // Without this, each change of equipment would set the counters back to half: a skill of 12
    // with 3 left stays at 3 instead of going to 6. One that was missing from the old list does
    // start at half.
    if (known != before.end()) skill->skillCoolDownCounter = (*known)->skillCoolDownCounter;
  }
  std::ranges::stable_sort(combatSkills_, ComesBefore);
  RebuildChargeEffects();
  RecalculateStates();
}

void UnitSkillComponent::FilterByJob() {
  const JobTemplate* job = owner_->jobTemplate;
  // Without a job nothing is filtered.
  if (!job) return;
  std::erase_if(combatSkills_, [&](const auto& skill) {
    return std::ranges::none_of(job->skillTemplates, [&](const auto& entry) {
      return entry.value && entry.value->index.Value() == skill->skillTemplate->index.Value();
    });
  });
}

void UnitSkillComponent::AddShared(const SkillTemplate& skill, int power) {
  const int level = LevelReached(skill, power);
  // The power is below the first threshold, so the skill is not learned yet.
  if (level == 0) return;
  const auto known = std::ranges::find_if(combatSkills_, [&](const auto& held) {
    return held->skillTemplate->index.Value() == skill.index.Value();
  });
  if (known == combatSkills_.end()) {
    combatSkills_.push_back(NewSkill(skill, level));
  } else {
    // The higher level holds: known at 3 and reached 2 stays 3. Learn also resets the counter,
    // which RefreshCombatSkills then restores for skills held before.
    Learn(**known, std::max(level, (*known)->skillLevel.Value()));
  }
}

void UnitSkillComponent::RebuildChargeEffects() {
  chargeTriggers_.Clear();
  for (const auto& skill : combatSkills_) {
    chargeTriggers_.Add(*skill->skillTemplate, skill->skillLevel.Value());
  }
}

void UnitSkillComponent::RecalculateStates() {
  states_ = {};
  immunities_ = {};
  stateTransValues_.clear();
  for (const auto& skill : combatSkills_) {
    const SkillTemplate& kind = *skill->skillTemplate;
    const int level = skill->skillLevel.Value();
    for (const auto& [type, growth] : kind.passives) {
      states_[StateIndex(type)] = states_[StateIndex(type)] + growth.ValueAtLevel(level);
    }
    for (const StatusCondition condition : kind.immuneConditions) {
      immunities_[static_cast<std::size_t>(condition)] = true;
    }
    for (const auto& [origin, percent, target] : kind.stateTransDetails) {
      // Transfers are listed one by one and not summed, so several skills may name the same pair
      // of attributes.
      stateTransValues_.push_back({origin, percent.ValueAtLevel(level), target});
    }
  }
  onStatesChanged_.Fire(states_);
}

void UnitSkillComponent::AddCharge(const UnitRef& source, ChargeType type, int amount) {
  chargeTriggers_.AddCharge(*owner_, source, type, amount);
}

void UnitSkillComponent::TickCooldowns() {
  if (combatSkills_.empty()) return;
  tickTimer_ += engine::Clocks::kFixedStep;
  if (tickTimer_ <= kCountDownStep) return;
  tickTimer_ -= kCountDownStep;
  for (const auto& skill : combatSkills_) {
    // Other kinds of skill keep their counter as it was set.
    if (skill->skillTemplate->skillUseType != SkillUseType::Release) continue;
    FloatValue& left = skill->skillCoolDownCounter;
    // The last step may take the counter a little below 0, so an exact 0 is no sign of being
    // ready.
    if (left > 0) left = left - kCountDownStep;
  }
}

bool UnitSkillComponent::IsImmune(StatusCondition condition) const {
  return immunities_[static_cast<std::size_t>(condition)];
}

}  // namespace game
