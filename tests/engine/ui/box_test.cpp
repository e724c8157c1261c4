/*
 * Tests how a box gets its rectangle from anchors, pivot, offset and size, and how that stays in
 * step with the position of its object. Trees are built from JSON; some tests then change the
 * parent, the position or the screen. A box counts its position from its anchors, an object from
 * the one above.
 */
#include "engine/ui/box.h"

#include "interface_test.h"

namespace engine {
namespace {

using BoxTest = InterfaceTest;

TEST_F(BoxTest, HangsOnItsAnchors) {
  struct Case {
    const char* box;
    Rect expected;  // in a rectangle from (0, 0) to (400, 200)
  };
  // Without a pivot of its own, a box takes it from the side it hangs on: top left gives y = 200 -
  // 5 - 20 = 175. When stretched, the size is added to the span: 400 - 30 = 370, starting at 5 +
  // 30 / 2 = 20.
  const Case cases[] = {
      {R"({"size": [40, 20]})", {180, 90, 40, 20}},
      {R"({"anchors": "top left", "at": [10, -5], "size": [40, 20]})", {10, 175, 40, 20}},
      {R"({"anchors": "bottom", "pivot": [0.5, 0.5], "size": [40, 20]})", {180, -10, 40, 20}},
      {R"({"anchors": "fill"})", {0, 0, 400, 200}},
      {R"({"anchors": "fill", "at": [5, 0], "size": [-30, -10]})", {20, 5, 370, 190}},
      {R"({"anchors": "wide top", "size": [0, 50]})", {0, 150, 400, 50}},
      {R"({"anchors": [[0.25, 0], [0.75, 0.5]], "size": [0, 0], "pivot": [0, 0]})",
       {100, 0, 200, 100}},
  };
  for (const Case& each : cases) {
    const Object& root = Show(R"({"Box": {"pivot": [0, 0], "size": [400, 200]}, "children": [
        {"name": "box", "Box": )" +
                              std::string(each.box) + "}]}");
    // The pivot at [0, 0] makes this the lower left corner.
    const Vec3 origin = root.world_position();
    Rect rect = Part<Box>(root, "box").world_rect();
    rect.x -= origin.x;
    rect.y -= origin.y;
    EXPECT_EQ(rect, each.expected) << each.box;
  }
}

TEST_F(BoxTest, FollowsTheOneAbove) {
  const Object& root = Show(R"({"Box": {"size": [400, 200]}, "children": [
      {"name": "middle", "Box": {"anchors": "fill"}, "children": [
        {"name": "corner", "Box": {"anchors": "top right", "size": [10, 10]}}]}]})");
  Box& corner = Part<Box>(root, "corner");
  // The upper right corner moves to (300, 150) from the centre; the positions below are measured
  // from there.
  root.Find<Box>()->SetSizeOffset({600, 300});
  EXPECT_EQ(corner.world_rect(), (Rect{290, 140, 10, 10}));

  // Moving the object tells the position from the anchors, and the other way round.
  corner.object().SetPosition({0, 0, 0});
  EXPECT_EQ(corner.position(), (Vec2{-300, -150}));
  corner.SetPosition({-100, 0});
  EXPECT_EQ(corner.object().position(), (Vec3{200, 150, 0}));
}

TEST_F(BoxTest, KeepsItsPlaceOnTheScreenWhenItsParentChanges) {
  const Object& root = Show(R"({"Box": {"anchors": "fill"}, "children": [
      {"name": "first", "Box": {"at": [-100, 0]}, "children": [
        {"name": "mark", "Box": {"at": [0, 7], "size": [10, 10]}}]},
      {"name": "second", "Box": {"at": [100, 0]}}]})");
  Box& mark = Part<Box>(root, "mark");
  // The mark stays at x = -100 while its parent's place changes from -100 to 100, so its offset
  // goes from 0 to -200.
  mark.object().SetParent(root.FindChild("second"));
  EXPECT_EQ(mark.position(), (Vec2{-200, 7}));
  runtime.Step();
  EXPECT_EQ(mark.object().world_position(), (Vec3{-100, 7, 0}));
  mark.SetPosition({0, mark.position().y});
  EXPECT_EQ(mark.object().world_position(), (Vec3{100, 7, 0}));
}

TEST_F(BoxTest, StandsOnTheWholeScreen) {
  const Box& whole = *Show(R"({"Box": {"anchors": "fill"}})").Find<Box>();
  EXPECT_EQ(whole.world_rect(), (Rect{-540, -960, 1080, 1920}));
  // The window keeps its pixels; the units grow by 1350 / 1080 = 1.25, so 1920 becomes 2400.
  screen.SetReferenceWidth(1350);
  runtime.Step();
  EXPECT_EQ(whole.world_rect(), (Rect{-675, -1200, 1350, 2400}));
  EXPECT_EQ(screen.FromPixels({1080, 0}), (Vec2{675, -1200}));
}

}  // namespace
}  // namespace engine
