/*
 * Tests the controls by feeding them presses, moves, keys and text as a player would. Handlers
 * write notes into one list, which the tests compare, so that both the events and their order are
 * checked. Input is given between steps and its effect read after the next one. A step lasts 0.02
 * seconds, which turns the counts of steps below into times.
 */
#include <gmock/gmock.h>

#include <cmath>

#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text_input.h"
#include "engine/ui/toggle.h"
#include "interface_test.h"

namespace engine {
namespace {

using testing::ElementsAre;

class ControlsTest : public InterfaceTest {
 protected:
  // Notes what happens, in order.
  auto Note(std::string what) {
    return [this, what] { told.push_back(what); };
  }
  // Empties the list as it returns it, so each check sees only what came since the last.
  std::vector<std::string> Told() { return std::exchange(told, {}); }

  std::vector<std::string> told;
};

TEST_F(ControlsTest, AButtonIsClickedByAPressAndAReleaseOnIt) {
  const Object& root = Show(R"({"Box": {"anchors": "fill"}, "children": [
      {"name": "below", "Box": {}, "Button": {}},
      {"name": "above", "Box": {"at": [60, 0]}, "Button": {}, "children": [
        {"name": "icon", "Box": {"at": [0, 100]}, "Image": {"blocks": true}}]},
      {"name": "patch", "Box": {"at": [-60, 0], "size": [20, 100]}, "Image": {"blocks": true}}]})");
  Button& below = Part<Button>(root, "below");
  Button& above = Part<Button>(root, "above");
  below.on_click.Add(Note("below"));
  above.on_click.Add(Note("above"));

  struct Case {
    Vec2 press;
    Vec2 release;
    std::vector<std::string> expected;
  };
  // At x = 30 the two buttons overlap. The patch reaches from -70 to -50, and the icon lies at
  // (60, 100), as it counts from its button. A click needs its press and its release on the same
  // button.
  const Case cases[] = {
      {{0, 0}, {-10, 0}, {"below"}},
      {{30, 0}, {30, 0}, {"above"}},    // where both lie, the later one has it
      {{0, 0}, {30, 0}, {}},            // let go over another one
      {{60, 120}, {60, 0}, {"above"}},  // a picture belongs to its button
      {{-55, 0}, {-55, 0}, {}},         // and one without a button covers what lies behind
      {{300, 300}, {0, 0}, {}},
  };
  for (const Case& each : cases) {
    // All three come before one step, so a tap shorter than a frame must still count.
    input.PressAt(screen.ToPixels(each.press));
    input.MoveTo(screen.ToPixels(each.release));
    input.Release();
    runtime.Step();
    EXPECT_TRUE(input.pressed() && input.released());
    EXPECT_EQ(Told(), each.expected) << each.press.x << " to " << each.release.x;
  }
  runtime.Step();
  EXPECT_FALSE(input.pressed() || input.released());
}

TEST_F(ControlsTest, WhatIsOffOrHiddenRaisesNoClick) {
  Object& root = Show(R"({"Box": {"anchors": "fill"}, "children": [
      {"name": "button", "Box": {}, "Button": {}}]})");
  Button& button = Part<Button>(root, "button");
  button.on_click.Add(Note("click"));
  const auto press = [&] {
    Click(button);
    PressOn(button.object());
    Release();
  };
  press();
  EXPECT_EQ(Told().size(), 2u);
  EXPECT_EQ(input.selected(), &button);

  root.SetShown(false);
  EXPECT_EQ(input.selected(), nullptr);
  press();
  EXPECT_THAT(Told(), ElementsAre());

  root.SetShown(true);
  button.SetInteractable(false);
  press();
  EXPECT_THAT(Told(), ElementsAre());
  // It still shields what lies behind it.
  EXPECT_EQ(input.selected(), &button);
  input.PressAt({0, 0});
  runtime.Step();
  EXPECT_EQ(input.selected(), nullptr);
}

