#pragma once

#include <gtest/gtest.h>

#include <string>
#include <string_view>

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
#include "ui/register.h"

namespace game {

// The shared interface with its real views, in an empty scene.
class UiTest : public testing::Test {
 protected:
  UiTest() {
    engine::RegisterDrawing(views);
    engine::RegisterInterface(views);
    views.Register<FollowsLanguage>();
    RegisterSharedUi(views);
  }
  ~UiTest() override { ReleaseSingletons(); }

  // One from its view, past the start step in which it hides.
  template <class T>
  T& Open() {
    T& dialog = T::GetInstance();
    runtime.Step();
    return dialog;
  }

  engine::Object& Show(const std::string& json) { return views.Parse("Test", json).Copy(); }

  void Seconds(double seconds) {
    const double end = runtime.clocks.RealTime() + seconds;
    while (runtime.clocks.RealTime() < end) runtime.Step();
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
