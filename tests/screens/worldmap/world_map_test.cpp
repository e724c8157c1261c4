#include <gmock/gmock.h>

#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "engine/scene/scene.h"
#include "engine/ui/input.h"
#include "proto/numbers.h"
#include "screens/worldmap/boss_flag.h"
#include "screens/worldmap/map_input.h"
#include "screens/worldmap/map_marks.h"
#include "screens/worldmap/map_node_dialog.h"
#include "support/see.h"
#include "world/maps/world_test.h"

namespace game {
namespace {

using engine::Vec3;
using testing::ElementsAre;

class WorldMapTest : public WorldTest {
 protected:
  // On the open map.
  template <class Mark>
  static std::vector<const Mark*> FindShown() {
    std::vector<const Mark*> found;
    for (const auto& top : engine::Scene::Get().tops()) {
      if (const auto* mark = top->Find<Mark>(); mark && top->shown()) found.push_back(mark);
    }
    return found;
  }
};

TEST_F(WorldMapTest, SetsTheMembersOfATeamSideBySide) {
  Join(Map(kGrassland), 4);
  client.game().OpenMap();
  std::vector<Vec3> places;
  for (const auto* hero : FindShown<UiRoleHero>()) places.push_back(hero->object().position());
  EXPECT_THAT(places, ElementsAre(Vec3{0, 0, 0}, Vec3{0.5f, 0.25f, 0}, Vec3{-0.75f, 0.25f, 0},
                                  Vec3{1, 0, 0}));
}

TEST_F(WorldMapTest, IsNoNarrowerOnATallPhone) {
  Join(Map(kGrassland));
  for (const int height : {1920, 2340}) {
    const auto phone = TakePhone(1080, height);
    client.game().OpenMap();
    const engine::Camera& camera = *InputModule::GetInstance().worldMapCamera;
    EXPECT_NEAR(camera.ToWorld({1080, 0}).x - camera.ToWorld({0, 0}).x, 9, 0.01f) << height;
    engine::Click(*MapNodeInfoDialog::GetInstance().btCloseMap);
    client.Step();
  }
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

TEST_F(WorldMapTest, ShowsWhoIsInThisWorld) {
  constexpr int kOtherWorld = 62;
  for (const auto& [map, seen] : {std::pair(kGrassland, 1u), std::pair(kOtherWorld, 0u)}) {
    Join(Map(map), 2);
    role->mapId = map;
    proto::TeamMemberValue comrade;
    *comrade.mutable_statedata() = State(2, kGrassland);
    client.Receive(ERefreshTeamMember, comrade);
    client.game().OpenMap();
    proto::WorldBossData bosses;
    bosses.add_worldbossvalues()->set_index(1);
    client.Receive(EWorldBossList, bosses);
    EXPECT_EQ(FindShown<UiRoleHero>().size(), 1 + seen) << map;
    EXPECT_EQ(FindShown<UiWorldBossMapFlag>().size(), seen) << map;
    MapNodeInfoDialog::GetInstance().btCloseMap->on_click.Fire();
    client.Step();
  }
}

TEST_F(WorldMapTest, FollowsHowABossIs) {
  Join(Map(kGrassland));
  client.game().OpenMap();
  proto::WorldBossData bosses;
  proto::WorldBossValue& boss = *bosses.add_worldbossvalues();
  boss.set_index(1);
  boss.set_currenthp(100);
  client.Receive(EWorldBossList, bosses);
  const UiWorldBossMapFlag* flag = FindShown<UiWorldBossMapFlag>().at(0);
  const Vec3 place = flag->object().position();
  boss.set_currenthp(40);
  client.Receive(EWorldBossUpdate, boss);
  EXPECT_EQ(flag->GetWorldBossValue()->currenthp(), 40);
  client.Receive(EWorldBossList, bosses);
  EXPECT_THAT(FindShown<UiWorldBossMapFlag>(), ElementsAre(flag));
  EXPECT_EQ(flag->object().position(), place);  // nobody's finger misses it
  client.Receive(ENotifyWorldBossDead, Number(1));
  client.Step();
  EXPECT_THAT(FindShown<UiWorldBossMapFlag>(), ElementsAre());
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