TEST_F(ControlsTest, WhatHasJustOpenedTakesNoPress) {
  const Object& root = Show(R"({"Box": {"anchors": "fill"}, "children": [
      {"name": "dialog", "Box": {"anchors": "fill"}, "children": [
        {"name": "yes", "Box": {}, "Button": {}}]},
      {"name": "beside", "Box": {"at": [0, 300]}, "Button": {}}]})");
  Object& dialog = *root.FindChild("dialog");
  Button& yes = Part<Button>(root, "yes");
  yes.on_click.Add(Note("yes"));
  Part<Button>(root, "beside").on_click.Add(Note("beside"));
  const auto wait = [this](int steps) {
    for (int i = 0; i < steps; ++i) runtime.Step();
  };

  // The press comes before HoldBack and the release long after. The button has changed its meaning
  // in between, so nothing is clicked.
  PressOn(yes.object());
  input.HoldBack(dialog);  // it shows another question from now on
  wait(30);
  Release();
  EXPECT_THAT(Told(), ElementsAre());

  input.HoldBack(dialog);
  wait(10);
  // What counts is when the press starts: 10 steps are too early, and holding it for 30 more does
  // not help.
  PressOn(yes.object());
  wait(30);
  Release();
  EXPECT_THAT(Told(), ElementsAre());

  input.HoldBack(dialog);
  PressOn(*root.FindChild("beside"));
  Release();
  Click(yes);
  EXPECT_THAT(Told(), ElementsAre("beside", "yes"));
  wait(20);
  PressOn(yes.object());
  Release();
  EXPECT_THAT(Told(), ElementsAre("yes"));
}

TEST_F(ControlsTest, WhoeverTapsElsewhereOnWhatHasOpenedWaitsNoLonger) {
  const Object& page = Show(R"({"Box": {"anchors": "fill"}, "children": [
      {"name": "one", "Box": {"at": [0, -300]}, "Button": {}},
      {"name": "other", "Box": {"at": [0, 300]}, "Button": {}}]})");
  Part<Button>(page, "other").on_click.Add(Note("other"));
  input.HoldBack(page);
  // The presses come 8 and 17 steps after HoldBack. The first falls into the waiting time, but
  // lands elsewhere than the second, which is therefore taken.
  for (const char* name : {"one", "other"}) {
    for (int i = 0; i < 8; ++i) runtime.Step();
    PressOn(*page.FindChild(name));
  }
  Release();
  EXPECT_THAT(Told(), ElementsAre("other"));
}

// Pages over one another on open ground, each with its way out at the same place.
class ClosingTest : public ControlsTest {
 protected:
  ClosingTest() {
    for (const char* name : {"lowest", "middle", "top"}) {
      Button& close = Part<Button>(pages, name);
      close.on_click.Add(Note(name));
      // Binds to the button itself, not to the loop's variable, and so stays valid after the loop.
      close.on_click.Add([&close] { close.object().SetShown(false); });
    }
  }

  // A tap of 0.1 seconds.
  void Tap(Vec2 at = {}) {
    // Five steps held and one after letting go: when taps follow at once, their presses are 6
    // steps or 0.12 seconds apart.
    input.PressAt(screen.ToPixels(at));
    Steps(5);
    input.Release();
    Steps(1);
  }
  void Steps(int count) {
    for (int i = 0; i < count; ++i) runtime.Step();
  }

  const Object& pages = Show(R"({"Box": {"anchors": "fill"}, "children": [
      {"name": "lowest", "Box": {}, "Button": {}}, {"name": "middle", "Box": {}, "Button": {}},
      {"name": "top", "Box": {"size": [300, 300]}, "Button": {}}]})");
};

