/*
 * Follows a role from its request for another map to its arrival. A request sends EChangeMap and,
 * where a road leads there, draws the line and shows the dialog. The server answers with EMapLoad,
 * which names the maps still ahead, and the new map opens a little later behind the curtain. That
 * is why the tests let seconds pass between an answer and their checks.
 */
#include <gmock/gmock.h>

#include "../world_test.h"
#include "combat/battle_modes.h"
#include "ui/notice_dialog.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/mobs/mob_counter.h"
#include "world/travel/map_entry.h"
#include "world/travel/route_line.h"
#include "world/travel/travel_dialog.h"

namespace game {
namespace {

class TravelTest : public WorldTest {
 protected:
  // The client makes fifty steps a second.
  void Seconds(int seconds) { client.Steps(seconds * 50); }
  static const std::string& MapName() {
    return MapManager::GetInstance().GetCurrentMap()->object().name();
  }

  MapEntryManager& entry = MapEntryManager::GetInstance();
  MapChangingDialog& dialog = MapChangingDialog::GetInstance();
};

TEST_F(TravelTest, ARoleEntersTheWorldWhereItStands) {
  entry.EnterGame(role);
  EXPECT_EQ(RoleStateManager::GetInstance().CurrentRole(), role);
  EXPECT_EQ(client.Sent(EInventoryInfo).size(), 1u);
  EXPECT_EQ(client.Sent(ERoleSkillList).size(), 1u);
  // The join request names the map the role stands on, while the role itself is named in the
  // message around it.
  const auto requests = client.Sent<proto::Int32Data>(ERoleJoinGame);
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(requests[0].value(), kGrassland);
  EXPECT_EQ(client.Sent(ERoleJoinGame)[0].roleid(), 1);
  EXPECT_TRUE(client.game().syncStatus);
}

TEST_F(TravelTest, AJourneyGoesMapByMap) {
  std::vector<int> opened;
  entry.AddMapIndexListener([&](int map) { opened.push_back(map); });
  Join(Map(kGrassland, {2}));
  EXPECT_FALSE(dialog.object().shown());

  entry.RequestMapChange(kForest);
  EXPECT_EQ(role->targetMapId.Value(), kForest);
  // One point for each map on the way: grassland, village and forest.
  EXPECT_EQ(UiMoveLine::GetInstance().lineRenderer->points.size(), 3u);
  EXPECT_TRUE(dialog.object().shown());
  // Two maps are still to be entered. The number falls to one in the village.
  EXPECT_EQ(dialog.txProgress->text(), "移动中...(2)");
  ASSERT_EQ(client.Sent(EChangeMap).size(), 1u);
  EXPECT_EQ(client.Sent<proto::Int32Data>(EChangeMap)[0].value(), kForest);

  client.Receive(EMapLoad, Map(kVillage, {}, {kForest}));
  EXPECT_EQ(MapName(), "map_grassland");  // until the curtain hides the change
  Seconds(2);
  EXPECT_EQ(MapName(), "map_village");
  EXPECT_EQ(role->mapId.Value(), kVillage);
  EXPECT_EQ(role->targetMapId.Value(), kForest);
  EXPECT_EQ(dialog.txProgress->text(), "移动中...(1)");
  // The village has no monsters to count. The counter comes back with the forest, which has some.
  EXPECT_FALSE(UiSpawnMobNumController::GetInstance().object().shown());

  client.Receive(EMapLoad, Map(kForest, {0, 0, 3}));
  Seconds(2);
  EXPECT_EQ(MapName(), "map_forest");
  // Zero means no target: the journey is over once the map that was asked for is open.
  EXPECT_EQ(role->targetMapId.Value(), 0);
  EXPECT_FALSE(dialog.object().shown());
  EXPECT_TRUE(UiSpawnMobNumController::GetInstance().object().shown());
  // The listener hears of each map as it opens, the one of the join included.
  EXPECT_THAT(opened, testing::ElementsAre(kGrassland, kVillage, kForest));
}

TEST_F(TravelTest, ARequestWithoutAnswerIsGivenUp) {
  Join(Map(kGrassland, {2}));
  entry.RequestMapChange(kVillage);
  Seconds(30);
  EXPECT_TRUE(dialog.object().shown());
  // Nothing has been given up after thirty seconds. The loop allows 1500 steps, thirty seconds
  // more, and stops as soon as the dialog goes.
  for (int i = 0; i < 1500 && dialog.object().shown(); ++i) client.Step();
  EXPECT_FALSE(dialog.object().shown());
  EXPECT_EQ(role->targetMapId.Value(), 0);
  EXPECT_EQ(RequestTextDialog::GetInstance().txMsg->text(), "网络不好,请重新尝试");
}

// It is the fight's, which is over, and the hero has nothing to do there.
TEST_F(TravelTest, FromAForeignMapTheWayHomeIsAskedForAgain) {
  Join(Map(kGrassland, {2}));
  // Puts the client on a fight's map while its role still belongs to the grassland.
  MapManager::GetInstance().OpenMap(PrefabManager::GetInstance().GetPkMapModule());
  // Whatever the target, the last request sent is for the grassland, the map the role stands on.
  // Even a wish for the village leads home first.
  for (const int target : {kGrassland, kVillage}) {
    entry.RequestMapChange(target);
    Seconds(60);
    EXPECT_EQ(client.Sent<proto::Int32Data>(EChangeMap).back().value(), kGrassland);
  }
  client.Receive(EMapLoad, Map(kGrassland, {2}));
  Seconds(2);
  // Counted once the role is home. Another minute must not add a request.
  const std::size_t asked = client.Sent(EChangeMap).size();
  Seconds(60);
  EXPECT_EQ(client.Sent(EChangeMap).size(), asked);
}

TEST_F(TravelTest, WithoutARoadTheServerDecides) {
  Join(Map(kGrassland, {2}));
  // No target, the map the role is already on and an unknown map: none has a road from here, so
  // the request goes out as it is, without a dialog.
  for (const int target : {0, kGrassland, 999}) {
    entry.RequestMapChange(target);
    EXPECT_FALSE(dialog.object().shown());
    EXPECT_EQ(client.Sent<proto::Int32Data>(EChangeMap).back().value(), target);
  }
  // A node that this client does not know has no map of its own.
  Join(Map(999, {1}));
  EXPECT_EQ(MapName(), "map_grassland");
}

TEST_F(TravelTest, EveryFightKeepsTheRoleBusy) {
  EXPECT_FALSE(entry.IsBusy());
  for (int i = 0; i < 8; ++i) {
    bool running = true;
    // The mode asks through a reference to the local flag, so clearing the flag ends the fight
    // without registering anew.
    BattleModes::GetInstance().Register(static_cast<BattleMode>(i),
                                        {.keepsBusy = [&] { return running; }});
    EXPECT_TRUE(entry.IsBusy());
    running = false;
    EXPECT_FALSE(entry.IsBusy());
    // Replaces the mode with an empty one before the flag goes out of scope. The registry outlives
    // this loop and would otherwise keep a reference to a variable that is gone.
    BattleModes::GetInstance().Register(static_cast<BattleMode>(i), {});
  }
}

}  // namespace
}  // namespace game
