/*
 * Plays the server's side of dungeon runs and checks what the client shows, keeps on the map and
 * sends back. A run begins when Tell delivers a state built by State; time passes through Seconds,
 * and releasing a unit stands for killing it. The client reports the monsters left until the run
 * is ended by the server, by the time or by the player. Managers and dialogs are singletons, so a
 * test with several runs carries their state from one to the next.
 */
#include "world/dungeons/dungeon_run.h"

#include <gmock/gmock.h>

#include "../world_test.h"
#include "base/time_helper.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "engine/scene/object.h"
#include "proto/numbers.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "world/bosses/boss_health_dialog.h"
#include "world/dungeons/dungeon_progress.h"
#include "world/dungeons/team_match.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/mobs/mob_counter.h"
#include "world/party/team.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

constexpr int kCellar = 1;
constexpr int kTurtle = 6;  // has a bar of its own

class DungeonRunTest : public WorldTest {
 protected:
  DungeonRunTest() {
    Join(Map(kGrassland, {2}), 2);
    client.Steps(110);
  }

  // Monsters by kind and number, with `seconds` left.
  static proto::DungeonState State(int dungeon, std::vector<std::pair<int, int>> mobs = {},
                                   int seconds = 252) {
    proto::DungeonState state;
    state.set_dungeonindex(dungeon);
    // The end is an absolute second of the client's clock, so the time left runs from the call of
    // State, not from Tell. The default of 252 reads as 04:12, since 252 is 4 * 60 + 12.
    state.set_dungeonendtime(TimeHelper::GetInstance().UnixNowSeconds() + seconds);
    for (const auto& [kind, left] : mobs) {
      proto::MobDamage& entry = *state.add_mobdamages();
      entry.set_mobindex(kind);
      entry.set_mobleftnum(left);
    }
    return state;
  }
  void Tell(const proto::DungeonState& state) { client.Receive(EDungeonRefreshState, state); }
  // One second is fifty steps. The cast cuts off fractions, so half a step is added first: 0.6 *
  // 50 may come out just below 30 and would lose a step.
  void Seconds(double seconds) { client.Steps(static_cast<int>(seconds * 50 + 0.5)); }

  // Hands out a list of its own, so a test can release units while going through it.
  static std::vector<UnitRef> Units(CombatTag tag) {
    return CombatTargetManager::GetInstance().GetUnitsOfTags({&tag, 1});
  }
  static const std::string& MapName() {
    return MapManager::GetInstance().GetCurrentMap()->object().name();
  }
  std::vector<int> LastReport() {
    const auto reports = client.Sent<proto::DungeonState>(EDungeonMobKill);
    std::vector<int> left;
    // back() on an empty list is undefined. An empty result makes the matcher fail with a readable
    // message instead.
    if (reports.empty()) return left;
    for (const auto& kind : reports.back().mobdamages()) left.push_back(kind.mobleftnum());
    return left;
  }

  DungeonRunManager& run = DungeonRunManager::GetInstance();
  MapEntryManager& entry = MapEntryManager::GetInstance();
  DungeonProgressDialog& progress = DungeonProgressDialog::GetInstance();
  CommonBossStateDialog& boss = CommonBossStateDialog::GetInstance();
};

