/*
 * Travels the world map as a player does, with taps on places, the enter button and a cart,
 * against a test server. The first test also saves pictures of the map and of a place in three
 * languages before it rides. The second picks a place while the role is still under way or in a
 * dungeon, and checks that the choice outlives the change of map. Both change the role on the
 * server and wait for the client's own store to show it before they go on.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <string>
#include <string_view>

#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/draw/canvas.h"
#include "engine/scene/scene.h"
#include "net/api_client.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/worldmap/map_input.h"
#include "screens/worldmap/map_node_dialog.h"
#include "screens/worldmap/world_map.h"
#include "stores/roles.h"
#include "support/player.h"
#include "ui/scene_curtain.h"
#include "world/dungeons/dungeon_run.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"

namespace game {
namespace {

// The index must belong to a place, as the result is dereferenced unchecked.
const MapNodeTemplate& Node(int index) {
  return *ScriptObjectManager::GetInstance().GetMapNodeTemplate(index);
}

int OwnMap() {
  return RoleStateManager::GetInstance().CurrentRole()->mapId.Value();
}

// The canvas is made before the step and saved after it, so the picture holds a frame drawn in
// between.
void Save(Player& player, const std::string& name) {
  const auto canvas = engine::Canvas::InMemory(1080, 1920);
  std::filesystem::create_directories("build/pictures");
  player.Steps(1);
  canvas->SavePicture("build/pictures/" + name + ".png");
}

TEST(Journey, LeadsWhereverTheMapIsTapped) {
  Player player;
  player.EnterWorld();
  player.Steps(50);
  const MapNodeInfoDialog& place = MapNodeInfoDialog::GetInstance();
  for (const auto& [end, language] :
       {std::pair("_ru", LanguageType::RU), std::pair("_en", LanguageType::EN),
        std::pair("_cn", LanguageType::CN)}) {
    // From the second round on, the page is still open from the round before and is closed first,
    // so that the map opens anew in the new language.
    if (place.object().shown()) player.Tap(*place.btCloseMap);
    LanguageManager::GetInstance().SetLanguageType(language);
    GameManager::GetInstance().OpenMap();
    player.Steps(10);
    Save(player, std::string("map") + end);
    // The map opens on the role's own place, which cannot be entered.
    EXPECT_FALSE(place.btEnter->interactable());
    player.TapGround(Node(57).mapNodePosition);
    player.Steps(5);
    Save(player, std::string("node") + end);
  }
  // The last round left the page open at 57, so this enters that place.
  player.Tap(*place.btEnter);
  player.Await([] { return OwnMap() == 57; });
  EXPECT_FALSE(place.object().shown());

  // The first tap on a cart chooses it, and only one that has seen the price pays.
  player.server.With([](server::World& world) {
    server::Role& role = world.roles.at(world.lastRoleId);
    role.state().set_unlock_level(3);
    world.Send(role, ERoleAddAbility, role.state());
  });
  // The level was set on the server. The map is opened once the client knows of it too.
  player.Await(
      [] { return RoleStateManager::GetInstance().CurrentRole()->unlockLevel.Value() == 3; });
  player.Steps(150);
  GameManager::GetInstance().OpenMap();
  player.Steps(2);
  const engine::Button& cart = *place.transTransform->object().FindBelow<UiTransItem>()->btClick;
  // Two quick taps count as a choice and no more: after 150 steps the role is still at 57 with the
  // ride on offer. The later single tap is the one that travels.
  player.TapTwice(cart);
  player.Steps(150);
  EXPECT_EQ(OwnMap(), 57);
  EXPECT_TRUE(place.btTrans->object().active());
  player.Tap(cart);
  player.Await([] { return OwnMap() != 57; });
}

// Through a leg of a journey, and through the end of a fight.
TEST(Journey, LeavesThePlaceThatWasPicked) {
  constexpr int kVillage = 57, kForest = 58, kOwlwood = 60;
  Player player;
  player.EnterWorld();
  player.server.With([](server::World& world) {
    server::Role& role = world.roles.at(world.lastRoleId);
    role.state().set_unlock_level(20);
    world.Send(role, ERoleAddAbility, role.state());
  });
  player.Await(
      [] { return RoleStateManager::GetInstance().CurrentRole()->unlockLevel.Value() == 20; });
  const MapNodeInfoDialog& place = MapNodeInfoDialog::GetInstance();
  // Chooses a place on the map without entering it. It waits for the curtain to go, and checks
  // that the map opens on the place where the role is now.
  const auto pick = [&](int node) {
    player.AwaitLong([] { return !UiSwitchScene::GetInstance().IsShown(); });
    GameManager::GetInstance().OpenMap();
    player.Steps(10);
    EXPECT_EQ(place.txMapName->text(), Node(OwnMap()).GetName());
    player.TapGround(Node(node).mapNodePosition);
  };
  const auto expect_owlwood = [&] {
    EXPECT_EQ(place.txMapName->text(), Node(kOwlwood).GetName());
    const auto* map = engine::Scene::Get().FindFirst<WorldMapPanel>();
    const engine::Vec3 mark = map->chooseMark->position();
    EXPECT_EQ((engine::Vec2{mark.x, mark.y}), Node(kOwlwood).mapNodePosition);
    EXPECT_TRUE(place.btEnter->usable());
    // The page may be covered just after a change of map, so the tap waits until the button can be
    // reached.
    player.AwaitLong([&] { return player.CanTap(*place.btCloseMap); });
    player.Tap(*place.btCloseMap);
  };
  pick(kForest);
  player.Tap(*place.btEnter);
  // The way to the forest leads through the village. Owlwood is picked there, with the leg to the
  // forest still ahead, and must still be chosen on arrival.
  player.AwaitLong([] { return OwnMap() == kVillage; });
  pick(kOwlwood);
  player.AwaitLong([] { return OwnMap() == kForest; });
  expect_owlwood();

  HttpApiClient::GetInstance().SendServerMessage(Number(1), EDungeonRefreshState);
  const auto is_on = [](std::string_view map) {
    return MapManager::GetInstance().GetCurrentMap()->object().name() == map;
  };
  player.AwaitLong([&] { return is_on("map_dungeon"); });
  // The same choice again, this time made inside the dungeon and checked after leaving it.
  pick(kOwlwood);
  DungeonRunManager::GetInstance().LeaveDungeon(true);
  player.AwaitLong([&] { return is_on("map_forest"); });
  expect_owlwood();
}

}  // namespace
}  // namespace game
