/*
 * Moves a content Box behind a clipping viewport, by drags, by calls and by rolling on after a
 * drag. ScrollBy() clamps the way, moves the content and tells the listeners. Settle() corrects
 * the place once the sizes are known, and for a low_ view it sets scrolled_ itself. OnDrag() adds
 * up the way of a frame, from which OnFrame() takes the speed for rolling.
 */
#include "engine/ui/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/clocks.h"
#include "engine/scene/object.h"
#include "engine/ui/box.h"
#include "engine/ui/screen.h"

namespace engine {

Box& ScrollView::viewport() const {
  return Box::Of(*this);
}

void ScrollView::OnCreate() {
  Control::OnCreate();
  viewport().SetClips(true);
}

void ScrollView::OnActive(bool active) {
  Control::OnActive(active);
  speed_ = 0;
  if (active && anew_) SetPosition(1);
}

float ScrollView::Hidden() const {
  return content_ ? std::max(0.0f, content_->size().y - viewport().size().y) : 0;
}

float ScrollView::position() const {
  const float hidden = Hidden();
  return hidden > 0 ? 1 - scrolled_ / hidden : 1;
}

void ScrollView::SetPosition(float position) {
  speed_ = 0;
  // With 400 hidden, position 0.25 means 300 scrolled.
  ScrollBy((1 - position) * Hidden() - scrolled_);
}

void ScrollView::ScrollBy(float distance) {
  const float to = std::clamp(scrolled_ + distance, 0.0f, Hidden());
  if (to == scrolled_) return;
  scrolled_ = to;
  at_end_ = to == Hidden();
  if (content_) content_->SetPosition({content_->position().x, Height()});
  on_scroll.Fire(position());
}

float ScrollView::Height() const {
  return Screen::Get().ToWholePixels(scrolled_ - Drop());
}

float ScrollView::Drop() const {
  // A content of 200 in a viewport of 500 drops by 300, so Height() gives -300 before rounding.
  return low_ && content_ ? std::max(0.0f, viewport().size().y - content_->size().y) : 0;
}

bool ScrollView::Settle() {
  if (low_ && content_) {
    // at_end_ still tells of the last scroll, before the content grew: when Hidden() goes from 200
    // to 260, a view at its end follows to 260.
    scrolled_ = at_end_ ? Hidden() : std::min(scrolled_, Hidden());
    const float to = Height();
    if (content_->position().y == to) return false;
    content_->SetPosition({content_->position().x, to});
    on_scroll.Fire(position());
    return true;
  }
  if (scrolled_ <= Hidden()) return false;
  ScrollBy(0);
  return true;
}

void ScrollView::OnDown(Vec2 at) {
  held_ = true;
  pointer_ = at.y;
  speed_ = dragged_ = 0;
}

void ScrollView::OnDrag(Vec2 at) {
  const float distance = at.y - pointer_;
  pointer_ = at.y;
  dragged_ += distance;
  ScrollBy(distance);
}

void ScrollView::OnUp(Vec2) {
  held_ = false;
}

void ScrollView::OnFrame() {
  const auto seconds = static_cast<float>(Clocks::Get().real_delta());
  if (seconds <= 0) return;
  if (held_) {
    // Averaging smooths the speed and lets it die down under a resting finger: 800 becomes 400,
    // then 200.
    speed_ = Lerp(speed_, dragged_ / seconds, 0.5f);
    dragged_ = 0;
    return;
  }
  constexpr float kStandstill = 20;
  constexpr float kKeptInASecond = 0.05f;
  if (std::abs(speed_) < kStandstill) return;
  const float before = scrolled_;
  ScrollBy(speed_ * seconds);
  // Stops at either end, where ScrollBy() changes nothing. The power makes the slowing independent
  // of the frame rate.
  speed_ *= scrolled_ == before ? 0 : std::pow(kKeptInASecond, seconds);
}

bool ScrollView::IsRolling() const {
  constexpr float kSlow = 100;
  return std::abs(speed_) > kSlow;
}

}  // namespace engine
