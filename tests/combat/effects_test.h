#pragma once

#include <initializer_list>
#include <string>
#include <utility>

#include "../support/stage.h"
#include "combat/ai/unit_ai.h"
#include "combat/fighters/actor_spawner.h"
#include "combat/fighters/combat_module.h"
#include "combat/register.h"

namespace game {

// The fight with its real figures and effects.
class EffectsTest : public StageTest {
 protected:
  EffectsTest() {
    RegisterCombat(views);
    // Maps belong to others, and so do the marks on that of the world.
    for (const std::string& view : files.Stems("views", ".json")) {
      if (view.starts_with("map_")) views.Parse(view, "{}");
    }
    views.Parse("UiWorldBossMapFlag", "{}");
  }

  // A fighter that does nothing by itself.
  CombatModule& Add(CombatTag tag, std::initializer_list<std::pair<StateType, int>> states,
                    const std::string& figure = "hero_1") {
    CombatUnitSetup setup = {.combatTag = tag};
    for (const auto& [type, value] : states) setup.states[type] = value;
    CombatModule& actor = *CombatSpawner::GetInstance().SpawnCombat(views.Get(figure), setup, {},
                                                                    {}, DamageElementType::Melee);
    actor.GetAiModule()->StopRunning();
    return actor;
  }

  void Steps(int count) {
    for (int i = 0; i < count; ++i) runtime.Step();
  }
};

}  // namespace game
