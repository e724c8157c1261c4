#include <SDL.h>
#include <gtest/gtest.h>

#include <memory>

#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "engine/draw/drawn.h"
#include "engine/draw/painter.h"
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
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  SDL_SetClipboardText(" GIFT-CODE\n");
  constexpr SDL_Keycode kCyrillicEm = 0x43C;
  event.key = {.type = SDL_KEYDOWN,
               .keysym = {.scancode = SDL_SCANCODE_V, .sym = kCyrillicEm, .mod = KMOD_LCTRL}};
  input.Take(event);
  event.text = {.type = SDL_TEXTINPUT, .text = "м"};
  input.Take(event);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  runtime.Step();
  EXPECT_EQ(root.Find<TextInput>()->text(), "aGIFT-CODE");
}

struct Counted : WorldDrawn {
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
  EXPECT_EQ(world.drawn, 1);
  EXPECT_EQ(below.drawn, 1);
  EXPECT_EQ(above.drawn, 1);
}

}  // namespace
}  // namespace engine
