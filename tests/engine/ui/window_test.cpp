/*
 * Checks what a text field makes of window events, and what is drawn when a board covers the
 * screen. The events are built by hand, given to Input, and followed by runtime.Step(); then the
 * kept text, the shown label or the draw counters are compared. The longest test plays whole
 * sessions of an input method, frame by frame. The order of events within a frame matters there,
 * since a key may be reported before the syllable that it ends.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "engine/draw/drawn.h"
#include "engine/draw/painter.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"
#include "interface_test.h"

namespace engine {
namespace {

class WindowTest : public testing::Test {
 protected:
  WindowTest() { RegisterInterface(views); }

  Files files{GAME_ROOT};
  Runtime runtime;
  Views views;
  // The middle of this canvas is 540, 960, which is where the first test clicks.
  std::unique_ptr<Canvas> canvas = Canvas::InMemory(1080, 1920);
  Painter painter;
  Screen screen;
  Input input;
};

TEST_F(WindowTest, TakesWhatTheWindowReports) {
  const Object& root = views.Parse("Field", kField).Copy();
  SDL_Event event = {};
  event.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 540, .y = 960};
  input.Take(event);
  event.type = SDL_MOUSEBUTTONUP;
  input.Take(event);
  event.text = {.type = SDL_TEXTINPUT, .text = "ab"};
  input.Take(event);
  event.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_BACKSPACE}};
  input.Take(event);
  // SDL's clipboard needs the video subsystem, and the dummy driver provides one without a
  // display. The hint must be set before the subsystem starts, as the driver is chosen then.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  // The space and the line break are there to be dropped: the field ends up with aGIFT-CODE.
  SDL_SetClipboardText(" GIFT-CODE\n");
  constexpr SDL_Keycode kCyrillicEm = 0x43C;
  // On a Cyrillic layout the V key yields this letter, so that the scancode alone tells that
  // Ctrl+V was pressed.
  event.key = {.type = SDL_KEYDOWN,
               .keysym = {.scancode = SDL_SCANCODE_V, .sym = kCyrillicEm, .mod = KMOD_LCTRL}};
  input.Take(event);
  // The letter of the shortcut arrives as text too, and must not show up behind the pasted code.
  event.text = {.type = SDL_TEXTINPUT, .text = "м"};
  input.Take(event);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  runtime.Step();
  EXPECT_EQ(root.Find<TextInput>()->text(), "aGIFT-CODE");
}

// What the window reports while an input method is at work.
SDL_Event Composing(const std::string& text) {
  SDL_Event event = {};
  // Strictly less leaves room for the closing zero, which text.copy does not write; it is there
  // because the rest of the event is zero.
  if (text.size() < sizeof(event.edit.text)) {
    event.edit = {.type = SDL_TEXTEDITING};
    text.copy(event.edit.text, text.size());
  } else {
    // Longer text travels as a pointer, so it has to come from SDL's own allocator to be fit for
    // SDL_free.
    event.editExt = {.type = SDL_TEXTEDITING_EXT, .text = SDL_strdup(text.c_str())};
  }
  return event;
}

// The text must be shorter than the buffer within the event, as nothing here measures it.
SDL_Event Text(const std::string& text) {
  SDL_Event event = {};
  event.text = {.type = SDL_TEXTINPUT};
  text.copy(event.text.text, text.size());
  return event;
}

SDL_Event KeyDown(SDL_Keycode code) {
  SDL_Event event = {};
  event.key = {.type = SDL_KEYDOWN, .keysym = {.sym = code}};
  return event;
}

TEST_F(WindowTest, ShowsAndKeepsWhatIsComposed) {
  const Object& root = views.Parse("Field", kField).Copy();
  const Object& other = views.Parse("Field", kField).Copy();
  TextInput& field = *root.Find<TextInput>();
  // The limit counts characters, not bytes, and binds what is kept rather than what is shown:
  // 我们dou is shown in full but kept as 我们do.
  field.limit = 4;
  std::string submitted;
  field.on_submit.Add([&](const std::string& text) { submitted = text; });
  // One inner list is one frame: all its events are taken before the single step.
  const auto take = [this](const std::vector<SDL_Event>& frame) {
    for (const SDL_Event& event : frame) input.Take(event);
    runtime.Step();
  };

  struct Case {
    std::vector<std::vector<SDL_Event>> frames;
    std::string shown;
    std::string kept;
  };
  // An empty composition says that composing has ended; it may come before the finished text or
  // after it.
  const SDL_Event none = Composing("");
  // In the first case 처 grows into 철, which is then finished in the same frame in which 수 begins,
  // so both are shown. In the second the space arrives before 수 and yet must stand behind it.
  const Case cases[] = {
      {{{Composing("처")}, {Composing("철")}, {none, Text("철"), Composing("수")}}, "철수", "철수"},
      // The key that ends a syllable is reported before the syllable.
      {{{Composing("ㅅ")},
        {KeyDown(SDLK_SPACE), Text(" "), Composing("수"), none, Text("수"), none, Composing("아")}},
       "수 아",
       "수 아"},
      {{{Composing("かたn")}, {Composing("刀")}, {Text("刀"), none}, {Composing("1")}},
       "刀1",
       "刀1"},
      {{{Composing("women")}, {Text("我们"), none}, {Composing("dou")}}, "我们dou", "我们do"},
      {{{Composing("我们都是中国人在这里")}}, "我们都是中国人在这里", "我们都是"},
  };
  for (const Case& each : cases) {
    field.SetText("");
    Click(field);
    for (const auto& frame : each.frames) take(frame);
    EXPECT_EQ(root.FindChild("text")->Find<Label>()->text(), each.shown);
    // Leaving the field ends the composition, and what was being composed is kept as far as the
    // limit allows.
    Click(*other.Find<TextInput>());
    EXPECT_EQ(field.text(), each.kept);
  }

  field.SetText("");
  Click(field);
  take({Composing("수")});
  // Return is reported before the syllable that it ends, yet the submitted text must hold that
  // syllable.
  take({KeyDown(SDLK_RETURN), Text("수"), none});
  EXPECT_EQ(submitted, "수");

  // What a field has kept is still reported to the next one.
  Click(field);
  take({Composing("안")});
  Click(*other.Find<TextInput>());
  take({none, Text("안"), none});
  // 수 is left from the submit above. The late report of 안 must neither double it here nor put it
  // into the other field.
  EXPECT_EQ(field.text(), "수안");
  EXPECT_EQ(other.Find<TextInput>()->text(), "");

  TextInput& number = *views.Parse("Number", R"({"Box": {}, "TextInput": {"number": true}})")
                           .Copy()
                           .Find<TextInput>();
  number.SetText("10");
  Click(number);
  take({Composing("１２")});
  Click(field);
  // The full-width digits become plain ones and take the place of the old value, or this would be
  // 1012.
  EXPECT_EQ(number.text(), "12");
}

struct Counted : WorldDrawn {
  // Draw is const, hence the mutable counter. It is not reset, so it holds the total of all steps.
  void Draw(Canvas&) const override { ++drawn; }
  mutable int drawn = 0;
};

TEST_F(WindowTest, DrawsNothingBehindABoardThatFillsIt) {
  Object& far = runtime.scene.Make("camera");
  far.Add<Camera>();
  const Counted& world = runtime.scene.Make("world").Add<Counted>();
  Object& root = views
                     .Parse("Boards", R"({"Box": {"anchors": "fill"}, "children": [
    {"name": "below", "Box": {}},
    {"name": "board", "shown": false, "Box": {"anchors": "fill"},
     "Image": {"plain": true, "blocks": true},
     "children": [{"name": "above", "Box": {}}]}]})")
                     .Copy();
  const Counted& below = root.FindChild("below")->Add<Counted>();
  const Counted& above = root.FindChild("above")->Add<Counted>();
  runtime.Step();
  EXPECT_EQ(world.drawn, 1);
  EXPECT_EQ(below.drawn, 1);
  root.FindChild("board")->SetShown(true);
  runtime.Step();
  // Still 1 after two steps means that neither was drawn again once the board was shown. The 1 of
  // above comes from the second step, as its board was hidden in the first.
  EXPECT_EQ(world.drawn, 1);
  EXPECT_EQ(below.drawn, 1);
  EXPECT_EQ(above.drawn, 1);
}

}  // namespace
}  // namespace engine
