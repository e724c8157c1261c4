/*
 * Checks the counter that limits how many monsters come: its number and colour, the notes it shows
 * and the taps it catches. The tests click its buttons or set its values and then read its
 * controls. The first one walks through a table on a single counter, so each row starts from what
 * the row before it left, and the order of the rows matters.
 */
#include <functional>
#include <string>

#include "engine/ui/box.h"
#include "engine/ui/input.h"
#include "engine/ui/screen.h"
#include "mob_test.h"
#include "screens/login/title_panel.h"
#include "world/guide/newbie_guide.h"

namespace game {
namespace {

TEST_F(MobTest, TheCounterStaysWithinWhatTheMapHas) {
  const auto up = [this] { Click(*counter.btUp); };
  const auto down = [this] { Click(*counter.btDown); };
  // The count is captured by value because the inner function runs long after this call has
  // returned.
  const auto most = [this](int count) { return [=, this] { counter.SetMaxValue(count); }; };
  // Red marks a number that has reached the maximum. With a maximum of 3 the third step turns red,
  // and lowering the maximum to 2 pulls x3 down to a red x2. Going down from x1 ends at "--",
  // while x0 comes from a maximum of 0.
  const struct {
    const char* what;
    std::function<void()> act;
    std::string text;
    bool red;
  } cases[] = {
      {"start", [] {}, "--", false},     {"up", up, "x1", true},
      {"up at the top", up, "x1", true}, {"more", most(3), "x1", false},
      {"up", up, "x2", false},           {"up", up, "x3", true},
      {"fewer", most(2), "x2", true},    {"down", down, "x1", false},
      {"none", most(0), "x0", true},     {"down at the bottom", down, "x0", true},
      {"again", most(4), "x0", false},   {"up", up, "x1", false},
      {"down", down, "--", false},
  };
  counter.Show();
  for (const auto& step : cases) {
    SCOPED_TRACE(step.what);
    step.act();
    EXPECT_EQ(counter.txCurrentNum->text(), step.text);
    EXPECT_EQ(counter.txCurrentNum->colour().r == 1, step.red);
  }
}

TEST_F(MobTest, TheCounterTellsOnlyWhatMatters) {
  const auto shown = [](const auto& control) { return control->object().shown(); };
  for (const int seconds : {2, 3}) {
    counter.SetSpawnSpeed(seconds);
    EXPECT_EQ(shown(counter.txSpawnSpeed), seconds > 2);
  }
  EXPECT_EQ(counter.txSpawnSpeed->text(), "刷怪速度:3s");
  for (const int points : {0, 5}) {
    counter.SetChallengeLife(points);
    EXPECT_EQ(shown(counter.txChallengeValue), points > 0);
    for (const bool on : {false, true}) counter.SetAfkMode(on);  // a fight has come and gone
    EXPECT_EQ(shown(counter.txChallengeValue), points > 0);
  }
  EXPECT_EQ(counter.txChallengeValue->text(), "挑战点:5");
  // Once the mode is off, both notes are hidden, and new values that would otherwise show them
  // must not bring them back.
  counter.SetAfkMode(false);
  counter.SetSpawnSpeed(4);
  counter.SetChallengeLife(6);
  EXPECT_FALSE(shown(counter.txSpawnSpeed) || shown(counter.txChallengeValue));

  counter.Show();
  EXPECT_FALSE(counter.helpPanel->shown());
  Click(*counter.btHelp);
  EXPECT_TRUE(counter.helpPanel->shown());
  Click(*counter.btHelp);
  EXPECT_FALSE(counter.helpPanel->shown());
}

TEST_F(MobTest, ATapBesideAButtonSendsNoHeroAway) {
  client.runtime.scene.FindFirst<MainPenal>()->Hide();
  client.game().menuPanel = *counter.object().parent();  // the HUD's, as soon as that shows
  counter.Show();
  counter.helpPanel->SetShown(true);
  NewbieGuideModule& step = *NewbieGuideManager::GetInstance().newbieGuideModules.at(0).value;
  step.Show();
  client.Step();
  for (const engine::Object* panel :
       {counter.object().FindChild("plate"), counter.helpPanel.get(), &step.object()}) {
    const engine::Rect place = panel->Find<engine::Box>()->world_rect();
    // The point lies nine units in from the panel's corner, on the panel but beside its buttons.
    // Input takes pixels, hence the conversion.
    client.input.PressAt(engine::Screen::Get().ToPixels({place.x + 9, place.y + 9}));
    client.input.Release();
    client.Step();
    // A press that counts as one on the interface is no order to walk, which is what keeps the
    // hero where he is.
    EXPECT_TRUE(client.input.on_interface()) << panel->name();
  }
}

}  // namespace
}  // namespace game
