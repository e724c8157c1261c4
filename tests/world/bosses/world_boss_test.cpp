/*
 * Plays the fights against wandering and summoned world bosses, each on a map of its own. The
 * fixture puts the role on the grassland and sends both lists; a test then enters through
 * MapEntryManager, lets time pass with Seconds and feeds in updates, deaths, lists or map loads.
 * What counts is which of these may end a fight, which must leave it alone, and whether the way
 * home is asked for with EChangeMap. Many tests run for both kinds in a loop, and the messages
 * counted by client.Sent add up over the rounds.
 */
#include "world/bosses/world_boss.h"

#include <gmock/gmock.h>

#include "../world_test.h"
#include "combat/ai/unit_ai.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "engine/scene/object.h"
#include "net/listener_registry.h"
#include "proto/numbers.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "world/bosses/summoned_boss.h"
#include "world/bosses/time_left_dialog.h"
#include "world/bosses/world_boss_state.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Indices of two known bosses. The tests use 999 and -1 for bosses that nobody knows.
constexpr int kTurtle = 1;
constexpr int kStump = 2;

// The role stands on the grassland; two bosses wander and two have been summoned.
class WorldBossTest : public WorldTest {
 protected:
  WorldBossTest() {
    Join(Map(kGrassland, {2}), 2);
    client.Steps(110);

    proto::WorldBossData wandering;
    proto::SummonWorldBossData summoned;
    // The order matters to whoever reads the list by place: the turtle is at 0, the stump at 1.
    for (const int index : {kTurtle, kStump}) {
      *wandering.add_worldbossvalues() = Wandering(index, 1000);
      *summoned.add_summonworldbossvalues() = Summoned(index, 1000);
    }
    client.Receive(EWorldBossList, wandering);
    client.Receive(ESummonWorldBossList, summoned);
  }

  // The versions differ, 7 here and 8 for the summoned ones. A damage report must carry the
  // version of the boss that was fought.
  static proto::WorldBossValue Wandering(int index, int hp) {
    proto::WorldBossValue boss;
    boss.set_index(index);
    boss.set_version(7);
    boss.set_maxhp(1000);
    boss.set_currenthp(hp);
    return boss;
  }
  static proto::SummonWorldBossValue Summoned(int index, int hp) {
    proto::SummonWorldBossValue boss;
    // The id is kept apart from the index, so a test can tell which of them was sent: the turtle
    // has index 1 and id 101.
    boss.set_id(index + 100);
    boss.set_index(index);
    boss.set_version(8);
    boss.set_maxhp(1000);
    boss.set_currenthp(hp);
    boss.set_lifetime(65);
    return boss;
  }
  // Takes the stump in both cases, with full hp, so whatever differs afterwards comes from the
  // kind of fight.
  void Enter(bool isSummoned) {
    if (isSummoned) {
      entry.EnterSummonWorldBossBattle(Summoned(kStump, 1000));
    } else {
      entry.EnterWorldBossBattle(Wandering(kStump, 1000));
    }
  }
  // There are 50 steps to a second. Adding 0.5 rounds the product, since a plain cast would lose a
  // step whenever it falls just below a whole number.
  void Seconds(double seconds) { client.Steps(static_cast<int>(seconds * 50 + 0.5)); }
  static std::vector<UnitRef> Units(CombatTag tag) {
    return CombatTargetManager::GetInstance().GetUnitsOfTags({&tag, 1});
  }
  static std::vector<UnitRef> Foes() { return Units(CombatTag::Mob); }
  static void Hit(const UnitRef& boss, int damage) {
    boss->TakeDamage(Units(CombatTag::PlayerHero).at(0), 0, damage);
  }
  static const std::string& MapName() {
    return MapManager::GetInstance().GetCurrentMap()->object().name();
  }

  MapEntryManager& entry = MapEntryManager::GetInstance();
  WorldBossManager& wandering = WorldBossManager::GetInstance();
  SummonWorldBossManager& summoned = SummonWorldBossManager::GetInstance();
  WorldBossStateDialog& state = WorldBossStateDialog::GetInstance();
  LeftTimeDialog& time = LeftTimeDialog::GetInstance();
};

