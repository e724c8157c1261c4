/*
 * Checks the open world map itself: where heroes, boss flags and names stand, what the camera
 * shows, and which mark a tap opens. Tests join a map, open the world map and then feed it
 * messages or pointer input, while FindShown collects the marks that are visible at that moment.
 * Several go through more than one place, language or world in a loop, and close the map between
 * rounds so that the next one opens afresh.
 */
#include "screens/worldmap/world_map.h"

#include <gmock/gmock.h>

#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "core/text/language.h"
#include "engine/scene/scene.h"
#include "engine/ui/input.h"
#include "proto/numbers.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "screens/login/title_panel.h"
#include "screens/worldmap/boss_flag.h"
#include "screens/worldmap/map_input.h"
#include "screens/worldmap/map_marks.h"
#include "screens/worldmap/map_node_dialog.h"
#include "screens/worldmap/summoned_boss_dialog.h"
#include "support/see.h"
#include "world/world_test.h"

namespace game {
namespace {

using engine::Vec3;
using testing::ElementsAre;

constexpr int kOtherWorld = 62;

class WorldMapTest : public WorldTest {
 protected:
  static const MapNodeTemplate* Node(int index) {
    return ScriptObjectManager::GetInstance().GetMapNodeTemplate(index);
  }

  // The map must be open: at() throws when no panel is shown.
  static const WorldMapPanel& Panel() { return *FindShown<WorldMapPanel>().at(0); }

