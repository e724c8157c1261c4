#pragma once

#include "engine/scene/event.h"
#include "engine/ui/control.h"

namespace engine {

class Button : public Control {
 public:
  Event<> on_click;

  void OnClick() override { on_click.Fire(); }

  // "click" calls an operation of the view: "dialog.Hide".
  template <class F>
  void Fields(F&& field) {
    Control::Fields(field);
    Action<> click;
    field("click", click);
    if (click) on_click.Add(click);
  }
};

// For controls of one's own: tells each thing the pointer does.
class PointerArea : public Control {
 public:
  Event<> on_down;
  Event<> on_leave;
  Event<> on_up;

  void OnDown(Vec2) override { on_down.Fire(); }
  void OnLeave() override { on_leave.Fire(); }
  void OnUp(Vec2) override { on_up.Fire(); }
};

}  // namespace engine
