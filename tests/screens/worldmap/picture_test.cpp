/*
 * Takes pictures of the pages that the world map opens: places, a cart ride, a world boss and a
 * summoned one. The fixture puts a role of level 3 at place 57 without a server, and each test
 * fills a page with data and hands it to See.
 */
#include <gtest/gtest.h>

#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "proto/default_data.pb.h"
#include "screens/worldmap/map_node_dialog.h"
#include "screens/worldmap/summoned_boss_dialog.h"
#include "screens/worldmap/world_boss_dialog.h"
#include "stores/roles.h"
#include "support/see.h"
#include "support/test_client.h"

namespace game {
namespace {

class MapPictures : public testing::Test {
 protected:
  MapPictures() {
    client.Steps(100);  // past the opening picture
    role->id = 10001;
    role->mapId = 57;
    role->unlockLevel = 3;
    // Set once the fields are filled, so whoever reacts to the new role finds its place and level.
    RoleStateManager::GetInstance().SetCurrentRole(role);
  }

  TestClient client;
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  RoleProfile role = std::make_shared<RoleProfileData>();
};

TEST_F(MapPictures, Places) {
  MapNodeInfoDialog& dialog = MapNodeInfoDialog::GetInstance();
  // The role's own place comes first, then two others.
  for (const int node : {57, 59, 60}) {
    See("place_" + std::to_string(node), dialog, [&] {
      dialog.Show();
      dialog.SetShowMapNodeTemplate(data.GetMapNodeTemplate(node));
    });
  }
  See("place_by_cart", dialog, [&] {
    dialog.Show();
    dialog.transTransform->object().FindBelow<UiTransItem>()->btClick->on_click.Fire();
  });
}

TEST_F(MapPictures, Bosses) {
  proto::WorldBossValue boss;
  boss.set_index(1);
  boss.set_maxhp(12000);
  boss.set_currenthp(7345);
  See("world_boss", WorldBossDialog::GetInstance(),
      [&] { WorldBossDialog::GetInstance().Show(boss); });
  // Hidden so that it does not stand in the next picture.
  WorldBossDialog::GetInstance().Hide();
  proto::SummonWorldBossValue summoned;
  summoned.set_index(2);
  summoned.set_maxhp(12000);
  summoned.set_currenthp(7345);
  // In seconds, thus 12 minutes and 34 seconds.
  summoned.set_lifetime(754);
  See("summoned_boss", SummonWorldBossDialog::GetInstance(),
      [&] { SummonWorldBossDialog::GetInstance().Show(summoned); });
}

}  // namespace
}  // namespace game
