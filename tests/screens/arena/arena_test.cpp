/*
 * Plays whole duels through the screens, from the tap that starts them to the return home. Player
 * joins a real client to a local server: taps go in on the client side, while server.With reaches
 * into the server's world to prepare a role. What the server answers arrives some steps later, so
 * the tests wait for a visible state before they go on. The three tests differ in how a fight
 * begins and share GiveUp for its end.
 */
#include <gtest/gtest.h>

#include <string>

#include "core/rules.h"
#include "engine/text/format.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "screens/arena/arena_dialog.h"
#include "screens/arena/map_battle_list.h"
#include "screens/hud/in_game_panel.h"
#include "screens/hud/relation_menu.h"
#include "screens/social/friend_panel.h"
#include "screens/team/other_player.h"
#include "server/base/members.h"
#include "server/base/places.h"
#include "server/fights/maps.h"
#include "support/player.h"
#include "support/see.h"
#include "ui/confirm_dialog.h"
#include "world/duels/duel_exit.h"
#include "world/duels/duel_result.h"
#include "world/mobs/mob_counter.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

constexpr int kStoneRing = 59;  // players fight each other there

// A role on the local server, strong enough for all that is said here.
class ArenaScreens : public testing::Test {
 protected:
  ArenaScreens() { hud = &player.EnterWorld("Wanderer"); }

  // Changes the role on the server and sends it to the client, then waits until the client has it.
  // The wait watches soul power alone, so pass a value that differs from the present one, or it
  // ends before the message has come.
  void Raise(int soulPower, int strength) {
    player.server.With([=](server::World& world) {
      server::Role& role = world.roles.at(world.lastRoleId);
      role.state().set_level(10);
      role.state().set_unlock_level(soulPower);
      role.state().set_strength(strength);
      role.state().set_constitution(strength);
      world.Send(role, ERoleAddAbility, role.state());
      server::SendMember(world, role);
    });
    player.Await([=] {
      return RoleStateManager::GetInstance().CurrentRole()->unlockLevel.Value() == soulPower;
    });
  }

  // Home needs both sides to agree: the server has the role on its own map, and the client has
  // finished its travel and closed the fight's dialog.
  bool IsHome() {
    const bool isAway = player.server.With(
        [](server::World& world) { return !server::IsOnOwnMap(world.roles.at(world.lastRoleId)); });
    return !isAway && !MapEntryManager::GetInstance().IsBusy() &&
           !PkProgressDialog::GetInstance().object().shown();
  }

  // Fights for a while, and goes home.
  void GiveUp(const std::string& picture) {
    // The fight starts some time after the tap that asked for it, so its dialog is awaited here
    // and callers needn't do so. For "duel" the pictures are "duel" and "duel_lost".
    PkProgressDialog& fight = PkProgressDialog::GetInstance();
    player.Await([&] { return fight.object().shown(); });
    player.Steps(150);
    See(picture, fight);
    player.Tap(*fight.btExit);
    player.Steps(2);
    player.Tap(*ConfirmDialog::GetInstance().btOk);
    DuelResultDialog& result = DuelResultDialog::GetInstance();
    player.Await([&] { return result.object().shown(); });
    See(picture + "_lost", result, [&] { result.Show(false); });
    // The next tap may come only after the way home, which takes longer than an ordinary wait.
    player.AwaitLong([this] { return IsHome(); });
    player.Steps(150);
  }

  Player player;
  InGamePanel* hud;
};

