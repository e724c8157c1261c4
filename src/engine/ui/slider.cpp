/*
 * Clamps a value to its range and shows it through the anchors of fill and knob; pointer and
 * setters go through Set(), which does nothing for an unchanged value.
 */
#include "engine/ui/slider.h"

#include "engine/scene/object.h"
#include "engine/ui/box.h"

namespace engine {

void Slider::OnCreate() {
  Control::OnCreate();
  SetQuietly(value_);
  // Set() returns early if the loaded value was within the range, so the first showing needs this
  // call.
  ShowValue();
}

void Slider::Set(float value, bool tell) {
  // Also for "not a number", as from a share of nothing.
  if (!(value > lowest_)) value = lowest_;
  if (value > highest_) value = highest_;
  if (value == value_) return;
  value_ = value;
  ShowValue();
  if (tell) on_change.Fire(value);
}

void Slider::Follow(Vec2 at) {
  const Rect& rect = Box::Of(*this).rect();
  const Vec3 own = object().space().FromWorld({at.x, at.y, 0});
  SetValue(Lerp(lowest_, highest_, (own.x - rect.x) / rect.width));
}

void Slider::ShowValue() {
  const float part = highest_ > lowest_ ? (value_ - lowest_) / (highest_ - lowest_) : 0;
  if (fill_) {
    // Leftwards, a part of 0.25 spans 0.75 to 1.
    const float left = leftwards_ ? 1 - part : 0;
    fill_->SetAnchors({left, fill_->lower_anchor().y}, {left + part, fill_->upper_anchor().y});
    fill_->object().SetShown(part > 0);
  }
  if (knob_) knob_->SetAnchors({part, knob_->lower_anchor().y}, {part, knob_->upper_anchor().y});
}

}  // namespace engine
