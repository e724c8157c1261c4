#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/draw/canvas.h"
#include "screens/worldmap/map_input.h"
#include "screens/worldmap/map_node_dialog.h"
#include "screens/worldmap/world_map.h"
#include "stores/roles.h"
#include "support/player.h"

namespace game {
namespace {

const MapNodeTemplate& Node(int index) {
  return *ScriptObjectManager::GetInstance().GetMapNodeTemplate(index);
}

int OwnMap() {
  return RoleStateManager::GetInstance().CurrentRole()->mapId.Value();
}

void Save(Player& player, const std::string& name) {
  const auto canvas = engine::Canvas::InMemory(1080, 1920);
  std::filesystem::create_directories("build/pictures");
  for (const auto& [language, end] :
       {std::pair(LanguageType::CN, "_cn"), std::pair(LanguageType::EN, "_en"),
        std::pair(LanguageType::RU, "_ru")}) {
    LanguageManager::GetInstance().SetLanguageType(language);
    player.Steps(2);
    canvas->SavePicture("build/pictures/" + name + end + ".png");
  }
  LanguageManager::GetInstance().SetLanguageType(LanguageType::CN);
}

TEST(Journey, LeadsWhereverTheMapIsTapped) {
  Player player;
  player.EnterWorld();
  player.Steps(50);
  GameManager::GetInstance().OpenMap();
  player.Steps(10);
  Save(player, "map");
  const MapNodeInfoDialog& place = MapNodeInfoDialog::GetInstance();
  EXPECT_FALSE(place.btEnter->interactable());
  player.TapGround(Node(57).mapNodePosition);
  player.Steps(5);
  Save(player, "node");
  player.Tap(*place.btEnter);
  player.Await([] { return OwnMap() == 57; });
  EXPECT_FALSE(place.object().shown());
}

}  // namespace
}  // namespace game
