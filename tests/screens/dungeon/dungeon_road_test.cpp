/*
 * Plays dungeon runs from the map to the way home, mostly over a line that can be slowed, cut or
 * silenced. The fixture brings a strengthened role into the world, and its helpers lead from the
 * map to the dungeon's page, into a run and out again, each waiting until the control it needs can
 * be reached. The tests check that a run can be resumed, given up, won or shared with companions,
 * whatever the line does. The last one needs no bad line but closes the game and starts it again
 * from the same folder.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <string>

#include "combat/fighters/combat_targets.h"
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "engine/draw/camera.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "screens/dungeon/dungeon_dialog.h"
#include "screens/dungeon/match_dialog.h"
#include "screens/hud/in_game_panel.h"
#include "screens/worldmap/map_node_dialog.h"
#include "server/base/members.h"
#include "stores/roles.h"
#include "support/bad_line.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"
#include "ui/scene_curtain.h"
#include "world/dungeons/dungeon_progress.h"
#include "world/dungeons/dungeon_run.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

// With a role that may enter the dungeon by the grassland.
void EnterWorld(Player& player) {
  player.EnterWorld();
  player.server.With([](server::World& world) {
    server::Role& role = world.roles.at(world.lastRoleId);
    role.state().set_unlock_level(20);
    role.state().set_constitution(2000);
    // The server's state has been changed directly, so the client has to be told. The wait below
    // ends once its own profile shows level 20.
    world.Send(role, ERoleAddAbility, role.state());
  });
  player.Await(
      [] { return RoleStateManager::GetInstance().CurrentRole()->unlockLevel.Value() == 20; });
  player.Steps(60);
}

// Counts the units on the map that carry the PlayerHero tag: 1 for the role alone, 4 with a full
// team.
std::size_t CountHeroes() {
  constexpr CombatTag kOwn[] = {CombatTag::PlayerHero};
  return CombatTargetManager::GetInstance().GetUnitsOfTags(kOwn).size();
}

// Uses nothing but the screen.
class DungeonRoad : public testing::Test {
 protected:
  DungeonRoad() { EnterWorld(player); }

  void AwaitHome() {
    // Home is reached when three things are over: the entry into the map, the request to load it,
    // and the curtain drawn across the change. Tapping earlier could hit the old map or the
    // curtain.
    player.AwaitLong([] {
      return !MapEntryManager::GetInstance().IsBusy() &&
             !ReliableRequestManager::GetInstance().IsPending(EMapLoad) &&
             !UiSwitchScene::GetInstance().IsShown();
    });
  }
  // Works from wherever the last step has left the player: it waits for the way home, opens the
  // map unless it is open already, and returns once the times left are shown, which takes the
  // server's answer.
  void OpenPage() {
    AwaitHome();
    if (!MapNodeInfoDialog::GetInstance().object().shown()) {
      Tap(*player.Find<InGamePanel>().btOpenMap);
      player.Steps(2);
    }
    player.Await([this] { return CanTapDungeon(); });
    player.TapGround(dungeon);
    player.Await([&] { return page.txLeftTimes->object().shown(); });
  }
  // The dungeon is a place on the ground, not a control, so CanTap cannot be asked. Its position
  // is turned into a pixel and then into a screen point, and the way is free if no control lies
  // there.
  bool CanTapDungeon() {
    const engine::Vec2 pixel = player.painter.main_camera()->ToScreen(dungeon);
    return !player.screen.FindControl(player.screen.FromPixels(pixel));
  }
  // Once nothing lies over it.
  void Tap(const engine::Control& control) {
    player.Await([&] { return player.CanTap(control); });
    player.Tap(control);
  }
  // Both taps wait for their button, so the question may take its time to appear.
  void TapAndConfirm(const engine::Control& control) {
    Tap(control);
    Tap(*ConfirmDialog::GetInstance().btOk);
  }
  // Needs the page to be open with a usable start button. The progress display tells that the run
  // has begun.
  void Enter() {
    Tap(*page.btChallenge);
    player.Await([&] { return progress.object().shown(); });
    player.Steps(60);
  }

  // Must stand before player, whose callback steps it: members are built in this order and
  // destroyed in the reverse one, so the line outlives its user.
  BadLine line;
  Player player{[this] { line.StepBetween(GameManager::config()); }};
  // Looked up after player has been built, as are the dialogs below.
  const engine::Vec2 dungeon =
      ScriptObjectManager::GetInstance().GetDungeonTemplate(1)->mapNodePosition;
  const DungeonDialog& page = DungeonDialog::GetInstance();
  const DungeonProgressDialog& progress = DungeonProgressDialog::GetInstance();
};

TEST_F(DungeonRoad, GoesOnWhereItWasLeftUnlessItIsGivenUp) {
  OpenPage();
  EXPECT_EQ(page.txLeftTimes->text(), "剩余次数:3");
  // Goes in and out twice, as leaving by the exit must not end the run however often it is done.
  for (int i = 0; i < 2; ++i) {
    Enter();
    TapAndConfirm(*progress.btExit);
    OpenPage();
    EXPECT_EQ(page.txButton->text(), "继续挑战");
  }
  TapAndConfirm(*page.btGiveUp);
  OpenPage();
  // One less than the 3 at the start: the two visits belonged to a single run, and giving it up
  // does not return it.
  EXPECT_EQ(page.txLeftTimes->text(), "剩余次数:2");
}

TEST_F(DungeonRoad, OffersToGoOnOnlyWhereARunWaits) {
  DungeonDialog& shown = DungeonDialog::GetInstance();
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  player.server.With([](server::World& world) {
    world.data->dungeonTemplates[1]->during = 30;  // seconds, to be sat out below
  });
  OpenPage();
  Enter();
  TapAndConfirm(*progress.btExit);
  OpenPage();
  Tap(*page.btClose);

  // With the slowed line, the answer about dungeon 1 can still be on its way when the page has
  // already turned to dungeon 2. It must not make that page offer to go on.
  line.SetDelay(1);
  shown.Show(*data.GetDungeonTemplate(1));
  player.Steps(25);
  shown.Show(*data.GetDungeonTemplate(2));
  player.AwaitLong([&] { return page.txLeftTimes->object().shown(); });
  EXPECT_EQ(page.txButton->text(), "开始挑战");

  shown.Show(*data.GetDungeonTemplate(1));
  // The page stays open between these two waits, so the button has to change by itself when the 30
  // seconds run out.
  player.AwaitLong([&] { return page.txButton->text() == "继续挑战"; });
  player.AwaitLong([&] { return page.txButton->text() == "开始挑战"; });  // its time is over
  EXPECT_EQ(page.txLeftTimes->text(), "剩余次数:2");
}

// For longer than it is asked for at a time.
TEST_F(DungeonRoad, OpensThoughNobodyAnswersForAMinute) {
  // Opened and closed once, so that the map is up and the dungeon can be tapped when the line goes
  // away.
  OpenPage();
  Tap(*page.btClose);
  line.SetAway(true);
  player.TapGround(dungeon);
  // At 50 steps to the second this is 80 seconds.
  player.Steps(80 * 50);
  EXPECT_FALSE(page.btChallenge->usable());
  line.SetAway(false);
  // Nothing is tapped again: the question from before has to get through by itself once the line
  // is back.
  player.AwaitLong([&] { return page.btChallenge->usable(); });
}

// The number of messages after which the line never answers any more.
class DungeonInSilence : public DungeonRoad, public testing::WithParamInterface<int> {};

TEST_P(DungeonInSilence, IsWonByAPlayerWhoTapsOn) {
  const DungeonRunManager& run = DungeonRunManager::GetInstance();
  player.server.With([](server::World& world) {
    server::Role& role = world.roles.at(world.lastRoleId);
    role.state().set_strength(2000);
    server::SendMember(world, role);
  });
  line.FallSilentAfter(GetParam());
  const engine::Button& openMap = *player.Find<InGamePanel>().btOpenMap;
  int steps = 0;
  // Acts on the first call and then on each hundredth one; the calls between just look whether the
  // run has begun. An action is the nearest step that is possible: start the run, else open the
  // map, else tap the dungeon. So a tap whose message was lost is simply made again later.
  player.AwaitLong([&] {
    if (steps++ % 100 > 0) return run.GetDungeonState() != nullptr;
    if (player.CanTap(*page.btChallenge)) {
      player.Tap(*page.btChallenge);
    } else if (player.CanTap(openMap)) {
      player.Tap(openMap);
    } else if (CanTapDungeon()) {
      player.TapGround(dungeon);
    }
    return false;
  });
  player.AwaitLong([&] { return !run.GetDungeonState(); });
  // Makes sure that the silence has really struck; otherwise the case would have proved nothing.
  EXPECT_EQ(line.BreaksLeft(), 0);
  OpenPage();
  // The record on the page is what tells a won run from one that merely ended.
  player.Await([&] { return page.txChallengeRecord->object().shown(); });
}

// Gives 1, 9, 17, 25 and 33 messages, as the end of the range is left out, so the silence falls at
// different stages of the way.
INSTANTIATE_TEST_SUITE_P(All, DungeonInSilence, testing::Range(1, 40, 8));

TEST_F(DungeonRoad, CanBeGoneInCompany) {
  const MatchDialog& search = MatchDialog::GetInstance();
  OpenPage();
  Tap(*search.btStartMatch);
  // Places count from 0, so this is the fourth and last one.
  player.AwaitLong([&] { return search.teamMembers[3]->shown(); });
  Enter();
  EXPECT_EQ(CountHeroes(), 4u);
  EXPECT_EQ(player.Find<InGamePanel>().uiTeamMemberTransform->child_count(), 4u);  // a row for each
  EXPECT_FALSE(search.object().shown());
  TapAndConfirm(*progress.btExit);
  // The companions leave the map along with the run, yet the team itself lasts until it is
  // cancelled below.
  player.Await([&] { return CountHeroes() == 1; });
  OpenPage();
  Tap(*search.btCancel);
  player.Await([&] { return search.btStartMatch->usable(); });
}

// Though its page is still open as the run begins, and though the player looks at it meanwhile.
TEST_F(DungeonRoad, CompanyIsAnnouncedNoMoreWhileItFights) {
  const MatchDialog& search = MatchDialog::GetInstance();
  const engine::Button& openMap = *player.Find<InGamePanel>().btOpenMap;
  const auto look = [&] {
    if (!MapNodeInfoDialog::GetInstance().object().shown()) Tap(openMap);
    player.Await([this] { return CanTapDungeon(); });
    player.TapGround(dungeon);
    player.Await([&] { return player.CanTap(*search.btExpand); });
  };
  OpenPage();
  Tap(*search.btStartMatch);
  player.AwaitLong([&] { return search.teamMembers[3]->shown(); });
  // First the company is kept during the run, then it is sent away in the midst of it.
  for (const bool isSentAway : {false, true}) {
    SCOPED_TRACE(isSentAway);
    // Slows the start down, so that the player can reopen the page before the run begins.
    line.SetDelay(1);
    Tap(*page.btChallenge);
    look();
    // The exit can be tapped only when nothing covers it, so this also waits for the page to make
    // way.
    player.AwaitLong([&] { return player.CanTap(*progress.btExit); });
    EXPECT_FALSE(search.object().shown());
    line.SetDelay(0);
    look();
    if (isSentAway) Tap(*search.btCancel);
    Tap(*page.btClose);
    EXPECT_FALSE(search.object().shown());
    Tap(*MapNodeInfoDialog::GetInstance().btCloseMap);
    TapAndConfirm(*progress.btExit);
    AwaitHome();
    // Back home the folded search returns if the company still exists, and stays away if it was
    // cancelled.
    EXPECT_EQ(player.CanTap(*search.btUnfold), !isSentAway);
    OpenPage();
  }
}

// On the next server, too. Whoever has left it stays at home.
TEST(Dungeon, TakesBackWhoeverClosedTheGameThereWithHisCompany) {
  // The process number keeps test runs that go on at the same time out of each other's folder.
  const std::string folder = testing::TempDir() + "dungeon_" + std::to_string(getpid());
  const auto isInside = [] {
    return DungeonProgressDialog::GetInstance().object().shown() && CountHeroes() == 4;
  };
  {
    // The three players of this test use one folder in turn. Each is destroyed at the end of its
    // block before the next one starts, so what is known later must have been kept there.
    Player player({}, folder);
    EnterWorld(player);
    DungeonDialog& page = DungeonDialog::GetInstance();
    page.Show(*ScriptObjectManager::GetInstance().GetDungeonTemplate(1));
    player.Steps(2);
    player.Tap(*MatchDialog::GetInstance().btStartMatch);
    player.AwaitLong([] { return MatchDialog::GetInstance().teamMembers[3]->shown(); });
    player.Tap(*page.btChallenge);
    player.Await(isInside);
  }
  {
    Player player({}, folder);
    // Comes back with the role from the folder instead of entering with a new one.
    player.ComeBack();
    player.Await(isInside);
    player.Steps(60);
    player.Tap(*DungeonProgressDialog::GetInstance().btExit);
    player.Steps(2);
    player.Tap(*ConfirmDialog::GetInstance().btOk);
    player.Await([] { return CountHeroes() == 1; });
  }
  Player player({}, folder);
  const InGamePanel& hud = player.ComeBack();
  // Six seconds in which a mistaken return to the dungeon would show.
  player.Steps(300);
  EXPECT_EQ(CountHeroes(), 1u);
  EXPECT_TRUE(player.CanTap(*hud.inputChat));  // nothing lies over the menu
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace game
