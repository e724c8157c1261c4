/*
 * Checks the parts that screens are built from: the start of dialogs, the count of open panels,
 * buttons, a reward row, the curtain between scenes and the fit to the shape of the screen. Small
 * views are written as JSON in the test or copied from the registered ones, then driven by clicks,
 * input and time. Listeners write into local variables, which shows both what was called and what
 * was not.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "core/data/item_template.h"
#include "engine/draw/camera.h"
#include "engine/ui/input.h"
#include "ui/base_panel.h"
#include "ui/confirm_dialog.h"
#include "ui/long_touch_button.h"
#include "ui/notice_dialog.h"
#include "ui/reward_row.h"
#include "ui/scene_curtain.h"
#include "ui/screen_fit.h"
#include "ui/sort_button.h"
#include "ui_test.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

TEST_F(UiTest, EveryDialogIsThereAndHiddenFromTheFirstFrameOn) {
  // The first view is stored as hidden, yet its dialog must be reachable at once. Whatever is
  // shown before the first step is hidden by it, so only the later Show lasts.
  engine::Object& root = Show(R"({"Box": {"anchors": "fill"}, "DialogIniter": {}, "children": [
      {"view": "RequestTextDialog", "shown": false}, {"view": "ConfirmDialog"}]})");
  EXPECT_TRUE(RequestTextDialog::IsInitialized());
  EXPECT_EQ(&ConfirmDialog::GetInstance().object(), &root.child(1));
  ConfirmDialog::GetInstance().Show();
  runtime.Step();
  EXPECT_FALSE(root.child(0).shown());
  EXPECT_FALSE(root.child(1).shown());
  ConfirmDialog::GetInstance().SetTitle("later").Show();
  EXPECT_TRUE(root.child(1).shown());
  EXPECT_EQ(ConfirmDialog::GetInstance().txTitle->text(), "later");
}

TEST_F(UiTest, PanelsAreCountedWhileTheyAreOpen) {
  const OpenPanelRegistry& registry = OpenPanelRegistry::GetInstance();
  BasePanel& bag = runtime.scene.Make("bag").Add<BasePanel>();
  BasePanel& mail = runtime.scene.Make("mail").Add<BasePanel>();
  bag.Show();
  bag.Show();
  // The two are the bag and the mail: the mail counts without a Show of its own, and the second
  // Show of the bag adds nothing.
  EXPECT_EQ(registry.ActivePanelCount(), 2);
  mail.Hide();
  EXPECT_EQ(registry.ActivePanelCount(), 1);
  bag.object().Destroy();
  // The bag leaves the count by being destroyed, without a Hide, so the mail alone makes it 1
  // again.
  runtime.Step();
  mail.Show();
  EXPECT_EQ(registry.ActivePanelCount(), 1);
}

TEST_F(UiTest, AHeldButtonActsAgainAndAgain) {
  MyButton& button = *Show(R"({"Box": {}, "MyButton": {}})").Find<MyButton>();
  int clicks = 0;
  int touches = 0;
  button.SetData(5);
  button.AddClickListener([&](int number) { clicks += number; });
  button.AddLongTouchListener([&] { ++touches; });
  // This is the time between repeats, not the wait before the first: nothing has come after 0.7 s
  // of holding, but three to five calls after 1.2 s.
  button.SetLongTouchDelay(0.1f);
  const auto hold = [&](double seconds) {
    input.PressAt(screen.ToPixels({0, 0}));
    Seconds(seconds);
  };
  hold(0.1);
  input.Release();
  hold(0.7);
  // Two clicks of 5 each. The second press is still held, so a click does not wait for the
  // release.
  EXPECT_EQ(clicks, 10);
  EXPECT_EQ(touches, 0);
  Seconds(0.5);
  EXPECT_GE(touches, 3);
  EXPECT_LE(touches, 5);
  input.MoveTo(screen.ToPixels({200, 0}));
  // Lets the button notice that the pointer has left before the count starts anew; it must stay at
  // 0 although nothing was released.
  runtime.Step();
  touches = 0;
  Seconds(1);
  EXPECT_EQ(touches, 0);
}

TEST_F(UiTest, ASortButtonOffersTheWaysOfItsPage) {
  UiSortButton& sort = *Show(R"({"view": "UiSortButton", "UiSortButton": {"sortItems": [
      {"sprites": ["ui_lock", "ui_close", "ui_input"], "titleStrings": ["等级", "魂", "技能"]},
      {"sprites": ["ui_close"], "titleStrings": ["属性"]}]}})")
                            .Find<UiSortButton>();
  std::vector<std::pair<int, int>> picked;
  sort.AddOnActionListener([&](int page, int way) { picked.emplace_back(page, way); });
  const auto offered = [&] {
    std::vector<std::string> titles;
    for (std::size_t i = 0; i < sort.sortListContent->child_count(); ++i) {
      const engine::Object& entry = sort.sortListContent->child(i);
      // Inactive entries are not on offer, so they are left out.
      if (entry.active()) titles.push_back(entry.Find<UiExSortType>()->txTitle->text());
    }
    return titles;
  };

  Click(*sort.btSort);
  runtime.Step();
  EXPECT_THAT(offered(), ElementsAre("等级", "魂", "技能"));
  Click(*sort.sortListContent->child(1).Find<UiExSortType>()->btClick);
  EXPECT_THAT(offered(), IsEmpty());
  EXPECT_EQ(sort.txSortTitle->text(), "魂");

  // Changing the page takes over the title of its first way but does not call the listener, so the
  // only pair is still the one picked by hand: page 0, way 1.
  sort.SetPageItemType(1);
  EXPECT_EQ(sort.txSortTitle->text(), "属性");
  EXPECT_THAT(picked, ElementsAre(Pair(0, 1)));
  Click(*sort.btSort);
  EXPECT_THAT(offered(), ElementsAre("属性"));
  Click(*sort.btSort);
  EXPECT_THAT(offered(), IsEmpty());
}

TEST_F(UiTest, ARewardNamesItsItem) {
  UiBossRewardsItem& row = views.Get("UiBossRewardsItem").Copy<UiBossRewardsItem>();
  ItemTemplate item;
  item.name = "Shell";
  row.SetData(item, 1234567);
  // The text begins with the end of the opening tag, which leaves the colour itself open. Without
  // a number, the row shows just the coloured name.
  EXPECT_THAT(row.txName->text(), testing::HasSubstr(">Shell x1,234,567</color>"));
  row.SetData(item);
  EXPECT_EQ(row.txName->text(), item.GetColoredName());
}

TEST_F(UiTest, TheCurtainHidesWhatHappensBehindIt) {
  UiSwitchScene& curtain = UiSwitchScene::GetInstance();
  const engine::Object& cloth = *curtain.object().FindChild("curtain");
  std::vector<std::string> ran;
  const auto note = [&](std::string what) { return [&ran, what] { ran.push_back(what); }; };
  EXPECT_FALSE(cloth.shown());

  // The curtain is not yet shut after 0.2 s, so the second call takes the place of the first,
  // whose callback never runs.
  curtain.StartAnimation(note("replaced"));
  Seconds(0.2);
  curtain.StartAnimation(note("map"));
  EXPECT_TRUE(cloth.shown());
  EXPECT_THAT(ran, IsEmpty());
  Seconds(0.4);
  EXPECT_THAT(ran, ElementsAre("map"));
  Seconds(2);
  EXPECT_THAT(ran, ElementsAre("map"));
  EXPECT_FALSE(cloth.shown());

  // Again while it opens: it shuts before anything happens.
  curtain.StartAnimation(note("dungeon"));
  // By now "dungeon" has run and the curtain is opening, so "back" cannot replace it and waits for
  // the next time it is shut.
  Seconds(0.8);
  curtain.StartAnimation(note("back"));
  EXPECT_THAT(ran, ElementsAre("map", "dungeon"));
  Seconds(2);
  EXPECT_THAT(ran, ElementsAre("map", "dungeon", "back"));
  EXPECT_FALSE(cloth.shown());
}

struct ScreenCase {
  int width;
  int height;
  // Factor on the reference width of 1080.
  float scale;
  float size;        // of the camera at first
  float closer;      // for a view distance of 16
  float in_between;  // 17.5
};

// TEST_P needs a fixture that also offers GetParam.
class ScreenFitTest : public UiTest, public testing::WithParamInterface<ScreenCase> {};

TEST_P(ScreenFitTest, ShowsTheSameWidthOfTheWorld) {
  const ScreenCase& expected = GetParam();
  // The shape has to be set before the first GetInstance, since the camera size is checked without
  // a refresh.
  device.screen_width = expected.width;
  device.screen_height = expected.height;
  ScreenFit& fit = ScreenFit::GetInstance();
  const engine::Camera& camera = *fit.object().Find<engine::Camera>();
  EXPECT_FLOAT_EQ(camera.size, expected.size);
  fit.RefreshOrthographicSize(16);
  EXPECT_FLOAT_EQ(camera.size, expected.closer);
  fit.RefreshOrthographicSize(17.5f);
  EXPECT_FLOAT_EQ(camera.size, expected.in_between);
  EXPECT_NEAR(ScreenFitModule::GetInstance().GetScale(), expected.scale, 1e-4);
  EXPECT_NEAR(screen.reference_width(), expected.scale * 1080, 0.01);

  // A window can take another shape.
  device.screen_height = 2 * device.screen_width;
  ScreenFitModule::GetInstance().Fit();
  EXPECT_EQ(screen.reference_width(), 1080);
}

// While the factor is 1, the size is 9 times height by width: 1920 / 1080 gives 16. A distance of
// 16 then gives 16/18 of that, 14.2222, and 17.5 gives 15.5556. The cases 1610 and 1600 lie on
// either side of the border where the factor leaves 1. In the widest one the first size is
// multiplied by the factor too, 12 * 1.3335 = 16.002, and shrinks faster, to 14/18 and 17/18 of
// it.
INSTANTIATE_TEST_SUITE_P(Shapes, ScreenFitTest,
                         testing::Values(ScreenCase{1080, 1920, 1, 16, 14.222222f, 15.555555f},
                                         ScreenCase{1080, 2340, 1, 19.5f, 17.333334f, 18.958334f},
                                         ScreenCase{1000, 2000, 1, 18, 16, 17.5f},
                                         ScreenCase{1000, 1610, 1, 14.49f, 12.88f, 14.0875f},
                                         ScreenCase{1000, 1600, 1.1335f, 14.4f, 12.8f, 14},
                                         ScreenCase{1000, 1500, 1.2085f, 13.5f, 12, 13.125f},
                                         ScreenCase{1200, 1600, 1.3335f, 16.002f, 12.446f,
                                                    15.113f}));

}  // namespace
}  // namespace game
