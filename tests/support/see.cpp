/*
 * Opens a screen in each language, lays it out on several shapes of phone and reports what a
 * player couldn't read or press. Look walks the tree of objects once, parents before children, and
 * takes that order for what lies above what. On the way it gathers texts and controls in seen_ and
 * controls_; a board met later removes those it covers, and each new text or control is held
 * against the texts still there. Only after the walk are the remaining controls tried with
 * FindControl. See gathers the faults of all these looks and takes the pictures last.
 */
#include "support/see.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <memory>
#include <set>
#include <string_view>
#include <utility>
#include <vector>

#include "core/text/language.h"
#include "engine/device/device.h"
#include "engine/draw/canvas.h"
#include "engine/scene/runtime.h"
#include "engine/text/texts.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/screen.h"
#include "engine/ui/scroll_view.h"
#include "ui/screen_fit.h"

namespace game {

namespace {

using engine::Rect;

// For the shorter side of a control, in the units of world_rect.
constexpr float kSmallestTarget = 112;
constexpr float kRounding = 3;  // strokes may touch

// Where the two lie apart, width or height comes out negative. Touch and the checks for cut-off
// text rely on that, so it isn't raised to zero.
Rect Common(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x);
  const float y = std::max(a.y, b.y);
  return {x, y, std::min(a.x + a.width, b.x + b.width) - x,
          std::min(a.y + a.height, b.y + b.height) - y};
}

// Both sides of the overlap must exceed kRounding: spans of 0 to 10 and 8 to 20 share 2 and don't
// touch yet.
bool Touch(const Rect& a, const Rect& b) {
  const Rect common = Common(a, b);
  return common.width > kRounding && common.height > kRounding;
}

std::string PathOf(const engine::Object& object) {
  return object.parent() ? PathOf(*object.parent()) + "/" + object.name() : object.name();
}

engine::Vec2 MiddleOf(const engine::Control& control) {
  const Rect rect = engine::Box::Of(control).world_rect();
  return {rect.x + rect.width / 2, rect.y + rect.height / 2};
}

bool IsLetter(char32_t character) {
  // Chinese, Japanese and Korean may break anywhere.
  constexpr char32_t kFirstOfThose = 0x1100;
  // So the Cyrillic я (0x44f) counts as a letter and 中 (0x4e2d) doesn't; 0xa0 is the no-break
  // space.
  return character < 128 ? std::isalpha(static_cast<int>(character)) != 0
                         : character < kFirstOfThose && character != 0xa0;
}

// Whether a word begins on one line and ends on the next.
bool BreaksAWord(const engine::Label& label) {
  const std::u32string text = engine::Characters(label.text());
  std::u32string line;
  float height = 0;
  for (const auto& run : label.layout().runs()) {
    // y grows upwards, so a new line lies lower. After a run at 100, one of size 40 begins a line
    // at 70, being below 80, but not at 90, which is only a shift within the line.
    const bool isNext = !line.empty() && run.at.y < height - run.size / 2;
    height = run.at.y;
    if (isNext && IsLetter(line.back()) && IsLetter(run.characters.front())) {
      // Joins the letters that end the old line to those that begin the new one. If the text holds
      // them in one piece, a word was broken; if a space or line break stood between them, the
      // joined word isn't found and all is well.
      const auto start = std::find_if_not(line.rbegin(), line.rend(), &IsLetter).base();
      const auto end = std::ranges::find_if_not(run.characters, &IsLetter);
      const std::u32string word =
          std::u32string(start, line.end()) + std::u32string(run.characters.begin(), end);
      if (text.find(word) != text.npos) return true;
    }
    if (isNext) line.clear();
    line += run.characters;
  }
  return false;
}

// One look at one screen.
class Look {
 public:
  explicit Look(const engine::Object& screen) {
    if (!screen.active()) Say(screen, "isn't open");
    Visit(screen, engine::Screen::Get().rect(), false);
    // Left for the end, because a board may still take controls off the list during the walk.
    // Those that remain must be what FindControl meets at their middle.
    for (const engine::Control* control : controls_) {
      if (engine::Screen::Get().FindControl(MiddleOf(*control)) != control) {
        Say(control->object(), "can't be reached");
      }
    }
  }

  // A set, so the same fault at the same path is told once.
  std::set<std::string> faults;

 private:
  struct Seen {
    const engine::Object* object;
    Rect rect;
    // Whether it is a fault when something lies over it; controls are tested with FindControl
    // instead.
    bool text;
  };

  void Say(const engine::Object& object, const std::string& fault) {
    faults.insert(PathOf(object) + ": " + fault);
  }

  // `open` is what can be seen through all windows around; in a list that is scrolled, the rest is
  // not lost.
  void Visit(const engine::Object& object, Rect open, bool scrolled) {
    const engine::Box* box = object.Find<engine::Box>();
    if (!object.shown() || !box) return;
    const Rect rect = box->world_rect();
    // Before the object's own text or control is noted and before its children are visited, since
    // those lie on the board and must stay.
    if (const auto* image = object.Find<engine::Image>(); image && image->blocks()) Hide(rect);
    if (const auto* label = object.Find<engine::Label>()) {
      CheckText(*label, *box, open, scrolled);
    } else if (const auto* control = object.Find<engine::Control>()) {
      CheckControl(*control, rect, open, scrolled);
    }
    // Only now, as the window itself is judged by what is around it and just its children by the
    // narrower view.
    if (box->clips()) {
      open = Common(open, rect);
      scrolled = true;
    }
    for (std::size_t i = 0; i < object.child_count(); ++i) Visit(object.child(i), open, scrolled);
  }