TEST_F(WorldBossTest, IsFoughtOnAMapOfItsOwnUntilTheServerSaysItIsDead) {
  EXPECT_THAT(Foes(), SizeIs(2));
  entry.EnterWorldBossBattle(wandering.GetWorldBossData()->worldbossvalues(1));
  EXPECT_TRUE(entry.IsBusy());
  // The grassland's monsters go at once, before the curtain has closed and the map has changed.
  EXPECT_THAT(Foes(), IsEmpty());
  Seconds(1);
  EXPECT_EQ(MapName(), "map_boss");
  // The map is there before its boss. The loop waits for it, since the time it takes isn't fixed
  // here.
  EXPECT_THAT(Foes(), IsEmpty());
  while (Foes().empty()) client.Step();

  // The heroes would strike on their own and spoil the exact sum that is expected below.
  for (const UnitRef& hero : Units(CombatTag::PlayerHero)) {
    hero->combatModule->GetAiModule()->StopBattle();
  }
  const UnitRef boss = Foes().at(0);
  EXPECT_EQ(boss->combatModule->GetCombatName(), "树桩王");
  EXPECT_TRUE(state.object().shown());
  // Time can be bought for a summoned boss alone.
  EXPECT_FALSE(state.btExtendTime->object().shown());
  EXPECT_EQ(state.txName->text(), "Lv.5 树桩王");
  client.Receive(EWorldBossUpdate, Wandering(kStump, 617));
  EXPECT_EQ(state.txHp->text(), "617(61.70%)");

  const int hp = boss->vitals.hp.Value();
  // Blows are gathered for two seconds, and the first one after that sends the sum. Here 5 falls
  // at 0 s and 7 at 1 s, and at 2 s nothing has been sent. At 2.1 s the 9 goes out with them at
  // once, within the blow itself: 5 + 7 + 9 = 21.
  Hit(boss, 5);
  Seconds(1);
  Hit(boss, 7);
  Seconds(1);
  EXPECT_THAT(client.Sent(EMapWorldBossDamage), IsEmpty());
  Seconds(0.1);
  Hit(boss, 9);
  Hit(boss, 50);  // waits for the next two seconds
  const auto reports = client.Sent<proto::IntArrayData>(EMapWorldBossDamage);
  ASSERT_THAT(reports, SizeIs(1));
  EXPECT_THAT(reports[0].int32values(), ElementsAre(kStump, 7));
  EXPECT_THAT(reports[0].int64values(), ElementsAre(21));
  // The blows leave the unit's own hp as they were; how much the boss has left is for the server
  // to say.
  EXPECT_EQ(boss->vitals.hp.Value(), hp);

  client.Receive(EWorldBossDead, Number(kStump));
  // The unit is released with the message, but the fight ends later: the way home is asked for
  // when the fall is over.
  EXPECT_TRUE(boss->IsReleased());
  Seconds(1.6);  // in which it is seen to fall
  EXPECT_FALSE(entry.IsBusy());
  EXPECT_FALSE(state.object().shown());
  EXPECT_EQ(client.Sent<proto::Int32Data>(EChangeMap).at(0).value(), kGrassland);
  // The dead boss leaves the list too, so the turtle alone remains.
  EXPECT_THAT(wandering.GetWorldBossData()->worldbossvalues(), SizeIs(1));
}