TEST_F(DungeonRunTest, GoesWaveByWaveUntilTheServerEndsIt) {
  Tell(State(kCellar, {{1, 2}, {2, 1}}));
  EXPECT_TRUE(entry.IsBusy());
  // The run counts as begun with the message, but its monsters wait until the dungeon's map
  // stands.
  EXPECT_THAT(Units(CombatTag::Mob), IsEmpty());
  while (MapName() != "map_dungeon") client.Step();
  EXPECT_EQ(progress.txProgress->text(), "进度:1/2  04:12");
  Seconds(2.1);
  ASSERT_THAT(Units(CombatTag::Mob), SizeIs(3));
  Units(CombatTag::Mob).at(0)->Release();
  Seconds(0.6);
  // One of the two monsters of kind 1 has fallen, so 2 and 1 became 1 and 1, in the order of the
  // list that was told.
  EXPECT_THAT(LastReport(), ElementsAre(1, 1));

  // The next list comes while old monsters still stand: their deaths don't count in it.
  proto::DungeonState next = State(kCellar, {{kTurtle, 2}});
  // The first state left this at its default of 0, which the dialog showed as 1/2.
  next.set_turnindex(1);
  Tell(next);
  for (const UnitRef& old : Units(CombatTag::Mob)) old->Release();
  Seconds(0.6);
  // Had the two old monsters counted, fewer than two turtles would be reported here.
  EXPECT_THAT(LastReport(), ElementsAre(2));
  // The bar waits for the turtles themselves, not for the list that announces them.
  EXPECT_FALSE(boss.object().shown());
  Seconds(1.5);
  ASSERT_THAT(Units(CombatTag::Mob), SizeIs(2));
  EXPECT_TRUE(boss.object().shown());

  // Zero ends the run on the spot: no step passes before the checks below. The dungeon's own
  // number would let the victory show first.
  client.Receive(EDungeonOver, Number(0));
  EXPECT_FALSE(entry.IsBusy());
  EXPECT_THAT(Units(CombatTag::Mob), IsEmpty());
  EXPECT_FALSE(progress.object().shown());
  EXPECT_FALSE(boss.object().shown());
  EXPECT_EQ(client.Sent<proto::Int32Data>(EChangeMap).at(0).value(), kGrassland);
}

// For a moment, in which its time can't run out any more. Who doesn't want to see it may leave.
TEST_F(DungeonRunTest, IsSeenToBeWon) {
  for (const bool isLeft : {false, true}) {
    // What was sent stays on record over both rounds, so each round compares with the count at its
    // own start.
    const std::size_t ways = client.Sent(EChangeMap).size();
    // Of these 5 seconds 4.6 are gone when the victory is told. The 1.4 after it reach 6.0, past
    // the end, and the run must still stand.
    Tell(State(kCellar, {{kTurtle, 1}}, 5));
    Seconds(4);
    Units(CombatTag::Mob).at(0)->Release();
    Seconds(0.6);
    client.Receive(EDungeonOver, Number(kCellar));
    EXPECT_FALSE(boss.object().shown());
    Seconds(1.4);
    EXPECT_EQ(MapName(), "map_dungeon");
    EXPECT_TRUE(entry.IsBusy());
    EXPECT_THAT(client.Sent(EChangeMap), SizeIs(ways));
    if (isLeft) {
      engine::Click(*progress.btExit);
      engine::Click(*ConfirmDialog::GetInstance().btOk);
      EXPECT_FALSE(entry.IsBusy());
    }
    Seconds(0.2);
    // Without a tap the run closes by itself between 1.4 and 1.6 seconds after the victory.
    EXPECT_FALSE(entry.IsBusy());
    EXPECT_NE(RequestTextDialog::GetInstance().txMsg->text(), "时间到了");
    Seconds(2);
    // Who left by the button must not be sent home a second time when the moment of victory would
    // have been over.
    EXPECT_THAT(client.Sent(EChangeMap), SizeIs(ways + 1));
  }
}

TEST_F(DungeonRunTest, ClosesAtOnceWhereNothingWasLeftToFight) {
  // The kind is listed with none left, so there is no victory to look at and the end takes effect
  // without a step.
  Tell(State(kCellar, {{1, 0}}));
  Seconds(4);
  client.Receive(EDungeonOver, Number(kCellar));
  EXPECT_FALSE(entry.IsBusy());
}

