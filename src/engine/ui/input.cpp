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
  const bool is_v = key.sym == SDLK_v || (key.sym > 0x7F && key.scancode == SDL_SCANCODE_V);
  return is_v && (key.mod & KMOD_CTRL) != 0;
}

// What was copied elsewhere, in one line. Codes often come with the end of theirs.
std::string Copied() {
  const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
  std::string line(text ? Trim(text.get()) : std::string_view());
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

// A press may have waited since the last frame began, and then means what was to be seen before.
double TimeOfPresses() {
  const Clocks& clocks = Clocks::Get();
  return clocks.RealTime() - clocks.real_delta();
}

bool IsWithin(const Control& control, const Object* around) {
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
      SDL_free(event.editExt.text);
      return;
    case SDL_KEYUP:
    case SDL_KEYDOWN:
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
  if (text == left_behind_) return left_behind_.clear();
  if (with_ctrl_ && composed_.empty()) return;
  const bool composed = !composed_.empty() && (text.size() > 1 || text == composed_);
  happenings_.push_back(
      {.kind = Happening::Kind::kText, .text = std::string(text), .composed = composed});
}

void Input::TakeComposing(std::string_view text) {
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
}

void Input::HandOut(const Happening& happening) {
  Screen& screen = Screen::Get();
  switch (happening.kind) {
    case Happening::Kind::kPress: {
      pressed_ = held_ = true;
      position_ = happening.position;
      const Vec2 at = screen.FromPixels(position_);
      const Elements::Met met = screen.Find(at);
      met_ = met.control;
      const bool answers = Answers(met.control, at);
      on_interface_ = met.anything || !answers;
      const bool waits = asked_at_ > 0 && TimeOfPresses() > asked_at_ + kGlance;
      if (waits && IsSecondTap(met.control, at)) on_wait.Fire();
      ScrollView* list = met.control ? met.control->object().FindAbove<ScrollView>() : nullptr;
      const bool stops = list && list->IsRolling();
      Press(answers && !stops ? met.control : list, at);
      can_click_ = can_click_ && answers;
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
      others_answer_from_ = 0;
      return;
    }
    case Happening::Kind::kText:
      if (!selected_ || !selected_->usable()) return;
      if (happening.composed) selected_->OnComposing({});
      selected_->OnText(happening.text);
      return;
    case Happening::Kind::kComposing:
      composed_ = happening.text;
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
  selected_ = control;
  if (before) before->OnSelected(false);
  if (control) control->OnSelected(true);
}

void Input::Press(Control* control, Vec2 at) {
  holding_ = control;
  over_holding_ = true;
  pressed_at_ = at;
  last_press_ = TimeOfPresses();
  Select(control);  // the text that is left by it may end the press
  can_click_ = holding_ && control->usable();
  if (!can_click_) return;
  control->ShowHeld(true);
  control->OnDown(at);
}

void Input::Move(Vec2 at) {
  Control* control = holding_.get();
  if (!control) return;
  constexpr float kDragStart = 20;
  ScrollView* list = control->object().FindAbove<ScrollView>();
  const bool drags = list && list->usable() && !control->KeepsPointer() &&
                     std::abs(at.y - pressed_at_.y) > kDragStart;
  if (drags) others_answer_from_ = 0;
  if (drags && list != control) {
    control->ShowHeld(false);
    if (over_holding_ && control->usable()) control->OnLeave();
    list->OnDown(pressed_at_);
    holding_ = control = list;
    over_holding_ = true;
  }
  if (!control->usable()) return;
  control->OnDrag(at);
  const Box* box = control->object().Find<Box>();
  const bool over = box && box->Contains(at);
  if (over == over_holding_) return;
  over_holding_ = over;
  control->ShowHeld(over);
  if (!over) control->OnLeave();
}

void Input::LetGo(Vec2 at, bool clicks) {
  Control* control = holding_.get();
  holding_ = nullptr;
  if (!control) return;
  control->ShowHeld(false);
  if (!control->usable()) return;
  control->OnUp(at);
  if (!clicks || !can_click_ || !control->usable()) return;
  constexpr double kTap = 0.125;  // how long a finger lies there that doesn't rest
  last_press_ = std::max(last_press_, Clocks::Get().RealTime() - kTap);
  tapped_ = control;
  tapped_at_ = at;
  others_answer_from_ = last_press_ + kGlance;
  asked_at_ = 0;
  on_click.Fire(*control);
  clicked_ = control;
  control->OnClick();
  clicked_ = nullptr;
}

void Input::AwaitResult() {
  constexpr double kPatience = 3;
  if (!clicked_) return;
  asked_at_ = Clocks::Get().RealTime();
  others_answer_from_ = asked_at_ + kPatience;
}

void Input::ShowResult(const Control& clicked) {
  if (tapped_ != &clicked) return;
  const double now = Clocks::Get().RealTime();
  const bool comes_at_once = last_press_ < asked_at_ && now < asked_at_ + kGlance;
  others_answer_from_ = (comes_at_once ? asked_at_ : now) + kGlance;
  asked_at_ = 0;
}

void Input::HoldBack(const Object& opened, bool is_foreseen) {
  // What comes later, somebody else has brought, unless it is still awaited.
  constexpr double kOwnDoing = 1;
  const double now = Clocks::Get().RealTime();
  is_foreseen = is_foreseen && now < std::max(last_press_ + kOwnDoing, others_answer_from_);
  if (!is_foreseen) DropPress(opened);
  std::erase_if(opened_, [&](const Opened& other) {
    return other.answers_from <= TimeOfPresses() || other.object == &opened;
  });
  opened_.push_back({opened, (is_foreseen ? last_press_ : now) + kGlance});
}

bool Input::Answers(const Control* control, Vec2 at) const {
  const auto holds_back = [&](const Opened& opened) {
    return TimeOfPresses() < opened.answers_from && IsWithin(*control, opened.object.get());
  };
  return !IsSecondTap(control, at) && !(control && std::ranges::any_of(opened_, holds_back));
}

bool Input::IsSecondTap(const Control* control, Vec2 at) const {
  constexpr float kFingertip = 100;
  if (TimeOfPresses() >= others_answer_from_ || Length(at - tapped_at_) > kFingertip) return false;
  const Control* tapped = tapped_.get();
  return !tapped || (control != tapped && Screen::Get().FindControl(tapped_at_) != tapped);
}

void Input::DropPress(const Object& object) {
  if (holding_ && IsWithin(*holding_, &object)) LetGo(Screen::Get().FromPixels(position_), false);
}

void Input::Tap(Control& control) {
  if (!control.object().active()) return;
  const Vec3 middle = control.object().world_position();
  Press(&control, {middle.x, middle.y});
  LetGo({middle.x, middle.y}, true);
}

void Input::Forget(const Control& control) {
  if (selected_ == &control) Select(nullptr);
  if (holding_ == &control) holding_ = nullptr;
}

void Input::StartTyping(const Rect& place) {
  if (!HasWindow()) return;
  // The candidates for Chinese and the like are listed beside the text.
  const Vec2 corner = InCanvas(0, 0);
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
