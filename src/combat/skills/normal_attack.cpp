/*
 * A normal attack has two halves: Attack resets the counter, reports the charges and starts the
 * swing, and a later Effect event of the animation rolls the hit and passes it to ApplyHits.
 */
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/skills/damage_apply.h"
#include "combat/skills/skill_rolls.h"
#include "core/sound/sound_effects.h"

// The normal attack, from its beginning to the blow.
namespace game {

void CombatModule::Attack() {
  const UnitRef unit = combat_;
  const UnitRef target = GetCurrentTarget();
  unit->ResetAttackCounter();
  SetCombatActionState(ActionState::Attacking);
  unit->AddCharge(target, ChargeType::NormalAttackTime, 1);
  unit->AddCharge(target, ChargeType::AttackTime, 1);
  StartAttack(normalAttack_);
}

void CombatModule::OnAttackAnimationEvent(AnimationEventType type) {
  if (type == AnimationEventType::Effect) {
    const UnitRef unit = combat_;  // the blow may end it
    // The target is looked up again, so the blow can land on another unit than the one Attack
    // charged for, or on none.
    DamageApplyManager::GetInstance().ResolveNormalAttack(unit, GetCurrentTarget());
  } else if (type == AnimationEventType::EffectAudio) {
    AudioManager::GetInstance().PlayOnce(attackAudioClip);
  }
}

void DamageApplyManager::ResolveNormalAttack(const UnitRef& attacker, const UnitRef& target) {
  // The null test must stay first, as there may be no target by now.
  if (!target || target->IsDeadOrInactive()) return;
  const HitData hit = SkillRolls(*attacker, *target, true, 1).RollNormalAttack();
  ApplyHits(attacker, target, {&hit, 1}, nullptr);
}

}  // namespace game
