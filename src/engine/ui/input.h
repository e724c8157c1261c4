#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/scene/service.h"
#include "engine/text/vectors.h"
#include "engine/ui/control.h"

union SDL_Event;

namespace engine {

// The pointer, the keys, and the control that has them. What has happened since the last frame is
// handed to the controls in order, after the fixed steps and before the per-frame calls.
class Input : public Service<Input> {
 public:
  Input();
  ~Input();

  // The primary pointer: the left mouse button or the first finger. Within one frame it can be
  // both pressed and released.
  bool pressed() const { return pressed_; }
  bool released() const { return released_; }
  bool held() const { return held_; }
  // In pixels of the game's part of the window, y up.
  Vec2 position() const { return position_; }

  // Whether the last press met the interface, be it only the face of a dialog, or meant what has
  // just closed there, or was broken off.
  bool on_interface() const { return on_interface_; }

  // The control pressed last, until a press elsewhere or until it is hidden or gone.
  Control* selected() const { return selected_.get(); }
  void Select(Control* control);

  // Before the control hears of it.
  Event<const Control&> on_click;
  // The one that is just hearing of its click.
  Control* clicked() const { return clicked_.get(); }

  // A tap means what its player saw so many seconds before. What his own tap has brought he
  // foresees: it counts as seen since that tap began, or since just before its end if his finger
  // has rested.
  static constexpr double kGlance = 0.28;
  // Something has just opened there, or shows something else than before. A press that is under way
  // there ends without a click, and for a glance none begins. A list can be dragged at once.
  void HoldBack(const Object& opened, bool is_foreseen = Get().clicked());
  // Whether a press at that point would count by now, on a control or on the open ground. A second
  // tap means what took the first: where that has gone, nothing else answers for a glance.
  bool Answers(const Control* control, Vec2 at) const;
  // The click that is just being heard has asked for something that takes its time. Where its
  // control has gone, nothing else answers before the player has seen what has come of it: who taps
  // on there is told to wait. What comes within a glance is seen by the end of it.
  void AwaitResult();
  void ShowResult(const Control& clicked);
  Event<> on_wait;
  // Since when the last press counts, by the real clock; 0 if it met another control. One that was
  // held back counts, too.
  double LastPressOn(const Control& control) const { return met_ == &control ? last_press_ : 0; }
  // Only ends the press: for a row that stands for another thing from now on.
  void DropPress(const Object& object);

  // What the window reports.
  void Take(const SDL_Event& event);

  // The same from a test; it takes effect in the next frame.
  void PressAt(Vec2 pixel);
  void MoveTo(Vec2 pixel);
  void Release();
  void BreakOff();             // the press under way is over, and was no tap
  void Scroll(float notches);  // the wheel; down is positive
  void Type(std::string_view text);
  void PressKey(Key key);

  // A whole tap on a control, at once and wherever it is, by somebody who has seen it.
  void Tap(Control& control);

  // For controls: one that can no longer be used, and texts that are being typed at a place of the
  // interface.
  void Forget(const Control& control);
  void StartTyping(const Rect& place);
  void StopTyping();

 private:
  struct Happening {
    enum class Kind { kPress, kMove, kRelease, kBreakOff, kScroll, kText, kComposing, kKey };
    Kind kind;
    Vec2 position = {};
    float notches = 0;
    std::string text = {};
    Key key = Key::kConfirm;
    bool composed = false;  // comes from an input method
  };

  struct Opened {
    Handle<const Object> object;
    double answers_from;
  };

  void TakeText(std::string_view text);
  void TakeComposing(std::string_view text);
  void HandOut();
  void HandOut(const Happening& happening);
  void Press(Control* control, Vec2 at);
  void Move(Vec2 at);
  void LetGo(Vec2 at, bool clicks);
  // Whether a press there comes right after a tap on something that has gone since.
  bool IsSecondTap(const Control* control, Vec2 at) const;

  std::vector<Happening> happenings_;
  std::vector<Happening> handed_out_;
  bool pressed_ = false;
  bool released_ = false;
  bool held_ = false;
  bool on_interface_ = false;
  Vec2 position_;

  bool with_ctrl_ = false;
  std::string composed_;     // by an input method, in this frame or still
  std::string left_behind_;  // what was composed when typing stopped: the field has it already

  Handle<Control> selected_;
  Handle<Control> holding_;  // has the press
  Handle<Control> clicked_;
  Handle<Control> met_;  // by the last press
  bool over_holding_ = false;
  bool can_click_ = false;  // it was usable when it was pressed, and not held back
  Vec2 pressed_at_;         // in the interface
  double last_press_ = 0;
  std::vector<Opened> opened_;

  // The last tap. Who has scrolled since has seen what lies there.
  Handle<Control> tapped_;
  Vec2 tapped_at_;
  double others_answer_from_ = 0;
  double asked_at_ = 0;  // by that tap, for what has not come yet; 0 if for nothing
};

// For tests: Click(*dialog.btOk).
inline void Click(Control& control) {
  Input::Get().Tap(control);
}

}  // namespace engine
