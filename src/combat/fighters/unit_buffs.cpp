/*
 * Keeps the buffs of one unit and turns them into attributes, conditions, stronger skills and
 * triggered effects. AddBuff scales the duration, then Append or Merge takes the buff in,
 * recalculates the sums where something changed and tells the listeners. AddCharge fills meters
 * that belong to the buffs and fires their effects once the price is reached. A buff whose time or
 * stacks run out stays in the list until TickBuffs takes it out. Initialize has to come first,
 * since AddBuff and others reach through owner_.
 */
#include "combat/fighters/unit_buffs.h"

#include <algorithm>
#include <utility>

#include "combat/effects/visual_effects.h"
#include "combat/fighters/charge_triggers.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/unit_skills.h"
#include "core/data/buff_template.h"
#include "core/data/skill_template.h"
#include "engine/scene/clocks.h"
#include "engine/scene/object.h"

namespace game {

namespace {

bool IsOf(const CombatBuffData& buff, const BuffTemplate& kind) {
  // Kinds are compared by index and not by address, so two template objects with the same index
  // count as one.
  return buff.buffTemplate->index.Value() == kind.index.Value();
}

// None when no live buff is of that kind.
std::shared_ptr<CombatBuffData> Find(const UnitBuffComponent::BuffList& buffs,
                                     const BuffTemplate* kind) {
  if (!kind) return nullptr;
  const auto found =
      std::ranges::find_if(buffs, [&](const auto& buff) { return IsOf(*buff, *kind); });
  return found == buffs.end() ? nullptr : *found;
}

// The share of a duration that an attribute in percent adds.
float Share(float duration, int percent) {
  return duration * static_cast<float>(percent) / 100.0f;
}

float ScaledDuration(const CombatBuffData& buff, const CombatUnit& owner) {
  // Both percentages are taken of this base and do not compound. A debuff of 10, with 20 from its
  // creator and 50 against it on the owner, lasts 10 + 2 - 5 = 7; a buff with 20 and 50 lasts 17.
  const float duration = buff.buffLeftDuring.Value();
  const CombatUnit& creator = *buff.buffCreator;
  if (buff.buffTemplate->buffType == BuffType::DeBuff) {
    return duration + Share(duration, creator.GetState(StateType::ReleaseDeBuffDuring)) -
           Share(duration, owner.GetState(StateType::DeBuffDecreaseDuring));
  }
  return duration + Share(duration, creator.GetState(StateType::ReleaseBuffDuring)) +
         Share(duration, owner.GetState(StateType::BuffDuring));
}

// What a trigger of the buff does, as far as it does not depend on the trigger.
TriggerEffects EffectsOf(const CombatBuffData& buff, const TriggerRules& rules, CombatUnit& owner,
                         const UnitRef& source) {
  TriggerEffects effects(rules, owner, source, buff.buffCreator);
  effects.level = buff.buffLevel.Value();
  // Stacks above the cap stay on the buff but add nothing here: 5 stacks with a cap of 3 give a
  // factor of 3.
  effects.amountFactor = std::min(
      buff.stack.Value(), buff.buffTemplate->skillMaxEffectStack.ValueAtLevel(effects.level));
  return effects;
}

}  // namespace

void AddPassives(const CombatBuffData& buff, StateArray& states) {
  const BuffTemplate& kind = *buff.buffTemplate;
  const int level = buff.buffLevel.Value();
  const IntValue counted =
      std::min(buff.stack.Value(), kind.passiveMaxEffectStack.ValueAtLevel(level));
  for (const auto& [type, growth] : kind.passives) {
    IntValue& state = states[StateIndex(type)];
    // Adds to what is already there, so the caller decides when to clear. 5 stacks with a cap of 3
    // and a growth value of 4 add 12.
    state = state + counted * growth.ValueAtLevel(level);
  }
}

void UnitBuffComponent::Initialize(CombatUnit& owner) {
  owner_ = &owner;
}

void UnitBuffComponent::Release() {
  for (auto& [index, effect] : buffEffects_) effect.End();
  buffEffects_.clear();
  buffs_.clear();
  // Goes out when the list is already empty but before the listeners are dropped; the other way
  // round nobody would hear that the buffs are gone.
  onBuffsChanged_.Fire(BuffChangeKind::Clear, buffs_);
  onBuffsChanged_.Clear();
  onStatesChanged_.Clear();
}

void UnitBuffComponent::AddBuff(CombatBuffData buff) {
  if (owner_->IsDeadOrInactive()) return;
  // Scaled before the merge, so that Merge compares two durations that both include the
  // percentages.
  buff.buffLeftDuring = ScaledDuration(buff, *owner_);
  // Refers to the template and not to the buff, so ShowEffect can still use it after the buff has
  // been moved from.
  const BuffTemplate& kind = *buff.buffTemplate;
  if (const auto live = Find(buffs_, &kind)) {
    Merge(*live, buff);
  } else {
    Append(std::make_shared<CombatBuffData>(std::move(buff)));
  }
  ShowEffect(kind);
}

void UnitBuffComponent::Append(const std::shared_ptr<CombatBuffData>& buff) {
  const BuffTemplate& kind = *buff->buffTemplate;
  for (const auto& [skill, stronger] : kind.skillStrengthenDetails) {
    if (skill && stronger) skillStrengthens_[skill->index.Value()] = stronger;
  }
  buffs_.push_back(buff);
  RecalculateStates();
  // Each meter points into the template and holds its buff weakly, so it does not keep a removed
  // buff alive.
  for (const ChargeDetail& detail : kind.chargeDetails) chargeStates_.push_back({buff, &detail});
  // A new buff can arrive with just the number of stacks that an event waits for.
  RunStackEvents(*buff);
  onBuffsChanged_.Fire(BuffChangeKind::Added, buffs_);
}

void UnitBuffComponent::Merge(CombatBuffData& live, const CombatBuffData& buff) {
  const int most = live.buffTemplate->maxStack.ValueAtLevel(buff.buffLevel.Value());
  // With 4 stacks live, 3 arriving and a cap of 5, the result is 5 and the other 2 are lost.
  const int stack = std::min(most, (live.stack + buff.stack).Value());
  const int level = std::max(live.buffLevel.Value(), buff.buffLevel.Value());
  const bool stackChanged = stack != live.stack.Value();
  const bool levelChanged = level != live.buffLevel.Value();

  live.buffCreator = buff.buffCreator;
  // The longer time wins and nothing is summed: 3 left and 8 arriving gives 8, while 10 left stays
  // 10.
  live.buffLeftDuring = std::max(live.buffLeftDuring.Value(), buff.buffLeftDuring.Value());
  live.buffLevel = level;
  // A buff that comes again at full stacks only renews its time, and its stack events do not run a
  // second time.
  if (stackChanged) {
    live.stack = stack;
    RunStackEvents(live);
  }
  if (stackChanged || levelChanged) {
    RecalculateStates();
    onBuffsChanged_.Fire(BuffChangeKind::Added, buffs_);
  }
}

void UnitBuffComponent::ShowEffect(const BuffTemplate& buff) {
  const engine::Template& effect = buff.buffGfxDetail.duringEffect;
  const int index = buff.index.Value();
  CombatModule* actor = owner_->combatModule.get();
  // A merged buff comes through here too; the lookup keeps it from starting a second effect beside
  // the one that is still shown.
  if (!effect || !actor || buffEffects_.contains(index)) return;
  const engine::Vec3 position = owner_->GetPosition();
  buffEffects_[index] = EffectShowing(EffectManager::GetInstance().CreateEffect(
      effect, position, position, {}, 0, 0, &actor->GetFigure(), 1, 1));
}

void UnitBuffComponent::TickBuffs() {
  if (buffs_.empty()) return;
  tickTimer_ += engine::Clocks::kFixedStep;
  if (tickTimer_ <= kCountDownStep) return;
  // Subtracts the step instead of setting 0, so the remainder counts towards the next one and the
  // count-down does not drift.
  tickTimer_ -= kCountDownStep;

  const std::size_t count = buffs_.size();
  // Runs backwards because Remove(i) shifts only the entries behind i, which have been visited
  // already.
  for (std::size_t i = count; i-- > 0;) {
    CombatBuffData& buff = *buffs_[i];
    buff.buffLeftDuring = buff.buffLeftDuring - kCountDownStep;
    // Buffs that ExpireBuff set to 0 and those that paid their last stack leave here as well.
    if (buff.buffLeftDuring.Value() <= 0 || buff.stack < 1) Remove(i);
  }
  // Remove leaves the sums as they were; one recalculation after the loop serves all the buffs
  // that went.
  if (buffs_.size() < count) RecalculateStates();
  onBuffsChanged_.Fire(BuffChangeKind::Updated, buffs_);
}

void UnitBuffComponent::Remove(std::size_t place) {
  // A copy of the pointer, not a reference into the list: the template and the comparison below
  // still need the buff after the erase.
  const std::shared_ptr<CombatBuffData> buff = buffs_[place];
  buffs_.erase(buffs_.begin() + static_cast<std::ptrdiff_t>(place));
  for (const auto& [skill, stronger] : buff->buffTemplate->skillStrengthenDetails) {
    if (skill) skillStrengthens_.erase(skill->index.Value());
  }
  if (const auto shown = buffEffects_.find(buff->buffTemplate->index.Value());
      shown != buffEffects_.end()) {
    shown->second.End();
    buffEffects_.erase(shown);
  }
  std::erase_if(chargeStates_,
                [&](const BuffChargeState& state) { return state.combatBuffData.lock() == buff; });
}

void UnitBuffComponent::ExpireBuff(const BuffTemplate& buff) {
  for (const auto& live : buffs_) {
    // Nothing is erased, so the list keeps its shape for a caller that is walking it. A buff of
    // the same kind added before the next count-down step revives this one, since Merge takes the
    // longer time.
    if (IsOf(*live, buff)) live->buffLeftDuring = 0.0f;
  }
}

bool UnitBuffComponent::HasBuff(const BuffTemplate* buff) const {
  return Find(buffs_, buff) != nullptr;
}

float UnitBuffComponent::GetBuffLeftDuration(const BuffTemplate* buff) const {
  const auto live = Find(buffs_, buff);
  // 0 can mean that there is no such buff or that it is about to be removed; HasBuff tells the two
  // apart.
  return live ? live->buffLeftDuring.Value() : 0;
}

const SkillTemplate* UnitBuffComponent::GetStrengthenedSkill(const SkillTemplate* skill) const {
  const auto found = skillStrengthens_.find(skill->index.Value());
  return found == skillStrengthens_.end() ? skill : found->second;
}

void UnitBuffComponent::RecalculateStates() {
  // Sums are built anew from the live buffs rather than adjusted, so nothing has to be subtracted
  // when a buff goes or changes level.
  states_ = {};
  activeConditions_ = {};
  for (const auto& buff : buffs_) {
    AddPassives(*buff, states_);
    for (const StatusCondition condition : buff->buffTemplate->statusConditions) {
      activeConditions_[static_cast<std::size_t>(condition)] =
          !owner_->skillComponent->IsImmune(condition);
    }
  }
  onStatesChanged_.Fire(states_);
}

bool UnitBuffComponent::HasStatusCondition(StatusCondition condition) const {
  // Immunity is asked again here, because the skills may have changed since the conditions were
  // last worked out.
  return activeConditions_[static_cast<std::size_t>(condition)] &&
         !owner_->skillComponent->IsImmune(condition);
}

// Works in two passes: first all meters fed by this type are filled, then those triggered by it
// are spent. A meter with the same type for both can therefore fill and fire in one event.
void UnitBuffComponent::AddCharge(const UnitRef& source, ChargeType type, float amount) {
  // The last first, by place: triggers that come in while others fire wait for the next event.
  for (std::size_t i = chargeStates_.size(); i-- > 0;) {
    BuffChargeState& state = chargeStates_[i];
    if (state.chargeDetail->chargeType != type) continue;
    const auto buff = state.combatBuffData.lock();
    if (!buff || buff->stack.Value() == 0) continue;
    const int level = buff->buffLevel.Value();
    const auto most = static_cast<float>(state.chargeDetail->maxCharge.ValueAtLevel(level));
    const auto each = static_cast<float>(state.chargeDetail->perCharge.ValueAtLevel(level));
    // The last charge may go past the maximum; it is cut when the price is paid. At 90 of 100, 2
    // charges of 10 give 110, and a price of 60 then leaves 100 - 60 = 40.
    if (state.currentValue < most) state.currentValue = state.currentValue + each * amount;
  }
  for (std::size_t i = chargeStates_.size(); i-- > 0;) {
    BuffChargeState& state = chargeStates_[i];
    if (state.chargeDetail->triggerType != type) continue;
    const auto buff = state.combatBuffData.lock();
    if (!buff || buff->stack.Value() == 0) continue;
    const int level = buff->buffLevel.Value();
    const auto cost = static_cast<float>(state.chargeDetail->costCharge.ValueAtLevel(level));
    if (state.currentValue < cost) continue;
    const auto most = static_cast<float>(state.chargeDetail->maxCharge.ValueAtLevel(level));
    // Written before Fire, whose effects may add buffs and make chargeStates_ grow, after which
    // this reference may no longer hold. A meter fires once in an event, even if it could pay
    // twice.
    state.currentValue = std::min(state.currentValue.Value(), most) - cost;
    Fire(*state.chargeDetail, *buff, source);
  }
}

void UnitBuffComponent::Fire(const ChargeDetail& detail, CombatBuffData& buff,
                             const UnitRef& source) {
  // Taken before the price, so the effect is as strong as the stacks were before payment.
  TriggerEffects effects = EffectsOf(buff, kBuffTriggers, *owner_, source);
  effects.groups = detail.effectGroupDetails;
  effects.skills = detail.skillInfos;
  effects.buffs = detail.buffInfos;
  effects.removals = detail.removeBuffs;
  const IntValue cost = buff.buffTemplate->triggerCostStack;
  if (cost > 0) buff.stack = buff.stack - cost;
  Trigger(std::move(effects));
}

void UnitBuffComponent::RunStackEvents(CombatBuffData& buff) {
  for (const BuffStackEventDetail& event : buff.buffTemplate->buffStackEventDetails) {
    // The number must match exactly: going from 1 stack to 4 at once does not set off an event for
    // 3.
    if (buff.stack.Value() != event.triggerStack.Value()) continue;
    TriggerEffects effects = EffectsOf(buff, kStackEvents, *owner_, buff.buffCreator);
    effects.skills = event.skillInfos;
    effects.buffs = event.buffInfos;
    effects.removals = event.removeBuffs;
    // Paid before Trigger, so whatever that sets off finds the lower number, and so do the later
    // events of this loop.
    buff.stack = buff.stack - event.triggerCostStack;
    Trigger(std::move(effects));
  }
}

}  // namespace game