TEST_F(WorldBossTest, ASummonedOneLeavesOnlySoMuchTime) {
  entry.EnterSummonWorldBossBattle(Summoned(kTurtle, 1000));
  Seconds(3);
  ASSERT_THAT(Foes(), SizeIs(1));
  EXPECT_TRUE(time.object().shown());
  // The update sets the clock back to its 65 seconds, although three have passed since the fight
  // began.
  client.Receive(ESummonWorldBossUpdate, Summoned(kTurtle, 500));
  EXPECT_EQ(time.txLeftTime->text(), "剩余时间:01:05");
  Seconds(1.1);
  EXPECT_EQ(time.txLeftTime->text(), "剩余时间:01:04");
  EXPECT_EQ(state.slHp->value(), 0.5f);

  engine::Click(*state.btExtendTime);
  engine::Click(*ConfirmDialog::GetInstance().btOk);
  // The request names the boss by its id, 101, and not by its index.
  EXPECT_EQ(client.Sent<proto::Int64Data>(ESummonWorldBossExtendTime).at(0).value(), 101);

  engine::Click(*state.btExitChallenge);
  engine::Click(*ConfirmDialog::GetInstance().btOk);
  EXPECT_FALSE(entry.IsBusy());
  EXPECT_FALSE(time.object().shown());
  EXPECT_THAT(client.Sent(EChangeMap), SizeIs(1));

  // A yes that comes in the next fight buys no time for that one.
  entry.EnterSummonWorldBossBattle(Summoned(kTurtle, 1000));
  Seconds(3);
  engine::Click(*state.btExtendTime);
  // The question is still open when its fight ends. Its button is pressed in the next fight, and
  // the count must stay at the one request from above.
  summoned.LeaveBattle(true);
  entry.EnterSummonWorldBossBattle(Summoned(kStump, 1000));
  Seconds(3);
  engine::Click(*ConfirmDialog::GetInstance().btOk);
  EXPECT_THAT(client.Sent(ESummonWorldBossExtendTime), SizeIs(1));
}

TEST_F(WorldBossTest, ASummonedOneTellsWhatIsLeftOfItWhenTheTimeIsOver) {
  const auto fight = [&](int secondsLeft) {
    // Clears the notice, or the text of the first fight would still be there in the second, which
    // expects none.
    Notify("", 0);
    entry.EnterSummonWorldBossBattle(Summoned(kTurtle, 1000));
    proto::SummonWorldBossValue last = Summoned(kTurtle, 480);
    // Both fights end with 480 of 1000 hp, so the seconds left alone decide: at 0 the time has run
    // out and 48% is told, at 1 the boss was killed.
    last.set_lifetime(secondsLeft);
    client.Receive(ESummonWorldBossUpdate, last);
    client.Receive(ESummonWorldBossDead, Number(kTurtle));
    return RequestTextDialog::GetInstance().txMsg->text();
  };
  EXPECT_EQ(fight(0), "时间到了，老园龟还剩48%");
  EXPECT_EQ(fight(1), "");  // it has been killed
}

// Whoever has left the team for which it was called may still have its page open.
TEST_F(WorldBossTest, ASummonedOneThatIsGoneIsNotFought) {
  // This list lacks the stump that is fought, so as an answer it says that the boss is gone.
  proto::SummonWorldBossData others;
  *others.add_summonworldbossvalues() = Summoned(kTurtle, 1000);
  // The answer may find the curtain still on its way or come long after it. Either way the fight
  // is called off.
  for (const double seconds : {0.1, 3.0}) {  // of waiting for the answer
    SCOPED_TRACE(seconds);
    Notify("", 0);
    Enter(/*isSummoned=*/true);
    Seconds(seconds);
    client.Receive(ESummonWorldBossList, others);
    EXPECT_EQ(RequestTextDialog::GetInstance().txMsg->text(), "目标已不存在");
    EXPECT_FALSE(entry.IsBusy());
  }
  // Whoever has begun sees it fall, and isn't sent home by a list before.
  proto::SummonWorldBossData all = others;
  *all.add_summonworldbossvalues() = Summoned(kStump, 1000);
  Enter(/*isSummoned=*/true);
  // The first list confirms the stump. The second no longer has it, but by then the fight may be
  // ended by the boss's death and not by a list.
  for (const auto& list : {all, others}) client.Receive(ESummonWorldBossList, list);
  EXPECT_TRUE(entry.IsBusy());
}

