#pragma once

#include <array>
#include <memory>
#include <unordered_map>
#include <vector>

#include "combat/effects/effect_showing.h"
#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "engine/scene/event.h"

namespace game {

// Adds what one buff gives, by its level and as many of its stacks as count.
void AddPassives(const CombatBuffData& buff, StateArray& states);

// The buffs and debuffs that act on one unit: at most one entry for each template.
class UnitBuffComponent {
 public:
  using BuffList = std::vector<std::shared_ptr<CombatBuffData>>;
  using BuffsListener = engine::Action<BuffChangeKind, const BuffList&>;

  void Initialize(CombatUnit& owner);
  void Release();
  // Lets go of the buffs and of those who gave them, perhaps the owner itself, and tells nobody.
  void Abandon() { buffs_.clear(); }

  // Merges it into the live buff of the same template, if there is one.
  void AddBuff(CombatBuffData buff);
  // Takes effect at the next step of the count-down.
  void ExpireBuff(const BuffTemplate& buff);
  bool HasBuff(const BuffTemplate* buff) const;
  float GetBuffLeftDuration(const BuffTemplate* buff) const;
  const SkillTemplate* GetStrengthenedSkill(const SkillTemplate* skill) const;
  bool HasStatusCondition(StatusCondition condition) const;
  void AddCharge(const UnitRef& source, ChargeType type, float amount);
  // Counts down, at every fixed step.
  void TickBuffs();

  void AddBuffsListener(BuffsListener listener) { onBuffsChanged_.Add(std::move(listener)); }
  void RemoveBuffsListener(const BuffsListener& listener) { onBuffsChanged_.Remove(listener); }
  void AddStatesListener(engine::Action<const StateArray&> listener) {
    onStatesChanged_.Add(std::move(listener));
  }

  const BuffList& buffs() const { return buffs_; }
  // What all live buffs add to the attributes.
  const StateArray& states() const { return states_; }

 private:
  void Append(const std::shared_ptr<CombatBuffData>& buff);
  void Merge(CombatBuffData& live, const CombatBuffData& buff);
  void Remove(std::size_t place);
  void ShowEffect(const BuffTemplate& buff);
  void RecalculateStates();
  void RunStackEvents(CombatBuffData& buff);
  void Fire(const ChargeDetail& detail, CombatBuffData& buff, const UnitRef& source);

  // What every step reads comes first.
  CombatUnit* owner_ = nullptr;
  BuffList buffs_;
  float tickTimer_ = 0;
  std::array<bool, Members(StatusCondition()).size()> activeConditions_{};
  std::vector<BuffChargeState> chargeStates_;
  std::unordered_map<int, EffectShowing> buffEffects_;              // by buff
  std::unordered_map<int, const SkillTemplate*> skillStrengthens_;  // by skill
  StateArray states_{};
  engine::Event<const StateArray&> onStatesChanged_;
  engine::Event<BuffChangeKind, const BuffList&> onBuffsChanged_;
};

}  // namespace game
