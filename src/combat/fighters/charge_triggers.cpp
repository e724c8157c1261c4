/*
 * Charge is collected per trigger and spent on effects. Add creates an empty state for each charge
 * detail of a skill, and AddCharge fills the states that match an event before it fires those that
 * can pay their cost. The states point into the skill's data, which must outlive them.
 */
#include "combat/fighters/charge_triggers.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "core/data/skill_template.h"

namespace game {

TriggerEffects::TriggerEffects(const TriggerRules& rules, CombatUnit& owner, const UnitRef& source,
                               const UnitRef& creator)
    : rules(rules), owner(owner.shared_from_this()) {
  const CombatModule* actor = owner.combatModule.get();
  // The order is that of EffectTargetType. An owner without an actor has no target, and the last
  // slot stays empty.
  units = {this->owner, actor ? actor->GetCurrentTarget() : nullptr, source, creator, nullptr};
}

void ChargeTriggers::Add(const SkillTemplate& skill, int level) {
  for (const ChargeDetail& detail : skill.chargeDetails) states_.push_back({level, 0, &detail});
}

void ChargeTriggers::AddCharge(CombatUnit& owner, const UnitRef& source, ChargeType type,
                               int amount) {
  for (ChargeEffectState& state : states_) {
    if (state.chargeDetail->chargeType != type) continue;
    const int level = state.level.Value();
    const int most = state.chargeDetail->maxCharge.ValueAtLevel(level);
    const int charge = state.currentValue.Value();
    if (charge >= most) continue;
    // Multiplied in 64 bits and capped before narrowing: charge 8, amount 3 at 2 each and a
    // maximum of 10 give 14, stored as 10.
    const std::int64_t more =
        std::int64_t{amount} * state.chargeDetail->perCharge.ValueAtLevel(level);
    state.currentValue = static_cast<int>(std::min<std::int64_t>(most, charge + more));
  }

  // By place, since effects reach far and may change the list.
  for (std::size_t i = 0; i < states_.size(); ++i) {
    ChargeEffectState& state = states_[i];
    const ChargeDetail& detail = *state.chargeDetail;
    if (detail.triggerType != type) continue;
    const int level = state.level.Value();
    const IntValue cost = detail.costCharge.ValueAtLevel(level);
    if (state.currentValue < cost) continue;
    // Paid before the effects run, so a nested call sees the reduced charge. With charge 25 and
    // cost 10 it fires once and keeps 15.
    state.currentValue = state.currentValue - cost;

    TriggerEffects effects(rules_, owner, source, nullptr);
    effects.level = level;
    effects.groups = detail.effectGroupDetails;
    effects.skills = detail.skillInfos;
    effects.buffs = detail.buffInfos;
    Trigger(std::move(effects));
  }
}

}  // namespace game
