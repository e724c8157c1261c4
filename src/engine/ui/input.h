#pragma once

#include <optional>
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
  // Where it was when the last press began. One that was held back counts only later.
  Vec2 pressed_at() const;

  // Whether the last press met the interface, be it only the face of a dialog, or meant what has
  // just closed there, or was broken off.
  bool on_interface() const { return on_interface_; }

  // The control pressed last, until a press elsewhere that counts or until it is hidden or gone.
  Control* selected() const { return selected_.get(); }
  void Select(Control* control);

  // Before the control hears of it.
  Event<const Control&> on_click;
  // The one that is just hearing of its click.
  Control* clicked() const { return clicked_.get(); }

  // Nobody sees at once what has changed: a tap means what was there a glance before. So nothing
  // new answers for a glance, neither what has just opened nor what lies where a tapped control has
  // gone. What his own tap brings, the player foresees: there the glance begins with that tap, or
  // just before its end if his finger has rested. Whoever taps on at the same place within it still
  // means the same, and it begins anew; but only once, or fast hands would get nowhere.
  static constexpr double kGlance = 0.28;  // seconds
  // Something has just opened there, or shows something else than before. A press that is under way
  // there ends without a click, and for a glance none begins. A list can be dragged at once.
  void HoldBack(const Object& opened, bool is_foreseen = Get().clicked());
  // The same for the control whose click is just being heard: a second one would undo the first.
  void HoldBackClicked();
  // Whether a press at that point would count by now, on a control or on the open ground.
  bool Answers(const Control* control, Vec2 at) const;

  // The click that is just being heard has asked for something that takes its time, and a second
  // one would ask for it again. Where its control has gone, no other answers before the player has
  // seen what has come of it: who taps on there is told to wait. What comes within a glance is seen
  // by the end of it. The open ground doesn't wait for that.
  void AwaitResult();
  void ShowResult(const Control& clicked);
  Event<> on_wait;
  // When the last press began, by the real clock; 0 if it met another control. One that was held
  // back counts, too.
  double LastPressOn(const Control& control) const {
    return press_.met == &control ? press_.began_at : 0;
  }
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

  // It shows something new.
  struct Opened {
    Handle<const Object> object;
    double seen_at;  // or foreseen

    bool HoldsBack(const Control& control) const;
  };

  // The press that is under way, or the last one.
  struct LastPress {
    Handle<Control> met;
    Vec2 at;  // in the interface
    double began_at = 0;
    bool is_held_back = false;
    bool is_on_ground = false;  // with nothing of the interface there
  };

  // The last press that was heard as a click.
  struct LastTap {
    Handle<Control> control;
    Vec2 at;
    double began_at = 0;  // anew, if he has tapped on
    double asked_at = 0;  // for something that takes its time
    double shown_at = 0;  // what has come of that

    bool awaits() const { return asked_at > shown_at; }
  };

  void TakeText(std::string_view text);
  void TakeComposing(std::string_view text);
  void HandOut();
  void HandOut(const Happening& happening);
  // A finger that came too early to the open ground, and lies there still, means it by now.
  void HeedRestingFinger();
  void Begin(Control* control);
  void Move(Vec2 at);
  void LetGo(Vec2 at, bool clicks);
  // Whether a press there meets what lay beneath the control that was tapped last.
  bool IsBeneathTap(const Control* control, Vec2 at) const;
  double OthersAnswerFrom() const;  // at that place
  bool IsLate() const;              // what that tap has asked for
  // The player has tapped there, and was held back.
  void GoOn(const Control* control, Vec2 at);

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
  bool over_holding_ = false;
  bool was_usable_ = false;  // when it was pressed

  LastPress press_;
  std::optional<LastTap> tap_;  // none once the player has scrolled: he has seen what lies there
  std::vector<Opened> opened_;
};

// For tests: Click(*dialog.btOk).
inline void Click(Control& control) {
  Input::Get().Tap(control);
}

}  // namespace engine
