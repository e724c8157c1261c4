#include <gtest/gtest.h>

#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "proto/default_data.pb.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "screens/dungeon/instant_dungeon_dialog.h"
#include "screens/dungeon/instant_matching.h"
#include "screens/dungeon/match_dialog.h"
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
    RoleStateManager::GetInstance().SetCurrentRole(role);
  }

  TestClient client;
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  RoleProfile role = std::make_shared<RoleProfileData>();
};

TEST_F(MapPictures, Places) {
  MapNodeInfoDialog& dialog = MapNodeInfoDialog::GetInstance();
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
  WorldBossDialog::GetInstance().Hide();
  proto::SummonWorldBossValue summoned;
  summoned.set_index(2);
  summoned.set_maxhp(12000);
  summoned.set_currenthp(7345);
  summoned.set_lifetime(754);
  See("summoned_boss", SummonWorldBossDialog::GetInstance(),
      [&] { SummonWorldBossDialog::GetInstance().Show(summoned); });
}

TEST_F(MapPictures, Dungeons) {
  DungeonDialog& page = DungeonDialog::GetInstance();
  proto::DungeonRankData ranking;
  for (int i = 0; i < 7; ++i) {
    proto::DungeonRankValue& run = *ranking.add_dungeonrankvalues();
    run.set_rolename("Willow Windfoot");
    run.set_roleunlocklevel(31 - i);
    run.set_costtime(152 + 7 * i);
    run.set_jobindex(1 + i % 3);
  }
  proto::MatchData match;
  match.set_matchtype(2);
  match.set_matchindex(1);
  for (int i = 0; i < 3; ++i) {
    match.add_teammembervalues()->mutable_statedata()->set_jobid(1 + i);
  }
  const auto open = [&] {
    page.Show(*data.GetDungeonTemplate(1));
    client.Receive(EDungeonTimesCheck, IdsAndNumbers({}, {0, 1}));
    client.Receive(EDungeonCostTime, Numbers({1, 184}));
  };
  See("dungeon", page, open);
  See("dungeon_ranking", page, [&] {
    open();
    page.btRank->on_click.Fire();
    client.Receive(EDungeonCostTimeRank, ranking);
  });
  client.Receive(EMatchData, match);
  See("dungeon_match", MatchDialog::GetInstance(), open);
}

}  // namespace
}  // namespace game
