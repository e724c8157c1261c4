#include <filesystem>
#include <string>

#include "../../ui/whole.h"
#include "core/text/language.h"
#include "engine/draw/canvas.h"
#include "mob_test.h"
#include "screens/login/title_panel.h"
#include "world/guide/newbie_guide.h"
#include "world/maps/map_manager.h"

namespace game {
namespace {

// How a player sees the counter and the guide over a map, for the eye in build/pictures.
class MobPictureTest : public MobTest {
 protected:
  void ShowAll(LanguageType language) {
    LanguageManager::GetInstance().SetLanguageType(language);
    counter.SetLocalPlayerList(true);
    counter.SetMaxValue(5);
    counter.SetValue(3);
    counter.SetSpawnSpeed(10);
    counter.SetChallengeLife(3);
    counter.Show();
    NewbieGuideManager::GetInstance().newbieGuideModules.at(0).value->Show();
  }
};

TEST_F(MobPictureTest, IsWholeOnEveryScreenInEveryLanguage) {
  for (const int height : {174, 192, 240}) {
    const auto canvas = engine::Canvas::InMemory(108, height);
    for (int i = 0; i < 8; ++i) {
      SCOPED_TRACE(testing::Message() << "height " << height << "0, language " << i);
      for (const bool help : {false, true}) {
        counter.helpPanel->SetShown(help);
        ShowAll(static_cast<LanguageType>(i));
        client.Step();
        ExpectWhole(counter.object());
        ExpectWhole(NewbieGuideManager::GetInstance().object());
      }
    }
  }
}

TEST_F(MobPictureTest, CounterAndGuide) {
  const auto canvas = engine::Canvas::InMemory(1080, 1920);
  client.views.Get("ScreenFit").Copy();
  client.runtime.scene.FindFirst<MainPenal>()->Hide();
  MapManager::GetInstance().OpenMap(grassland.mapModulePrefab);
  Open(Map(2, {{kRat, 3}, {kBall, 1}}));
  Seconds(2.5);
  std::filesystem::create_directories("build/pictures");
  const auto save = [&](const std::string& name) {
    client.Step();
    canvas->SavePicture("build/pictures/" + name + ".png");
  };
  for (const auto& [language, end] :
       {std::pair(LanguageType::CN, "_cn"), std::pair(LanguageType::EN, "_en")}) {
    ShowAll(language);
    counter.helpPanel->SetShown(false);
    save(std::string("mob_counter_and_guide") + end);
    counter.helpPanel->SetShown(true);
    save(std::string("mob_counter_help") + end);
  }
}

}  // namespace
}  // namespace game
