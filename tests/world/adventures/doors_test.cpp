/*
 * Checks where the doors of an adventure are placed and when one of them is chosen. Offer hands a
 * list of doors to the manager, Doors finds those shown in the scene, and Requests lists the
 * choices sent to the server. Places and scatter come from scripted random numbers, which must be
 * set before Offer uses them. A choice is made by standing at a door or by a tap that sends the
 * hero there.
 */
#include <gmock/gmock.h>

#include <vector>

#include "../world_test.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "combat/fighters/movement.h"
#include "engine/draw/camera.h"
#include "engine/scene/object.h"
#include "screens/login/title_panel.h"
#include "world/adventures/adventure_doors.h"
#include "world/maps/map_manager.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class DoorsTest : public WorldTest {
 protected:
  DoorsTest() {
    Join(Map(kGrassland));
    client.Steps(60);
    // Fixed places instead of those of a map. There are three, so no more than three doors can
    // stand at once.
    manager.randomPositions = {{-4, 0, 0}, {4, 0, 0}, {0, 4, 0}};
  }

  void Offer(const std::vector<std::pair<AdventureNodeType, int>>& offers) {
    AdventureDoorManager::Doors doors;
    for (const auto& [kind, rarity] : offers) {
      proto::AdventureDoorData& door = *doors.Add();
      // Read after Add, so the new door is counted already and the first offer has the index 1.
      door.set_doorindex(doors.size());
      door.set_doortype(static_cast<int>(kind));
      door.set_doorrarity(rarity);
    }
    manager.RefreshDoor(doors);
  }
  std::vector<const AdventureDoor*> Doors() {
    std::vector<const AdventureDoor*> doors;
    for (const auto& top : client.runtime.scene.tops()) {
      const auto* door = top->Find<AdventureDoor>();
      if (door && top->shown()) doors.push_back(door);
    }
    return doors;
  }
  std::vector<int> Requests() {
    std::vector<int> doors;
    for (const auto& request : client.Sent<proto::Int32Data>(EAdventureChooseDoor)) {
      doors.push_back(request.value());
    }
    return doors;
  }
  void PutHero(const engine::Vec3& place) {
    LocalHeroManager::GetInstance().GetLocalHero()->GetMovementModule()->SetPosition(place.x,
                                                                                     place.y, 0);
  }

  AdventureDoorManager& manager = AdventureDoorManager::GetInstance();
};

TEST_F(DoorsTest, StandApartAndAwayFromTheHero) {
  using enum AdventureNodeType;
  PutHero({4, 0, 0});
  // Each number picks from the places still free. The 1 takes {4, 0, 0}, where the hero stands, so
  // that door ends up 1.5 units beside him at 2.5. Of the two left, 0 takes {-4, 0, 0}, which the
  // scatter of 0.5 moves to -3.5, and the last 0 takes {0, 4, 0}.
  client.runtime.random.ScriptWhole({1, 0, 0});
  client.runtime.random.ScriptDisc({{0, 0}, {0.5f, 0}, {0, 0}});
  // By kind, then by rarity. There is no place for the fourth.
  Offer({{Material, 0}, {Exp, 1}, {SoulStone, 0}, {Exp, 0}});
  std::vector<engine::Vec3> places;
  std::vector<int> doors;
  for (const AdventureDoor* door : Doors()) {
    places.push_back(door->object().world_position());
    doors.push_back(door->GetAdventureDoorData().doorindex());
  }
  EXPECT_THAT(doors, ElementsAre(3, 4, 2));
  EXPECT_THAT(places, ElementsAre(engine::Vec3{2.5f, 0, 0}, engine::Vec3{-3.5f, 0, 0},
                                  engine::Vec3{0, 4, 0}));
  // An unknown kind gets no door, and the doors of the last offer go all the same.
  Offer({{static_cast<AdventureNodeType>(9), 0}});
  EXPECT_THAT(Doors(), IsEmpty());
}

