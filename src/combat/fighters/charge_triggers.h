#pragma once

#include <array>
#include <span>
#include <vector>

#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "core/data/fwd.h"

namespace game {

// Where the effects of buffs, worn pieces and skills differ.
struct TriggerRules {
  bool castFromUser = false;  // casts start where their user stands, else at the trigger's owner
  bool checkBuffs = false;    // an entry may want a certain buff on one of its units
  bool showSkills = false;    // entries show their visual effect
  bool showBuffs = false;
};
inline constexpr TriggerRules kBuffTriggers = {.showSkills = true, .showBuffs = true};
inline constexpr TriggerRules kStackEvents = {};
inline constexpr TriggerRules kEquipmentTriggers = {.castFromUser = true, .showSkills = true};
inline constexpr TriggerRules kSkillTriggers = {
    .castFromUser = true, .checkBuffs = true, .showSkills = true};

// What one firing does: skills cast, buffs given and buffs ended, each entry by its own chance and
// between the units it names.
struct TriggerEffects {
  // `source` is the other unit of the event, `creator` who gave the buff that fires.
  TriggerEffects(const TriggerRules& rules, CombatUnit& owner, const UnitRef& source,
                 const UnitRef& creator);

  TriggerRules rules;
  UnitRef owner;
  std::array<UnitRef, 5> units;  // by EffectTargetType; any may be none
  int level = 0;
  int amountFactor = 1;                       // of what cast skills deal and heal
  std::span<const EffectGroupDetail> groups;  // if there are any, nothing else runs
  std::span<const SkillInfo> skills;
  std::span<const BuffInfo> buffs;
  std::span<const RemoveBuffInfo> removals;
};

// At once; but effects that set off one another too deeply go on in the next fixed step. A unit
// that was released triggers nothing. Defined in skills/trigger_chain.cpp.
void Trigger(TriggerEffects effects);

// The charge triggers of a unit's skills or of its worn pieces.
class ChargeTriggers {
 public:
  explicit ChargeTriggers(const TriggerRules& rules) : rules_(rules) {}

  void Clear() { states_.clear(); }
  // All triggers of a skill, without charge.
  void Add(const SkillTemplate& skill, int level);
  // First charges, then fires what is ready, each trigger once.
  void AddCharge(CombatUnit& owner, const UnitRef& source, ChargeType type, int amount);

  const std::vector<ChargeEffectState>& states() const { return states_; }

 private:
  TriggerRules rules_;
  std::vector<ChargeEffectState> states_;
};

}  // namespace game
