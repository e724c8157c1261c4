#pragma once

#include "engine/scene/event.h"
#include "engine/ui/control.h"

namespace engine {

class Toggle;

// At most one of its toggles is on, and a click never switches that one off.
class ToggleGroup : public Component {
 private:
  friend class Toggle;

  Handle<Toggle> on_;
};

class Toggle : public Control {
 public:
  Event<bool> on_change;

  bool on() const { return on_; }
  void SetOn(bool on) { Set(on, true); }
  void SetQuietly(bool on) { Set(on, false); }

  void OnClick() override;
  void OnCreate() override;

  // "change" calls an operation of the view.
  template <class F>
  void Fields(F&& field) {
    Control::Fields(field);
    field("on", on_);
    field("group", group_);
    field("on_look", on_look_);
    Action<> change;
    field("change", change);
    if (change) on_change.Add([change](bool) { change(); });
  }

 protected:
  const Look& usual_look() const override;

 private:
  void Set(bool on, bool tell);

  bool on_ = false;
  Handle<ToggleGroup> group_;
  Look on_look_;
};

}  // namespace engine
