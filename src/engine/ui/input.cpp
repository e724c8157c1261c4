/*
 * Turns window events into happenings, queues them, and hands them out when the runtime fires
 * on_input. Pointer happenings go to the control that Screen finds, which is kept in holding_ from
 * Begin through Move to LetGo; text and keys go to selected_. Beside this it remembers the last
 * tap and the objects that have just opened. By these, Answers tells whether a press came too soon
 * to be meant for what it hit, and such a press is held back: it clicks nothing.
 */
#include "engine/ui/input.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <utility>

#include "engine/draw/canvas.h"
#include "engine/scene/clocks.h"
#include "engine/scene/contain.h"
#include "engine/scene/object.h"
#include "engine/scene/runtime.h"
#include "engine/text/numbers.h"
#include "engine/text/texts.h"
#include "engine/ui/box.h"
#include "engine/ui/screen.h"
#include "engine/ui/scroll_view.h"

namespace engine {

namespace {

struct KeyName {
  SDL_Keycode code;
  Key key;
};

constexpr KeyName kKeys[] = {
    {SDLK_RETURN, Key::kConfirm}, {SDLK_KP_ENTER, Key::kConfirm}, {SDLK_BACKSPACE, Key::kErase},
    {SDLK_DELETE, Key::kDelete},  {SDLK_LEFT, Key::kLeft},        {SDLK_RIGHT, Key::kRight},
    {SDLK_HOME, Key::kHome},      {SDLK_END, Key::kEnd},
};

// By its place, too, on keyboards without Latin letters.
bool IsPaste(const SDL_Keysym& key) {
  // The place counts only for signs beyond ASCII, so in a Latin layout with V elsewhere, the key
  // in that place doesn't paste.
  const bool is_v = key.sym == SDLK_v || (key.sym > 0x7F && key.scancode == SDL_SCANCODE_V);
  return is_v && (key.mod & KMOD_CTRL) != 0;
}

// What was copied elsewhere, in one line. Codes often come with the end of theirs.
std::string Copied() {
  const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
  std::string line(text ? Trim(text.get()) : std::string_view());
  // Where char is signed, the bytes of longer UTF-8 characters are negative; the first test spares
  // them. Line breaks and tabs become spaces.
  std::ranges::replace_if(
      line, [](char byte) { return byte >= 0 && byte < ' '; }, ' ');
  return line;
}

Vec2 InCanvas(int x, int y) {
  return Canvas::Get().FromWindow({static_cast<float>(x), static_cast<float>(y)});
}

bool HasWindow() {
  return SDL_WasInit(SDL_INIT_VIDEO) != 0;
}

constexpr double kPatience = 3;  // in seconds, for what a tap has asked for

// A press may have waited since the last frame began, and then means what was to be seen before.
double TimeOfPresses() {
  const Clocks& clocks = Clocks::Get();
  return clocks.RealTime() - clocks.real_delta();
}

bool AreTogether(Vec2 one, Vec2 other) {
  constexpr float kFingertip = 100;
  return Length(one - other) <= kFingertip;
}

bool IsWithin(const Control& control, const Object* around) {
  // The control's own object counts as within. A null `around` leads to the end of the chain and
  // so to false.
  const Object* object = &control.object();
  while (object && object != around) object = object->parent();
  return object;
}

}  // namespace

Input::Input() {
  Runtime::Get().on_input.Add({this, &Input::HandOut});
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  StopTyping();  // a window begins with text input on
}

Input::~Input() {
  Runtime::Get().on_input.Remove({this, &Input::HandOut});
}

Vec2 Input::pressed_at() const {
  return Screen::Get().ToPixels(press_.at);
}

void Input::Take(const SDL_Event& event) {
  switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button != SDL_BUTTON_LEFT) return;
      PressAt(InCanvas(event.button.x, event.button.y));
      return;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) Release();
      return;
    case SDL_MOUSEMOTION:
      MoveTo(InCanvas(event.motion.x, event.motion.y));
      return;
    case SDL_WINDOWEVENT:
      // Nobody tells where the button is let go.
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) BreakOff();
      return;
    case SDL_MOUSEWHEEL:
      Scroll(-event.wheel.preciseY);
      return;
    case SDL_TEXTINPUT:
      TakeText(event.text.text);
      return;
    case SDL_TEXTEDITING:
      TakeComposing(event.edit.text);
      return;
    case SDL_TEXTEDITING_EXT:
      TakeComposing(event.editExt.text);
      // SDL leaves the text of this event to the receiver. TakeComposing has made its copies by
      // now.
      SDL_free(event.editExt.text);
      return;
    case SDL_KEYUP:
    case SDL_KEYDOWN:
      // Read when a key goes up, too, or letting go of Ctrl would go unnoticed and TakeText would
      // go on dropping what is typed.
      with_ctrl_ = (event.key.keysym.mod & KMOD_CTRL) != 0;
      if (event.type == SDL_KEYUP) return;
      if (IsPaste(event.key.keysym)) Type(Copied());
      for (const KeyName& name : kKeys) {
        if (name.code == event.key.keysym.sym) PressKey(name.key);
      }
      return;
    default:
      return;
  }
}

