/*
 * Moves a fighter and makes it fight, one fixed step at a time. A step first renews the target now
 * and then; a forced move, ordered through ForceMove or ForceMoveTo, then takes the whole step
 * until it ends. Otherwise the fighter chases its target, tries a skill and, failing that, a plain
 * attack. OnCreate finds the CombatModule through which the rest works, and SetRunning drops
 * target and orders whenever a fight begins or ends.
 */
#include "combat/ai/unit_ai.h"

#include <algorithm>

#include "combat/effects/animation.h"
#include "combat/effects/ground_order.h"
#include "combat/effects/lines.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/movement.h"
#include "combat/fighters/unit_buffs.h"
#include "combat/fighters/unit_skills.h"
#include "combat/skills/area_effects.h"
#include "combat/skills/skill_execution.h"
#include "core/data/skill_template.h"
#include "engine/scene/clocks.h"

namespace game {
namespace {

using engine::Vec3;

constexpr float kStep = engine::Clocks::kFixedStep;

// In seconds.
constexpr float kTargetInterval = 0.25f;
constexpr float kSkillInterval = 0.5f;
constexpr float kSkillSpeech = 2.5f;
constexpr float kStuckTime = 0.5f;  // with no way on, a forced move gives up

constexpr float kArrivedSq = 0.01f;
// Lies outside the field to which ForceMove clamps its points, so it cannot be mistaken for one of
// them.
constexpr Vec3 kNowhere = {99, 99, 0};

// The state counts in hundredths: 250 is a speed of 2.5 units a second.
float Speed(const CombatUnit& unit) {
  return static_cast<float>(unit.GetState(StateType::MoveSpeed)) / 100;
}

}  // namespace

void AiModule::OnCreate() {
  combatModule_ = object().Find<CombatModule>();
  combatModule_->SetAiModule(*this, {this, &AiModule::OnFight});
}

void AiModule::OnFight(bool begins) {
  SetRunning(begins);
  if (begins) StartBattle();
}

void AiModule::SetRunning(bool running) {
  isRunning_ = running;
  isForceMoving_ = false;
  forceMovePosition_ = kNowhere;
  forceMoveEnemy_ = nullptr;
  currentTarget_.reset();
}

void AiModule::ForceMove(float x, float y, float z) {
  // A followed enemy has to go first, or ContinueForceMove would replace the ordered point with
  // the enemy's position. The point is kept on the field: (10, -7) becomes (8, -5).
  forceMoveEnemy_ = nullptr;
  StartForceMove({std::clamp(x, -8.0f, 8.0f), std::clamp(y, -5.0f, 6.0f), z});
}

void AiModule::ForceMoveTo(const UnitRef& enemy) {
  forceMoveEnemy_ = enemy;
  // An enemy already in reach needs no walk, and the usual chase goes on. During a forced move it
  // starts anew all the same, so that the old point is dropped; the next step ends it if the enemy
  // is in reach. The enemy must not be null.
  if (isForceMoving_ || !IsInReach(enemy)) StartForceMove(enemy->GetPosition());
}

void AiModule::RepeatForceMove() {
  const bool isIdle = combatModule_->GetCombat()->actionState == ActionState::Idle;
  // The enemy stays set after the walk to it has ended, so what is repeated here is an ordered
  // point and not a pursuit.
  if (isForceMoving_ || forceMoveEnemy_ || !isIdle || IsThere()) return;
  StartForceMove(forceMovePosition_);
}

bool AiModule::FightsAt(const Vec3& point) const {
  constexpr float kSameSq = 0.25f;  // a finger never hits the same place twice
  return !isForceMoving_ && !currentTarget_.expired() && IsThere() &&
         CombatTargetManager::ScaledDistanceSq(point, forceMovePosition_) < kSameSq &&
         !AOEManager::GetInstance().LeadsOut(*combatModule_->GetCombat(), point);
}

void AiModule::StartForceMove(const Vec3& point) {
  MovementModule& movement = *combatModule_->GetMovementModule();
  if (!movement.IsActive()) return;
  forceMovePosition_ = point;
  isForceMoving_ = true;
  // The first distance measured is thus below it and counts as progress.
  nearest_ = std::numeric_limits<float>::max();
  stuckCounter_ = 0;
  combatModule_->GetAnimationModule()->SetForceMove(true);
  movement.SetMoveAble(true);
}

void AiModule::OnFixedStep() {
  if (!isRunning_) return;
  checkCounter_ += kStep;
  // Runs during a forced move as well, so a target is at hand when the move ends.
  if (checkCounter_ > kTargetInterval) {
    checkCounter_ = 0;
    FindTarget();
  }
  if (isForceMoving_) return ContinueForceMove();
  if (isBattleStopped_) return combatModule_->GetAnimationModule()->SetMoveSpeed(0);
  const UnitRef target = currentTarget_.lock();
  const bool inReach = Chase(target);
  // Skills are tried even out of reach or without a target, as PickReadySkill brings its own. A
  // cast takes the place of the plain attack in this step.
  if (!TrySkill() && inReach) TryAttack(target);
}

void AiModule::FindTarget() {
  const CombatUnit& unit = *combatModule_->GetCombat();
  const UnitRef target = CombatTargetManager::GetInstance().FindByCondition(
      PrecedenceType::Free, unit, unit.enemyTags, patrolDistance_);
  currentTarget_ = target;
  combatModule_->SetCombatTarget(target);
}

void AiModule::ContinueForceMove() {
  if (forceMoveEnemy_) forceMovePosition_ = forceMoveEnemy_->GetPosition();
  const float distance =
      CombatTargetManager::ScaledDistanceSq(forceMovePosition_, object().world_position());
  // Progress means coming nearer than ever before in this move. Walking to and fro or after a
  // faster enemy lets the counter grow until the move gives up.
  stuckCounter_ = distance < nearest_ ? 0 : stuckCounter_ + kStep;
  nearest_ = std::min(nearest_, distance);

  MoveLineModule* line = combatModule_->GetMoveLineModule();
  // The distance is squared, so 0.01 means within 0.1 of the point. Without an enemy IsInReach is
  // false, and distance and time alone decide.
  if (distance > kArrivedSq && stuckCounter_ < kStuckTime && !IsInReach(forceMoveEnemy_)) {
    StepTowards(forceMovePosition_);
    Face(forceMovePosition_);
    if (line) line->SetTarget(forceMovePosition_);
    return;
  }
  isForceMoving_ = false;
  combatModule_->GetAnimationModule()->SetMoveSpeed(0);
  combatModule_->GetAnimationModule()->SetForceMove(false);
  // Those who follow the actor's states are not told.
  combatModule_->GetCombat()->actionState = ActionState::Idle;
  if (line) line->Hide();
}

bool AiModule::IsThere() const {
  const GroundOrder* figure = combatModule_->GetGroundOrder();
  return figure && figure->Covers({forceMovePosition_.x, forceMovePosition_.y});
}

bool AiModule::IsInReach(const UnitRef& target) const {
  if (!target) return false;
  const float reach = combatModule_->GetCombat()->GetAttackDistance();
  return CombatTargetManager::ScaledDistanceSq(target->GetPosition(), object().world_position()) <=
         reach * reach;
}

// True when the target can be attacked from here. A fighter that may not move gets false even with
// the target in reach, so it makes no plain attack, though it can still cast.
bool AiModule::Chase(const UnitRef& target) {
  const bool able = target && combatModule_->GetMovementModule()->IsMoveAble();
  if (able && !IsInReach(target)) {
    const Vec3 place = target->GetPosition();
    StepTowards(place);
    Face(place);
    return false;
  }
  combatModule_->GetAnimationModule()->SetMoveSpeed(0);
  return able;
}

bool AiModule::TrySkill() {
  const UnitRef unit = combatModule_->GetCombat();
  skillCheckCounter_ += kStep;
  // While the fighter is busy the counter runs on, so a skill is tried as soon as it is idle. Once
  // tried, the wait begins again even if no skill was ready.
  if (skillCheckCounter_ <= kSkillInterval || unit->actionState != ActionState::Idle) return false;
  skillCheckCounter_ = 0;
  if (unit->buffComponent->HasStatusCondition(StatusCondition::SkillLimit)) return false;
  const auto [skill, target] = unit->skillComponent->PickReadySkill();
  if (!skill) return false;

  // The strengthened skill supplies the words; the cast is given the skill that was picked.
  const SkillTemplate* used = unit->buffComponent->GetStrengthenedSkill(skill->skillTemplate);
  combatModule_->Speak(used->GetSkillDialogue(), kSkillSpeech);
  SkillExecutionManager::GetInstance().CastSkill(unit, target, skill, true);
  if (target != unit) Face(target->GetPosition());
  return true;
}

void AiModule::TryAttack(const UnitRef& target) {
  const CombatUnit& unit = *combatModule_->GetCombat();
  // The target was found up to a quarter second ago and may have died since. It is not null here,
  // because Chase answers true only with a target.
  if (target->IsDeadOrInactive() || unit.actionState != ActionState::Idle ||
      unit.buffComponent->HasStatusCondition(StatusCondition::AttackLimit) ||
      !unit.IsAttackReady()) {
    return;
  }
  combatModule_->Attack();
  Face(target->GetPosition());
}

void AiModule::StepTowards(const Vec3& point) {
  const CombatUnit& unit = *combatModule_->GetCombat();
  const Vec3 position = object().world_position();
  const float speed = Speed(unit);
  const Vec3 next = position + Normalized(point - position) * speed * kStep;
  combatModule_->GetMovementModule()->MovePosition(next.x, next.y, next.z, false);
  const CombatTag tag = unit.GetCombatTag();
  if (tag == CombatTag::PlayerBattlePet || tag == CombatTag::Mob) {
    combatModule_->ResetMoveAnimation();
  }
  combatModule_->GetAnimationModule()->SetMoveSpeed(speed);
}

void AiModule::Face(const Vec3& point) {
  const bool left = point.x < object().world_position().x;
  const bool facesLeft = object().scale().x < 0;
  // The animation hears of a turn only when the side changes. A point straight above or below
  // counts as right.
  if (left != facesLeft) combatModule_->GetAnimationModule()->SetFlipX(left);
  combatModule_->SetFlipX(left);
}

}  // namespace game
