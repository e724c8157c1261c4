/*
 * Draws maps into picture files and counts the pixels that nothing has covered. A test joins or
 * opens a map, lets some steps pass and calls Save, which hides the interface, draws the scene at
 * three heights and has CountBare read each file back. The travel dialog goes through See instead,
 * with the call that fills it.
 */
#include "engine/draw/picture.h"

#include <SDL_image.h>

#include <algorithm>
#include <filesystem>

#include "../world_test.h"
#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "engine/data/views.h"
#include "engine/draw/canvas.h"
#include "engine/ui/box.h"
#include "support/see.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/maps/other_players.h"
#include "world/travel/travel_dialog.h"

namespace game {
namespace {

// Each map as the player sees it, in build/pictures. Its ground must reach every edge of a high
// screen and of a squat one.
class MapPictureTest : public WorldTest {
 protected:
  void Save(const std::string& name) {
    for (const auto& top : client.runtime.scene.tops()) {
      // Whatever has a box belongs to the interface and could hide a gap in the ground. It stays
      // hidden for the rest of the test.
      if (top->Find<engine::Box>()) top->SetShown(false);
    }
    // Full red and blue without green gives 0xFFFF00FF, the value that CountBare looks for, so
    // bare ground stands out from the map.
    client.painter.ground = {1, 0, 1};
    // The three heights share one file name, so the picture that remains is the last one, 1920
    // high.
    for (const int height : {2400, 1440, 1920}) {
      const auto canvas = TakePhone(1080, height);
      client.Step();
      std::filesystem::create_directories("build/pictures");
      const std::string file = "build/pictures/" + name + ".png";
      canvas->SavePicture(file);
      EXPECT_EQ(CountBare(file), 0) << name << " on a screen " << height << " high";
    }
  }

 private:
  static int CountBare(const std::string& file) {
    const engine::Surface loaded(IMG_Load(file.c_str()));
    // A loaded file may have another pixel layout, and the comparison below needs 32-bit pixels in
    // a known one.
    const engine::Surface picture(SDL_ConvertSurfaceFormat(loaded.get(), engine::kPixelFormat, 0));
    int count = 0;
    for (int y = 0; y < picture->h; ++y) {
      const Uint32* row = engine::PixelRow(*picture, y);
      count += static_cast<int>(std::count(row, row + picture->w, 0xFFFF00FF));
    }
    return count;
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
    // The three stand at x -4, -1.5 and 1, with y going from -0.5 to 0.5 and back, so they don't
    // cover each other.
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
    // These maps are opened by the name of their view, on top of the one joined above, so they
    // need no map data of their own.
    MapManager::GetInstance().OpenMap(engine::Views::Get().Get(map));
    client.Steps(20);
    Save(map);
  }
}

TEST_F(MapPictureTest, Travelling) {
  Join(Map(kVillage));
  for (const char* covering : {"opening", "title"}) {
    // A cover may be a top object itself or a child of one, so both are tried.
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
