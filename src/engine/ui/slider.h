#pragma once

#include "engine/data/fields.h"
#include "engine/scene/event.h"
#include "engine/ui/control.h"

namespace engine {

class Box;

// A value within a range, shown by how far its fill and its knob stand to the right. Without a knob
// it is a bar that only shows.
class Slider : public Control {
 public:
  Event<float> on_change;

  float value() const { return value_; }
  // Kept within the range.
  void SetValue(float value) { Set(value, true); }
  void SetQuietly(float value) { Set(value, false); }

  void OnDown(Vec2 at) override { Follow(at); }
  void OnDrag(Vec2 at) override { Follow(at); }
  bool TakesPointer() const override { return static_cast<bool>(knob_); }
  bool KeepsPointer() const override { return true; }
  void OnCreate() override;

  FIELDS_OF(Control, lowest_, highest_, value_, fill_, knob_, leftwards_)

 private:
  void Set(float value, bool tell);
  void Follow(Vec2 at);
  void ShowValue();

  float value_ = 0;
  float lowest_ = 0;
  float highest_ = 1;
  bool leftwards_ = false;  // the fill grows from the right
  // Both lie right below the slider.
  Handle<Box> fill_;
  Handle<Box> knob_;
};

}  // namespace engine