TEST_F(ClosingTest, ASecondTapMeansThePageThatTookTheFirst) {
  // By the second press, middle already lies open under the finger. The press is swallowed, as it
  // was meant for top.
  Tap();
  Tap({30, -20});  // fingers don't meet the same point twice
  EXPECT_THAT(Told(), ElementsAre("top"));
  Steps(15);
  Tap();
  EXPECT_THAT(Told(), ElementsAre("middle"));

  // The next frame comes late: what was tapped meanwhile meant this one, too.
  input.PressAt(screen.ToPixels({}));
  runtime.Frame(2, 0);
  Release();
  EXPECT_THAT(Told(), ElementsAre());

  Steps(20);
  Tap();
  EXPECT_THAT(Told(), ElementsAre("lowest"));
  // Nothing is left to hit, yet a second tap at this place still counts as one on the interface.
  // At (0, 200), away from it, the open ground is reached at once.
  Tap();
  EXPECT_TRUE(input.on_interface());
  Tap({0, 200});
  EXPECT_FALSE(input.on_interface());
  Steps(10);
  Tap();
  EXPECT_FALSE(input.on_interface());
}

TEST_F(ClosingTest, ASteadyHandClosesAllPages) {
  for (int taps = 0; taps < 3; ++taps) {
    Tap();
    Steps(9);  // 0.3 seconds from one to the next
  }
  EXPECT_THAT(Told(), ElementsAre("top", "middle", "lowest"));
}

TEST_F(ClosingTest, QuickTapsAtOnePlaceAreOneUpToTheThird) {
  // The presses come at 0, 0.2, 0.4, 0.6 and 0.8 seconds. Only two of them close a page, while at
  // 0.3 seconds apart, as in the test above, each one does.
  for (int taps = 0; taps < 5; ++taps) {
    Tap();
    Steps(4);  // 0.2 seconds from one to the next
  }
  EXPECT_THAT(Told(), ElementsAre("top", "middle"));
}

TEST_F(ClosingTest, WhatHasAskedForSomethingLeavesNothingElseToTapUntilItComes) {
  Button& top = Part<Button>(pages, "top");
  // From this click on, a tap reaches no page but calls on_wait. The quick second tap does not
  // even do that, so the one note is for the tap 20 steps later.
  top.on_click.Add([this] { input.AwaitResult(); });
  input.on_wait.Add(Note("wait"));
  Tap();
  Tap();  // the second of a double tap
  Steps(20);
  Tap();
  EXPECT_THAT(Told(), ElementsAre("top", "wait"));

  // A tap right after the result may still have meant what was there before, so only the later one
  // reaches middle.
  input.ShowResult(top);
  Tap();
  EXPECT_THAT(Told(), ElementsAre());
  Steps(10);
  Tap();
  EXPECT_THAT(Told(), ElementsAre("middle"));
}

TEST_F(ClosingTest, WhatComesAtOnceKeepsNoSteadyHandWaiting) {
  Button& top = Part<Button>(pages, "top");
  top.on_click.Add([this] { input.AwaitResult(); });
  Tap();
  Steps(6);
  input.ShowResult(top);
  Steps(10);  // 0.44 seconds from one to the next
  Tap();
  EXPECT_THAT(Told(), ElementsAre("top", "middle"));
}

TEST_F(ClosingTest, TheOpenGroundWaitsForTheTapAlone) {
  for (const char* name : {"lowest", "middle"}) pages.FindChild(name)->SetShown(false);
  Part<Button>(pages, "top").on_click.Add([this] { input.AwaitResult(); });
  input.on_wait.Add(Note("wait"));
  Tap();
  Tap();
  EXPECT_TRUE(input.on_interface());
  // Waiting for a result does not bind the open ground: once the double tap is over, a press gets
  // through and no wait is noted.
  Steps(15);
  Tap();
  EXPECT_FALSE(input.on_interface());
  EXPECT_THAT(Told(), ElementsAre("top"));
}