// By the exit, by the time, by the server's state, by a change of maps.
TEST_F(DungeonRunTest, HasFourWaysOut) {
  const std::function<void()> ways[] = {
      [&] {
        engine::Click(*progress.btExit);
        engine::Click(*ConfirmDialog::GetInstance().btOk);
      },
      [&] {
        // Two of the ten seconds are gone already, so eleven more surely pass the end.
        Seconds(11);
        EXPECT_EQ(RequestTextDialog::GetInstance().txMsg->text(), "时间到了");
      },
      [&] { Tell(State(0)); },
      [&] {
        client.Receive(EMapLoad, Map(kVillage));
        Seconds(1);
      },
  };
  for (const auto& leave : ways) {
    Tell(State(kCellar, {{1, 1}}, 10));
    Seconds(2);
    EXPECT_TRUE(entry.IsBusy());
    leave();
    // Leaving by the exit or by the server's state has to work at once, as no step lies between
    // those two and this check.
    EXPECT_FALSE(entry.IsBusy());
    EXPECT_FALSE(progress.object().shown());
  }
  EXPECT_FALSE(UiSpawnMobNumController::GetInstance().object().shown());  // nobody fights there
}

TEST_F(DungeonRunTest, IgnoresWhatBelongsToNoRun) {
  Tell(State(0));
  Tell(State(-1, {{1, 1}}));
  Tell(State(999, {{1, 1}}));
  // An end without a run must not ask for a way home.
  client.Receive(EDungeonOver, Number(0));
  EXPECT_FALSE(entry.IsBusy());
  EXPECT_THAT(client.Sent(EChangeMap), IsEmpty());

  // Left before the curtain has closed.
  Tell(State(kCellar, {{1, 1}}));
  // Comes without a step after the start. The entry already under way has to be dropped, or the
  // dungeon's map would still appear within the five seconds.
  client.Receive(EDungeonOver, Number(0));
  Seconds(5);
  EXPECT_EQ(MapName(), "map_grassland");
  EXPECT_FALSE(progress.object().shown());
  EXPECT_THAT(client.Sent(EDungeonMobKill), IsEmpty());
}

TEST_F(DungeonRunTest, FoundCompanyTakesThePartysPlace) {
  MatchManager& match = MatchManager::GetInstance();
  match.ShowMatch();
  EXPECT_THAT(client.Sent(EMatchStatus), SizeIs(1));
  proto::MatchData data;
  for (int i = 1; i <= 4; ++i) {
    *data.add_teammembervalues()->mutable_statedata() = WorldTest::State(i, kGrassland);
  }
  client.Receive(EMatchSuccess, data);
  // Role 1 learns something new before they go.
  proto::TeamMemberValue own = data.teammembervalues(0);
  // This update comes after the match was told, so it must reach the members kept for the match.
  // Role 1 then has more hit points than role 3, who was built by the same helper and left alone.
  own.mutable_statedata()->set_constitution(500);
  client.Receive(ERefreshTeamMember, own);
  Tell(State(kCellar));
  Seconds(1);
  ASSERT_THAT(Units(CombatTag::PlayerHero), SizeIs(4));
  const auto& heroes = TeamManager::GetInstance().MemberModules();
  EXPECT_GT(heroes[0].value->GetCombat()->GetState(StateType::MaxHp),
            heroes[2].value->GetCombat()->GetState(StateType::MaxHp));

  // Whoever falls comes back, whatever happens to the team meanwhile.
  for (const UnitRef& hero : Units(CombatTag::PlayerHero)) hero->Release();
  proto::TeamData team;
  // This team holds role 1 alone. If the run took its fighters from it, only one hero would come
  // back instead of four.
  team.set_version(2);
  *team.add_teammembervalues() = own;
  client.Receive(ERefreshTeamAllMember, team);
  Seconds(7);
  EXPECT_THAT(Units(CombatTag::PlayerHero), SizeIs(4));
  client.Receive(EMatchCancelList);
  EXPECT_EQ(match.GetMatchData(), nullptr);
}

}  // namespace
}  // namespace game
