#pragma once

#include <memory>

#include "combat/fwd.h"
#include "engine/scene/routine.h"
#include "engine/text/vectors.h"

namespace game {

struct AoeEffect;

// One firing of an area, at a point and perhaps aimed at a unit there: the warning, the wait, then
// the skills and buffs on everyone it reaches.
engine::Routine AreaTriggerRoutine(std::shared_ptr<AoeEffect> area, engine::Vec3 targetPosition,
                                   UnitRef targetCombat);

}  // namespace game