// Settled by an input method, or typed by a key itself: while something is composed, that is a
// single byte, such as a space or a digit.
void Input::TakeText(std::string_view text) {
  // What was being composed when StopTyping ran may still arrive as settled text, after the field
  // has been left. It is swallowed once.
  if (text == left_behind_) return left_behind_.clear();
  if (with_ctrl_ && composed_.empty()) return;
  // While a Korean syllable of three bytes is composed, that syllable counts as composed, and a
  // space, being one other byte, does not. A single composed letter is recognised because it
  // equals composed_.
  const bool composed = !composed_.empty() && (text.size() > 1 || text == composed_);
  happenings_.push_back(
      {.kind = Happening::Kind::kText, .text = std::string(text), .composed = composed});
}

void Input::TakeComposing(std::string_view text) {
  // An empty composition may come just before the text that it settles into. composed_ is kept
  // until the happening is handed out, so TakeText can still recognise that text.
  if (!text.empty()) composed_ = text;
  happenings_.push_back(
      {.kind = Happening::Kind::kComposing, .text = std::string(text), .composed = true});
}

void Input::PressAt(Vec2 pixel) {
  happenings_.push_back({Happening::Kind::kPress, pixel});
}
void Input::MoveTo(Vec2 pixel) {
  happenings_.push_back({Happening::Kind::kMove, pixel});
}

void Input::Release() {
  happenings_.push_back({Happening::Kind::kRelease});
}

void Input::BreakOff() {
  happenings_.push_back({Happening::Kind::kBreakOff});
}

void Input::Scroll(float notches) {
  happenings_.push_back({.kind = Happening::Kind::kScroll, .notches = notches});
}

void Input::Type(std::string_view text) {
  happenings_.push_back({.kind = Happening::Kind::kText, .text = std::string(text)});
}

void Input::PressKey(Key key) {
  happenings_.push_back({.kind = Happening::Kind::kKey, .key = key});
}

void Input::HandOut() {
  pressed_ = released_ = false;
  // What a listener causes comes in the next frame.
  handed_out_.swap(happenings_);
  // The key that ends a Korean syllable is reported before the syllable.
  std::ranges::stable_partition(handed_out_, &Happening::composed);
  for (const Happening& happening : handed_out_) {
    Contain("input", [&] { HandOut(happening); });
  }
  handed_out_.clear();
  HeedRestingFinger();
}

// Makes a real press of one that was held back over empty ground, if the finger stays down long
// enough and nothing has appeared under it. Since HandOut calls this last, a release in the same
// frame has already cleared held_.
void Input::HeedRestingFinger() {
  if (!held_ || !press_.is_held_back || !press_.is_on_ground) return;
  const Vec2 at = Screen::Get().FromPixels(position_);
  // The second of a double tap may rest for a while, too, but it leads nowhere.
  const double rest = AreTogether(at, press_.at) ? 1 : 2 * kGlance;
  if (TimeOfPresses() < press_.began_at + rest || Screen::Get().Find(at).anything) return;
  press_.is_held_back = on_interface_ = false;
  pressed_ = true;
  Select(nullptr);
}

