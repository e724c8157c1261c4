#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "combat/fighters/charge_triggers.h"
#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "core/data/role_snapshots.h"
#include "core/data/skill_records.h"
#include "engine/scene/event.h"

namespace game {

// The skills that a unit can use, longest cool-down first, and what they give while it has them:
// attributes, immunities, transfers and charge triggers.
class UnitSkillComponent {
 public:
  using SkillList = std::vector<std::shared_ptr<CombatSkillData>>;

  void Initialize(CombatUnit& owner);
  void Release();
  void SetSkills(const EncryptionRoleSkillData& data);
  void SetSkills(SkillList skills);
  // Again from the role's skills, since some fit only certain weapons.
  void RefreshCombatSkills();
  void AddCharge(const UnitRef& source, ChargeType type, int amount);
  // At every fixed step in which the unit's actor is shown.
  void TickCooldowns();
  void AddStatesListener(engine::Action<const StateArray&> listener) {
    onStatesChanged_.Add(std::move(listener));
  }

  struct Ready {
    std::shared_ptr<CombatSkillData> skill;  // none: nothing is ready
    UnitRef target;
  };
  // Defined in skills/skill_use.cpp.
  Ready PickReadySkill() const;
  bool IsImmune(StatusCondition condition) const;

  const SkillList& combatSkills() const { return combatSkills_; }
  const StateArray& states() const { return states_; }
  const std::vector<StateTransValue>& stateTransValues() const { return stateTransValues_; }

 private:
  void FilterByJob();
  void AddShared(const SkillTemplate& skill, int power);
  void RecalculateStates();
  void RebuildChargeEffects();
  bool IsSkillBuffActive(const SkillTemplate& skill) const;  // beside PickReadySkill

  // What every step reads comes first.
  CombatUnit* owner_ = nullptr;
  SkillList combatSkills_;
  float tickTimer_ = 0;
  std::array<bool, Members(StatusCondition()).size()> immunities_{};
  ChargeTriggers chargeTriggers_{kSkillTriggers};
  std::optional<EncryptionRoleSkillData> roleSkillData_;
  StateArray states_{};
  std::vector<StateTransValue> stateTransValues_;
  engine::Event<const StateArray&> onStatesChanged_;
};

}  // namespace game
