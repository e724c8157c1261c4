/*
 * Supplies fight tests with units that have a complete actor, assembled here by hand and not by
 * the spawner. Add makes the unit, builds the object with its modules, joins the two and stops the
 * AI, so that whatever happens afterwards comes from the test.
 */
#pragma once

#include <memory>
#include <utility>

#include "combat/ai/unit_ai.h"
#include "combat/effects/animation.h"
#include "combat/fighters/movement.h"
#include "combat/skills/damage_apply.h"
#include "engine/device/device.h"
#include "engine/sound/sound_record.h"
#include "unit_test.h"

namespace game {

// Failed expectations tell of hits and restores in words.
inline void PrintTo(const HitData& hit, std::ostream* out) {
  *out << hit.damage << " " << testing::PrintToString(hit.damageType) << " by skill "
       << hit.skillIndex << " (" << testing::PrintToString(hit.damageTriggerType) << ")";
}
inline void PrintTo(const RestoreData& restore, std::ostream* out) {
  *out << restore.value << " " << testing::PrintToString(restore.skillHealType) << " by skill "
       << restore.skillIndex;
}

// What the scene needs to its very end.
struct FightDevices {
  // C++ destroys base classes in reverse order, so FightTest has to name FightDevices before
  // UnitTest. The sound and the device then outlive everything that UnitTest holds.
  engine::SoundRecord sound;
  engine::Device device;
};

// Units with whole actors, which do nothing by themselves.
class FightTest : public FightDevices, public UnitTest {
 protected:
  UnitRef Add(CombatTag tag, engine::Vec3 place = {}) {
    auto unit = std::make_shared<CombatUnit>();
    unit->Initialize({.combatTag = tag, .level = 10}, nullptr, DamageElementType::Melee);
    // Initialize fills the attributes from level 10. They are wiped here, so that damage and
    // healing can be computed from the round values below and from what a test sets.
    unit->states = {};
    unit->SetState(StateType::MaxHp, 1000);
    unit->SetState(StateType::MaxMp, 1000);
    unit->SetState(StateType::MaxCp, 100);
    unit->ResetVitals();

    auto object = std::make_unique<engine::Object>("actor");
    object->Add<AnimationEvent>();
    object->Add<AnimationModule>();
    object->Add<MovementModule>();
    object->Add<AiModule>();
    auto& actor = object->Add<CombatModule>();
    // The pointer moves into the scene but the object stays where it is, so `actor` remains valid.
    runtime.scene.Add(std::move(object));
    actor.SetCombat(unit);
    actor.GetAiModule()->StopRunning();
    actor.GetMovementModule()->SetPosition(place.x, place.y, 0);
    units.push_back(unit);
    return unit;
  }

  static void Set(const UnitRef& unit, std::initializer_list<std::pair<StateType, int>> states) {
    for (const auto& [type, value] : states) unit->SetState(type, value);
  }
};

}  // namespace game
