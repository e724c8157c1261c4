/*
 * Follows the pieces of a torn map from the server's message to the finished map. Tell feeds a
 * message to the client, the pieces then lie on the ground as objects of the scene, and a hero who
 * stands on one moves it to the manager's picked list. From there the counter's button opens the
 * puzzle, which reports either a whole map or destroyed pieces to the server. The tests share that
 * path and look at the ground, the list and the sent messages, also across changes of map.
 */
#include <gmock/gmock.h>

#include <vector>

#include "../world_test.h"
#include "combat/ai/unit_ai.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "combat/fighters/movement.h"
#include "engine/draw/camera.h"
#include "engine/scene/object.h"
#include "screens/login/title_panel.h"
#include "ui/notice_dialog.h"
#include "world/fragments/fragment_puzzle.h"
#include "world/fragments/map_fragments.h"
#include "world/mobs/mob_counter.h"
#include "world/mobs/mob_spawner.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class FragmentsTest : public WorldTest {
 protected:
  // Sixty steps let the change of map finish before the first pieces are told of.
  FragmentsTest() {
    Join(Map(kGrassland, {1}));
    client.Steps(60);
  }

  // Fragment i has version 100 + i.
  void Tell(int most, const std::vector<int>& indexes) {
    proto::AdventureMapFragmentData data;
    data.set_mapindex(kGrassland);
    // Limits how many of the listed pieces are to be had: with 3 and four indexes, three of them
    // lie on the ground.
    data.set_fragmentnumber(most);
    for (const int index : indexes) {
      proto::AdventureMapFragmentValue& fragment = *data.add_adventuremapfragmentvalues();
      fragment.set_index(index);
      fragment.set_version(100 + index);
    }
    client.Receive(EMapFragment, data);
  }
  // In the order of the scene. The pointers belong to the scene and a picked piece drops out, so
  // ask again after stepping instead of keeping the list.
  std::vector<const MapFragment*> OnGround() {
    std::vector<const MapFragment*> fragments;
    for (const auto& top : client.runtime.scene.tops()) {
      const auto* fragment = top->Find<MapFragment>();
      if (fragment && top->shown()) fragments.push_back(fragment);
    }
    return fragments;
  }
  // The hero stands on each for a moment, in the order in which they lie there.
  void PickAll() {
    CombatModule& hero = *LocalHeroManager::GetInstance().GetLocalHero();
    while (!OnGround().empty()) {
      const engine::Vec3 place = OnGround()[0]->object().world_position();
      hero.GetMovementModule()->SetPosition(place.x, place.y, 0);
      // One step more than the 13 after which the first test finds a piece picked. The loop ends
      // only when the ground is empty, so a piece that cannot be picked would keep it running.
      client.Steps(14);
    }
  }
  // A place counts among the pieces that still wait, and these close up after each click. Four
  // times 0 therefore puts them in as they were picked.
  void Place(const std::vector<std::size_t>& places) {
    for (const std::size_t place : places) engine::Click(*puzzle.btWaitFillImages[place]);
  }

  AdventureMapFragmentManager& manager = AdventureMapFragmentManager::GetInstance();
  CombineMapDialog& puzzle = CombineMapDialog::GetInstance();
  UiSpawnMobNumController& counter = UiSpawnMobNumController::GetInstance();
};

TEST_F(FragmentsTest, LieAboutUntilAHeroComes) {
  // Three numbers for each piece, which begin with its place: two pieces lie together at (3, 2)
  // and the third at (-4, 2). The shared spot is what shows that a hero picks one at a time.
  client.runtime.random.ScriptWhole({3, 2, 0, 3, 2, 0, -4, 2, 0});
  Tell(3, {0, 1, 2, 3});
  EXPECT_THAT(OnGround(), SizeIs(3));
  CombatModule& hero = *LocalHeroManager::GetInstance().GetLocalHero();
  hero.GetMovementModule()->SetPosition(3, 2, 0);
  client.Steps(13);
  EXPECT_THAT(manager.GetPickedList(), SizeIs(1));  // one at a time
  // The same message again must neither bring back the picked piece nor move the others: 3 - 1 = 2
  // are left, and the last one still lies at (-4, 2).
  Tell(3, {0, 1, 2, 3});
  EXPECT_THAT(OnGround(), SizeIs(2));
  EXPECT_EQ(OnGround()[1]->object().world_position(), (engine::Vec3{-4, 2, 0}));
  PickAll();
  EXPECT_TRUE(counter.btPicked->object().shown());
  EXPECT_EQ(counter.txPickedNumber->text(), "3");
  // A message without pieces also clears those already picked, and with them the button and the
  // puzzle.
  Tell(0, {});
  EXPECT_THAT(manager.GetPickedList(), IsEmpty());
  EXPECT_FALSE(counter.btPicked->object().shown());
  EXPECT_FALSE(puzzle.object().shown());
}

