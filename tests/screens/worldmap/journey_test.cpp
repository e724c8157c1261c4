#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/draw/canvas.h"
#include "proto/message_ids.h"
#include "screens/worldmap/map_input.h"
#include "screens/worldmap/map_node_dialog.h"
#include "screens/worldmap/world_map.h"
#include "stores/roles.h"
#include "support/player.h"

namespace game {
namespace {

const MapNodeTemplate& Node(int index) {
  return *ScriptObjectManager::GetInstance().GetMapNodeTemplate(index);
}

int OwnMap() {
  return RoleStateManager::GetInstance().CurrentRole()->mapId.Value();
}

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
    if (place.object().shown()) player.Tap(*place.btCloseMap);
    LanguageManager::GetInstance().SetLanguageType(language);
    GameManager::GetInstance().OpenMap();
    player.Steps(10);
    Save(player, std::string("map") + end);
    EXPECT_FALSE(place.btEnter->interactable());
    player.TapGround(Node(57).mapNodePosition);
    player.Steps(5);
    Save(player, std::string("node") + end);
  }
  player.Tap(*place.btEnter);
  player.Await([] { return OwnMap() == 57; });
  EXPECT_FALSE(place.object().shown());

  // The first tap on a cart chooses it, and only one that has seen the price pays.
  player.server.With([](server::World& world) {
    server::Role& role = world.roles.at(world.lastRoleId);
    role.state().set_unlock_level(3);
    world.Send(role, ERoleAddAbility, role.state());
  });
  player.Await(
      [] { return RoleStateManager::GetInstance().CurrentRole()->unlockLevel.Value() == 3; });
  player.Steps(150);
  GameManager::GetInstance().OpenMap();
  player.Steps(2);
  const engine::Button& cart = *place.transTransform->object().FindBelow<UiTransItem>()->btClick;
  player.TapTwice(cart);
  player.Steps(150);
  EXPECT_EQ(OwnMap(), 57);
  EXPECT_TRUE(place.btTrans->object().active());
  player.Tap(cart);
  player.Await([] { return OwnMap() != 57; });
}

}  // namespace
}  // namespace game
