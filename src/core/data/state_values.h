#pragma once

#include <vector>

#include "base/key_values.h"
#include "base/values.h"
#include "core/data/fwd.h"
#include "core/data/skill_records.h"
#include "core/enums.h"
#include "engine/text/ordered_map.h"

namespace game {

// Attributes by kind, for units that are set up from templates.
using StateValues = engine::OrderedMap<StateType, IntValue>;

StateValues ToStateValues(const std::vector<KeyValue<StateType, IntValue>>& states);

// Skills for a new unit, each with a whole cool-down before its first use.
std::vector<CombatSkillData> ToCombatSkills(const std::vector<MobSkillDetail>& details);

}  // namespace game
