#include <gmock/gmock.h>

#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "engine/scene/scene.h"
#include "screens/worldmap/boss_flag.h"
#include "screens/worldmap/map_marks.h"
#include "screens/worldmap/map_node_dialog.h"
#include "world/maps/world_test.h"

namespace game {
namespace {

using engine::Vec3;
using testing::ElementsAre;

using WorldMapTest = WorldTest;

TEST_F(WorldMapTest, SetsTheMembersOfATeamSideBySide) {
  Join(Map(kGrassland), 4);
  client.game().OpenMap();
  std::vector<Vec3> places;
  for (const auto& top : engine::Scene::Get().tops()) {
    if (top->Find<UiRoleHero>() && top->shown()) places.push_back(top->position());
  }
  EXPECT_THAT(places, ElementsAre(Vec3{0, 0, 0}, Vec3{0.5f, 0.25f, 0}, Vec3{-0.75f, 0.25f, 0},
                                  Vec3{1, 0, 0}));
}

TEST_F(WorldMapTest, OffersTheWayBackOnceTheRoleHasArrived) {
  Join(Map(kGrassland));
  client.game().OpenMap();
  const MapNodeInfoDialog& place = MapNodeInfoDialog::GetInstance();
  EXPECT_FALSE(place.btEnter->usable());
  client.Receive(EMapLoad, Map(kVillage));
  client.Steps(100);  // through the curtain
  EXPECT_TRUE(place.btEnter->usable());
}

// It stands for 10 seconds at each of its two places, and walks for as long.
TEST_F(WorldMapTest, LetsABossWanderToAndFro) {
  const WorldBossTemplate& boss = *ScriptObjectManager::GetInstance().GetWorldBossTemplate(1);
  auto& flag = boss.uiWorldBossMapFlag.Copy<UiWorldBossMapFlag>();
  client.runtime.random.ScriptDisc({{}, {}, {}});  // never beside them
  proto::SummonWorldBossValue called;
  called.set_index(1);
  called.set_id(7);
  flag.SetData(called);
  for (const std::size_t place : {1, 0, 1}) {
    const Vec3 at = flag.object().position();
    EXPECT_LT(Length(engine::Vec2{at.x, at.y} - boss.spawnPositions[place]), 0.4f) << place;
    for (int i = 0; i < 1050; ++i) flag.OnFixedStep();
    EXPECT_EQ(flag.spriteView->flip, place == 0) << place;
  }
}

}  // namespace
}  // namespace game
