/*
 * Takes pictures of an adventure's views with See and checks how their parts lie to each other.
 * One test shows the doors to choose from and makes sure that the help and the places of monsters
 * keep clear of the exit. The other has the hero collect four pieces of a map, opens the puzzle
 * and checks that it stays put when the damage rows appear. Entering the map happens while the
 * fixture is built, so each test starts with the panel in place.
 */
#include "../../screens/hud/hud_test.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/local_hero.h"
#include "combat/fighters/movement.h"
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "engine/draw/camera.h"
#include "support/see.h"
#include "world/adventures/adventure_progress.h"
#include "world/adventures/adventure_run.h"
#include "world/fragments/fragment_puzzle.h"
#include "world/maps/map_module.h"
#include "world/mobs/mob_counter.h"

namespace game {
namespace {

class AdventurePictureTest : public HudTest {
 protected:
  InGamePanel& hud = Enter(Map(kGrassland, {2}), 4);
};

TEST_F(AdventurePictureTest, DoorsToChooseFrom) {
  proto::AdventureStatus status;
  status.set_index(1);
  status.set_progress(35);
  status.mutable_currentadventuredoordata()->set_doorrarity(1);
  client.Receive(EAdventureStatus, status);
  client.Steps(200);
  // The doors are added to the status that began the run, so the second message differs from the
  // first only by the choice.
  for (const auto& [kind, rarity] : {std::pair(0, 4), std::pair(2, 1), std::pair(3, 2)}) {
    proto::AdventureDoorData& door = *status.add_adventuredoordata();
    door.set_doortype(kind);
    door.set_doorrarity(rarity);
  }
  client.Receive(EAdventureStatus, status);
  AdventureProgressDialog& progress = AdventureProgressDialog::GetInstance();
  See("adventure", progress, [&] { progress.Refresh(status); });
  // The help beside the way out can be read.
  engine::Object& help = *UiSpawnMobNumController::GetInstance().helpPanel;
  help.SetShown(true);
  client.Step();
  const engine::Rect exit = engine::Box::Of(*progress.btExit).world_rect();
  // On the screen y grows downwards, so the help has to begin at or below the lower edge of the
  // exit.
  EXPECT_GE(help.Find<engine::Box>()->world_rect().y, exit.y + exit.height);
  // No boss stands beneath that.
  constexpr float kScatter = 2;  // around each place, in units of the map
  const engine::Template& map =
      ScriptObjectManager::GetInstance().GetAdventureTemplate(1)->startBaseMapModule;
  for (const engine::Vec3& place : BaseMapModule::Find(map)->spawnPoints) {
    // The lower right corner of the area around a place: {3, 2} gives {5, 0}. On the map y grows
    // upwards, hence the minus. That corner must be left of the exit or below it.
    const engine::Vec2 corner = client.screen.FromPixels(
        client.painter.main_camera()->ToScreen({place.x + kScatter, place.y - kScatter}));
    EXPECT_TRUE(corner.x < exit.x || corner.y > exit.y + exit.height) << place.x << " " << place.y;
  }
}

TEST_F(AdventurePictureTest, PiecesOfAMap) {
  proto::AdventureMapFragmentData data;
  data.set_fragmentnumber(4);
  for (int i = 0; i < 4; ++i) {
    proto::AdventureMapFragmentValue& piece = *data.add_adventuremapfragmentvalues();
    piece.set_index(i);
    piece.set_version(i + 1);
  }
  // Three numbers for each piece, the x, y and z of its place. They must match the places the hero
  // visits below.
  client.runtime.random.ScriptWhole({-3, 1, 0, -1, 2, 0, 3, 2, 0, 3, 0, 0});
  client.Receive(EMapFragment, data);
  See("fragments_ground", UiSpawnMobNumController::GetInstance());
  CombatModule& hero = *LocalHeroManager::GetInstance().GetLocalHero();
  for (const engine::Vec3& place : {engine::Vec3{-3, 1, 0}, engine::Vec3{-1, 2, 0},
                                    engine::Vec3{3, 2, 0}, engine::Vec3{3, 0, 0}}) {
    for (int i = 0; i < 30; ++i) {
      // Set again in every step, so that he stays on the piece until it has been picked up.
      hero.GetMovementModule()->SetPosition(place.x, place.y, 0);
      client.Step();
    }
  }
  CombineMapDialog& puzzle = CombineMapDialog::GetInstance();
  engine::Click(*UiSpawnMobNumController::GetInstance().btPicked);
  for (int i = 0; i < 2; ++i) engine::Click(*puzzle.btWaitFillImages[0]);
  See("fragments", puzzle);
  // Its pieces stay under the finger while the rows of damage come and go.
  const auto place = [&] {
    // A step first, so that the rectangle takes in what the last click has changed.
    client.Step();
    return puzzle.combinePanel->Find<engine::Box>()->world_rect();
  };
  const engine::Rect before = place();
  engine::Click(*hud.btShowDamage);
  // Without rows on show, an unmoved puzzle would prove nothing.
  EXPECT_TRUE(hud.UiTeamMemberDamageTransform->child(0).shown());
  EXPECT_EQ(place(), before);
}

}  // namespace
}  // namespace game
