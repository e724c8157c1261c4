/*
 * Plays a whole client against a test server, from the forest through the world map into a boss
 * fight. The fixture raises the role's level and moves it to the forest. MeetBoss then opens the
 * map, has FindChallenge tap the boss's flag until the challenge button can be used, and waits for
 * the fight's own dialog. The tests cut the connection on the way, leave and enter again, and take
 * the same road to a summoned boss.
 */
#include <gtest/gtest.h>

#include <optional>

#include "core/game_manager.h"
#include "engine/draw/camera.h"
#include "engine/scene/scene.h"
#include "net/api_client.h"
#include "net/connection.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/hud/in_game_panel.h"
#include "screens/worldmap/boss_flag.h"
#include "screens/worldmap/summoned_boss_dialog.h"
#include "screens/worldmap/world_boss_dialog.h"
#include "server/fights/maps.h"
#include "server/hero/inventory.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "world/bosses/time_left_dialog.h"
#include "world/bosses/world_boss_state.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

constexpr int kForest = 58;
constexpr float kSheet = 850;  // up to there it covers the map, in pixels

// False while no map is open, so it can be polled during a change of maps.
bool IsOn(const std::string& map) {
  const BaseMapModule* open = MapManager::GetInstance().GetCurrentMap();
  return open && open->object().name() == map;
}

// A role strong enough for the boss that wanders by the forest, where it stands.
class BossRoad : public testing::Test {
 protected:
  BossRoad() {
    player.EnterWorld();
    player.server.With([](server::World& world) {
      for (auto& [id, role] : world.roles) {
        // Roles with account id 0 keep their level and place.
        if (role.accountId == 0) continue;
        role.state().set_unlock_level(10);
        world.Send(role, ERoleAddAbility, role.state());
        server::EnterMap(world, role, kForest);
      }
    });
    player.AwaitLong([] { return IsOn("map_forest"); });
    player.Steps(60);
  }

  // Among those on the open world map.
  static const UiWorldBossMapFlag* FindFlag(bool isSummoned) {
    // A flag without a world boss value counts as a summoned one. The negation binds before the
    // comparison, so with isSummoned true the flag must have no such value.
    for (const auto& top : engine::Scene::Get().tops()) {
      const auto* flag = top->Find<UiWorldBossMapFlag>();
      if (flag && top->shown() && !flag->GetWorldBossValue() == isSummoned) return flag;
    }
    return nullptr;
  }

  void MeetBoss(bool isSummoned = false) {
    GameManager::GetInstance().OpenMap();
    player.Tap(FindChallenge(isSummoned));
    player.Await([] { return WorldBossStateDialog::GetInstance().object().shown(); });
  }

  // From the world map, as anybody would.
  const engine::Button& FindChallenge(bool isSummoned = false) {
    const engine::Button& challenge = isSummoned ? *SummonWorldBossDialog::GetInstance().btChallenge
                                                 : *WorldBossDialog::GetInstance().btChallenge;
    // The condition acts as well as asks: as long as the button cannot be used, another poll taps
    // the flag again.
    player.Await([&] {  // news of the boss may move its flag away
      if (!challenge.usable()) TapFlag(isSummoned);
      return challenge.usable();
    });
    return challenge;
  }

  void TapFlag(bool isSummoned) {
    // Looked up anew at each call, since the flag may move or vanish between two drags.
    const auto place = [&]() -> std::optional<engine::Vec2> {
      const UiWorldBossMapFlag* flag = FindFlag(isSummoned);
      if (!flag) return std::nullopt;
      const engine::Vec3 at = flag->object().world_position();
      return engine::Vec2{at.x, at.y};
    };
    const engine::Camera& camera = *player.painter.main_camera();
    // A flag lower than 850 pixels lies under the sheet, so the map is dragged up first. Five
    // drags are the limit, which ends the loop even if the flag stays covered.
    for (int i = 0; i < 5 && place() && camera.ToScreen(*place()).y < kSheet; ++i) DragMapUp();
    if (const auto at = place()) player.TapGround(*at);
  }

  // Starts at 1000, above the sheet's 850, so that the press lands on the map. It rises 600 pixels
  // by 20 a step, which the map can follow as a drag.
  void DragMapUp() {
    player.input.PressAt({540, 1000});
    player.Steps(1);
    for (float y = 1000; y <= 1600; y += 20) {
      player.input.MoveTo({540, y});
      player.Steps(1);
    }
    player.input.Release();
    player.Steps(2);
  }

  Player player;
};

TEST_F(BossRoad, LeadsFromTheMapIntoTheFightAndBack) {
  MeetBoss();
  EXPECT_TRUE(IsOn("map_boss"));
  const engine::Slider& hp = *WorldBossStateDialog::GetInstance().slHp;
  player.Await([&] { return hp.value() < 1; });
  player.server.Disconnect();
  // Read after the line is cut, so a further drop shows that the fight goes on in spite of it.
  const float before = hp.value();
  player.Await([&] { return hp.value() < before; });

  player.Tap(*WorldBossStateDialog::GetInstance().btExitChallenge);
  player.Tap(*ConfirmDialog::GetInstance().btOk);
  player.Await([] { return IsOn("map_forest"); });
  EXPECT_FALSE(MapEntryManager::GetInstance().IsBusy());
  player.Steps(60);
  MeetBoss();  // free for the next
}

// What the map and the fight ask for by themselves is asked for again.
TEST_F(BossRoad, ABrokenLineIsNoNewsWhereNothingIsLost) {
  const auto tapWithoutLine = [this](const engine::Control& control) {
    player.server.Disconnect();
    // The client must have noticed the loss before the tap, or the tap would still meet an open
    // line.
    player.Await([] { return !TcpSocketClient::GetInstance().IsConnected(); });
    player.Tap(control);
    EXPECT_NE(RequestTextDialog::GetInstance().txMsg->text(), "网络不好,请重新尝试");
  };
  tapWithoutLine(*player.Find<InGamePanel>().btOpenMap);
  // The argument is evaluated first, so the flag is found and tapped before the line is cut, and
  // the tap on the button is what meets the loss.
  tapWithoutLine(FindChallenge());
  player.AwaitLong([] { return IsOn("map_boss"); });
}

TEST_F(BossRoad, LeadsToASummonedOneToo) {
  // The item is given on the server's side before the client asks for the summoning.
  player.server.With([](server::World& world) {
    for (auto& [id, role] : world.roles) {
      if (role.accountId != 0)
        server::GiveItem(world, role, *world.data->itemTemplates[25], 1, false);
    }
  });
  HttpApiClient::GetInstance().SendServerMessage(Numbers({2, 0}), ERoleSummonWorldBoss);
  MeetBoss(true);
  EXPECT_TRUE(LeftTimeDialog::GetInstance().object().shown());
}

}  // namespace
}  // namespace game