TEST_F(ClosingTest, AFingerThatStaysOnTheOpenGroundMeansItInTheEnd) {
  for (const char* name : {"lowest", "middle"}) pages.FindChild(name)->SetShown(false);
  TextInput& field = *Show(R"({"Box": {"at": [0, 500]}, "TextInput": {}})").Find<TextInput>();
  Part<Button>(pages, "top").on_click.Add([&field] { field.Edit(); });
  struct Case {
    Vec2 to;
    int rest;  // steps, as in a slow double tap
  };
  // After moving by 30 the finger is still held back at 45 steps, 0.9 seconds; after moving by
  // 150, at 20 steps, 0.4 seconds. Each press must come through within the 20 steps that follow,
  // and in one of them only.
  for (const Case& each : {Case{{0, 30}, 45}, Case{{0, 150}, 20}}) {
    pages.FindChild("top")->SetShown(true);
    Tap();
    input.PressAt(screen.ToPixels({}));
    input.MoveTo(screen.ToPixels(each.to));
    Steps(each.rest);
    EXPECT_TRUE(input.on_interface());
    EXPECT_TRUE(field.editing());
    int presses = 0;
    for (int i = 0; i < 20; ++i) {
      Steps(1);
      presses += input.pressed() && !input.on_interface();
    }
    EXPECT_EQ(presses, 1) << each.to.y;
    EXPECT_FALSE(field.editing());
    input.Release();
    Steps(1);
  }
}

TEST_F(ControlsTest, FastTapsOnNeighboursAllCount) {
  const Object& root = Show(R"({"Box": {"anchors": "fill"}, "children": [
      {"name": "less", "Box": {"at": [-54, 0], "size": [96, 96]}, "Button": {}},
      {"name": "more", "Box": {"at": [54, 0], "size": [96, 96]}, "Button": {}}]})");
  for (const char* name : {"less", "more"}) Part<Button>(root, name).on_click.Add(Note(name));
  // One button ends at -54 + 48 = -6 and the other begins at 6, so 10 and -10 hit different ones.
  // The taps are one step apart, and still none is dropped as a double tap.
  for (const float x : {10, 10, -10, 10}) {
    input.PressAt(screen.ToPixels({x, 0}));
    input.Release();
    runtime.Step();
  }
  EXPECT_THAT(Told(), ElementsAre("more", "more", "less", "more"));
}

TEST_F(ControlsTest, APointerAreaTellsEachStep) {
  const Object& root = Show(R"({"Box": {}, "PointerArea": {}})");
  PointerArea& area = *root.Find<PointerArea>();
  area.on_down.Add(Note("down"));
  area.on_leave.Add(Note("leave"));
  area.on_up.Add(Note("up"));
  PressOn(root);
  EXPECT_THAT(Told(), ElementsAre("down"));
  input.MoveTo({0, 0});
  runtime.Step();
  EXPECT_THAT(Told(), ElementsAre("leave"));
  // Leaving does not end the press: the area still hears the release, while a button would raise
  // no click.
  Release();
  EXPECT_THAT(Told(), ElementsAre("up"));
}

TEST_F(ControlsTest, OfAGroupOneToggleIsOn) {
  const Object& root = Show(R"({"Box": {"anchors": "fill"}, "ToggleGroup": {}, "children": [
      {"name": "first", "Box": {}, "Toggle": {"on": true, "group": "Test"}},
      {"name": "second", "Box": {}, "Toggle": {"group": "Test"}}]})");
  Toggle& first = Part<Toggle>(root, "first");
  Toggle& second = Part<Toggle>(root, "second");
  first.on_change.Add([&](bool on) { told.push_back(on ? "first on" : "first off"); });
  second.on_change.Add([&](bool on) { told.push_back(on ? "second on" : "second off"); });

  // The other goes off before the clicked one goes on, so no listener hears of two on at once.
  Click(second);
  EXPECT_THAT(Told(), ElementsAre("first off", "second on"));
  Click(second);
  second.SetOn(true);
  EXPECT_THAT(Told(), ElementsAre());
  // The other one is still switched off; only the telling is left out.
  first.SetQuietly(true);
  EXPECT_THAT(Told(), ElementsAre());
  EXPECT_TRUE(first.on() && !second.on());
}