TEST_F(FragmentsTest, AreFetchedFromUnderAMonster) {
  client.runtime.random.ScriptWhole({-4, 2, 0});
  Tell(1, {0});
  const engine::Vec3 place = OnGround()[0]->object().world_position();
  client.Steps(60);  // until the monster has come
  constexpr CombatTag kMobs[] = {CombatTag::Mob};
  const UnitRef mob = CombatTargetManager::GetInstance().GetUnitsOfTags(kMobs).at(0);
  // The monster has to stay over the piece for the whole test: its health is locked so that it
  // does not fall, and its AI is stopped so that it does not walk off.
  mob->hpLocked = true;
  mob->combatModule->GetAiModule()->StopRunning();
  mob->combatModule->GetMovementModule()->SetPosition(place.x + 0.5f, place.y, 0);
  client.Steps(100);
  engine::Scene::Get().FindFirst<MainPenal>()->Hide();
  client.input.PressAt(client.painter.main_camera()->ToScreen({place.x, place.y}));
  // One step between press and release, so that the press is seen while it is held.
  client.Step();
  client.input.Release();
  client.Steps(100);
  EXPECT_THAT(manager.GetPickedList(), SizeIs(1));
}

TEST_F(FragmentsTest, MakeAMapInTheirOrderAlone) {
  Tell(4, {1, 0, 2, 3});
  PickAll();
  engine::Click(*counter.btPicked);
  EXPECT_TRUE(puzzle.combinePanel->shown());
  Place({0, 0, 0, 0});  // as they were picked up: 1, 0, 2, 3
  // All four places are filled, but the order is 1, 0, 2, 3, so the pieces are reported as
  // destroyed. The message below says that joining them failed. They stay in the frame, and the
  // clicks that follow take them out again.
  EXPECT_THAT(client.Sent(EDestroyMapFragment), SizeIs(1));
  EXPECT_EQ(RequestTextDialog::GetInstance().txMsg->text(), "拼接失败,碎片销毁");

  engine::Click(*puzzle.btFilledImages[0]);  // left: 0, 2, 3
  engine::Click(*puzzle.btFilledImages[1]);  // 0, 3
  engine::Click(*puzzle.btFilledImages[1]);  // 0; waiting: 1, 2, 3
  EXPECT_TRUE(puzzle.filledImages[0]->object().shown());
  EXPECT_FALSE(puzzle.filledImages[1]->object().shown());
  // Piece 0 is still in the frame and 1, 2, 3 wait. Place 4 is empty and changes nothing; the
  // three zeros then add 1, 2 and 3, which gives 0, 1, 2, 3 and the versions 100 to 103.
  Place({4, 0, 0, 0});  // nothing waits at the first of these
  const auto maps = client.Sent<proto::Int64Array2Data>(EUseMapFragment);
  ASSERT_THAT(maps, SizeIs(1));
  EXPECT_THAT(maps[0].values(), ElementsAre(100, 101, 102, 103));
  EXPECT_FALSE(puzzle.combinePanel->shown());
  EXPECT_TRUE(puzzle.waitFillItem[3]->object().shown()) << "for another try";
}

TEST_F(FragmentsTest, LieOnNoMapOfAFight) {
  Tell(4, {0, 1, 2, 3});
  proto::WorldBossValue boss;
  boss.set_index(1);
  MapEntryManager::GetInstance().EnterWorldBossBattle(boss);
  client.Steps(10);
  EXPECT_THAT(OnGround(), SizeIs(4));  // the curtain is closing
  client.Steps(50);
  EXPECT_THAT(OnGround(), IsEmpty());
}

TEST_F(FragmentsTest, StayOnTheirMap) {
  Tell(4, {0, 1, 2, 3});
  // The same map entered anew keeps its pieces; they go only with the next message, which names
  // another map.
  client.Receive(EMapLoad, Map(kGrassland, {1}));
  client.Steps(100);
  EXPECT_THAT(OnGround(), SizeIs(4));
  client.Receive(EMapLoad, Map(kVillage));
  client.Steps(100);
  EXPECT_THAT(OnGround(), IsEmpty());
}

TEST_F(FragmentsTest, CanBePutTogetherAfterAFightEnteredFromAVillage) {
  Tell(4, {0, 1, 2, 3});
  PickAll();
  client.Receive(EMapLoad, Map(kVillage));
  client.Steps(100);
  MobSpawnManager& mobs = MobSpawnManager::GetInstance();
  // Spawning goes off and on again while the village is open, as around a fight. The pieces picked
  // before must still open the puzzle back on the grassland.
  mobs.SetSpawningActive(false);
  mobs.SetSpawningActive(true);
  client.Receive(EMapLoad, Map(kGrassland, {1}));
  client.Steps(100);
  engine::Click(*counter.btPicked);
  EXPECT_TRUE(puzzle.combinePanel->active());
}

// Pieces that no picture shows, of a server that knows more of them.
TEST_F(FragmentsTest, OfAnyNumberAreStood) {
  // One index just below the pictures 0 to 3, one just above and one far beyond. They can be
  // picked like the others.
  Tell(4, {-1, 4, 1000});
  PickAll();
  EXPECT_THAT(manager.GetPickedList(), SizeIs(3));
}

}  // namespace
}  // namespace game
