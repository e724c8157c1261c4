/*
 * Draws one moment of the game twice, plainly and in the manner of a graphics card, and counts the
 * pixels of the first picture that have no counterpart in the second. The fixture joins the world
 * and lets a second pass. Each test then plays on and calls Look at the moments to compare. Both
 * drawings are saved and stay behind for the eye.
 */
#include "engine/draw/picture.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <memory>
#include <string>

#include "engine/draw/canvas.h"
#include "traveller.h"
#include "world/maps/other_players.h"
#include "world/travel/map_entry.h"
#include "world/travel/route_line.h"

namespace game {
namespace {

// What the player sees on the road, in build/pictures: drawn by a graphics card it is the same.
class RoadPictureTest : public testing::Test {
 protected:
  RoadPictureTest() {
    ann.Join();
    ann.Seconds(1);
  }

  void Look(const std::string& name) {
    const std::unique_ptr<engine::Picture> plain = Draw(name, false);
    const std::unique_ptr<engine::Picture> card = Draw(name + "_card", true);
    int others = 0;
    // A margin of two pixels is left out because IsThere looks that far to each side and would
    // otherwise read beyond the picture.
    for (int y = kNear; y < plain->height() - kNear; ++y) {
      for (int x = kNear; x < plain->width() - kNear; ++x) others += !IsThere(*plain, x, y, *card);
    }
    constexpr int kSmallestFigure = 1000;
    EXPECT_LT(others, kSmallestFigure) << name;
  }

  Traveller ann;

 private:
  static constexpr int kNear = 2;  // pixels

  std::unique_ptr<engine::Picture> Draw(const std::string& name, bool like_a_card) {
    const auto canvas = engine::Canvas::InMemory(1080, 1920, like_a_card);
    // The canvas has to exist before this, since firing the event is what draws on it.
    ann.client().runtime.on_drawing.Fire();  // no time passes
    std::filesystem::create_directories("build/pictures");
    const std::string file = "build/pictures/" + name + ".png";
    canvas->SavePicture(file);
    // Read back from disk, so what is compared is exactly what was saved.
    return std::make_unique<engine::Picture>(file);
  }

  // There or close by: what is turned or stretched is not the same to the pixel.
  static bool IsThere(engine::Picture& one, int x, int y, engine::Picture& other) {
    const Uint32 pixel = engine::PixelRow(one.pixels(), y)[x];
    if (LookAlike(pixel, engine::PixelRow(other.pixels(), y)[x])) return true;
    // Searches the 5 by 5 pixels around the place, which forgives a shift of up to two pixels
    // either way.
    for (int row = y - kNear; row <= y + kNear; ++row) {
      const Uint32* pixels = engine::PixelRow(other.pixels(), row);
      for (int column = x - kNear; column <= x + kNear; ++column) {
        if (LookAlike(pixel, pixels[column])) return true;
      }
    }
    return false;
  }

  static bool LookAlike(Uint32 one, Uint32 other) {
    constexpr int kStep = 8;  // of 255; they round differently
    // Compares the three lower bytes one by one and leaves out the top one. Values of 100 and 108
    // are alike, 100 and 109 are not, and one byte too far apart is enough to tell the pixels
    // apart.
    for (const int part : {0, 8, 16}) {
      const auto value = [part](Uint32 pixel) { return static_cast<int>(pixel >> part & 255); };
      if (std::abs(value(one) - value(other)) > kStep) return false;
    }
    return true;
  }
};

TEST_F(RoadPictureTest, Fight) {
  ann.Seconds(4.5);
  Look("world_fight");
  ann.TapGround({-5, 2});
  ann.Seconds(0.6);
  Look("world_walk");
}

TEST_F(RoadPictureTest, Party) {
  ann.MeetFriends();
  ann.Seconds(3.5);
  Look("world_party");
}

TEST_F(RoadPictureTest, Village) {
  MapEntryManager::GetInstance().RequestMapChange(kVillage);
  UiMoveLine::GetInstance().HideMoveLine();  // as the world map does when it closes
  ann.Seconds(0.2);
  Look("world_journey");
  // The village is drawn once the data of the other players has come, so that they can be in the
  // picture.
  ann.Await([] { return OtherPlayerManager::GetInstance().GetOtherPlayerData().has_value(); });
  ann.Seconds(1);
  Look("world_village");
}

}  // namespace
}  // namespace game