  void CheckText(const engine::Label& label, const engine::Box& box, const Rect& open,
                 bool scrolled) {
    if (label.text().empty() || label.colour().a <= 0) return;
    engine::Vec2 size = label.layout().size();
    if (label.text().back() == '\n') size.y /= 2;  // an empty line hides nothing
    const std::string quoted = "\"" + label.text() + "\"";
    if (size.x > box.size().x + 0.1f || size.y > box.size().y + 0.1f) {
      Say(label.object(), quoted + " has no room");
    }
    if (BreaksAWord(label)) Say(label.object(), quoted + " breaks a word");
    const engine::Vec2 corner = label.corner();
    // The corner is the upper left one, while a Rect starts at the lower left, hence the height
    // taken off.
    const engine::Vec3 at = label.object().space().ToWorld({corner.x, corner.y - size.y, 0});
    const Rect rect = {at.x, at.y, size.x, size.y};
    const Rect seen = Common(rect, open);
    // In a scrolled list a text may be cut in height, as the player can move it, but not in width.
    // One 40 high with 10 in view is a fault only outside a list.
    if (seen.width < rect.width - 0.1f || (!scrolled && seen.height < rect.height - 0.1f)) {
      Say(label.object(), quoted + " is cut off");
    }
    Cover(label.object(), seen, true);
  }

  void CheckControl(const engine::Control& control, const Rect& rect, const Rect& open,
                    bool scrolled) {
    // Scroll views and pointer areas are surfaces rather than buttons, so neither size nor reach
    // is asked of them.
    if (!control.TakesPointer() || dynamic_cast<const engine::ScrollView*>(&control) ||
        dynamic_cast<const engine::PointerArea*>(&control)) {
      return;
    }
    if (std::min(rect.width, rect.height) < kSmallestTarget - 0.1f) {
      Say(control.object(), "too small for a finger");
    }
    // A control in a list may be out of view for now; it is then neither tried for reach nor held
    // against texts.
    if (!open.Contains(MiddleOf(control))) {
      if (!scrolled) Say(control.object(), "lies outside the screen");
      return;
    }
    // One that can't be used needn't be reached, but it still covers what lies below.
    if (control.usable()) controls_.push_back(&control);
    Cover(control.object(), Common(rect, open), false);
  }

  // By a board that has been laid over it.
  void Hide(const Rect& rect) {
    std::erase_if(seen_, [&](const Seen& seen) { return Touch(seen.rect, rect); });
    // By the middle, where the finger goes: a control whose edge alone is covered stays on the
    // list and must still be reachable.
    std::erase_if(controls_,
                  [&](const auto* control) { return rect.Contains(MiddleOf(*control)); });
  }

  // What comes later lies above.
  void Cover(const engine::Object& object, const Rect& rect, bool text) {
    for (const Seen& below : seen_) {
      // Something inside a text's own object may lie over it, so the objects around the new one
      // are excepted.
      if (!below.text || !Touch(below.rect, rect) || IsAbove(object, *below.object)) continue;
      Say(*below.object, "lies under " + object.name());
    }
    seen_.push_back({&object, rect, text});
  }

  // Whether `above` is the object itself or one of those around it in the tree, not whether it is
  // drawn over it.
  static bool IsAbove(const engine::Object& object, const engine::Object& above) {
    for (const engine::Object* around = &object; around; around = around->parent()) {
      if (around == &above) return true;
    }
    return false;
  }

  std::vector<Seen> seen_;
  std::vector<const engine::Control*> controls_;
};

void Open(LanguageType language, const std::function<void()>& open) {
  // Before the screen opens, so that whatever `open` writes is already in this language.
  LanguageManager::GetInstance().SetLanguageType(language);
  open();
  engine::Runtime& runtime = engine::Runtime::Get();
  runtime.Step();
  runtime.Frame(0.2, runtime.clocks.UnixMillis() + 200);  // until it has risen to its place
}

}  // namespace

std::unique_ptr<engine::Canvas> TakePhone(int width, int height) {
  engine::Device& device = engine::Device::Get();
  device.screen_width = width;
  device.screen_height = height;
  ScreenFitModule::GetInstance().Fit();
  return engine::Canvas::InMemory(width, height);
}

void See(const std::string& name, const engine::Component& screen,
         const std::function<void()>& open) {
  const LanguageType before = LanguageManager::GetInstance().GetCurrentLanguageType();
  std::set<std::string> faults;
  for (const auto& [word, language] : Members(LanguageType())) {
    Open(language, open);
    // A tenth of the real size, as the message shows with its added 0: 108 by 174 stands for 1080
    // by 1740. The screen is opened once for each language and then only stepped for each height.
    for (const int height : {174, 192, 240, 144}) {
      const auto canvas = TakePhone(108, height);
      engine::Runtime::Get().Step();
      for (const std::string& fault : Look(screen.object()).faults) {
        // A fault that comes back at another height or in another language is reported only where
        // it was first met.
        if (!faults.insert(fault).second) continue;
        ADD_FAILURE() << name << " in " << word << ", " << height << "0 high: " << fault;
      }
    }
  }
  std::filesystem::create_directories("build/pictures");
  const auto canvas = TakePhone(1080, 1920);
  for (const auto& [end, language] :
       {std::pair("_cn", LanguageType::CN), std::pair("_en", LanguageType::EN),
        std::pair("_ru", LanguageType::RU)}) {
    Open(language, open);
    canvas->SavePicture("build/pictures/" + name + end + ".png");
  }
  // The language is shared by the whole game, so what the test does next finds it as it was.
  LanguageManager::GetInstance().SetLanguageType(before);
}

}  // namespace game