TEST_F(ArenaScreens, DuelsForPoints) {
  PkDialog& arena = PkDialog::GetInstance();
  player.Tap(*hud->btPk);
  EXPECT_FALSE(arena.object().shown());  // too weak yet

  Raise(35, 1000);
  player.Steps(150);
  // Waits for the whole status text, since the numbers may arrive after the dialog has opened.
  // Soul power 35 belongs to the tier of 30 to 39.
  const auto openUntil = [&](int score, int tries) {
    const std::string status =
        engine::Format("- Tier 2[30-39]\n- 积分:{0}\n- 剩余次数:{1}", score, tries);
    player.Tap(*hud->btPk);
    player.Await([&] { return arena.txStatus->text() == status; });
    player.Steps(2);
  };
  openUntil(1000, kMostDuelTries);
  EXPECT_EQ(arena.txTitle->text(), "积分排名[Tier 2]");
  player.Tap(*arena.btSingle);
  GiveUp("duel");
  // Giving up has cost 25 points and one of the day's tries.
  openUntil(975, kMostDuelTries - 1);
  player.Steps(150);  // how the duel has ended is told for a while

  // A ranking made by hand, to fill the picture with names of several scripts and widths.
  proto::PkRankData ranking;
  ranking.mutable_pkrolestatus()->set_tier(2);
  ranking.mutable_pkrolestatus()->set_score(1480);
  for (const char* name : {"Полынь", "Old Bramble", "小枫", "Марта", "Ёжик", "Tilly", "Фенн",
                           "井边的猫井边的猫井边的猫", "WWWWWWWWWWWW", "Juniper", "Pip", "Fern",
                           "Мята", "Rowan", "Thistle"}) {
    ranking.add_name(name);
    ranking.add_soulpower(39);
    // The name is already added, so the first gets 1840 - 35 = 1805 and the fifteenth 1315. The
    // own 1480 lies between the tenth and the eleventh.
    ranking.add_score(1840 - 35 * ranking.name_size());
  }
  See("arena", arena, [&] { arena.RefreshStatus(ranking); });

  engine::ScrollView& list = *arena.rankContent->FindAbove<engine::ScrollView>();
  list.SetPosition(0);
  // Proves that the list is long enough to scroll. Otherwise the position could be 1 below without
  // the next tier having reset it.
  ASSERT_LT(list.position(), 1);
  player.Tap(*arena.btRight);
  EXPECT_EQ(list.position(), 1);  // the next tier from its first line
}

TEST_F(ArenaScreens, DuelsBetweenFriends) {
  // Relations, followed players, the friend, the friend's card: the duel is asked for from the
  // last of these.
  player.Tap(*hud->btRelation);
  player.Steps(2);
  player.Tap(*ChooseRelationDialog::GetInstance().btFollow);
  FriendPanel& friends = player.Find<FriendPanel>();
  player.Await([&] { return friends.listParent->child_count() > 0; });
  player.Steps(2);
  player.Tap(*friends.listParent->child(0).Find<UiFriendItem>()->btClick);
  player.Steps(2);
  player.Tap(*FriendActionDialog::GetInstance().btCheckInfo);
  OtherPlayerInfoDialog& card = OtherPlayerInfoDialog::GetInstance();
  player.Await([&] { return card.object().shown(); });
  player.Steps(2);
  player.Tap(*card.btPk);
  EXPECT_FALSE(friends.object().shown());  // or it would cover the fight
  GiveUp("friend_duel");
}

TEST_F(ArenaScreens, TakeChallengePointsFromPlayersOnTheMap) {
  Raise(20, 1000);
  player.server.With([](server::World& world) {
    // The move is made by the server, and the client follows by itself. The button for players on
    // this map shows when it has arrived.
    server::EnterMap(world, world.roles.at(world.lastRoleId), kStoneRing);
  });
  const UiSpawnMobNumController& counter = UiSpawnMobNumController::GetInstance();
  player.AwaitLong([&] { return counter.btShowLocalPlayer->object().shown(); });
  player.Steps(200);
  player.Tap(*counter.btShowLocalPlayer);
  MapBattleDialog& list = MapBattleDialog::GetInstance();
  // The rows come after the dialog has opened. Waiting for one also keeps the subtraction below
  // from wrapping around at zero.
  player.Await([&] { return list.content->child_count() > 0; });
  player.Steps(2);
  See("map_battles", list);
  player.Tap(*list.btHelp);
  player.Steps(2);
  See("map_battles_help", list);
  player.Tap(*list.btHelpPanel);

  // The player's own row is the last, and it can't be challenged.
  const std::size_t own = list.content->child_count() - 1;
  EXPECT_FALSE(list.content->child(own).Find<UiMapBattleItem>()->btClick->usable());
  player.Tap(*list.content->child(0).Find<UiMapBattleItem>()->btClick);
  player.Steps(2);
  MapBattleActionDialog& action = MapBattleActionDialog::GetInstance();
  See("map_battle_action", action);
  player.Tap(*action.btChallenge);
  player.Steps(2);
  player.Tap(*ConfirmDialog::GetInstance().btOk);
  GiveUp("map_battle");
  // One spent, one lost.
  player.Await([&] { return counter.txChallengeValue->text() == "挑战点:1"; });
}

}  // namespace
}  // namespace game