TEST_F(DoorsTest, TheOneAtWhichTheHeroStopsOpens) {
  client.runtime.random.ScriptWhole({0, 0});
  client.runtime.random.ScriptDisc({{0, 0}, {0, 0}});
  Offer({{AdventureNodeType::Exp, 0}, {AdventureNodeType::Material, 0}});
  PutHero({-4, 1, 0});  // beside it
  client.Steps(10);
  EXPECT_THAT(Requests(), IsEmpty());
  PutHero({-4, 0.5f, 0});
  // Four steps at the door are too few to choose it, while seven are enough further down. This
  // lets a hero walk past.
  client.Steps(4);
  PutHero({0, 0, 0});  // goes on
  client.Steps(10);
  EXPECT_THAT(Requests(), IsEmpty());
  PutHero({-4, 0.5f, 0});
  client.Steps(7);
  EXPECT_THAT(Requests(), ElementsAre(1));
  PutHero({4, 0, 0});
  // With the seven steps before, fewer than the 50 of a second have gone by since the first
  // request. The 15 that follow take it beyond that.
  client.Steps(40);  // one a second
  EXPECT_THAT(Requests(), ElementsAre(1));
  client.Steps(15);
  EXPECT_THAT(Requests(), ElementsAre(1, 2));

  // The hero starts out of reach here, so the request shows that the tap has led him to the door.
  PutHero({-3, 0.5f, 0});
  MapManager::GetInstance().onGroundTapped.Fire({-4, -1.3f, 0});  // on its foot
  client.Steps(150);
  EXPECT_THAT(Requests(), ElementsAre(1, 2, 1));
  PutHero({3, 1, 0});
  MapManager::GetInstance().onGroundTapped.Fire(Doors()[1]->icon->object().world_position());
  client.Steps(60);
  EXPECT_THAT(Requests(), ElementsAre(1, 2, 1, 2));
  Offer({});  // in the next room the choice is over
  // He still stands at the second door, and without a choice on offer that must send nothing.
  client.Steps(300);
  EXPECT_THAT(Requests(), ElementsAre(1, 2, 1, 2));
}

TEST_F(DoorsTest, ATapMeansTheNearerOfTwoSigns) {
  client.runtime.random.ScriptWhole({0, 0});
  client.runtime.random.ScriptDisc({{0, 0}, {0, 0}});
  Offer({{AdventureNodeType::Exp, 0}, {AdventureNodeType::Material, 0}});
  const auto sign = [&](std::size_t door) -> engine::Object& {
    return Doors()[door]->icon->object();
  };
  // The signs are 0.8 apart, so the border between them is at 0.4. A tap at 0.3 is nearer to the
  // first, one at 0.5 nearer to the second.
  sign(0).SetWorldPosition({0, 2, 0});
  sign(1).SetWorldPosition({0.8f, 2, 0});
  for (const int door : {1, 2}) {
    // Back to the same start for both taps, away from either door.
    PutHero({0, -1, 0});
    MapManager::GetInstance().onGroundTapped.Fire({door == 1 ? 0.3f : 0.5f, 2, 0});
    client.Steps(200);
    EXPECT_EQ(Requests().back(), door);
  }
}

TEST_F(DoorsTest, StayShutForAHeroWhoIsLedPast) {
  client.runtime.scene.FindFirst<MainPenal>()->Hide();
  client.runtime.random.ScriptWhole({0});
  client.runtime.random.ScriptDisc({{0, 0}});
  Offer({{AdventureNodeType::Exp, 0}});
  PutHero({-6, 0, 0});
  // The camera is asked anew for every step, so the finger points at the intended place on the map
  // even if the view has moved.
  const auto pixel = [&](float x) { return client.painter.main_camera()->ToScreen({x, 0}); };
  client.input.PressAt(pixel(-5.5f));
  // From -5.5 to 0 in steps of 0.05, straight past the door at -4.
  for (float x = -5.5f; x < 0; x += 0.05f) {
    client.input.MoveTo(pixel(x));
    client.Steps(1);
  }
  client.Steps(50);
  // Proves that he did get past the door. Had he stayed behind, the lack of requests would mean
  // nothing.
  EXPECT_GT(LocalHeroManager::GetInstance().GetLocalHero()->GetCombat()->GetPosition().x, -1);
  EXPECT_THAT(Requests(), IsEmpty());
}

}  // namespace
}  // namespace game