TEST_F(ControlsTest, ADoubleTapTurnsASwitchOnce) {
  const Object& root = Show(R"({"Box": {}, "Toggle": {}})");
  for (const int pause : {0, 0, 15}) {
    for (int i = 0; i < pause; ++i) runtime.Step();
    // Notes the state before each press. The first turns it on, the second, two steps later, is
    // dropped, and the third, after a pause, turns it off.
    told.push_back(root.Find<Toggle>()->on() ? "on" : "off");
    PressOn(root);
    Release();
  }
  EXPECT_THAT(Told(), ElementsAre("off", "on", "on"));
  EXPECT_FALSE(root.Find<Toggle>()->on());
}

TEST_F(ControlsTest, ASliderKeepsToItsRange) {
  const Object& root = Show(R"({"view": "SliderBar", "with": {"size": [400, 96], "highest": 4}})");
  Slider& slider = *root.Find<Slider>();
  std::vector<float> heard;
  slider.on_change.Add([&](float value) { heard.push_back(value); });
  // 9 is cut to 4 and told. Setting 4 again changes nothing and SetQuietly tells no one, so 4 is
  // heard once. The fill is then 1 / 4 of 400.
  slider.SetValue(9);
  slider.SetValue(4);
  slider.SetQuietly(1);
  EXPECT_EQ(Part<Box>(root, "fill").size().x, 100);

  // The middle means 2. At x = 100 it is (200 + 100) / 400 * 4 = 3, even with the pointer far
  // above the bar, and the corner of the screen is cut to 0.
  PressOn(root);
  input.MoveTo(screen.ToPixels({100, 500}));
  input.MoveTo({0, 0});
  runtime.Step();
  EXPECT_THAT(heard, ElementsAre(4, 2, 3, 0));
  slider.SetValue(std::nanf(""));
  EXPECT_EQ(slider.value(), 0);

  // By the half of the knob that stands over.
  input.PressAt(screen.ToPixels({-210, 0}));
  input.MoveTo(screen.ToPixels({0, 0}));
  runtime.Step();
  EXPECT_EQ(slider.value(), 2);
}

TEST_F(ControlsTest, ATextIsTypedUntilConfirmedOrLeft) {
  views.Parse("Field", kField);
  const Object& root = Show(R"({"Box": {"anchors": "fill"}, "children": [
      {"name": "field", "view": "Field"},
      {"name": "ok", "Box": {"at": [0, 200]}, "Button": {}}]})");
  TextInput& field = Part<TextInput>(root, "field");
  Button& ok = Part<Button>(root, "ok");
  field.on_submit.Add([&](const std::string& text) { told.push_back("submit " + text); });
  field.on_end_editing.Add([&](const std::string& text) { told.push_back("end " + text); });
  ok.on_click.Add(Note("ok"));

  input.Type("lost");
  runtime.Step();
  EXPECT_EQ(field.text(), "");
  field.SetText("a\n");
  EXPECT_THAT(Told(), ElementsAre());
  field.SetText("");
  EXPECT_TRUE(field.placeholder()->object().shown());

  Click(field);
  const Box& caret = Part<Box>(root, "caret");
  const float height = caret.position().y;
  // Worked off in order: Left goes before é, Erase takes 中, and b lands between x and é. Each key
  // counts whole characters, though these take several bytes in UTF-8.
  input.Type("x中é");
  input.PressKey(Key::kLeft);
  input.PressKey(Key::kErase);
  input.Type("b");
  runtime.Step();
  EXPECT_EQ(field.text(), "xbé");
  EXPECT_FALSE(field.placeholder()->object().shown());
  EXPECT_EQ(Part<Label>(root, "text").text(), "xbé");
  EXPECT_EQ(caret.position().y, height);
  EXPECT_THAT(Told(), ElementsAre());

  // Confirming ends the editing at once, so what is typed after it in the same step is lost.
  input.PressKey(Key::kConfirm);
  input.Type("lost");
  runtime.Step();
  EXPECT_THAT(Told(), ElementsAre("submit xbé", "end xbé"));

  Click(field);
  input.Type("!");
  // Pressing elsewhere ends the editing without a submit, and does so before the other button's
  // click is raised.
  PressOn(ok.object());
  Release();
  EXPECT_THAT(Told(), ElementsAre("end xbé!", "ok"));
}

