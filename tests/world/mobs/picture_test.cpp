/*
 * Draws the counter, its help and the guide over a map with monsters on it, using one function to
 * fill them for each picture.
 */
#include "mob_test.h"
#include "screens/login/title_panel.h"
#include "support/see.h"
#include "world/guide/newbie_guide.h"
#include "world/maps/map_manager.h"

namespace game {
namespace {

// How a player sees the counter and the guide over a map.
TEST_F(MobTest, CounterAndGuideAreWhole) {
  client.views.Get("ScreenFit").Copy();
  client.runtime.scene.FindFirst<MainPenal>()->Hide();
  MapManager::GetInstance().OpenMap(grassland.mapModulePrefab);
  Open(Map(2, {{kRat, 3}, {kBall, 1}}));
  Seconds(2.5);
  // A spawn speed above 2 and a challenge life above 0 are what make the counter show those two
  // notes, so these values fill the whole panel.
  const auto show = [&] {
    counter.SetLocalPlayerList(true);
    counter.SetMaxValue(5);
    counter.SetValue(3);
    counter.SetSpawnSpeed(10);
    counter.SetChallengeLife(3);
    counter.Show();
    NewbieGuideManager::GetInstance().newbieGuideModules.at(0).value->Show();
  };
  See("guide", NewbieGuideManager::GetInstance(), show);
  See("mob_counter", counter, show);
  counter.helpPanel->SetShown(true);
  See("mob_counter_help", counter, show);
}

}  // namespace
}  // namespace game
