#include "engine/ui/toggle.h"

#include "engine/ui/input.h"

namespace engine {

void Toggle::Set(bool on, bool tell) {
  if (on == on_) return;
  on_ = on;
  if (group_) {
    Toggle* before = group_->on_.get();
    if (on || before == this) group_->on_ = on ? this : nullptr;
    // The one going off reports first.
    if (on && before) before->Set(false, tell);
  }
  ShowState();
  if (tell) on_change.Fire(on);
}

void Toggle::OnClick() {
  if (on_ && group_) return;
  if (!group_) Input::Get().HoldBackClicked();
  SetOn(!on_);
}

void Toggle::OnCreate() {
  if (on_ && group_) {
    // Another one may have been chosen before this one came to life.
    if (group_->on_) on_ = group_->on_ == this;
    if (on_) group_->on_ = this;
  }
  Control::OnCreate();
}

const Control::Look& Toggle::usual_look() const {
  return on_ ? on_look_ : Control::usual_look();
}

}  // namespace engine
