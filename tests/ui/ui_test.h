#pragma once

#include <string>
#include <string_view>

#include "../support/stage.h"
#include "ui/register.h"

namespace game {

// The shared interface.
class UiTest : public StageTest {
 protected:
  UiTest() { RegisterSharedUi(views); }

  // One from its view, past the start step in which it hides.
  template <class T>
  T& Open() {
    T& dialog = views.Get(engine::ClassName<T>()).template Copy<T>();
    runtime.Step();
    return dialog;
  }

  engine::Object& Show(const std::string& json) { return views.Parse("Test", json).Copy(); }

  void Seconds(double seconds) {
    const double end = runtime.clocks.RealTime() + seconds;
    while (runtime.clocks.RealTime() < end) runtime.Step();
  }
};

}  // namespace game
