#include <SDL.h>
#include <gtest/gtest.h>

#include <memory>

#include "engine/draw/canvas.h"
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
  event.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_v, .mod = KMOD_LCTRL}};
  input.Take(event);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  runtime.Step();
  EXPECT_EQ(root.Find<TextInput>()->text(), "aGIFT-CODE");
}

}  // namespace
}  // namespace engine
