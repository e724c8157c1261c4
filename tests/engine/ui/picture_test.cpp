/*
 * Feeds hand-made SDL events to a text field, and draws a screen full of controls into an
 * in-memory canvas that is saved as a picture. Both tests build their objects from JSON:
 * Views::Parse gives a template and Copy makes an object of it. Input or settings come next, then
 * runtime.Step() runs a frame, and the results are looked at after that.
 */
#include <SDL.h>
#include <gmock/gmock.h>

#include <filesystem>
#include <string>
#include <vector>

#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "engine/draw/painter.h"
#include "engine/text/log.h"
#include "engine/ui/text_input.h"
#include "interface_test.h"

namespace engine {
namespace {

constexpr char kName[] = R"({"at": [0, 14], "Label": {
    "text": "Lv.<#ff0>7</color> in the world", "size": 0.8, "align": "middle", "outline": 0.05}})";

// The test looks up pressed, field and list by name and uses what it finds without a check, so
// these names must stay. The group of the tab buttons is the name of the row that holds the
// ToggleGroup.
constexpr char kControls[] = R"({"Box": {"anchors": "fill"}, "children": [
    {"view": "Cover", "with": {"colour": "#40608080"}},
    {"view": "PanelFrame", "with": {"text": "设置 Settings", "size": [1000, 1600]}},
    {"Box": {"size": [880, 1360], "at": [0, -60]},
     "ColumnGroup": {"spacing": 24, "align": "top"}, "children": [
      {"Box": {"size": [880, 96]}, "RowGroup": {"spacing": 20}, "children": [
        {"view": "PlainButton", "with": {"text": "购买", "size": [270, 96]}},
        {"name": "pressed", "view": "PlainButton", "with": {"text": "Pressed", "size": [270, 96]}},
        {"view": "PlainButton", "with": {"text": "Off", "size": [270, 96]},
         "Button": {"interactable": false}}]},
      {"Box": {"size": [880, 96]}, "ToggleGroup": {}, "name": "tabs", "RowGroup": {}, "children": [
        {"view": "TabButton", "with": {"text": "All", "group": "tabs", "on": true}},
        {"view": "TabButton", "with": {"text": "Weapons", "group": "tabs"}},
        {"view": "PictureButton", "with": {"picture": "ui_close"}}]},
      {"Box": {"size": [880, 96]}, "RowGroup": {}, "children": [
        {"view": "CheckBox", "with": {"text": "Music", "on": true}},
        {"view": "CheckBox", "with": {"text": "Effects"}}]},
      {"view": "SliderBar", "with": {"value": 0.6, "size": [800, 96]}},
      {"view": "ProgressBar", "with": {"value": 0.3, "size": [800, 36], "colour": "#ff6060"}},
      {"name": "field", "view": "TextField", "with": {"size": [800, 96], "text":
        "A text that is longer than its field, so that the caret moves it"}},
      {"view": "TextField", "with": {"size": [800, 96], "hint": "请输入..."}},
      {"name": "list", "view": "ScrollList", "with": {"size": [800, 300]}}]}]})";

class PictureTest : public testing::Test {
 protected:
  // The body runs once all members below are built, and before a test parses JSON that refers to
  // views such as TextField by name.
  PictureTest() { RegisterInterface(views); }

  Files files{GAME_ROOT};
  Runtime runtime;
  Views views;
  std::unique_ptr<Canvas> canvas = Canvas::InMemory(1080, 1920);
  Painter painter;
  Screen screen;
  Input input;
};

TEST_F(PictureTest, TakesWhatTheWindowReports) {
  const Object& root =
      views.Parse("Test", R"({"view": "TextField", "Box": {"at": [0, 400]}})").Copy();
  SDL_Event event = {};
  // The canvas is 1080 by 1920, so its middle is 540, 960. The field stands 400 above the middle
  // while window y grows downwards: 960 - 400 = 560.
  event.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 540, .y = 560};
  input.Take(event);
  // Button and place stay as they were in the press, so that the two events make one click on the
  // field.
  event.type = SDL_MOUSEBUTTONUP;
  input.Take(event);
  event.text = {.type = SDL_TEXTINPUT, .text = "ab"};
  input.Take(event);
  event.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_BACKSPACE}};
  input.Take(event);
  runtime.Step();
  EXPECT_EQ(root.Find<TextInput>()->text(), "a");
}

// For the eye: build/pictures/controls.png. Also a label that stands in the world behind.
TEST_F(PictureTest, DrawsEveryControl) {
  std::vector<std::string> faults;
  // The sink writes to the local list, so it is set before the first view is parsed and taken away
  // before the list goes.
  SetLogSink([&](std::string_view line) { faults.emplace_back(line); });
  runtime.scene.Make("camera").Add<Camera>();
  views.Parse("Name", kName).Copy();
  const Object& root = views.Parse("Controls", kControls).Copy();
  const Template row = views.Parse("Row", R"({"view": "PlainButton", "with": {"text": "Row"}})");
  // Rows belong under content, a child of the list, and not under the list itself.
  Object& list = *root.FindChild("list")->FindChild("content");
  for (int i = 0; i < 5; ++i) row.Copy(&list);
  Click(*root.FindChild("field")->Find<Control>());
  root.FindChild("pressed")->Find<Control>()->ShowHeld(true);
  // The step draws the frame, so the click and the held look must come before it and the saving
  // after it.
  runtime.Step();
  std::filesystem::create_directories("build/pictures");
  canvas->SavePicture("build/pictures/controls.png");
  SetLogSink(nullptr);
  // Nothing compares the picture itself; the test fails when something was logged on the way.
  EXPECT_THAT(faults, testing::IsEmpty());
}

}  // namespace
}  // namespace engine
