#include <filesystem>

#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "engine/data/views.h"
#include "engine/draw/canvas.h"
#include "engine/ui/box.h"
#include "support/see.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/maps/other_players.h"
#include "world/maps/travel_dialog.h"
#include "world_test.h"

namespace game {
namespace {

// For the eye: each map as the player sees it, in build/pictures.
class MapPictureTest : public WorldTest {
 protected:
  void Save(const std::string& name) {
    for (const auto& top : client.runtime.scene.tops()) {
      if (top->Find<engine::Box>()) top->SetShown(false);
    }
    const auto canvas = engine::Canvas::InMemory(1080, 1920);
    client.Step();
    std::filesystem::create_directories("build/pictures");
    canvas->SavePicture("build/pictures/" + name + ".png");
  }
};

TEST_F(MapPictureTest, Grassland) {
  Join(Map(kGrassland, {3, 2}), 4);
  client.Steps(200);
  Save("map_grassland");
}

TEST_F(MapPictureTest, Village) {
  Join(Map(kVillage));
  proto::OtherPlayerData others;
  for (int i = 0; i < 3; ++i) {
    proto::OtherPlayerValue& player = *others.add_otherplayervalues();
    player.set_roleid(i + 2);
    player.set_rolename("Player " + std::to_string(i + 2));
    player.set_rolejobid(i % 2 + 1);
    player.set_roleshapeindex(i);
    player.set_positionx(static_cast<float>(i) * 2.5f - 4);
    player.set_positiony(static_cast<float>(i % 2) - 0.5f);
  }
  client.Receive(EMapOtherRole, others);
  client.Steps(50);
  Save("map_village");
}

TEST_F(MapPictureTest, Forest) {
  Join(Map(kForest, {0, 0, 3, 2}), 2);
  client.Steps(200);
  Save("map_forest");
}

TEST_F(MapPictureTest, OtherScenes) {
  Join(Map(kForest, {0, 0, 3, 2}), 3);
  for (const char* map :
       {"map_dungeon", "map_arena", "map_boss", "map_island", "map_slope", "map_vale",
        "map_charred", "map_crater", "map_ring", "map_deep", "map_cove"}) {
    MapManager::GetInstance().OpenMap(engine::Views::Get().Get(map));
    client.Steps(20);
    Save(map);
  }
}

TEST_F(MapPictureTest, Travelling) {
  Join(Map(kVillage));
  for (const char* covering : {"opening", "title"}) {
    for (const auto& top : client.runtime.scene.tops()) {
      if (top->name() == covering) top->SetShown(false);
      if (engine::Object* found = top->FindChild(covering)) found->SetShown(false);
    }
  }
  MapChangingDialog& travel = MapChangingDialog::GetInstance();
  See("map_travelling", travel, [&] { travel.ShowChangesLeft(12); });
}

}  // namespace
}  // namespace game