TEST_F(WorldBossTest, IsToldTheLastBlowsOfWhoeverLeaves) {
  for (const bool isSummoned : {false, true}) {
    Enter(isSummoned);
    Seconds(3);
    Hit(Foes().at(0), 30);
    engine::Click(*state.btExitChallenge);
    engine::Click(*ConfirmDialog::GetInstance().btOk);
    EXPECT_FALSE(entry.IsBusy());
    // Nothing waits for the two seconds here: leaving sends the blow of 30 straight away.
    const auto reports =
        client.Sent<proto::IntArrayData>(isSummoned ? ESummonWorldBossDamage : EMapWorldBossDamage);
    ASSERT_THAT(reports, SizeIs(1));
    // The damage is the last of the 64-bit values in both messages, hence the look from the end.
    // The heroes fight as well, so it may be more than 30.
    EXPECT_GE(*reports[0].int64values().rbegin(), 30);
  }
}

// However far it has come: in front of the curtain, behind it, before the boss appears.
TEST_F(WorldBossTest, NothingOfAFightComesAfterItsEnd) {
  for (const double seconds : {0.0, 0.3, 1.0, 1.5}) {
    SCOPED_TRACE(seconds);
    entry.EnterWorldBossBattle(Wandering(kStump, 1000));
    Seconds(seconds);
    // A copy, since MapName returns a reference into the current map's object, which a change of
    // map could take away.
    const std::string map = MapName();
    wandering.EndFight(true);
    // These 1.2 seconds give a leftover step of the fight time to show itself, such as a late
    // change to the boss map.
    client.Steps(60);
    EXPECT_EQ(MapName(), map);
    EXPECT_FALSE(state.object().shown());
    EXPECT_FALSE(entry.IsBusy());
    EXPECT_THAT(client.Sent(EMapWorldBossDamage), IsEmpty());
  }
}

TEST_F(WorldBossTest, AMapChangeThatTakesTheCurtainOverEndsTheFight) {
  for (const bool isSummoned : {false, true}) {
    SCOPED_TRACE(isSummoned);
    // The first round ends in the village, so the role is put back on the grassland for the
    // second.
    role->mapId = kGrassland;
    Enter(isSummoned);
    client.Receive(EMapLoad, Map(kVillage));
    Seconds(3);
    EXPECT_EQ(MapName(), "map_village");
    EXPECT_FALSE(entry.IsBusy());
    // The server has already sent the role to a map, so asking for the way home would be one
    // journey too many.
    EXPECT_THAT(client.Sent(EChangeMap), IsEmpty());
  }
}

// The fight's curtain takes over that of the new map.
TEST_F(WorldBossTest, LeadsBackToTheMapToWhichTheRoleWasJustComing) {
  for (const bool isSummoned : {false, true}) {
    SCOPED_TRACE(isSummoned);
    // No time passes between the two loads, so the village is still on its way when the fight
    // begins. It is the later one that counts as home.
    for (const int map : {kGrassland, kVillage}) client.Receive(EMapLoad, Map(map));
    Enter(isSummoned);
    Seconds(3);
    EXPECT_EQ(MapName(), "map_boss");
    EXPECT_TRUE(entry.IsBusy());
    // One of the two has a fight to end. The other call must do no harm, so the test needn't tell
    // them apart.
    wandering.EndFight(true);
    summoned.LeaveBattle(true);
    EXPECT_EQ(client.Sent<proto::Int32Data>(EChangeMap).back().value(), kVillage);
  }
}

// On a slow line the way was asked for twice, and a new fight has begun since the first answer.
TEST_F(WorldBossTest, ASecondAnswerAboutTheWayHomeEndsNoFight) {
  for (const bool isSummoned : {false, true}) {
    SCOPED_TRACE(isSummoned);
    Enter(isSummoned);
    for (int i = 0; i < 2; ++i) {
      // This is the map the role already stands on as far as the server knows, so the load is an
      // old answer and ends nothing. A load of another map does end the fight, as a later test
      // shows.
      client.Receive(EMapLoad, Map(kGrassland, {2}));
      Seconds(3);
    }
    EXPECT_EQ(MapName(), "map_boss");
    // The boss alone: the monsters of the grassland must not be set down on its map.
    EXPECT_THAT(Foes(), SizeIs(1));
    EXPECT_TRUE(entry.IsBusy());
  }
}

