/*
 * Drives the map manager with real presses, steps and positions, and looks at where heroes stand,
 * which shops open and how the light changes. The fixture adds a camera, a light and the input to
 * a fight, and Map builds small fields with whatever a test puts on them. A press goes through the
 * camera to a place on the field and from there to the nearest hero, so a map has to be open and a
 * hero added before it.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "../../combat/fight_test.h"
#include "combat/fighters/local_hero.h"
#include "core/data/content_templates.h"
#include "core/game_manager.h"
#include "engine/data/views.h"
#include "engine/draw/camera.h"
#include "engine/draw/painter.h"
#include "engine/draw/register.h"
#include "engine/ui/input.h"
#include "engine/ui/register.h"
#include "engine/ui/screen.h"
#include "stores/roles.h"
#include "ui/base_panel.h"
#include "world/maps/combat_lights.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"

namespace game {
namespace {

using engine::Vec2;
using engine::Vec3;

class MapTest : public FightTest {
 protected:
  MapTest() {
    camera.size = 16;
    auto& light = runtime.scene.Make("light").Add<engine::Light>();
    light.global = true;
    lights.light2D = light;
    lights.nightLight = {.lightIntensity = 0.5f, .lightColor = {0, 0, 1, 1}};
  }

  // A field as large as those of the game, with whatever else the test wants on it.
  static engine::Template Map(const std::function<void(BaseMapModule&)>& fill = {}) {
    // The function is copied into the template, because the map is built only when it is opened.
    // Whatever it captures by reference has to live until then.
    return {"map", [fill] {
              auto object = std::make_unique<engine::Object>("map");
              auto& map = object->Add<BaseMapModule>();
              map.leftTop = {-8, 5};
              map.rightBottom = {8, -4};
              if (fill) fill(map);
              return object;
            }};
  }

  UnitRef AddHero(Vec3 place) {
    const UnitRef hero = Add(CombatTag::PlayerHero, place);
    Set(hero, {{StateType::MoveSpeed, 500}});
    hero->combatModule->GetAiModule()->StartRunning();
    return hero;
  }

  // Takes a place on the field and turns it into the point on the screen that the input expects.
  void PressAt(Vec2 place) { input.PressAt(camera.ToScreen(place)); }

  engine::Painter painter;
  engine::Screen screen;
  engine::Input input;
  engine::Camera& camera = runtime.scene.Make("camera").Add<engine::Camera>();
  CombatLightManager& lights = CombatLightManager::GetInstance();
  MapManager& maps = MapManager::GetInstance();
};

TEST_F(MapTest, ATapSendsTheNearestHeroOntoTheField) {
  // The tap at (5, 2) is 2.8 from the right hero and 8.2 from the left, so the right one goes.
  // (-9, 9) is outside and is drawn in to the corner (-8, 5). Below the field, which ends at -4, a
  // tap at -4.9 still counts and is drawn in to -4, while one at -5.1 is ignored.
  const struct {
    Vec2 tap;
    Vec3 left, right;  // where the heroes stand in the end
  } cases[] = {
      {{5, 2}, {-3, 0, 0}, {5, 2, 0}},
      {{-9, 9}, {-8, 5, 0}, {3, 0, 0}},
      {{2, -4.9f}, {-3, 0, 0}, {2, -4, 0}},
      {{2, -5.1f}, {-3, 0, 0}, {3, 0, 0}},  // behind the interface
  };
  // The world map, with a camera of its own, may be open when the role arrives.
  engine::Object& atlas = runtime.scene.Make("atlas");
  atlas.Add<engine::Camera>();
  maps.OpenMap(Map());
  // Gone before the first tap, which must then be measured by the camera that is left.
  atlas.Destroy();
  Steps(1);
  const UnitRef left = AddHero({-3, 0, 0});
  const UnitRef right = AddHero({3, 0, 0});
  for (const auto& [tap, left_end, right_end] : cases) {
    // Both go back to their places, since the row before has moved one of them.
    left->combatModule->GetMovementModule()->SetPosition(-3, 0, 0);
    right->combatModule->GetMovementModule()->SetPosition(3, 0, 0);
    PressAt(tap);
    input.Release();
    Steps(150);
    EXPECT_LT(Distance(left->GetPosition(), left_end), 0.3) << tap.x;
    EXPECT_LT(Distance(right->GetPosition(), right_end), 0.3) << tap.x;
  }

  engine::Views views;
  engine::RegisterDrawing(views);
  engine::RegisterInterface(views);
  // A picture that blocks takes the press for itself, so it must not reach the field beneath.
  views.Parse("Face", R"({"Box": {"size": [600, 600]}, "Image": {"blocks": true}})").Copy();
  left->combatModule->GetMovementModule()->SetPosition(-3, 0, 0);
  PressAt({0, 0});
  Steps(50);
  EXPECT_EQ(left->GetPosition().x, -3);
}

TEST_F(MapTest, AHeroFollowsThePointerWhileItIsHeld) {
  maps.OpenMap(Map());
  const UnitRef hero = AddHero({0, 0, 0});
  const UnitRef other = AddHero({4, 0, 0});
  PressAt({-1, 0});
  // The hero is chosen in this step, by the place of the press. At (5, 2) the other one would be
  // nearer, 2.2 against 5.4, but the choice holds until the pointer is let go.
  Steps(1);
  input.MoveTo(camera.ToScreen({5, 2}));  // past the other one
  Steps(150);
  EXPECT_LT(Distance(hero->GetPosition(), Vec3(5, 2, 0)), 0.3);
  EXPECT_EQ(other->GetPosition(), Vec3(4, 0, 0));

  input.Release();
  input.MoveTo(camera.ToScreen({0, 0}));
  Steps(100);
  EXPECT_LT(Distance(hero->GetPosition(), Vec3(5, 2, 0)), 0.3);

  // Let go outside of a window that was hidden meanwhile.
  PressAt({6, 3});
  Steps(50);
  // No release ever comes in this case. The loss of focus has to end the hold, or the hero would
  // go on following the pointer to (0, 0).
  SDL_Event hidden = {.type = SDL_WINDOWEVENT};
  hidden.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
  input.Take(hidden);
  input.MoveTo(camera.ToScreen({0, 0}));
  Steps(100);
  EXPECT_LT(Distance(hero->GetPosition(), Vec3(6, 3, 0)), 0.3);
}

TEST_F(MapTest, WhoeverTradesServesTheHeroOnceForEachVisit) {
  ShopTemplate shop;
  shop.name = "village";
  auto data = std::make_unique<DataTemplate>();
  ShopTemplate& skills = Put(data->shopTemplates, 2);
  skills.name = "skills";
  // The job points at the shop. Handing over data moves only the owner, so the templates stay
  // where they are and the pointer stays good.
  Put(data->jobTemplates, 1).shopTemplate = &skills;
  ScriptObjectManager::GetInstance().SetDataTemplate(std::move(data));
  auto role = std::make_shared<RoleProfileData>();
  role->job = 1;
  RoleStateManager::GetInstance().SetCurrentRole(role);

  std::vector<std::string> opened;
  maps.onNpcShop.Add([&](const ShopTemplate& of, const std::vector<ShopItemDetail>* goods) {
    // A plain shop comes without goods and the one of the job with them, which is how the two are
    // told apart here.
    opened.push_back(of.name + (goods ? " of the job" : ""));
  });
  GameManager::GetInstance().onOpenMap.Add([&] { opened.push_back("journey"); });
  maps.OpenMap(Map([&](BaseMapModule& map) {
    map.npcInfos = {
        {.npcType = NpcType::ShopNpc,
         .position = {0, 0, 0},
         .areaRadius = 1,
         .shopTemplate = &shop},
        {.npcType = NpcType::JobSkillNpc, .position = {5, 0, 0}, .areaRadius = 1},
        {.npcType = NpcType::TansNpc, .position = {5.5f, 0, 0}, .areaRadius = 1},
    };
  }));
  const UnitRef hero = AddHero({-3, 0, 0});
  LocalHeroManager::GetInstance().SetLocalHero(hero->combatModule.get());

  // Coming in takes a distance below the radius and going out one above it: -1 is not yet a visit
  // and -0.99 is, but 1 is still the same one. After 1.01 the way back to 0.9 is a new visit. At
  // 4.9 the hero is 0.1 from one and 0.6 from the other, so both serve him in one step.
  const struct {
    float x;
    std::vector<std::string> opened;
  } steps[] = {
      {-1, {}},    {-0.99f, {"village"}}, {0.5f, {}}, {1, {}},  // still inside
      {1.01f, {}}, {0.9f, {"village"}},   {3, {}},    {4.9f, {"skills of the job", "journey"}},
  };
  for (const auto& [x, expected] : steps) {
    opened.clear();
    hero->combatModule->GetMovementModule()->MovePosition(x, 0, 0, true);
    Steps(1);
    EXPECT_EQ(opened, expected) << x;
  }

  // A map that is closed serves nobody.
  opened.clear();
  maps.OpenMap(Map());
  hero->combatModule->GetMovementModule()->MovePosition(0, 0, 0, true);
  EXPECT_TRUE(opened.empty());
}

TEST_F(MapTest, ATapOnSomebodysFaceLeadsToHimAndOpensHisShopEachTime) {
  ShopTemplate shop;
  int opened = 0;
  maps.onNpcShop.Add([&](const ShopTemplate&, const std::vector<ShopItemDetail>*) { ++opened; });
  maps.OpenMap(Map([&](BaseMapModule& map) {
    map.npcInfos = {{.position = {0, -3, 0}, .areaRadius = 1.2f, .shopTemplate = &shop}};
  }));
  const UnitRef hero = AddHero({0, 3, 0});
  LocalHeroManager::GetInstance().SetLocalHero(hero->combatModule.get());
  engine::Object& page = runtime.scene.Make("page");
  OpenPanelRegistry::GetInstance().RegisterDialog(page);
  // On the first round a page is open when he arrives, so nothing is sold and the count stays 0.
  // After that each tap opens the shop once more, although he has not left its area in between.
  for (const int visits : {0, 1, 2, 3}) {
    // This is 1.7 from the point where the trader stands, outside his radius of 1.2, so it is the
    // figure that is hit and not the area around its feet.
    PressAt({0.3f, -1.3f});
    Steps(1);
    input.Release();
    page.SetShown(visits == 0);  // opened while he was on his way
    Steps(150);
    EXPECT_EQ(opened, visits);
  }
  // A tap elsewhere ends the errand: he walks back and the count stays at 3.
  PressAt({0, 3});  // away from him
  input.Release();
  Steps(150);
  EXPECT_EQ(opened, 3);
  EXPECT_LT(Distance(hero->GetPosition(), Vec3(0, 3, 0)), 0.3);
}

TEST_F(MapTest, OneMapTakesThePlaceOfTheOther) {
  const auto open = [&] {
    int count = 0;
    for (const auto& top : runtime.scene.tops()) count += top->Find<BaseMapModule>() != nullptr;
    return count;
  };
  const UnitRef hero = AddHero({3.5f, 0.4f, 0});
  // Puts the hero into cell (3, 0) and tells where he is two steps later. If the cell is blocked
  // he does not stay there.
  const auto stand = [&] {
    hero->combatModule->GetMovementModule()->MovePosition(3.5f, 0.4f, 0, true);
    Steps(2);
    return hero->GetPosition();
  };
  // No map is open yet, and closing must bear that.
  maps.CloseMap();
  maps.OpenMap(Map([](BaseMapModule& map) { map.fullTileColliders = {{3, 0}}; }));
  EXPECT_NE(stand(), Vec3(3.5f, 0.4f, 0));
  maps.defaultMapModule = Map();
  // An empty template stands for the default map. Opened twice, it still leaves a single map, and
  // the blocked cell of the first one is gone.
  maps.OpenMap({});
  maps.OpenMap({});
  hero->combatModule->GetMovementModule()->SetPosition(3, 0.4f, 0);
  EXPECT_EQ(stand(), Vec3(3.5f, 0.4f, 0));
  EXPECT_EQ(open(), 1);
  maps.CloseMap();
  maps.CloseMap();
  // The closed map is counted only after a step, when the scene has let go of it.
  Steps(1);
  EXPECT_EQ(open(), 0);
}

TEST_F(MapTest, LampsShineOnTheMapsOfTheNight) {
  // The two switches are apart: night turns the lamps on, own gives the map a light of its own in
  // place of the usual one.
  const auto map = [](bool night, bool own) {
    return Map([=](BaseMapModule& map) {
      map.needTurnOnCombatLight = night;
      map.diyLightValue = own;
      map.lightColor = {1, 0, 0, 1};
      map.lightIntensity = 0.2f;
    });
  };
  const auto lamp = [&] {
    engine::Object& object = runtime.scene.Make("lamp");
    object.Add<CombatLightModule>();
    Steps(1);
    // A handle and not a reference, because one of the lamps is destroyed while the test still
    // runs.
    return engine::Handle<engine::Object>(object);
  };
  const auto early = lamp();
  EXPECT_FALSE(early->shown());

  maps.OpenMap(map(true, false));
  EXPECT_TRUE(early->shown());
  EXPECT_EQ(lights.light2D->intensity, 0.5f);
  // Made while the map is already lit, so it has to come up shining without waiting for the next
  // change.
  const auto late = lamp();
  EXPECT_TRUE(late->shown());

  early->Destroy();  // as with the map it stood on
  Steps(1);
  maps.OpenMap(map(false, true));
  EXPECT_FALSE(late->shown());
  // By day the light of the map's own is not used, and the colour goes back to the default.
  EXPECT_EQ(lights.light2D->colour, engine::Colour());
  maps.OpenMap(map(true, true));
  EXPECT_TRUE(late->shown());
  EXPECT_EQ(lights.light2D->colour, engine::Colour(1, 0, 0, 1));
  // On a night map its own light wins: 0.2 in red in place of the usual 0.5 in blue.
  EXPECT_EQ(lights.light2D->intensity, 0.2f);
}

}  // namespace
}  // namespace game
