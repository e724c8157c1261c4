#pragma once

#include "engine/data/fields.h"
#include "engine/scene/event.h"
#include "engine/ui/control.h"

namespace engine {

class Box;

// A window onto a higher content, moved up and down by dragging and by the wheel. Its own rectangle
// is the viewport and cuts off what lies outside; the content hangs by its upper edge.
class ScrollView : public Control {
 public:
  // The new position. Also when the content has become shorter than the place scrolled to.
  Event<float> on_scroll;

  Box& viewport() const;
  Box* content() const { return content_.get(); }

  // From 1 at the top to 0 at the bottom, by the present size of the content; 1 while all of it
  // fits.
  float position() const;
  void SetPosition(float position);
  // Whether what comes there will be in sight, too.
  bool at_end() const { return at_end_; }

  // Down the content, in design pixels.
  void ScrollBy(float distance);
  // By itself, after a drag, and faster than somebody could aim at a row. A press stops it.
  bool IsRolling() const;

  // One that is switched off is only seen.
  bool TakesPointer() const override { return interactable(); }
  void OnDown(Vec2 at) override;
  void OnDrag(Vec2 at) override;
  void OnUp(Vec2 at) override;
  // Keeps the place within the content, before each drawing. True when it had to move.
  bool Settle();

  void OnCreate() override;
  void OnActive(bool active) override;
  void OnFrame() override;

  FIELDS_OF(Control, content_, low_, anew_)

 private:
  // How much higher than the viewport the content is.
  float Hidden() const;

  // Where a content that is shorter than the viewport stands: 0, or lower by the room left.
  float Drop() const;
  // How high the content stands. On whole pixels as a whole: each of its parts is rounded by
  // itself, and they would quiver while it moves.
  float Height() const;

  // For what grows at its end: a short content stands at the lower edge, and who has scrolled to
  // the end stays there.
  bool low_ = false;
  bool at_end_ = true;
  // For what is another text each time: it is read from the top whenever it is shown.
  bool anew_ = false;
  Handle<Box> content_;
  float scrolled_ = 0;  // from the top
  float pointer_ = 0;   // where the held pointer was last
  bool held_ = false;
  float dragged_ = 0;  // since the last frame
  float speed_ = 0;    // design pixels a second, after a drag
};

}  // namespace engine
