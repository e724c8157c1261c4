/*
 * Tests the groups that place the children of a box, and boxes and texts that adapt to their
 * content or room. Trees are built from JSON; a step of the runtime or a call of Rebuild lays out
 * the groups, and the resulting rectangles and sizes are compared. Heights pass upwards from texts
 * and rows to the box around them.
 */
#include "engine/ui/group.h"

#include <gmock/gmock.h>

#include "engine/ui/label.h"
#include "interface_test.h"

namespace engine {
namespace {

using testing::ElementsAre;

class GroupTest : public InterfaceTest {
 protected:
  // The rectangles right below, from the lower left corner of the one above.
  static std::vector<Rect> Inside(const Object& root) {
    // rect() counts from a box's own pivot. Adding the child's position and taking off the outer
    // corner gives its place from the lower left. Hidden children are left out.
    const Rect& outer = root.Find<Box>()->rect();
    std::vector<Rect> rects;
    for (std::size_t i = 0; i < root.child_count(); ++i) {
      const Object& child = root.child(i);
      Rect rect = child.Find<Box>()->rect();
      rect.x += child.position().x - outer.x;
      rect.y += child.position().y - outer.y;
      if (child.shown()) rects.push_back(rect);
    }
    return rects;
  }
};

TEST_F(GroupTest, PlacesWhatIsShown) {
  struct Case {
    const char* group;
    std::vector<Rect> expected;
  };
  // The first row starts after its margin of 10 and goes on at 10 + 20 + 5 = 35. Where the row is
  // wide, two boxes share 100 - 10 and get 45 each. The hidden box of 500 must take up neither
  // room nor spacing.
  const Case cases[] = {
      {R"("RowGroup": {"spacing": 5, "margins": [10, 0, 0, 0], "align": "left"})",
       {{10, 40, 20, 20}, {35, 35, 30, 30}}},
      {R"("RowGroup": {"align": "bottom right"})", {{50, 0, 20, 20}, {70, 0, 30, 30}}},
      {R"("RowGroup": {"align": "bottom wide", "spacing": 10})", {{0, 0, 45, 20}, {55, 0, 45, 30}}},
      {R"("ColumnGroup": {"spacing": 5, "margins": 1})", {{1, 79, 20, 20}, {1, 44, 30, 30}}},
      {R"("ColumnGroup": {"align": "wide bottom"})", {{0, 30, 100, 20}, {0, 0, 100, 30}}},
      {R"("GridGroup": {"cell": [40, 10], "spacing": [2, 3], "columns": 1})",
       {{0, 90, 40, 10}, {0, 77, 40, 10}}},
      {R"("GridGroup": {"cell": [40, 10], "spacing": [2, 3], "columns": 2, "align": "top right"})",
       {{18, 90, 40, 10}, {60, 90, 40, 10}}},
  };
  for (const Case& each : cases) {
    const Object& root = Show(R"({"Box": {"size": [100, 100]}, "children": [
        {"Box": {"size": [20, 20]}},
        {"Box": {"size": [500, 500]}, "shown": false},
        {"Box": {"size": [30, 30]}}], )" +
                              std::string(each.group) + "}");
    runtime.Step();
    EXPECT_EQ(Inside(root), each.expected) << each.group;
  }
}

// A dialog is built while hidden: texts wrap at its width and push its edges apart at once.
TEST_F(GroupTest, FitsItsContentWhenRebuilt) {
  Object& root = Show(R"({"shown": false, "Box": {"size": [320, 10]},
      "ColumnGroup": {"fit": "height", "align": "wide top", "margins": [0, 0, 10, 10]}, "children": [
        {"name": "text", "Box": {}, "Label": {"size": 32, "fit": "height"}},
        {"name": "row", "Box": {}, "RowGroup": {"fit": "height"}, "children": [
          {"name": "button", "Box": {"size": [100, 96]}}]}]})");
  // At size 32, ten characters fill the width of 320, so fifteen need two lines, 64 high.
  Part<Label>(root, "text").SetText("一二三四五六七八九十一二三四五");
  Box& box = *root.Find<Box>();
  box.Rebuild();
  EXPECT_EQ(box.size(), (Vec2{320, 64 + 96 + 20}));
  EXPECT_THAT(Inside(root), ElementsAre(Rect{0, 106, 320, 64}, Rect{0, 10, 320, 96}));
  // Its 96 go, which leaves 64 for the text and 20 for the margins.
  root.FindChild("row")->SetShown(false);
  box.Rebuild();
  EXPECT_EQ(box.size().y, 84);
}

TEST_F(GroupTest, AListPushesItsBoardApartUntilTheRoomIsUsedUp) {
  const Object& root = Show(R"({"Box": {"size": [400, 1000]}, "children": [
      {"Box": {"size": [300, 0]}, "Image": {"blocks": true}, "ColumnGroup": {"fit": "height"}, "children": [
        {"name": "title", "Box": {"size": [300, 100]}},
        {"name": "list", "Box": {"size": [300, 0]}, "ContentHeight": {"content": "rows", "least": 80},
         "children": [{"name": "rows", "Box": {"size": [300, 0]}}]}]}]})");
  // 300 fits as it is, 5000 is cut so that list and title stay within 1000, and without rows the
  // least height of 80 holds. A single step must carry the height from the rows through the list
  // to the board.
  for (const auto& [rows, list] : {std::pair(300, 300), std::pair(5000, 888), std::pair(0, 80)}) {
    Part<Box>(root, "rows").SetSize({300, static_cast<float>(rows)});
    runtime.Step();
    EXPECT_EQ(Part<Box>(root, "list").size().y, list);
    EXPECT_EQ(root.child(0).Find<Box>()->size().y, list + 100);
  }
}

TEST_F(GroupTest, LeavesThemAloneWhenSwitchedOff) {
  const Object& root = Show(R"({"Box": {}, "GridGroup": {}, "children": [
      {"name": "cell", "Box": {"size": [10, 10]}}]})");
  // Comes before the first step, so the grid has not yet given the cell a size, and its own 10 by
  // 10 stays.
  root.Find<GridGroup>()->SetSwitchedOn(false);
  runtime.Step();
  EXPECT_EQ(Part<Box>(root, "cell").rect(), (Rect{-5, -5, 10, 10}));
}

TEST_F(GroupTest, ATextWithoutRoomGetsSmallerAndThenLighter) {
  struct Case {
    const char* text;
    float height;
    float size;
    bool heavy;
  };
  // The size goes down first, and the weight only when that is not enough. Two lines of 48 make 96
  // and fit into 100, while two of 64 would not.
  const Case cases[] = {
      {"Forge", 70, 64, true},
      {"Forge it again", 200, 64, true},                 // on several lines
      {"Forge it again", 100, 48, true},                 // on two
      {"A\u00a0blow\u00a0for\u00a0all", 200, 64, true},  // its spaces are no letters
      {"Strengthening", 140, 32, false},                 // rather than a broken word
  };
  for (const Case& each : cases) {
    const Object& root = Show(R"({"Box": {"size": [240, )" + std::to_string(each.height) +
                              R"(]}, "Label": {"size": 64, "heavy": true}})");
    Label& label = *root.Find<Label>();
    label.SetText(each.text);
    const TextLayout::Run& run = label.layout().runs().front();
    EXPECT_EQ(run.size, each.size) << each.text;
    EXPECT_EQ(run.heavy, each.heavy) << each.text;
  }
}

}  // namespace
}  // namespace engine