// Others fight it, too.
TEST_F(WorldBossTest, IsShownAsItIsWhenTheFightBegins) {
  for (const bool isSummoned : {false, true}) {
    SCOPED_TRACE(isSummoned);
    Enter(isSummoned);
    proto::WorldBossData bosses;
    *bosses.add_worldbossvalues() = Wandering(kStump, 300);
    proto::SummonWorldBossData called;
    *called.add_summonworldbossvalues() = Summoned(kStump, 300);
    // Entering asks for the list of its own kind once. The fight was entered with 1000 hp, and the
    // answer corrects that to 300.
    EXPECT_THAT(client.Sent(isSummoned ? ESummonWorldBossList : EWorldBossList), SizeIs(1));
    client.Receive(EWorldBossList, bosses);
    client.Receive(ESummonWorldBossList, called);
    Seconds(3);
    EXPECT_EQ(state.txHp->text(), "300(30.00%)");
  }
}

// The role was travelling when it set out for the fight.
TEST_F(WorldBossTest, TheNextMapOfAJourneyEndsTheFight) {
  for (const bool isSummoned : {false, true}) {
    SCOPED_TRACE(isSummoned);
    role->mapId = kGrassland;
    Enter(isSummoned);
    Seconds(3);
    ASSERT_THAT(Foes(), SizeIs(1));
    client.Receive(EMapLoad, Map(kVillage));
    Seconds(3);
    EXPECT_EQ(MapName(), "map_village");
    EXPECT_FALSE(entry.IsBusy());
    EXPECT_FALSE(state.object().shown());
    EXPECT_THAT(Foes(), IsEmpty());
  }
}

TEST_F(WorldBossTest, IgnoresWhatIsSaidOfOtherFights) {
  // Names the turtle, -1 and 999, none of which is the stump that is fought. It is told once
  // outside a fight and once during one.
  const auto tell = [this] {
    client.Receive(EWorldBossUpdate, Wandering(kTurtle, 1));
    client.Receive(EWorldBossDead, Number(kTurtle));
    client.Receive(ESummonWorldBossUpdate, Summoned(kTurtle, 1));
    client.Receive(ESummonWorldBossDead, Number(kTurtle));
    client.Receive(ESummonWorldBossDead, Number(-1));
    client.Receive(EWorldBossDead, Number(999));
  };
  tell();
  EXPECT_FALSE(state.object().shown());
  EXPECT_THAT(client.Sent(EChangeMap), IsEmpty());

  entry.EnterWorldBossBattle(Wandering(kStump, 1000));
  Seconds(3);
  tell();
  EXPECT_EQ(state.txName->text(), "Lv.5 树桩王");
  EXPECT_EQ(state.txHp->text(), "1,000(100.00%)");
  EXPECT_NE(wandering.GetCurrentBoss(), nullptr);
  EXPECT_THAT(client.Sent(EChangeMap), IsEmpty());
  wandering.EndFight(false);

  entry.EnterWorldBossBattle(Wandering(999, 1000));  // nobody knows it
  entry.EnterSummonWorldBossBattle(Summoned(-1, 1000));
  EXPECT_FALSE(entry.IsBusy());
}

TEST_F(WorldBossTest, TellsEverybodyWhenOneComesOrFalls) {
  std::vector<std::string> notices;
  MessageListenerRegistry::GetInstance().AddTypeListener<proto::NoticeData>(
      [&](const proto::NoticeData& notice) { notices.push_back(notice.noticecontent()); });
  for (const int id : {ENotifyWorldBossSpawn, ENotifyWorldBossDead, ENotifySummonWorldBossSpawn,
                       ENotifySummonWorldBossDead}) {
    // Four messages name the stump and four an unknown boss. Four notices in all prove that those
    // about 999 are dropped.
    client.Receive(id, Number(kStump));
    client.Receive(id, Number(999));
  }
  const auto awake = testing::StartsWith("树桩王在风草原醒了");
  const auto fallen = testing::StartsWith("树桩王倒下了");
  EXPECT_THAT(notices, ElementsAre(awake, fallen, awake, fallen));
}

}  // namespace
}  // namespace game