void Input::HandOut(const Happening& happening) {
  Screen& screen = Screen::Get();
  switch (happening.kind) {
    case Happening::Kind::kPress: {
      pressed_ = held_ = true;
      position_ = happening.position;
      const Vec2 at = screen.FromPixels(position_);
      const Elements::Met met = screen.Find(at);
      const bool answers = Answers(met.control, at);
      on_interface_ = met.anything || !answers;
      if (met.anything && IsLate() && IsBeneathTap(met.control, at)) on_wait.Fire();
      // GoOn compares this press with the one before, so it must run while press_ still describes
      // that one. Begin needs the new one.
      if (!answers) GoOn(met.control, at);
      press_ = {met.control, at, TimeOfPresses(), !answers, !met.anything};
      ScrollView* list = met.control ? met.control->object().FindAbove<ScrollView>() : nullptr;
      const bool stops = list && list->IsRolling();
      // A press on a list that is rolling goes to the list, so stopping it doesn't click what
      // happens to pass by. One that is held back goes there as well and can still scroll.
      Begin(answers && !stops ? met.control : list);
      return;
    }
    case Happening::Kind::kMove:
      position_ = happening.position;
      Move(screen.FromPixels(position_));
      return;
    case Happening::Kind::kRelease: {
      released_ = true;
      held_ = false;
      const Vec2 at = screen.FromPixels(position_);
      LetGo(at, holding_ && screen.FindControl(at) == holding_.get());
      return;
    }
    case Happening::Kind::kBreakOff:
      // Without a running press there is nothing to break off. Otherwise the control is let go
      // without a click, and released_ stays as it is.
      if (!held_) return;
      held_ = false;
      on_interface_ = true;
      LetGo(screen.FromPixels(position_), false);
      return;
    case Happening::Kind::kScroll: {
      constexpr float kNotch = 120;
      const Control* under = screen.FindControl(screen.FromPixels(position_));
      ScrollView* list = under ? under->object().FindAbove<ScrollView>() : nullptr;
      if (list) list->ScrollBy(happening.notches * kNotch);
      // Other things may lie under the pointer after scrolling, so where the last tap was no
      // longer tells anything about the next press.
      tap_.reset();
      return;
    }
    case Happening::Kind::kText:
      if (!selected_ || !selected_->usable()) return;
      // The composition is emptied first, so that the settled text takes its place and doesn't
      // stand beside it.
      if (happening.composed) selected_->OnComposing({});
      selected_->OnText(happening.text);
      return;
    case Happening::Kind::kComposing:
      composed_ = happening.text;
      // A new composition has begun, so a text that equals the old one is now meant.
      left_behind_.clear();
      if (selected_ && selected_->usable()) selected_->OnComposing(happening.text);
      return;
    case Happening::Kind::kKey:
      if (selected_ && selected_->usable()) selected_->OnKey(happening.key);
      return;
  }
}

void Input::Select(Control* control) {
  Control* before = selected_.get();
  if (control == before) return;
  // Set before the hooks run, so that one that calls Select or Forget finds the new state.
  selected_ = control;
  if (before) before->OnSelected(false);
  if (control) control->OnSelected(true);
}

void Input::Begin(Control* control) {
  holding_ = control;
  over_holding_ = true;
  // The text that is left by it may end the press. One that is held back leaves none.
  if (!press_.is_held_back) Select(control);
  // Remembered for LetGo: a control that becomes usable during the press has had no OnDown and
  // gets no click either.
  was_usable_ = holding_ && control->usable();
  if (!was_usable_) return;
  control->ShowHeld(true);
  control->OnDown(press_.at);
}

