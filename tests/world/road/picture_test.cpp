#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "engine/draw/canvas.h"
#include "traveller.h"
#include "world/maps/map_entry.h"
#include "world/maps/other_players.h"
#include "world/maps/route_line.h"

namespace game {
namespace {

// For the eye: the road as the player sees it, in build/pictures.
class RoadPictureTest : public testing::Test {
 protected:
  RoadPictureTest() {
    ann.Join();
    ann.Seconds(1);
  }

  void Save(const std::string& name) {
    const auto canvas = engine::Canvas::InMemory(1080, 1920);
    ann.client().Step();
    std::filesystem::create_directories("build/pictures");
    canvas->SavePicture("build/pictures/" + name + ".png");
  }

  Traveller ann;
};

TEST_F(RoadPictureTest, Fight) {
  ann.Seconds(4.5);
  Save("world_fight");
  ann.TapGround({-5, 2});
  ann.Seconds(0.6);
  Save("world_walk");
}

TEST_F(RoadPictureTest, Party) {
  ann.MeetFriends();
  ann.Seconds(3.5);
  Save("world_party");
}

TEST_F(RoadPictureTest, Village) {
  MapEntryManager::GetInstance().RequestMapChange(kVillage);
  UiMoveLine::GetInstance().HideMoveLine();  // as the world map does when it closes
  ann.Seconds(0.2);
  Save("world_journey");
  ann.Await([] { return OtherPlayerManager::GetInstance().GetOtherPlayerData().has_value(); });
  ann.Seconds(1);
  Save("world_village");
}

}  // namespace
}  // namespace game
