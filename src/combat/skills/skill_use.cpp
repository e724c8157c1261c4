/*
 * Decides which skill a unit can use next and carries out a cast. PickReadySkill walks the unit's
 * skills and asks FindSkillTarget for somebody to use each on; CastSkill pays, starts the
 * cool-down and moves the user. ResolveSkillOnTarget then runs at once, or at the hit moments of
 * the animation if the skill has one. The cost is tested both when picking and when casting, so a
 * cast does not rely on an earlier pick.
 */
#include <algorithm>

#include "base/growth_values.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/unit_buffs.h"
#include "combat/fighters/unit_skills.h"
#include "combat/skills/skill_execution.h"
#include "core/data/skill_template.h"
#include "core/sound/sound_effects.h"

namespace game {
namespace {

constexpr float kStillRunning = 3;  // seconds that a buff must have left to be let alone

// Costs in percent of what the user has at the moment can always be paid.
bool CanPay(const CombatUnit& user, const SkillTemplate& skill, int level) {
  const auto has = [&](IntValue vital, int cost) { return vital.Value() >= cost; };
  // With a maximum of 1000 and 10 percent the share is 100, so a vital of 100 is enough and 99 is
  // not.
  const auto hasShare = [&](IntValue vital, int percent, StateType maximum) {
    const float share = static_cast<float>(percent) / 100;
    return !(share * static_cast<float>(user.GetState(maximum)) >
             static_cast<float>(vital.Value()));
  };
  return std::ranges::all_of(skill.costList, [&](const auto& cost) {
    const int amount = cost.value.ValueAtLevel(level);
    switch (cost.key) {
      case SkillCostType::HP:
        return has(user.vitals.hp, amount);
      case SkillCostType::MP:
        return has(user.vitals.mp, amount);
      case SkillCostType::CP:
        return has(user.vitals.cp, amount);
      case SkillCostType::HPMaxPercent:
        return hasShare(user.vitals.hp, amount, StateType::MaxHp);
      case SkillCostType::MPMaxPercent:
        return hasShare(user.vitals.mp, amount, StateType::MaxMp);
      case SkillCostType::CPMaxPercent:
        return hasShare(user.vitals.cp, amount, StateType::MaxCp);
      default:
        return true;
    }
  });
}

float PickDistance(const CombatUnit& user, const SkillTargetDetail& detail, int level) {
  const float own = detail.pickDistance.ValueAtLevel(level);
  const float attack = user.GetAttackDistance();
  // With an own distance of 8 and an attack distance of 5, the cases give 5, 8, 5 and, by default,
  // 8.
  switch (detail.skillDistanceValueType) {
    case SkillDistanceValueType::AttackDistance:
      return attack;
    case SkillDistanceValueType::AttackSKillMaxDistance:
      return std::max(own, attack);
    case SkillDistanceValueType::AttackSKillMinDistance:
      return std::min(own, attack);
    default:
      return own;
  }
}

// A skill for crowds that is soon ready again waits until there is a crowd, wherever it stands.
bool WaitsForCrowd(const CombatUnit& user, const SkillTemplate& skill, int level) {
  const SkillTargetDetail& detail = skill.skillTargetDetail;
  // All four conditions must hold: with a cool-down of 1 and a reach of 3 units, two enemies make
  // the skill wait and three let it go. With a cool-down of 2 or more it does not wait.
  return detail.targetInfluenceType == TargetInfluenceType::Enemy &&
         skill.coolTime.ValueAtLevel(level) < 2 &&
         detail.influenceNumber.ValueAtLevel(level) >= 2 &&
         CombatTargetManager::GetInstance().CountUnitsOfTags(user.enemyTags) < 3;
}

bool IsHeldBack(const CombatUnit& target, SkillUseLimit limit) {
  struct Limit {
    IntValue UnitVitals::*vital;
    StateType maximum;
    float share;
  };
  static constexpr Limit kLimits[] = {
      // By SkillUseLimit, from NoUseWhenMaxHp on.
      {&UnitVitals::hp, StateType::MaxHp, 0.95f}, {&UnitVitals::mp, StateType::MaxMp, 0.95f},
      {&UnitVitals::hp, StateType::MaxHp, 0.5f},  {&UnitVitals::mp, StateType::MaxMp, 0.5f},
      {&UnitVitals::hp, StateType::MaxHp, 0.25f}, {&UnitVitals::mp, StateType::MaxMp, 0.25f},
      {&UnitVitals::hp, StateType::MaxHp, 0.1f},  {&UnitVitals::mp, StateType::MaxMp, 0.1f},
      {&UnitVitals::hp, StateType::MaxHp, 0.75f}, {&UnitVitals::mp, StateType::MaxMp, 0.75f},
  };
  if (limit == SkillUseLimit::Free) return false;
  // Free has returned above, so subtracting 1 makes NoUseWhenMaxHp the first row, and a new limit
  // needs its row at the matching place. In that first row 960 of 1000 hp is 0.96 and holds the
  // skill back, while 940 does not.
  const Limit& held = kLimits[static_cast<std::size_t>(limit) - 1];
  return static_cast<float>((target.vitals.*held.vital).Value()) /
             static_cast<float>(target.GetState(held.maximum)) >
         held.share;
}

}  // namespace

UnitSkillComponent::Ready UnitSkillComponent::PickReadySkill() const {
  // The first skill that passes wins, so the order of combatSkills_ is the order of preference.
  // The tests use the strengthened skill, but the original is returned, because it holds the
  // cool-down and CastSkill looks up the strengthening again.
  for (const auto& skill : combatSkills_) {
    if (skill->skillTemplate->skillUseType != SkillUseType::Release) continue;
    if (skill->skillCoolDownCounter > 0) continue;
    const SkillTemplate& used = *owner_->buffComponent->GetStrengthenedSkill(skill->skillTemplate);
    if (IsSkillBuffActive(used)) continue;
    UnitRef target = SkillExecutionManager::GetInstance().FindSkillTarget(
        *owner_, used, skill->skillLevel.Value());
    if (target) return {skill, std::move(target)};
  }
  return {};
}

// Whether the skill would only renew buffs that still run.
bool UnitSkillComponent::IsSkillBuffActive(const SkillTemplate& skill) const {
  // A skill that also hurts or heals does more than renew buffs, so running buffs do not stop it.
  if (!skill.skillDamageDetails.empty() || !skill.skillHealDetails.empty()) return false;
  const auto runs = [this](const SkillBuffDetail& detail) {
    return owner_->buffComponent->GetBuffLeftDuration(detail.buffTemplate) > kStillRunning;
  };
  if (std::ranges::any_of(skill.ownerSkillBuffDetails, runs)) return true;
  // Buff times are read from the owner, so for a skill aimed at an enemy they say nothing about
  // the target, and its buffs are left out.
  return skill.skillTargetDetail.pickTargetType != PickTargetType::Enemy &&
         std::ranges::any_of(skill.targetSkillBuffDetails, runs);
}

UnitRef SkillExecutionManager::FindSkillTarget(CombatUnit& user, const SkillTemplate& skill,
                                               int level) const {
  const SkillTargetDetail& detail = skill.skillTargetDetail;
  if (!CanPay(user, skill, level) || WaitsForCrowd(user, skill, level)) return nullptr;

  const auto find = [&](const std::vector<CombatTag>& tags, float range) {
    return CombatTargetManager::GetInstance().FindByCondition(detail.precedenceType, user, tags,
                                                              range * range);
  };
  UnitRef target;
  switch (detail.pickTargetType) {
    case PickTargetType::Own:
      // One that hurts around its user needs somebody there.
      if (detail.targetInfluenceType == TargetInfluenceType::Enemy &&
          detail.influenceArea.baseValue > 0 &&
          !find(user.enemyTags, detail.influenceArea.ValueAtLevel(level))) {
        return nullptr;
      }
      target = user.shared_from_this();
      break;
    case PickTargetType::Friendly:
      target = find(user.friendlyTags, PickDistance(user, detail, level));
      break;
    case PickTargetType::Enemy:
      target = find(user.enemyTags, PickDistance(user, detail, level));
      break;
  }
  // The limit is tested on the one unit picked. When it holds that unit back, no other is tried
  // and the skill has no target.
  return target && !IsHeldBack(*target, detail.skillUseLimit) ? target : nullptr;
}

bool SkillExecutionManager::TryPaySkillCost(CombatUnit& user, const SkillTemplate& skill,
                                            int level) {
  if (!CanPay(user, skill, level)) return false;
  for (const auto& cost : skill.costList) {
    // The cast needs SkillCostType and VitalType to keep matching numbers. Percent costs go over
    // as percentages, 10 as -10, and are not turned into points here.
    user.RestoreVital(static_cast<VitalType>(cost.key), -cost.value.ValueAtLevel(level));
  }
  return true;
}

void SkillExecutionManager::CastSkill(const UnitRef& user, const UnitRef& target,
                                      const std::shared_ptr<CombatSkillData>& skill,
                                      bool isTrigger) {
  const SkillTemplate& used = *user->buffComponent->GetStrengthenedSkill(skill->skillTemplate);
  const int level = skill->skillLevel.Value();
  // Nothing has been changed yet, so a cast that cannot be paid leaves the cool-down and the
  // action state as they were.
  if (!TryPaySkillCost(*user, used, level)) return;

  skill->skillCoolDownCounter = used.coolTime.ValueAtLevel(level);
  user->combatModule->SetCombatActionState(ActionState::UsingSkill);
  if (!used.skillDamageDetails.empty()) {
    user->AddCharge(target, ChargeType::UseSkillTime, 1);
    user->AddCharge(target, ChargeType::AttackTime, 1);
  }
  if (user->IsReleased()) return;  // what these events set off may have killed it
  MoveUser(user, target, used.skillMoveDetail);

  // The copies keep user, target and skill data alive until the animation gets there, and the
  // user's position is read at that moment, not now. The original skill goes in, because
  // ResolveSkillOnTarget does its own strengthening.
  const auto resolve = [=, this] {
    ResolveSkillOnTarget(user, user->GetPosition(), target, *skill, isTrigger, 1);
  };
  const GFXDetail& gfx = used.gfxDetail;
  if (gfx.animationIndex >= 1) {
    // The graphics detail is held by reference into the template, which must outlive the
    // animation. Each Effect event resolves the skill anew, so a clip with two of them resolves it
    // twice.
    const auto onEvent = [resolve, &gfx](AnimationEventType event) {
      if (event == AnimationEventType::Effect) resolve();
      if (event == AnimationEventType::EffectAudio) {
        AudioManager::GetInstance().PlayOnce(gfx.useVoice);
      }
    };
    user->combatModule->StartSkillAnimation(gfx.animationIndex, {this, onEvent});
    return;
  }
  resolve();
  // No clip will end that does this.
  if (!user->IsReleased() && user->actionState == ActionState::UsingSkill) {
    user->combatModule->SetCombatActionState(ActionState::Idle);
  }
}

}  // namespace game