void Input::Move(Vec2 at) {
  Control* control = holding_.get();
  if (!control) return;
  constexpr float kDragStart = 20;
  ScrollView* list = control->object().FindAbove<ScrollView>();
  // Only the vertical way counts: from 100, the list takes over beyond 120 or below 80.
  const bool drags = list && list->usable() && !control->KeepsPointer() &&
                     std::abs(at.y - press_.at.y) > kDragStart;
  if (drags) tap_.reset();
  if (drags && list != control) {
    control->ShowHeld(false);
    if (over_holding_ && control->usable()) control->OnLeave();
    // The list gets the point where the press began, so it can count the way already gone. From
    // here on the first control gets neither OnUp nor a click.
    list->OnDown(press_.at);
    holding_ = control = list;
    over_holding_ = true;
  }
  if (!control->usable()) return;
  control->OnDrag(at);
  const Box* box = control->object().Find<Box>();
  const bool over = box && box->Contains(at);
  // OnDrag goes on outside the box, while the look and OnLeave change just when the edge is
  // crossed.
  if (over == over_holding_) return;
  over_holding_ = over;
  control->ShowHeld(over);
  if (!over) control->OnLeave();
}

void Input::LetGo(Vec2 at, bool clicks) {
  Control* control = holding_.get();
  // Cleared before any hook runs. If one of them opens something and so reaches DropPress, this
  // press is not let go a second time.
  holding_ = nullptr;
  if (!control) return;
  control->ShowHeld(false);
  if (!control->usable()) return;
  control->OnUp(at);
  // OnUp may have switched the control off, so it is asked again.
  if (!clicks || !was_usable_ || press_.is_held_back || !control->usable()) return;
  constexpr double kTap = 0.125;  // how long a finger lies there that doesn't rest
  // A long press counts as a short one: begun at 10 and let go at 11, it is dated 10.875.
  // Otherwise the waiting time after the tap could be over before the finger is lifted.
  press_.began_at = std::max(press_.began_at, Clocks::Get().RealTime() - kTap);
  tap_ = LastTap{control, at, press_.began_at};
  on_click.Fire(*control);
  // Set during OnClick alone; AwaitResult and HoldBackClicked do nothing at other times. tap_ is
  // already in place for them.
  clicked_ = control;
  control->OnClick();
  clicked_ = nullptr;
}

// Keeps presses off an object that has just opened, for kGlance. If the player's own press has
// brought it, the time runs from that press; if not, it runs from now, and a press running inside
// the object is dropped. After a press at 5, something foreseen that opens at 5.4 counts as seen
// since 5.
void Input::HoldBack(const Object& opened, bool is_foreseen) {
  // What comes later, somebody else has brought, unless it is still awaited.
  constexpr double kOwnDoing = 1;
  const double now = Clocks::Get().RealTime();
  is_foreseen = is_foreseen && now < std::max(press_.began_at + kOwnDoing, OthersAnswerFrom());
  if (!is_foreseen) DropPress(opened);
  // Entries whose time is over go, and so does an older one for the same object, which leaves one
  // for each.
  std::erase_if(opened_, [&](const Opened& other) {
    return other.seen_at + kGlance <= TimeOfPresses() || other.object == &opened;
  });
  opened_.push_back({opened, is_foreseen ? press_.began_at : now});
}

void Input::HoldBackClicked() {
  if (clicked_) HoldBack(clicked_->object());
}

bool Input::Opened::HoldsBack(const Control& control) const {
  return TimeOfPresses() < seen_at + kGlance && IsWithin(control, object.get());
}

bool Input::Answers(const Control* control, Vec2 at) const {
  if (IsBeneathTap(control, at)) {
    // Empty ground waits no longer than a glance after the tap, even while a control there would
    // still wait for the result.
    const double from = control ? OthersAnswerFrom() : tap_->began_at + kGlance;
    if (TimeOfPresses() < from) return false;
  }
  return !control || std::ranges::none_of(opened_, [control](const Opened& opened) {
    return opened.HoldsBack(*control);
  });
}

void Input::AwaitResult() {
  if (!clicked_) return;
  HoldBackClicked();
  tap_->asked_at = Clocks::Get().RealTime();
}