TEST_F(ControlsTest, TheFirstKeyReplacesANumber) {
  const Object& root = Show(R"({"Box": {"size": [600, 96]}, "TextInput": {"number": true}})");
  TextInput& field = *root.Find<TextInput>();
  // One tap marks the whole number, so the first 3 replaces 10 and the second is added: 33. Left
  // drops the mark and goes between 1 and 0: 1550. A second tap leaves the caret at the end: 1066.
  // Wide digits become plain ones and other characters fall out, so a lone - replaces nothing.
  const auto edit = [&](int taps, const std::vector<Key>& keys, const char* typed) {
    field.SetText("10");
    for (int i = 0; i < taps; ++i) Click(field);
    for (const Key key : keys) input.PressKey(key);
    input.Type(typed);
    input.Type(typed);
    input.PressKey(Key::kConfirm);
    runtime.Step();
    return field.text();
  };
  EXPECT_EQ(edit(1, {}, "3"), "33");
  EXPECT_EQ(edit(1, {Key::kErase}, "4"), "44");
  EXPECT_EQ(edit(1, {Key::kLeft}, "5"), "1550");
  EXPECT_EQ(edit(2, {}, "6"), "1066");
  EXPECT_EQ(edit(1, {}, ""), "10");
  EXPECT_EQ(edit(1, {}, "1,００ a"), "100100");
  EXPECT_EQ(edit(1, {}, "-"), "10");
}

// Rows note their clicks in told, and reported positions go to heard: 1 is the top and 0 the end.
// The list reaches from 200 down to -200, so row 0 starts with its middle at 150.
class ScrollTest : public ControlsTest {
 protected:
  // 1000 high, of which 400 show; its rows are 100 high.
  ScrollTest() {
    for (int i = 0; i < 10; ++i) {
      Object& row = views.Parse("Row", R"({"Box": {"size": [0, 100]}, "Button": {}})")
                        .Copy(&list.content()->object());
      row.Find<Button>()->on_click.Add(Note("row " + std::to_string(i)));
    }
    list.on_scroll.Add([this](float position) { heard.push_back(position); });
    // Lays out the rows and with them the height of the content, on which the range of scrolling
    // depends.
    runtime.Step();
  }

  void TapAt(float y) {
    input.PressAt(screen.ToPixels({0, y}));
    input.Release();
    runtime.Step();
  }

  ScrollView& list = *Show(R"({"name": "list", "Box": {"size": [300, 400]},
      "ScrollView": {"content": "content", "anew": true}, "children": [
        {"name": "content", "Box": {"anchors": "top wide"},
         "ColumnGroup": {"fit": "height", "align": "top wide"}}]})")
                          .Find<ScrollView>();
  std::vector<float> heard;
};

TEST_F(ScrollTest, ADragScrollsAndClicksNothing) {
  EXPECT_EQ(list.position(), 1);
  TapAt(150);
  EXPECT_THAT(Told(), ElementsAre("row 0"));

  // Dragged by 300 of the 1000 - 400 = 600 that can scroll: the position goes from 1 to 0.5, and
  // rows 0 to 2 leave through the top.
  input.PressAt(screen.ToPixels({0, -150}));
  input.MoveTo(screen.ToPixels({0, 150}));
  for (int i = 0; i < 20; ++i) runtime.Step();  // held still, so that it does not run on
  Release();
  EXPECT_THAT(Told(), ElementsAre());
  EXPECT_THAT(heard, ElementsAre(0.5f));
  TapAt(150);
  EXPECT_THAT(Told(), ElementsAre("row 3"));
  TapAt(250);  // a row lies there, but cut off
  EXPECT_THAT(Told(), ElementsAre());
}

