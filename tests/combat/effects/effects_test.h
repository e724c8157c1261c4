#pragma once

#include <string>

#include "../../support/stage.h"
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

  void Steps(int count) {
    for (int i = 0; i < count; ++i) runtime.Step();
  }
};

}  // namespace game