void Input::ShowResult(const Control& clicked) {
  if (!tap_ || tap_->control != &clicked) return;
  const double now = Clocks::Get().RealTime();
  // A result within a glance counts from the moment it was asked for, so a quick one adds no
  // further wait. A later one counts from when it is seen.
  tap_->shown_at = now < tap_->asked_at + kGlance ? tap_->asked_at : now;
}

bool Input::IsBeneathTap(const Control* control, Vec2 at) const {
  if (!tap_ || !AreTogether(at, tap_->at)) return false;
  const Control* tapped = tap_->control.get();
  // Whether the press hits something other than what was tapped there. If the tapped control is
  // gone, that holds for anything in this place; if it is still in front, its neighbours within a
  // fingertip answer as usual.
  return !tapped || (control != tapped && Screen::Get().FindControl(tap_->at) != tapped);
}

double Input::OthersAnswerFrom() const {
  if (!tap_) return 0;
  // Asked for at 10, a result that is still awaited keeps others back until 13. Once it is shown,
  // a glance is enough.
  if (tap_->awaits()) return tap_->asked_at + kPatience;
  return std::max(tap_->began_at, tap_->shown_at) + kGlance;
}

// The tap has waited longer than a glance, but its patience isn't over. A press beneath it then
// makes HandOut fire on_wait.
bool Input::IsLate() const {
  const double now = TimeOfPresses();
  return tap_ && tap_->awaits() && now > tap_->asked_at + kGlance && now < OthersAnswerFrom();
}

void Input::GoOn(const Control* control, Vec2 at) {
  // A quick second tap starts the waiting time again. If the press before was held back itself,
  // nothing is prolonged, so somebody who keeps tapping gets through in the end.
  if (press_.is_held_back || !AreTogether(at, press_.at)) return;
  const double now = TimeOfPresses();
  if (IsBeneathTap(control, at)) tap_->began_at = now;
  for (Opened& opened : opened_) {
    if (control && opened.HoldsBack(*control)) opened.seen_at = now;
  }
}

void Input::DropPress(const Object& object) {
  if (holding_ && IsWithin(*holding_, &object)) LetGo(Screen::Get().FromPixels(position_), false);
}

// Presses and lets go at once, past the queue and without asking what lies in front. A control
// that isn't interactable still gets no click, since Begin notes that it wasn't usable.
void Input::Tap(Control& control) {
  if (!control.object().active()) return;
  const Vec3 middle = control.object().world_position();
  press_ = {control, {middle.x, middle.y}, TimeOfPresses()};
  Begin(&control);
  LetGo({middle.x, middle.y}, true);
}

// The press ends without OnUp or a click, but a selected control is still told that it no longer
// is.
void Input::Forget(const Control& control) {
  if (selected_ == &control) Select(nullptr);
  if (holding_ == &control) holding_ = nullptr;
}

void Input::StartTyping(const Rect& place) {
  if (!HasWindow()) return;
  // The candidates for Chinese and the like are listed beside the text.
  const Vec2 corner = InCanvas(0, 0);
  // Canvas pixels for one unit of the window, which SDL counts in, from the top down. With the
  // window's corner at (0, 2000) and a density of 2, a text whose upper left is at (100, 1600)
  // gets x 50 and y 200.
  const float density = InCanvas(1, 0).x - corner.x;
  const Vec2 from = Screen::Get().ToPixels({place.x, place.y + place.height});
  const Vec2 to = Screen::Get().ToPixels({place.x + place.width, place.y});
  const SDL_Rect rect = {ToInt((from.x - corner.x) / density), ToInt((corner.y - from.y) / density),
                         ToInt((to.x - from.x) / density), ToInt((from.y - to.y) / density)};
  SDL_SetTextInputRect(&rect);
  SDL_StartTextInput();
}

void Input::StopTyping() {
  left_behind_ = std::exchange(composed_, {});
  if (HasWindow()) SDL_StopTextInput();
}

}  // namespace engine