TEST_F(ScrollTest, TakesATapRightAfterItHasMoved) {
  TapAt(150);
  // Moves by 100, a whole row. Unlike a page that closes, a list takes the next tap at once.
  input.Scroll(1);
  TapAt(150);
  EXPECT_THAT(Told(), ElementsAre("row 0", "row 1"));
  input.PressAt(screen.ToPixels({0, 150}));
  input.MoveTo(screen.ToPixels({0, 250}));
  Release();
  TapAt(150);
  EXPECT_THAT(Told(), ElementsAre("row 2"));
}

TEST_F(ScrollTest, ATouchStopsItWhileItRolls) {
  const auto fling = [this](float way) {
    input.PressAt(screen.ToPixels({0, 0}));
    runtime.Step();
    input.MoveTo(screen.ToPixels({0, way}));
    runtime.Step();
    Release();
    runtime.Step();
  };
  fling(60);
  // Still rolling here. The tap only stops it, within 0.1 * 600 = 60 of this place. The next one
  // clicks whichever row lies there, so only the number of clicks is checked.
  const float position = list.position();
  TapAt(150);
  EXPECT_THAT(Told(), ElementsAre());
  runtime.Step();
  EXPECT_NEAR(list.position(), position, 0.1f);
  TapAt(150);
  EXPECT_EQ(Told().size(), 1u);

  // At its end it stands.
  fling(190);
  for (int i = 0; i < 15; ++i) runtime.Step();
  EXPECT_EQ(list.position(), 0);
  TapAt(-150);
  EXPECT_THAT(Told(), ElementsAre("row 9"));
}

// Each part of a row is rounded to pixels by itself.
TEST_F(ScrollTest, MovesByWholePixels) {
  constexpr float kUsualWindow = 606.0f / 1080;
  screen.SetReferenceWidth(1080 / kUsualWindow);
  const float top = list.content()->world_rect().y;
  for (int i = 1; i < 50; ++i) {
    list.ScrollBy(1.7f);
    const float way = (list.content()->world_rect().y - top) * kUsualWindow;
    EXPECT_NEAR(way, std::round(way), 0.001f);
    // Compared with the exact sum, so that roundings cannot pile up: 49 calls of 1.7 make 46.7
    // pixels, while rounding each one to a pixel would give 49.
    EXPECT_NEAR(way, 1.7f * static_cast<float>(i) * kUsualWindow, 0.51f);
  }
}

TEST_F(ScrollTest, CanBeDraggedAsSoonAsItOpens) {
  input.HoldBack(list.object());
  TapAt(150);
  EXPECT_THAT(Told(), ElementsAre());
  input.PressAt(screen.ToPixels({0, -150}));
  input.MoveTo(screen.ToPixels({0, 150}));
  runtime.Step();
  EXPECT_EQ(list.position(), 0.5f);
}

TEST_F(ScrollTest, StaysWithinItsContent) {
  list.SetPosition(0);
  TapAt(-150);
  EXPECT_THAT(Told(), ElementsAre("row 9"));
  input.Scroll(1);
  runtime.Step();
  EXPECT_THAT(heard, ElementsAre(0));

  // The content loses half of its rows.
  for (std::size_t i = 0; i < 5; ++i) list.content()->object().child(i).SetShown(false);
  // Of the 500 left, 100 can scroll. The list goes to its new end and tells 0 again; one scroll
  // back then covers the whole 100 and reaches 1.
  runtime.Step();
  EXPECT_THAT(heard, ElementsAre(0, 0));
  TapAt(-150);
  EXPECT_THAT(Told(), ElementsAre("row 9"));
  input.Scroll(-1);
  runtime.Step();
  EXPECT_EQ(list.position(), 1);
}

TEST_F(ScrollTest, IsReadAnewFromTheTop) {
  list.SetPosition(0);
  list.object().SetShown(false);
  list.object().SetShown(true);
  EXPECT_EQ(list.position(), 1);
}

TEST_F(ScrollTest, OutlivesItsContent) {
  list.SetPosition(0);
  list.content()->object().Destroy();
  // Without content the position falls back to 1, and the listeners are told.
  runtime.Step();
  EXPECT_THAT(heard, ElementsAre(0, 1));
}

}  // namespace
}  // namespace engine
