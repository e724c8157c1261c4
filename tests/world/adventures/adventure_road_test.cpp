/*
 * Plays whole adventures by touch through a Player, whose server the tests can reach into. The
 * constructor puts the role and two others on one map as a team and waits until the client knows
 * of it. Begin then gathers four pieces of a map, solves the puzzle and waits for the status of
 * the run. From there one test goes through two doors to the end, while the other loses its
 * connection, leaves by the exit and begins once more.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

#include "engine/draw/camera.h"
#include "screens/hud/in_game_panel.h"
#include "server/base/places.h"
#include "server/fights/maps.h"
#include "server/people/team.h"
#include "stores/roles.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"
#include "world/adventures/adventure_doors.h"
#include "world/adventures/adventure_progress.h"
#include "world/adventures/adventure_run.h"
#include "world/fragments/fragment_puzzle.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/mobs/mob_counter.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

constexpr int kOwlwood = 60;  // pieces of a map lie there
constexpr std::int64_t kMoss = 1001, kWren = 1002;
constexpr int kCurtain = 200;  // steps until it has opened again

// A party on a map where an adventure begins, too strong for everything there.
class AdventureRoad : public testing::Test {
 protected:
  AdventureRoad() {
    player.EnterWorld();
    player.server.With([](server::World& world) {
      server::Role& role = world.roles.at(world.lastRoleId);
      role.state().set_level(40);
      role.state().set_unlock_level(40);
      role.state().set_strength(2000);
      role.state().set_constitution(2000);
      for (const std::int64_t id : {role.id(), kMoss, kWren}) {
        server::EnterMap(world, world.roles.at(id), kOwlwood);
      }
      server::FormTeam(world, {role.id(), kMoss, kWren});
    });
    // The move was made on the server, so the client's own role state has to catch up before
    // anything is touched.
    player.AwaitLong(
        [] { return RoleStateManager::GetInstance().CurrentRole()->mapId.Value() == kOwlwood; });
  }

  // Walks from piece to piece, and lays them in their order, with a double tap on each.
  void Begin() {
    player.Steps(1000);
    const AdventureMapFragmentManager& map = AdventureMapFragmentManager::GetInstance();
    while (map.GetPickedList().size() < 4) {
      player.Await([this] { return player.FindOnGround<MapFragment>().has_value(); });
      // The count is taken before the touch and must grow before the loop goes on. Otherwise the
      // same piece could be found and touched again.
      const std::size_t picked = map.GetPickedList().size();
      Touch(*player.FindOnGround<MapFragment>());
      player.Await([&] { return map.GetPickedList().size() > picked; });
    }
    player.Tap(*UiSpawnMobNumController::GetInstance().btPicked);
    // Mirrors the row of waiting pieces, in which the rest move up when one is laid. Picked as 2,
    // 0, 3, 1, piece 0 is tapped at place 1; that leaves 2, 3, 1, so piece 1 is at place 2, and
    // pieces 2 and 3 are then both at place 0.
    std::vector<int> waiting;
    for (const auto& piece : map.GetPickedList()) waiting.push_back(piece.index());
    for (int i = 0; i < 4; ++i) {
      const auto piece = std::ranges::find(waiting, i);
      const auto place = static_cast<std::size_t>(piece - waiting.begin());
      player.TapTwice(*CombineMapDialog::GetInstance().btWaitFillImages[place]);
      waiting.erase(piece);
    }
    player.Await([this] { return run.GetAdventureStatus() != nullptr; });
    player.Steps(kCurtain);
  }

  // With a finger that slides by some 20 pixels.
  void Touch(engine::Vec2 place) {
    const engine::Vec2 pixel = player.painter.main_camera()->ToScreen(place);
    player.input.PressAt(pixel);
    player.Steps(4);
    player.input.MoveTo(pixel + engine::Vec2{14, 14});
    player.Steps(4);
    player.input.Release();
    player.Steps(2);
  }

  // Both sides must agree: the server has the role on its own map, and the client has finished its
  // journey.
  bool IsHome() {
    const bool isAway = player.server.With(
        [](server::World& world) { return !server::IsOnOwnMap(world.roles.at(world.lastRoleId)); });
    return !isAway && !MapEntryManager::GetInstance().IsBusy();
  }

  Player player;
  const AdventureRunManager& run = AdventureRunManager::GetInstance();
};

TEST_F(AdventureRoad, LeadsThroughTwoDoorsToItsEnd) {
  Begin();
  for (int room = 1; room <= 2; ++room) {
    player.AwaitLong([this] { return player.FindOnGround<AdventureDoor>().has_value(); });
    Touch(*player.FindOnGround<AdventureDoor>());
    // The index goes up by one with each door, so the first leads to room 1.
    player.Await([&] { return run.GetAdventureStatus()->roomindex() == room; });
    player.Steps(kCurtain);
  }
  player.AwaitLong([this] { return IsHome(); });
}

TEST_F(AdventureRoad, OutlastsTheConnectionAndCanBeLeft) {
  Begin();
  player.server.Disconnect();
  player.AwaitLong([this] { return player.FindOnGround<AdventureDoor>().has_value(); });
  player.Tap(*AdventureProgressDialog::GetInstance().btExit);
  player.Tap(*ConfirmDialog::GetInstance().btOk);
  player.AwaitLong([this] { return IsHome(); });
  player.Steps(5500);  // until there are pieces again
  Begin();             // free for the next
}

}  // namespace
}  // namespace game
