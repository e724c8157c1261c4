/*
 * An actor is the visible body of a CombatUnit and can serve many units in turn. SetCombat moves a
 * unit in, SetCombatActionState passes on each change of state, and OnDead or Destroy ends the
 * fight through LeaveFight and returns the actor to CombatSpawner. Attacks and deaths start a clip
 * and leave a callback, which OnAnimationEvent calls as the clip reports its events. Actors also
 * record who aims at them, so that a fallen unit can be dropped as a target.
 */
#include "combat/fighters/combat_module.h"

#include <utility>

#include "combat/effects/animation.h"
#include "combat/effects/ground_order.h"
#include "combat/effects/lines.h"
#include "combat/fighters/actor_spawner.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/movement.h"
#include "engine/draw/sprite_view.h"
#include "engine/scene/clocks.h"
#include "engine/ui/label.h"

namespace game {
namespace {

constexpr engine::ParameterId kMoveType = "MoveType";
constexpr engine::ParameterId kUseSkill = "UseSkill";
constexpr engine::ParameterId kSkillAnimationIndex = "SkillAnimationIndex";

constexpr float kLongestSpeech = 5;  // seconds

bool IsGone(ActionState state) {
  return state == ActionState::Dead || state == ActionState::Destroy;
}

engine::Vec2 Mirrored(int factor) {
  return {static_cast<float>(factor), 1};
}

}  // namespace

void CombatModule::OnCreate() {
  movementModule_ = object().Find<MovementModule>();
  animationModule_ = object().Find<AnimationModule>();
  moveLineModule_ = object().FindBelow<MoveLineModule>();
  groundOrder_ = object().Find<GroundOrder>();
  if (auto* event = object().FindBelow<AnimationEvent>()) {
    event->AddListener({this, &CombatModule::OnAnimationEvent});
  }
  // The speech and info labels are optional. Their flip listeners are added only if they exist, so
  // the handlers need no check of their own.
  if (txChat) {
    txChat->object().SetShown(false);
    animationModule_->AddFlipXListener({this, &CombatModule::OnChatFlipX});
  }
  if (txInfo) {
    txInfo->object().SetShown(false);
    animationModule_->AddFlipXListener({this, &CombatModule::OnInfoFlipX});
  }
  normalAttack_ = {this, &CombatModule::OnAttackAnimationEvent};
  SetSwitchedOn(false);  // until it speaks
}

// The action hears true when a unit moves in and false when it leaves the fight.
void CombatModule::SetAiModule(AiModule& ai, engine::Action<bool> onFight) {
  aiModule_ = &ai;
  onFight_ = std::move(onFight);
}

engine::Object& CombatModule::GetFigure() const {
  return groundOrder_ && groundOrder_->figure ? *groundOrder_->figure : object();
}

// Speak switches the component on only if there is a txChat, so the label is used here without a
// check.
void CombatModule::OnFixedStep() {
  chatElapsed_ += engine::Clocks::kFixedStep;
  if (chatElapsed_ < chatDuration_) return;
  chatElapsed_ = 0;
  txChat->object().SetShown(false);
  SetSwitchedOn(false);
}

void CombatModule::OnActive(bool active) {
  CombatTargetManager::OnUnitChanged();
  if (!active || !combat_) return;
  // Hiding it has cut short its clip, which would have told the end of the blow.
  const ActionState state = combat_->actionState;
  if (state == ActionState::Attacking || state == ActionState::UsingSkill) {
    SetCombatActionState(ActionState::Idle);
  }
}

void CombatModule::OnMove() {
  CombatTargetManager::OnUnitChanged();
}

void CombatModule::OnDestroy() {
  // The unit is shared and may outlive its actor, so it has to be told.
  if (combat_) combat_->Abandon();
}

void CombatModule::SetCombat(UnitRef unit) {
  combat_ = std::move(unit);
  // Unit and actor must be linked first, since the steps below read the unit's tag and write its
  // state.
  combat_->combatModule = this;
  CombatTargetManager::OnUnitChanged();
  animationModule_->OnBirth();
  const CombatTag tag = combat_->GetCombatTag();
  if (tag == CombatTag::PlayerBattlePet || tag == CombatTag::Mob) ResetMoveAnimation();
  // Undoes the switching off that the end of the previous unit caused.
  movementModule_->SetActive(true);
  onFight_(true);
  SetCombatActionState(ActionState::Idle);
  combatSpawnListener_.Fire();
  // Cuts off what the last unit was saying: with a duration of 3 seconds, an elapsed time of 5
  // lets the next fixed step hide the label.
  chatElapsed_ = kLongestSpeech;
  if (txInfo) txInfo->object().SetShown(false);
}

void CombatModule::SetCombatActionState(ActionState state) {
  movementModule_->SetMoveAble(state == ActionState::Idle);
  if (IsGone(state)) movementModule_->SetActive(false);
  // Written before the listeners fire, so they find the new state in the unit.
  combat_->actionState = state;
  combatEventStateListener_.Fire(this, state);
  if (!combat_->IsDeadOrInactive()) return;
  // The list is taken out first, because SetCombatTarget erases from aimedAtBy_ of the old target
  // and would otherwise change it during the loop. Those who have since chosen another target keep
  // it.
  for (const auto& other : std::exchange(aimedAtBy_, {})) {
    if (other && other->GetCurrentTarget() == combat_) other->SetCombatTarget(nullptr);
  }
}

void CombatModule::AddCombatActionStateListener(StateListener listener) {
  combatEventStateListener_.Add(std::move(listener));
}

void CombatModule::RemoveCombatActionStateListener(const StateListener& listener) {
  combatEventStateListener_.Remove(listener);
}

void CombatModule::AddCombatSpawnListener(engine::Action<> listener) {
  combatSpawnListener_.Add(std::move(listener));
}

void CombatModule::RemoveCombatSpawnListener(const engine::Action<>& listener) {
  combatSpawnListener_.Remove(listener);
}

void CombatModule::AddChangeTargetListener(engine::Action<const UnitRef&> listener) {
  changeTargetListener_.Add(std::move(listener));
}

void CombatModule::RemoveChangeTargetListener(const engine::Action<const UnitRef&>& listener) {
  changeTargetListener_.Remove(listener);
}

// Keeps both ends in step: when an actor turns from one unit to another, it leaves the first one's
// aimedAtBy_ and enters the second one's before the listeners are told. Setting the same target
// again tells nobody.
void CombatModule::SetCombatTarget(const UnitRef& target) {
  const UnitRef previous = GetCurrentTarget();
  if (target == previous) return;
  if (previous && previous->combatModule) std::erase(previous->combatModule->aimedAtBy_, this);
  currentTarget_ = target;
  if (target && target->combatModule) target->combatModule->aimedAtBy_.emplace_back(this);
  changeTargetListener_.Fire(target);
}

void CombatModule::StartAttack(AnimationCallback callback) {
  attackAnimationCallback_ = std::move(callback);
  animationModule_->AnimationAttack();
}

void CombatModule::StartSkillAnimation(int animationIndex, AnimationCallback callback) {
  // Blows and skills share this callback, so starting either replaces what the other left.
  attackAnimationCallback_ = std::move(callback);
  // Set before the trigger, so that the animator already has the new index when it reacts.
  animationModule_->SetInt(kSkillAnimationIndex, animationIndex);
  animationModule_->SetTrigger(kUseSkill);
}

void CombatModule::StartDead(AnimationCallback callback) {
  animationModule_->OnDead();
  deadAnimationCallback_ = std::move(callback);
}

void CombatModule::OnAnimationEvent(AnimationEventType type, int parameter) {
  const bool death = parameter == AnimationEvent::kDeath;
  // A late event of an attack must not wake the dead.
  if (!death && IsGone(combat_->actionState)) return;
  if (type == AnimationEventType::AnimationOver) SetCombatActionState(ActionState::Idle);
  // Copied, because the callback may start another attack and so replace the member while it is
  // still running.
  const AnimationCallback callback = death ? deadAnimationCallback_ : attackAnimationCallback_;
  callback(type);
}

void CombatModule::OnDeadAnimationEvent(AnimationEventType type) {
  // The body stays visible until its clip is over; only then may another unit have the actor.
  if (type == AnimationEventType::AnimationOver) CombatSpawner::GetInstance().Recycle(*this);
}

void CombatModule::OnGetDamageAnimation() {
  animationModule_->OnGetDamage();
}

void CombatModule::ResetMoveAnimation() {
  animationModule_->SetInt(kMoveType, moveType);
}

void CombatModule::OnDead() {
  if (!combat_) return;
  LeaveFight(ActionState::Dead);
  if (object().active()) {
    StartDead({this, &CombatModule::OnDeadAnimationEvent});
  } else {
    CombatSpawner::GetInstance().Recycle(*this);  // a hidden one never ends its fall
  }
}

void CombatModule::Destroy() {
  if (!combat_) return;
  LeaveFight(ActionState::Destroy);
  CombatSpawner::GetInstance().Recycle(*this);
}

// The order matters: the target is given up first, then the listeners hear the final state, and
// only after that are they cleared, so that they don't follow the actor into its next life. Spawn
// and target listeners stay.
void CombatModule::LeaveFight(ActionState state) {
  if (moveLineModule_) moveLineModule_->Hide();
  SetCombatTarget(nullptr);
  SetCombatActionState(state);
  CombatTargetManager::GetInstance().UnregisterUnit(*combat_);
  onFight_(false);
  combatEventStateListener_.Clear();
  chatElapsed_ = kLongestSpeech;
}

void CombatModule::SetFrameMobSprite(const engine::Sprite& sprite) {
  // An actor with a large picture of its own ignores the one passed in.
  gfxSpriteRenderer->sprite = largePicture ? largePicture : sprite;
}

void CombatModule::SetTeamIndex(int index) {
  teamIndex_ = index;
  // A negative index turns into a huge unsigned number, so one comparison covers both ends. With
  // three sprites, 0 to 2 show a mark, while -1 and 3 hide it.
  const auto place = static_cast<std::size_t>(index);
  if (place >= teamMarkSprites.size()) {
    teamMark->colour = {0, 0, 0, 0};
    return;
  }
  teamMark->colour = {};
  teamMark->sprite = teamMarkSprites[place];
}

void CombatModule::SetFlipX(bool flip) {
  flipX_ = flip;
  if (teamIndex_ >= 0 && teamMarkTransform) teamMarkTransform->SetScale(Mirrored(flip ? -1 : 1));
}

void CombatModule::Speak(const std::string& text, float seconds) {
  if (!txChat) return;
  chatDuration_ = seconds;
  // Speaking again during a speech replaces the text and starts its time anew.
  chatElapsed_ = 0;
  txChat->SetText(text);
  txChat->object().SetShown(true);
  SetSwitchedOn(true);
}

// Has no time limit: the text stays until the next SetCombat hides it.
void CombatModule::SetInfo(const std::string& text) {
  if (!txInfo) return;
  txInfo->SetText(text);
  txInfo->object().SetShown(true);
}

void CombatModule::OnChatFlipX(int factor) {
  txChat->object().SetScale(Mirrored(factor));
}

void CombatModule::OnInfoFlipX(int factor) {
  txInfo->object().SetScale(Mirrored(factor));
}

}  // namespace game
