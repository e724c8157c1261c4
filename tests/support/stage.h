#pragma once

#include <gtest/gtest.h>

#include "base/singletons.h"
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

// An empty scene for the real views, without a client. A test registers what it shows there.
class StageTest : public testing::Test {
 protected:
  StageTest() {
    engine::RegisterDrawing(views);
    engine::RegisterInterface(views);
    views.Register<FollowsLanguage>();
  }
  ~StageTest() override {
    runtime.scene.Clear();
    ReleaseSingletons();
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
