/*
 * Rolls the chances of a bundle of trigger effects and casts its skills, gives its buffs and ends
 * others. Trigger hands the bundle to one shared chain, which carries it out at once unless the
 * nesting or the step's count is at its limit; then it waits for a fixed update. A nested Trigger
 * call meets the same depth and count, so the limits hold for a whole cascade and not for each
 * bundle alone.
 */
#include <cstddef>
#include <utility>

#include "base/singletons.h"
#include "combat/effects/visual_effects.h"
#include "combat/fighters/charge_triggers.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/unit_buffs.h"
#include "combat/jobs/body_collision.h"
#include "combat/skills/skill_execution.h"
#include "core/game_manager.h"
#include "core/sound/sound_effects.h"
#include "engine/scene/contain.h"
#include "engine/scene/runtime.h"

// What the triggers of fighters set off.
namespace game {

namespace {

// Effects can set off effects without end. In one step they go so deep and are so many; what is
// left then waits for the next one, as far as there is room.
constexpr int kDeepest = 32;
constexpr int kMostInStep = 256;
constexpr std::size_t kMostWaiting = 1024;

// The reference points into the bundle and may be to an empty unit, so callers test it before use.
const UnitRef& UnitAt(const TriggerEffects& effects, EffectTargetType type) {
  return effects.units[static_cast<std::size_t>(type)];
}

void Cast(const TriggerEffects& effects, const SkillInfo& info) {
  const UnitRef& user = UnitAt(effects, info.skillUserType);
  if (!user || !info.skillTemplate) return;
  const CombatSkillData skill = {info.skillTemplate, info.level.ValueAtLevel(effects.level)};
  // The owner must be set here; only the user is tested above.
  const CombatUnit& origin = effects.rules.castFromUser ? *user : *effects.owner;
  SkillExecutionManager::GetInstance().ResolveSkillOnTarget(user, origin.GetPosition(),
                                                            UnitAt(effects, info.targetType), skill,
                                                            info.isTrigger, effects.amountFactor);
}

void Give(const TriggerEffects& effects, const BuffInfo& info) {
  const UnitRef& user = UnitAt(effects, info.skillUserType);
  const UnitRef& target = UnitAt(effects, info.targetType);
  if (!user || !target || !info.buffTemplate) return;
  target->buffComponent->AddBuff({
      .buffCreator = user,
      .buffTemplate = info.buffTemplate,
      .buffLevel = info.level.ValueAtLevel(effects.level),
      .stack = info.stack.ValueAtLevel(effects.level),
      .buffLeftDuring = info.during.ValueAtLevel(effects.level),
  });
}

// What comes before a cast or a buff: the buff that the entry wants, its sound and its look. Says
// whether the entry goes on.
template <class Info>
bool Begin(const TriggerEffects& effects, const Info& info, bool show) {
  const UnitRef& user = UnitAt(effects, info.skillUserType);
  const UnitRef& target = UnitAt(effects, info.targetType);
  // This test comes first, so an entry that is refused makes no sound and shows nothing.
  if (effects.rules.checkBuffs && info.targetBuffTemplate) {
    const UnitRef& checked = info.specialCheckTarget == SpecialCheckTargetType::Own ? user : target;
    if (!checked || !checked->buffComponent->HasBuff(info.targetBuffTemplate)) return false;
  }
  // The sound does not depend on `show` or on there being a target.
  AudioManager::GetInstance().PlayOnce(info.audioClip);
  if (show && user && target) {
    EffectManager::GetInstance().CreateEffect(info.animationEffect, user->GetPosition(),
                                              target->GetHitPoint(), {}, 0, 0, nullptr, 1, 1);
  }
  return true;
}

void CarryOut(const TriggerEffects& effects) {
  engine::Random& chance = engine::Chance();
  for (const EffectGroupDetail& group : effects.groups) {
    if (group.effectGroup.effectChance.Value() < chance.Between(0, 1)) continue;
    // A place beyond the list casts nothing: with an effectCount of 4 and two skills, drawing 2 or
    // 3 is a blank.
    const auto place = static_cast<std::size_t>(chance.Whole(0, group.effectCount));
    if (place < group.skillInfos.size()) Cast(effects, group.skillInfos[place]);
  }
  // A bundle with groups ends here even if no group came through; the plain lists below are for
  // bundles without groups.
  if (!effects.groups.empty()) return;

  for (const SkillInfo& info : effects.skills) {
    // In percent: a chance of 30 lets 0 to 29 pass, and a chance of 0 lets nothing pass.
    if (chance.Whole(0, 100) >= info.effectChance.ValueAtLevel(effects.level)) continue;
    if (Begin(effects, info, effects.rules.showSkills)) Cast(effects, info);
  }
  for (const BuffInfo& info : effects.buffs) {
    // The chance of a buff can have a fraction, so the draw is compared as a float: 12.5 lets 0 to
    // 12 pass.
    const auto drawn = static_cast<float>(chance.Whole(0, 100));
    if (drawn >= info.effectChance.ValueAtLevel(effects.level)) continue;
    if (Begin(effects, info, effects.rules.showBuffs)) Give(effects, info);
  }
  for (const RemoveBuffInfo& info : effects.removals) {
    // Here the chance is a fraction, not percent as for skills and buffs.
    if (chance.Between(0, 1) >= info.effectChance) continue;
    const UnitRef& target = UnitAt(effects, info.targetType);
    if (target && info.buffTemplate) target->buffComponent->ExpireBuff(*info.buffTemplate);
  }
}

// Knows how deeply effects have set off one another, and how many there were in this step.
class TriggerChain : public LazySingleton<TriggerChain> {
 public:
  void Run(TriggerEffects effects) {
    if (effects.owner->IsReleased()) return;
    // A new step clears the count but not the depth, which belongs to the calls still running.
    if (const int step = ColliderSystem::GetInstance().steps(); step != step_) {
      step_ = step;
      count_ = 0;
    }
    if (depth_ == kDeepest || count_ == kMostInStep) return Wait(std::move(effects));
    ++count_;
    ++depth_;
    engine::Contain("trigger", [&] { CarryOut(effects); });
    // Must match the count up above: depth that is never given back would in the end send every
    // bundle to the queue.
    --depth_;
  }

 private:
  void Wait(TriggerEffects effects) {
    // With the queue full the bundle is dropped.
    if (waiting_.size() == kMostWaiting) return;
    // Only the first to wait registers the callback, so it is registered once however many follow.
    if (waiting_.empty()) {
      GameManager::GetInstance().AddFixedUpdateEvent({this, &TriggerChain::RunWaiting});
    }
    waiting_.push_back(std::move(effects));
  }

  void RunWaiting() {
    // Comes before the loop, because a bundle run there may wait again and register anew; removing
    // afterwards would undo that.
    GameManager::GetInstance().RemoveFixedUpdateEvent({this, &TriggerChain::RunWaiting});
    count_ = 0;
    // The queue is emptied first, as Run may add to it during the loop. If 300 wait and set off
    // nothing more, 256 run and 44 go back to the queue.
    for (TriggerEffects& effects : std::exchange(waiting_, {})) Run(std::move(effects));
  }

  int depth_ = 0;
  int count_ = 0;
  int step_ = 0;
  std::vector<TriggerEffects> waiting_;
};

}  // namespace

void Trigger(TriggerEffects effects) {
  TriggerChain::GetInstance().Run(std::move(effects));
}

}  // namespace game
