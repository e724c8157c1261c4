#pragma once

#include <gtest/gtest.h>

#include <string>

#include "base/singletons.h"
#include "combat/register.h"
#include "core/text/language.h"
#include "engine/data/files.h"
#include "engine/data/settings.h"
#include "engine/data/views.h"
#include "engine/device/device.h"
#include "engine/draw/painter.h"
#include "engine/draw/register.h"
#include "engine/scene/runtime.h"
#include "engine/ui/input.h"
#include "engine/ui/register.h"
#include "engine/ui/screen.h"

namespace game {

// The fight with its real figures and effects, in an empty scene.
class EffectsTest : public testing::Test {
 protected:
  EffectsTest() {
    engine::RegisterDrawing(views);
    engine::RegisterInterface(views);
    views.Register<FollowsLanguage>();
    RegisterCombat(views);
    // Maps belong to others.
    for (const std::string& view : files.Stems("views", ".json")) {
      if (view.starts_with("map_")) views.Parse(view, "{}");
    }
  }
  ~EffectsTest() override {
    while (!runtime.scene.tops().empty()) {
      runtime.scene.tops().back()->Destroy();
      runtime.scene.FreeDestroyed();
    }
    ReleaseSingletons();
  }

  void Steps(int count) {
    for (int i = 0; i < count; ++i) runtime.Step();
  }

  engine::Files files{GAME_ROOT};
  engine::Settings settings;
  engine::Device device;
  engine::Runtime runtime;
  engine::Views views;
  engine::Painter painter;
  engine::Screen screen;
  engine::Input input;
};

}  // namespace game