  // With the rims of their plates.
  static bool Touch(const engine::Rect& a, const engine::Rect& b) {
    constexpr engine::Vec2 kRims = {0.2f, 0.1f};
    return a.x < b.x + b.width + kRims.x && b.x < a.x + a.width + kRims.x &&
           a.y < b.y + b.height + kRims.y && b.y < a.y + a.height + kRims.y;
  }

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
  // The first hero stands in the middle and the others get places of their own around it. The
  // order is checked as well.
  EXPECT_THAT(places, ElementsAre(Vec3{0, 0, 0}, Vec3{0.5f, 0.25f, 0}, Vec3{-0.75f, 0.25f, 0},
                                  Vec3{1, 0, 0}));
}

TEST_F(WorldMapTest, IsNoNarrowerInATallWindow) {
  Join(Map(kGrassland));
  client.game().OpenMap();
  // Goes back to the first height at the end, to see that the width also survives the way back.
  for (const int height : {1920, 2340, 1920}) {
    const auto window = TakePhone(1080, height);
    client.Step();
    const engine::Camera& camera = *InputModule::GetInstance().worldMapCamera;
    // The window's 1080 pixels span 9 units of the map at either height.
    EXPECT_NEAR(camera.ToWorld({1080, 0}).x - camera.ToWorld({0, 0}).x, 9, 0.01f) << height;
  }
}

TEST_F(WorldMapTest, OpensWithTheNextPlacesAboveTheCard) {
  engine::Scene::Get().FindFirst<MainPenal>()->object().SetShown(false);
  for (const auto& here : ScriptObjectManager::GetInstance().GetMapNodeTemplates()) {
    // The list of places has empty entries.
    if (!here) continue;
    // The role and the joined map have to name the same place, because the map opens around it.
    role->mapId = here->index;
    Join(Map(here->index.Value()));
    client.game().OpenMap();
    client.Steps(21);  // until the card has risen
    // A copy, so the parent can be added without changing the template. A place without a parent
    // has its children alone.
    std::vector<const MapNodeTemplate*> next = here->rodeNode.childMapNodeTemplates;
    if (here->rodeNode.parent) next.push_back(here->rodeNode.parent);
    for (const MapNodeTemplate* place : next) {
      // From the map to pixels, then to the units of the layout, in which both the screen's edges
      // and its controls are measured.
      const engine::Vec2 at = client.screen.FromPixels(
          InputModule::GetInstance().worldMapCamera->ToScreen(place->mapNodePosition));
      EXPECT_TRUE(client.screen.rect().Contains(at)) << here->name << ": " << place->name;
      // Being on the screen is not enough: a control over the place would take the tap.
      EXPECT_EQ(client.screen.FindControl(at), nullptr) << here->name << ": " << place->name;
    }
    MapNodeInfoDialog::GetInstance().CloseMap();
    client.Step();
  }
}

TEST_F(WorldMapTest, GoesWithTheRoleAndClosesInAnotherWorld) {
  Join(Map(kGrassland));
  client.game().OpenMap();
  MapNodeInfoDialog& page = MapNodeInfoDialog::GetInstance();
  // Another place is chosen on purpose, so that the page has to come back to the role when the
  // role moves.
  page.SetShowMapNodeTemplate(Node(kForest));
  client.Receive(EMapLoad, Map(kVillage));
  client.Steps(100);  // through the curtain
  EXPECT_EQ(page.txMapName->text(), Node(kVillage)->GetName());
  const engine::Vec2 village = Node(kVillage)->mapNodePosition;
  EXPECT_EQ(Panel().chooseMark->position(), (Vec3{village.x, village.y, 0}));
  // The role is already in the village, so there is nothing to enter.
  EXPECT_FALSE(page.btEnter->usable());
  DungeonDialog& dungeon = DungeonDialog::GetInstance();
  // Opened over the map to see that the change of world closes it too.
  dungeon.Show(*ScriptObjectManager::GetInstance().GetDungeonTemplate(1));
  client.Receive(EMapLoad, Map(kOtherWorld));
  client.Steps(100);
  EXPECT_FALSE(page.object().shown());
  EXPECT_FALSE(dungeon.object().shown());
}

TEST_F(WorldMapTest, WritesNoNameOverAnother) {
  for (const int here : {kGrassland, kOtherWorld}) {
    for (const auto& [word, language] : Members(LanguageType())) {
      LanguageManager::GetInstance().SetLanguageType(language);
      Join(Map(here));  // most other places are locked, and say so
      client.game().OpenMap();
      std::vector<std::pair<std::string, engine::Rect>> names;
      for (std::size_t i = 0; i < Panel().object().child_count(); ++i) {
        const auto* mark = Panel().object().child(i).Find<UiMapMobMark>();
        // The panel has children that are no marks of places.
        if (!mark) continue;
        const engine::Vec2 size = mark->txName->layout().size();
        const engine::Vec3 at = mark->txName->object().world_position();
        // The label hangs from the middle of its upper edge. A name 2 wide and 0.5 high at (3, 4)
        // covers x from 2 to 4 and y from 3.5 to 4.
        names.push_back({mark->txName->text(), {at.x - size.x / 2, at.y - size.y, size.x, size.y}});
        // Compares the newest name with those before it, so a pair is looked at once and no name
        // is held against itself.
        for (std::size_t other = 0; other + 1 < names.size(); ++other) {
          EXPECT_FALSE(Touch(names[other].second, names.back().second))
              << word << ": " << names[other].first << " and " << names.back().first;
        }
      }
      // Without this the test would also pass on a map with no names at all.
      EXPECT_GE(names.size(), 5u);
      MapNodeInfoDialog::GetInstance().CloseMap();
      client.Step();
    }
  }
}

TEST_F(WorldMapTest, ShowsWhoIsInThisWorld) {
  // The comrade and the boss belong to the world of the grassland. There two heroes and one flag
  // are shown, in the other world the role's own hero alone.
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
  // Part of the list, so the list sent later carries the 40 as well.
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
  // The list must reuse the flag that is there, not put a new one in its place.
  EXPECT_THAT(FindShown<UiWorldBossMapFlag>(), ElementsAre(flag));
  EXPECT_EQ(flag->object().position(), place);  // nobody's finger misses it
  client.Receive(ENotifyWorldBossDead, Number(1));
  // The flag is gone after the next step.
  client.Step();
  EXPECT_THAT(FindShown<UiWorldBossMapFlag>(), ElementsAre());
}

TEST_F(WorldMapTest, OpensTheNearestOfWhatLiesUnderAFinger) {
  Join(Map(kGrassland));
  engine::Scene::Get().FindFirst<MainPenal>()->object().SetShown(false);
  client.game().OpenMap();
  proto::SummonWorldBossData called;
  for (const int id : {7, 8}) {
    proto::SummonWorldBossValue& boss = *called.add_summonworldbossvalues();
    boss.set_id(id);
    // The ids 7 and 8 get the indexes 1 and 2.
    boss.set_index(id - 6);
  }
  client.Receive(ESummonWorldBossList, called);
  const auto flags = FindShown<UiWorldBossMapFlag>();
  // Both flags are used below, so the test cannot go on with fewer.
  ASSERT_EQ(flags.size(), 2u);
  engine::Camera& camera = *InputModule::GetInstance().worldMapCamera;
  const engine::Vec2 forest =
      ScriptObjectManager::GetInstance().GetMapNodeTemplate(kForest)->mapNodePosition;
  camera.object().SetPosition({forest.x, forest.y, camera.object().position().z});
  const MapNodeInfoDialog& place = MapNodeInfoDialog::GetInstance();
  const SummonWorldBossDialog& boss = SummonWorldBossDialog::GetInstance();
  const auto tap = [&](float beside) {
    client.Steps(21);  // until the map takes a press
    // Set again before a tap because flags wander. They stand 0.3 to the left and right of the
    // forest.
    flags[0]->object().SetPosition({forest.x - 0.3f, forest.y, 0});
    flags[1]->object().SetPosition({forest.x + 0.3f, forest.y, 0});
    client.input.PressAt(camera.ToScreen({forest.x + beside, forest.y}));
    client.Step();
    client.input.Release();
    client.Step();
  };
  // The forest is 0.05 away and the right flag 0.25, so the place opens.
  tap(0.05f);
  EXPECT_EQ(place.txMapName->text(), "灯影林");
  EXPECT_FALSE(boss.object().shown());
  // Now the forest is 0.2 away and the right flag 0.1, so that boss opens.
  tap(0.2f);
  EXPECT_TRUE(boss.object().shown());
  EXPECT_EQ(boss.txName->text(), "Lv.5 树桩王");
}

// The button is let go outside a hidden window, and the next click lasts for less than a frame.
TEST_F(WorldMapTest, TakesTheFirstTapAfterADragThatWasBrokenOff) {
  Join(Map(kGrassland));
  engine::Scene::Get().FindFirst<MainPenal>()->object().SetShown(false);
  client.game().OpenMap();
  client.Steps(21);
  const engine::Camera& camera = *InputModule::GetInstance().worldMapCamera;
  const engine::Vec2 forest = Node(kForest)->mapNodePosition;
  client.input.PressAt(camera.ToScreen({forest.x - 1, forest.y}));
  client.Step();
  // The drag carries the map along, so the forest's pixel is worked out again for the tap that
  // follows.
  client.input.MoveTo(camera.ToScreen(forest));
  client.Step();
  client.input.BreakOff();
  client.Step();
  client.input.PressAt(camera.ToScreen(forest));
  // No step lies between press and release, so both reach the map within one frame.
  client.input.Release();
  client.Step();
  EXPECT_EQ(MapNodeInfoDialog::GetInstance().txMapName->text(), Node(kForest)->GetName());
}

// It stands for 10 seconds at each of its two places, and walks for as long.
TEST_F(WorldMapTest, LetsABossWanderToAndFro) {
  const WorldBossTemplate& boss = *ScriptObjectManager::GetInstance().GetWorldBossTemplate(1);
  auto& flag = boss.uiWorldBossMapFlag.Copy<UiWorldBossMapFlag>();
  // Zero offsets from the spots, so chance does not decide where the boss stands.
  client.runtime.random.ScriptDisc({{}, {}, {}});  // never beside them
  proto::SummonWorldBossValue called;
  called.set_index(1);
  called.set_id(7);
  flag.SetData(called);
  // The flag begins at the second spot and changes over once a round.
  for (const std::size_t place : {1, 0, 1}) {
    const Vec3 at = flag.object().position();
    EXPECT_LT(Length(engine::Vec2{at.x, at.y} - boss.spawnPositions[place]), 0.4f) << place;
    // Long enough for one stand and one walk, so the next round finds the boss standing at the
    // other spot.
    for (int i = 0; i < 1050; ++i) flag.OnFixedStep();
    // The picture is mirrored after the walk from spot 0 to spot 1, and not after the way back.
    EXPECT_EQ(flag.spriteView->flip, place == 0) << place;
  }
}

}  // namespace
}  // namespace game
