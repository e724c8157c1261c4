/*
 * Plays whole fights against the server: dungeons and the parties found for them, adventures, and
 * the bosses of the open world, of guilds and of summoners. A test sends what a client would
 * report, often the last state heard with its monsters set to zero, and compares the ids that come
 * back. A step of 4000 milliseconds passes the curtain, so a request made before it may be
 * answered after it. Several tests repeat a report, give up a connection or call Start midway, to
 * show that rewards and prices count once.
 */
#include <algorithm>
#include <functional>
#include <regex>

#include "core/data/boss_templates.h"
#include "core/data/content_templates.h"
#include "core/data/item_template.h"
#include "server/base/places.h"
#include "server/hero/inventory.h"
#include "server/people/team.h"
#include "server_test.h"

namespace game {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

constexpr int kCellar = 1;   // some tries a day
constexpr int kCulvert = 2;  // a price for each
constexpr int kIsland = 62;
constexpr int kWanderer = 1;
constexpr int kSummoned = 2;
constexpr int kOwnTeam = 1;  // may fight the one that is summoned
constexpr int kEverybody = 4;

class FightsTest : public ServerTest {
 protected:
  // Kills the waves of the run that the device is in, one after the other.
  int WinDungeon(Device& device) {
    int waves = 0;
    // One report ends one wave. With three waves, two reports are answered by the next
    // EDungeonRefreshState and the third by EDungeonOver, which gives 3. An answer with neither
    // would keep the loop going without progress, so it ends the count with -1.
    for (bool isOver = false; !isOver; ++waves) {
      auto state = device.Last<proto::DungeonState>(EDungeonRefreshState);
      for (proto::MobDamage& mob : *state.mutable_mobdamages()) mob.set_mobleftnum(0);
      const auto heard = device.Ask(EDungeonMobKill, state);
      isOver = std::ranges::count(heard, EDungeonOver) > 0;
      if (!isOver && std::ranges::count(heard, EDungeonRefreshState) == 0) return -1;
    }
    return waves;
  }

  // What a device tells of the damage to a boss of the open world.
  static proto::IntArrayData Damage(const proto::WorldBossValue& boss, std::int64_t damage) {
    return IdsAndNumbers({damage}, {boss.index(), boss.version()});
  }
  static proto::IntArrayData Damage(const proto::SummonWorldBossValue& boss, std::int64_t damage) {
    // Here the boss's id comes before the damage, unlike for a wandering boss. The type of the
    // boss picks the overload and with it the order.
    return IdsAndNumbers({boss.id(), damage}, {boss.index(), boss.version()});
  }
  // Called by the device, which is in its land and has a horn.
  proto::SummonWorldBossValue Summon(Device& device, int invited = kEverybody) {
    device.Ask(ERoleSummonWorldBoss, Numbers({kSummoned, invited}));
    // This is the first entry of the list heard last, so a boss summoned earlier that still stands
    // might be returned in place of the new one.
    return device.Last<proto::SummonWorldBossData>(ESummonWorldBossList).summonworldbossvalues(0);
  }
  void GiveHorns(const Device& device, int count) {
    WithRole(device, [count](server::World& world, server::Role& role) {
      server::GiveItem(world, role, *world.data->itemTemplates[25], count, false);
    });
  }

  // Of the last gain.
  static std::int64_t ExpGained(const Device& device) {
    // Last looks back over older messages too, so the gain may come from an earlier step of the
    // test. A device that has had none gives 0.
    const auto gain = device.Last<proto::Int64Array2Data>(ERoleGainExp);
    return gain.values_size() == 3 ? gain.values(2) : 0;
  }

  static std::vector<int> Values(const Device& device, std::int32_t id) {
    // The result is empty when the answer carries no 32-bit values, as while a run is open and its
    // end comes among the 64-bit ones.
    const auto answer = device.Last<proto::IntArrayData>(id);
    return {answer.int32values().begin(), answer.int32values().end()};
  }
};

TEST_F(FightsTest, DungeonsAreFoughtWaveByWave) {
  const auto ann = Join("Ann");
  EXPECT_THAT(ann->Ask(EDungeonRefreshState, Number(kCulvert)), ElementsAre(EServerTargetMsg));
  Raise(*ann);
  EXPECT_THAT(ann->Ask(EDungeonTimesCheck, Number(kCulvert)), ElementsAre(EDungeonTimesCheck));
  // The culvert has a price instead of daily tries, and -1 stands in both places where the cellar
  // has its counts.
  EXPECT_THAT(Values(*ann, EDungeonTimesCheck), ElementsAre(-1, -1));
  EXPECT_THAT(ann->Ask(EDungeonRefreshState, Number(kCulvert)),
              ElementsAre(EInventoryInfo, EDungeonRefreshState));
  // No time passes while the waves are killed, so these 30 seconds are the length of the run that
  // is asked for below.
  now += 30'000;
  EXPECT_EQ(WinDungeon(*ann), 3);
  // It is over; a client that has not heard of it is told again.
  EXPECT_THAT(ann->Ask(EDungeonMobKill, ann->Last<proto::DungeonState>(EDungeonRefreshState)),
              ElementsAre(EDungeonOver));

  ann->Ask(EDungeonCostTime, Number(kCulvert));
  EXPECT_THAT(ann->Last<proto::Int32Array2Data>(EDungeonCostTime).values(),
              ElementsAre(kCulvert, 30));
  ann->Ask(EDungeonCostTimeRank, Number(kCulvert));
  const auto ranking = ann->Last<proto::DungeonRankData>(EDungeonCostTimeRank);
  ASSERT_EQ(ranking.dungeonrankvalues_size(), 4);  // with those whom nobody plays
  EXPECT_EQ(ranking.dungeonrankvalues(0).rolename(), "Ann");
}

// It has been paid for.
TEST_F(FightsTest, ADungeonWhoseBeginningWasLostIsToldAgain) {
  const auto ann = Join("Ann");
  Raise(*ann);
  // Returns what is heard after the curtain. The answers to ECheckTeamData, which come before it,
  // are not looked at.
  const auto come_back = [&] {
    ann->Reconnect();
    ann->Ask(ECheckTeamData);
    now += 4000;
    return ann->Hear();
  };
  ann->Ask(EDungeonRefreshState, Number(kCulvert));
  EXPECT_THAT(come_back(), ElementsAre(EDungeonRefreshState));
  // A report on the wave, even one without a kill, shows that the beginning has arrived, so the
  // next connection must not tell it again.
  ann->Ask(EDungeonMobKill, ann->Last<proto::DungeonState>(EDungeonRefreshState));
  EXPECT_THAT(come_back(), IsEmpty());
}

TEST_F(FightsTest, DungeonsCanBeLeftAndEnteredAgain) {
  const auto ann = Join("Ann");
  Raise(*ann);
  const auto ask_tries = [&] {
    ann->Ask(EDungeonTimesCheck, Number(kCellar));
    return Values(*ann, EDungeonTimesCheck);
  };
  // The first number is the tries left and the second the runs used: 3 and 0 here, 2 and 1 after
  // one run, 0 and 6 at the end.
  EXPECT_THAT(ask_tries(), ElementsAre(3, 0));
  EXPECT_THAT(ann->Ask(EDungeonRefreshState, Number(kCellar)), ElementsAre(EDungeonRefreshState));
  const auto first = ann->Last<proto::DungeonState>(EDungeonRefreshState);

  // The way out is the way to the own map, and its curtain waits for the one before.
  EXPECT_THAT(ann->Ask(EChangeMap, Number(kStart)), IsEmpty());
  now += 4000;
  EXPECT_THAT(ann->Hear(), ElementsAre(EMapLoad));
  // While the run is open, the answer holds its end time in place of the counts.
  EXPECT_THAT(ask_tries(), IsEmpty());
  EXPECT_THAT(ann->Last<proto::IntArrayData>(EDungeonTimesCheck).int64values(),
              ElementsAre(first.dungeonendtime()));
  // Another dungeon is refused as long as this run is open, while the same one leads back into it,
  // with the turn counter it had.
  EXPECT_THAT(ann->Ask(EDungeonRefreshState, Number(kCulvert)), ElementsAre(EServerTargetMsg));
  now += 4000;
  ann->Ask(EDungeonRefreshState, Number(kCellar));
  EXPECT_EQ(ann->Last<proto::DungeonState>(EDungeonRefreshState).turncounter(),
            first.turncounter());

  // dungeonendtime is in seconds, now in milliseconds. The run ends at that moment though Ann is
  // not in the dungeon's fight, and it costs one try.
  now = first.dungeonendtime() * 1000;
  EXPECT_THAT(ann->Hear(), ElementsAre(EServerTargetMsg, EDungeonOver));
  EXPECT_THAT(ask_tries(), ElementsAre(2, 1));

  // Gems buy the tries once more, but only once.
  for (const int left : {1, 0, 2, 1, 0}) {
    // Two tries are left at first, which gives 1 and 0. The reset then brings three more, for 2, 1
    // and 0. With the run before the loop that makes 1 + 5 = 6.
    if (ask_tries().front() == 0) ann->Ask(EDungeonTimesReset, Number(kCellar));
    now += 4000;
    ann->Ask(EDungeonRefreshState, Number(kCellar));
    EXPECT_THAT(ann->Ask(EDungeonGiveUp), ElementsAre(EDungeonOver, EDungeonTimesCheck));
    EXPECT_EQ(Values(*ann, EDungeonTimesCheck).front(), left);
  }
  // The second reset must change nothing: there is still no try, and the runs stay at six.
  ann->Ask(EDungeonTimesReset, Number(kCellar));
  EXPECT_THAT(ask_tries(), ElementsAre(0, 6));
}

// Over the old connection it may take longer than the way home over the new one.
TEST_F(FightsTest, ALateWordFromADungeonDoesNotLeadBackThere) {
  const auto ann = Join("Ann");
  Raise(*ann);
  ann->Ask(EDungeonRefreshState, Number(kCellar));
  auto report = ann->Last<proto::DungeonState>(EDungeonRefreshState);
  // After 5 seconds the curtain of the dungeon has opened, so the way home is answered at once.
  now += 5000;
  EXPECT_THAT(ann->Ask(EChangeMap, Number(kStart)), ElementsAre(EMapLoad));
  for (proto::MobDamage& mob : *report.mutable_mobdamages()) mob.set_mobleftnum(0);
  // The kills are paid, but no next wave is sent, as that would draw the device back into the
  // dungeon. The same report sent again brings nothing at all.
  EXPECT_THAT(ann->Ask(EDungeonMobKill, report),
              AllOf(Contains(ERoleGainExp), Not(Contains(EDungeonRefreshState))));
  EXPECT_THAT(ann->Ask(EDungeonMobKill, report), IsEmpty());
  EXPECT_TRUE(
      WithRole(*ann, [](server::World&, server::Role& role) { return server::IsOnOwnMap(role); }));
}

// Who asks again while it is on its way, or goes elsewhere, has not paid for that.
TEST_F(FightsTest, WhatWaitsForTheCurtainIsPaidOnceItComes) {
  const auto ann = Join("Ann");
  Raise(*ann);
  JoinGuild(*ann);
  ann->Ask(EChangeMap, Number(kVillage));
  const auto order = [&](std::int32_t id, int what) {
    // Each request is made three times, as by an impatient player, and none of them may be
    // answered before the curtain opens.
    for (int i = 0; i < 3; ++i) EXPECT_THAT(ann->Ask(id, Number(what)), IsEmpty());
  };
  order(EGuildBossChallenge, 1);
  // The journey takes the place of the hunt that is still waiting, so that hunt neither begins nor
  // costs a try.
  order(ETrans, kForest);
  now += 4000;
  EXPECT_THAT(ann->Hear(), ElementsAre(EInventoryInfo, EMapLoad));
  // This is the sum that a single ride leaves in TheCarterTakesHisFare, though the ride was asked
  // for three times here.
  EXPECT_EQ(ann->Last<proto::RoleInventoryData>(EInventoryInfo).spritestones(), 999'950);
  order(ETrans, kForest);  // there by now
  order(EGuildBossChallenge, 1);
  now += 4000;
  EXPECT_THAT(ann->Hear(), ElementsAre(EGuildBossDamage));
  order(EGuildBossChallenge, 1);
  ann->Ask(EGuildBossChallengeLeftTimes);
  // Nine requests have led to one hunt, and 2 tries are left, as after the one hunt in
  // AGuildBossIsHuntedWithinItsTime.
  EXPECT_EQ(ann->Last<proto::Int32Data>(EGuildBossChallengeLeftTimes).value(), 2);
}

TEST_F(FightsTest, AJourneyOutlastsTheServerAndItsClock) {
  const auto ann = Join("Ann");
  Raise(*ann);
  ann->Ask(EChangeMap, Number(kForest));
  EXPECT_THAT(ann->Last<proto::RoleMapData>(EMapLoad).changemapindexes(), ElementsAre(kForest));
  // The server ends before the curtain has opened, so the next one has to know of the journey and
  // tell the device again.
  Start();
  ann->Reconnect();
  EXPECT_THAT(ann->Ask(ECheckTeamData), Contains(EMapLoad));
  EXPECT_EQ(ann->Last<proto::RoleMapData>(EMapLoad).mapindex(), kForest);

  ann->Ask(EChangeMap, Number(kVillage));
  // The clock goes back an hour while the journey waits. Hear lets the server notice it, and 4
  // seconds later the journey has to be over, not an hour and 4 seconds later.
  now -= 3'600'000;
  ann->Hear();
  now += 4000;
  EXPECT_THAT(ann->Hear(), ElementsAre(EMapLoad));
  now += 3'600'000;  // the clock is right again
  EXPECT_EQ(server->With([](const server::World& world) { return world.Now(); }), now);
}

// Else the journey would end the fight, or never be taken up again.
TEST_F(FightsTest, AFightBreaksOffAJourney) {
  const auto ann = Join("Ann");
  Raise(*ann);
  EXPECT_THAT(ann->Ask(EChangeMap, Number(kForest)), ElementsAre(EMapLoad));
  // The dungeon waits for the curtain that the journey has drawn, and takes the journey's place.
  EXPECT_THAT(ann->Ask(EDungeonRefreshState, Number(kCellar)), IsEmpty());
  now += 4000;
  EXPECT_THAT(ann->Hear(), ElementsAre(EDungeonRefreshState));
  now += 4000;
  // The journey was given up for good when the fight took its place, so the next curtain must not
  // bring it back.
  EXPECT_THAT(ann->Hear(), IsEmpty());
  EXPECT_THAT(ann->Ask(EChangeMap, Number(kForest)), ElementsAre(EMapLoad));
  EXPECT_EQ(ann->Last<proto::RoleMapData>(EMapLoad).mapindex(), kForest);
}

TEST_F(FightsTest, PlayersAreFoundForADungeon) {
  const auto ann = Join("Ann");
  Raise(*ann);
  EXPECT_THAT(ann->Ask(EMatchStatus), IsEmpty());
  EXPECT_THAT(ann->Ask(EMatchJoinList, Numbers({2, kCellar})), ElementsAre(EMatchData));
  // Each second fills one place. Ann lacks three companions for a party of four, so two messages
  // of progress are followed by success.
  for (const int id : {EMatchData, EMatchData, EMatchSuccess}) {
    now += 1000;
    EXPECT_THAT(ann->Hear(), ElementsAre(id));
  }
  const auto match = ann->Last<proto::MatchData>(EMatchSuccess);
  ASSERT_EQ(match.teammembervalues_size(), 4);
  EXPECT_EQ(match.teammembervalues(3).statedata().level(), 60);  // as strong as Ann
  EXPECT_EQ(match.teammembervalues(3).roleequipmentdata().equipmentvalue_size(), 1);
  EXPECT_THAT(ann->Ask(EMatchStatus), ElementsAre(EMatchSuccess));
  EXPECT_THAT(ann->Ask(EMatchCancelList), ElementsAre(EMatchCancelList));
  EXPECT_THAT(ann->Ask(EMatchStatus), IsEmpty());
}

TEST_F(FightsTest, OnlyAWholePartyForTheDungeonComesAlong) {
  const auto ann = Join("Ann");
  Raise(*ann);
  const auto enter = [&](int dungeon) {
    now += 4000;
    return ann->Ask(EDungeonRefreshState, Number(dungeon));
  };
  ann->Ask(EMatchJoinList, Numbers({2, kCellar}));
  // The party is not complete yet, so she goes in alone and the search is called off first.
  EXPECT_THAT(ann->Ask(EDungeonRefreshState, Number(kCellar)),
              ElementsAre(EMatchCancelList, EDungeonRefreshState));
  const auto gather = [&] {
    ann->Ask(EMatchJoinList, Numbers({2, kCellar}));
    // Three seconds, one for each empty place, complete the party.
    for (int i = 0; i < 3; ++i) {
      now += 1000;
      ann->Hear();
    }
  };
  gather();
  EXPECT_THAT(enter(kCellar), ElementsAre(EDungeonRefreshState, EMatchSuccess));
  EXPECT_THAT(ann->Ask(EDungeonGiveUp), Contains(EMatchCancelList));
  gather();
  // The party was found for the cellar, where it came along above. Going to the culvert breaks it
  // up.
  EXPECT_THAT(enter(kCulvert), Contains(EMatchCancelList));

  ann->Ask(EMatchJoinList, Numbers({2, kCellar}));
  Start();  // knows nothing of it
  ann->Reconnect();
  EXPECT_THAT(ann->Ask(ECheckTeamData), Contains(EMatchCancelList));
}

TEST_F(FightsTest, PlayersWhoLookForTheSameDungeonMeet) {
  const auto ann = Join("Ann");
  const auto bea = Join("Bea");
  for (Device* device : {ann.get(), bea.get()}) {
    Raise(*device);
    device->Ask(EMatchJoinList, Numbers({2, kCellar}));
  }
  // Two players leave two places empty, so two seconds are enough where Ann alone needs three.
  for (int second = 0; second < 2; ++second) {
    now += 1000;
    ann->Hear();
  }
  EXPECT_THAT(bea->Hear(), ElementsAre(EMatchData, EMatchSuccess));
  for (const Device* device : {ann.get(), bea.get()}) {
    const auto match = device->Last<proto::MatchData>(EMatchSuccess);
    ASSERT_EQ(match.teammembervalues_size(), 4);
    EXPECT_EQ(match.teammembervalues(0).statedata().id(), ann->roleId);
    EXPECT_EQ(match.teammembervalues(1).statedata().id(), bea->roleId);
  }
  // Whoever goes takes nobody's company away.
  ann->Ask(EMatchCancelList);
  EXPECT_THAT(bea->Ask(EMatchStatus), ElementsAre(EMatchSuccess));
  // The role is taken out of the world altogether, yet the party still counts four, so its list
  // must not depend on finding each member there.
  server->With([&](server::World& world) { return world.roles.erase(ann->roleId); });
  bea->Ask(EMatchStatus);
  EXPECT_EQ(bea->Last<proto::MatchData>(EMatchSuccess).teammembervalues_size(), 4);
}

class AdventureTest : public FightsTest {
 protected:
  // Where adventures begin.
  void SetUp() override {
    FightsTest::SetUp();
    ann = Join("Ann");
    Raise(*ann);
    Put(*ann, kAdventureMap);
    // The pieces take a while to turn up. Each test then begins with a whole map of four in pieces
    // and with nothing left unread.
    now += 20'000;
    EXPECT_THAT(ann->Hear(), ElementsAre(EMapFragment));
    pieces = FindMap();
    ASSERT_EQ(pieces.values_size(), 4);
  }

  // The whole map that lies there.
  proto::Int64Array2Data FindMap() const {
    proto::Int64Array2Data map;
    const auto found = ann->Last<proto::AdventureMapFragmentData>(EMapFragment);
    // The server knows the pieces by their versions, and their order matters: a map with two of
    // them swapped is refused.
    for (const auto& piece : found.adventuremapfragmentvalues()) map.add_values(piece.version());
    return map;
  }

  proto::AdventureStatus Status() const {
    return ann->Last<proto::AdventureStatus>(EAdventureStatus);
  }
  int CountMonsters() const {
    const proto::AdventureStatus status = Status();
    int count = 0;
    // The monsters in globalmobdamages are not part of this count, though WinRoom sets them to
    // zero as well.
    for (const auto* mobs :
         {&status.normalmobdamages(), &status.specialmobdamages(), &status.bossmobdamages()}) {
      for (const proto::MobDamage& mob : *mobs) count += mob.mobleftnum();
    }
    return count;
  }
  std::vector<int> WinRoom() {
    // This starts from the last status heard, so a second call without a new room in between sends
    // the same report again.
    proto::AdventureStatus status = Status();
    for (auto* mobs : {status.mutable_normalmobdamages(), status.mutable_specialmobdamages(),
                       status.mutable_bossmobdamages(), status.mutable_globalmobdamages()}) {
      for (proto::MobDamage& mob : *mobs) mob.set_mobleftnum(0);
    }
    return ann->Ask(EAdventureMobKilled, status);
  }

  std::unique_ptr<Device> ann;
  proto::Int64Array2Data pieces;
};

TEST_F(AdventureTest, LeadsThroughTwoDoors) {
  proto::Int64Array2Data wrong = pieces;
  wrong.mutable_values()->SwapElements(0, 1);
  EXPECT_THAT(ann->Ask(EUseMapFragment, wrong),
              ElementsAre(EMapFragment, EAdventureOver, EServerTargetMsg, EMapFragment));
  Put(*ann, kVillage);  // where they lead nowhere
  // A refusal must not use up the pieces: the same ones open the adventure as soon as Ann is back
  // on the right map.
  EXPECT_THAT(ann->Ask(EUseMapFragment, pieces), ElementsAre(EAdventureOver, EServerMsg));
  EXPECT_EQ(ann->Last<proto::CommonResponse>(EServerMsg).msgstring(),
            "在这里做不到，去枭根深处试试");
  Put(*ann, kAdventureMap);
  EXPECT_THAT(ann->Ask(EUseMapFragment, pieces), ElementsAre(EMapFragment, EAdventureStatus));
  const int monsters = CountMonsters();
  // Rooms 0 and 1 each end with three doors, and the room behind the second choice holds the boss.
  // Each new room has as many monsters as the first, the boss included.
  for (int room = 0; room < 2; ++room) {
    EXPECT_THAT(WinRoom(), Contains(EAdventureStatus));
    const proto::AdventureStatus doors = Status();
    EXPECT_EQ(doors.roomindex(), room);
    ASSERT_EQ(doors.adventuredoordata_size(), 3);
    now += 4000;
    EXPECT_THAT(ann->Ask(EAdventureChooseDoor, Number(3)), ElementsAre(EAdventureStatus));
    const proto::AdventureStatus next = Status();
    EXPECT_EQ(next.adventuredoordata_size(), 0);
    EXPECT_EQ(next.currentadventuredoordata().doorindex(), 3);
    EXPECT_EQ(CountMonsters(), monsters);
  }
  EXPECT_EQ(Status().bossmobdamages_size(), 1);
  EXPECT_THAT(WinRoom(), Contains(EAdventureOver));
  // A report after the end is answered with the end alone, so nothing is paid twice.
  EXPECT_THAT(WinRoom(), ElementsAre(EAdventureOver));
}

TEST_F(AdventureTest, TakesNoMapFromWhoeverGoesElsewhereBeforeItBegins) {
  ann->Ask(EChangeMap, Number(kAdventureMap));
  EXPECT_THAT(ann->Ask(EUseMapFragment, pieces), IsEmpty());  // until the curtain opens
  // The duel takes the place of the adventure that is still waiting. The pieces must stay with
  // Ann, and they work once the duel's curtain has passed.
  ann->Ask(EPk, Number(1));
  now += 4000;
  EXPECT_THAT(ann->Hear(), AllOf(Contains(EPk), Not(Contains(EAdventureStatus))));
  now += 4000;
  EXPECT_THAT(ann->Ask(EUseMapFragment, pieces), Contains(EAdventureStatus));
}

TEST_F(AdventureTest, EndsWithItsTime) {
  ann->Ask(EUseMapFragment, pieces);
  // An adventure has twenty minutes, 1200 seconds, and then ends without a word from the device.
  now += 1'200'000;
  EXPECT_THAT(ann->Hear(), ElementsAre(EServerTargetMsg, EAdventureOver));
}

TEST_F(AdventureTest, OutlastsLostAnswersAndSigningOut) {
  ann->Reconnect();
  EXPECT_THAT(ann->Ask(ECheckTeamData), Contains(EMapFragment));
  EXPECT_EQ(FindMap().values_size(), 4);

  server->AnswerNext(EUseMapFragment);
  EXPECT_THAT(ann->Ask(EUseMapFragment, pieces), IsEmpty());
  now += 5000;
  // The first request was carried out though its answer was lost. The repeat therefore brings the
  // status alone, without an EMapFragment, as the pieces have been taken already.
  EXPECT_THAT(ann->Ask(EUseMapFragment, pieces), ElementsAre(EAdventureStatus));
  WinRoom();
  const proto::AdventureStatus doors = Status();
  ASSERT_EQ(doors.adventuredoordata_size(), 3);

  for (const bool isRestarted : {false, true}) {
    if (isRestarted) Start();
    ann->Reconnect();
    EXPECT_THAT(ann->Ask(ERoleJoinGame, Number(kAdventureMap)), Contains(EAdventureStatus));
    ann->Reconnect();  // and that was lost
    ann->Ask(ECheckTeamData);
    now += 4000;
    EXPECT_THAT(ann->Hear(), Contains(EAdventureStatus));
    // The whole message is compared, so that neither a return nor a new server may draw other
    // doors.
    EXPECT_EQ(Status().SerializeAsString(), doors.SerializeAsString());
  }
  now += 4000;
  ann->Ask(EAdventureChooseDoor, Number(1));
  EXPECT_THAT(WinRoom(), Contains(ERoleGainExp));
  ann->Ask(EChangeMap, Number(kAdventureMap));  // as the client does that leaves
  EXPECT_THAT(WinRoom(), ElementsAre(EAdventureOver));
}

// An earlier server didn't count them beforehand.
TEST_F(AdventureTest, HasFullRoomsThoughItBeganLongAgo) {
  ann->Ask(EUseMapFragment, pieces);
  // The server is ended first, so that it can't write the file while the file is being changed.
  server.reset();
  const std::regex size("\"roomSize\": \\d+");
  engine::Files::ReplaceWhole(
      file, std::regex_replace(engine::Files::ReadWhole(file), size, "\"roomSize\": 0"));
  Start();
  ann->Reconnect();
  WinRoom();
  now += 4000;
  ann->Ask(EAdventureChooseDoor, Number(1));
  // The stored size is 0, so the room must get its size in another way and not come out empty.
  EXPECT_GE(CountMonsters(), 4);
}

// A day with the wrong date, and the server is started anew.
TEST_F(AdventureTest, AndBossesEndInTimeThoughTheClockRanAhead) {
  GiveHorns(*ann, 1);
  const proto::SummonWorldBossValue boss = Summon(*ann);
  ann->Ask(EUseMapFragment, pieces);
  // By this clock the adventure and the boss began a day in the future, and would last a day too
  // long if their old times were kept. Both have to be over after the longer of their two usual
  // times: the boss's lifetime or 1200 seconds.
  now -= 86'400'000;
  Start();
  ann->Reconnect();
  EXPECT_THAT(ann->Ask(EAdventureMobKilled, Status()), Not(Contains(EAdventureOver)));
  now += std::max<std::int64_t>(boss.lifetime(), 1200) * 1000;
  EXPECT_THAT(ann->Hear(), Contains(EAdventureOver));
  ann->Ask(ESummonWorldBossList);
  EXPECT_EQ(
      ann->Last<proto::SummonWorldBossData>(ESummonWorldBossList).summonworldbossvalues_size(), 0);
}

// Where a fight was, nothing of the role's own map must be seen.
TEST_F(AdventureTest, PiecesWaitUntilTheCurtainHasClosed) {
  const auto arrival = ann->Ask(EChangeMap, Number(kAdventureMap));
  EXPECT_THAT(arrival, AllOf(Contains(EMapLoad), Not(Contains(EMapFragment))));
  // With 1500 of the 4000 milliseconds gone, the curtain has closed but not opened again, and the
  // pieces may be told.
  now += 1500;
  EXPECT_THAT(ann->Hear(), Contains(EMapFragment));
  EXPECT_EQ(FindMap().values_size(), 4);
}

// The client had them in its hands when the end of the last ones was lost.
TEST_F(AdventureTest, PiecesAreTakenFromWhoeverComesBack) {
  server->AnswerNext(EDestroyMapFragment);
  ann->Ask(EDestroyMapFragment);
  ann->Reconnect();
  EXPECT_THAT(ann->Ask(ECheckTeamData), Contains(EMapFragment));
  // The device may still show the old pieces, so the server has to say outright that there are
  // none, by a number of 0.
  EXPECT_EQ(ann->Last<proto::AdventureMapFragmentData>(EMapFragment).fragmentnumber(), 0);
}

TEST_F(FightsTest, TheLastKillsBeforeAJourneyCountOnce) {
  const auto ann = Join("Ann");
  Raise(*ann);
  proto::RoleMapData map = ann->Last<proto::RoleJoinGameData>(ERoleJoinGame).mapdata();
  for (const int target : {kStart, kVillage}) {  // back to a whole wave, and on
    const proto::RoleMapData whole = map;
    for (proto::MobDamage& mob : *map.mutable_mobdamages()) {
      mob.set_mobleftnum(mob.mobleftnum() - 1);
    }
    // One kill of each kind is told before the journey and the rest after it, so that the late
    // report still has something to be paid for, once.
    ann->Ask(EMapMobKill, map);
    for (proto::MobDamage& mob : *map.mutable_mobdamages()) mob.set_mobleftnum(0);
    now += 4000;
    EXPECT_THAT(ann->Ask(EChangeMap, Number(target)), ElementsAre(EMapLoad));
    EXPECT_THAT(ann->Ask(EMapMobKill, map), Contains(ERoleGainExp));
    EXPECT_THAT(ann->Ask(EMapMobKill, map), IsEmpty());
    map = ann->Last<proto::RoleMapData>(EMapLoad);
    // The way to the own map brings the wave back with the counts from before the first kill,
    // while the village has no monsters.
    EXPECT_EQ(map.mobdamages_size(), target == kStart ? whole.mobdamages_size() : 0);
    for (int i = 0; i < map.mobdamages_size(); ++i) {
      EXPECT_EQ(map.mobdamages(i).mobleftnum(), whole.mobdamages(i).mobleftnum());
    }
  }
}

TEST_F(FightsTest, AWanderingBossDiesForAllWhoFightIt) {
  const auto ann = Join("Ann");
  const auto bea = Join("Bea");
  const auto cleo = Join("Cleo");
  ann->Ask(EWorldBossList);
  const auto list = ann->Last<proto::WorldBossData>(EWorldBossList);
  ASSERT_EQ(list.worldbossvalues_size(), 1);
  const proto::WorldBossValue boss = list.worldbossvalues(0);
  const auto hit = [&](Device& device, std::int64_t damage) {
    return device.Ask(EMapWorldBossDamage, Damage(boss, damage));
  };
  EXPECT_THAT(hit(*ann, 100), ElementsAre(EWorldBossUpdate));
  // A negative blow must neither hurt nor heal: the boss lacks just the 100 that Ann took.
  EXPECT_THAT(hit(*bea, -5), ElementsAre(EWorldBossUpdate));
  EXPECT_EQ(bea->Last<proto::WorldBossValue>(EWorldBossUpdate).currenthp(), boss.maxhp() - 100);
  ann->Hear();
  EXPECT_THAT(hit(*bea, boss.maxhp()), AllOf(Contains(EWorldBossDead), Contains(ERoleGainExp)));
  EXPECT_THAT(ann->Hear(), AllOf(Contains(EWorldBossDead), Contains(ERoleGainExp)));
  // Cleo has not fought, so she hears the public news of the death and gets no reward.
  EXPECT_THAT(cleo->Hear(), ElementsAre(ENotifyWorldBossDead));

  // Whoever still fights has missed its death.
  EXPECT_THAT(hit(*ann, 1), ElementsAre(EWorldBossDead));
  ann->Ask(EWorldBossList);
  EXPECT_EQ(ann->Last<proto::WorldBossData>(EWorldBossList).worldbossvalues_size(), 0);
  // The next boss comes within two hours of the death, and is announced to Cleo though she has not
  // asked.
  now += 7200 * 1000;
  EXPECT_THAT(cleo->Hear(), Contains(ENotifyWorldBossSpawn));
}

TEST_F(FightsTest, ASummonedBossGoesWhenItsTimeIsOver) {
  const auto ann = Join("Ann");
  const auto bea = Join("Bea");
  Raise(*ann);
  EXPECT_THAT(ann->Ask(ERoleSummonWorldBoss, Numbers({kSummoned, 0})),
              ElementsAre(EServerTargetMsg));  // nothing to call it with
  GiveHorns(*ann, 2);
  Put(*ann, kIsland);
  // It would stand in another land.
  EXPECT_THAT(ann->Ask(ERoleSummonWorldBoss, Numbers({kSummoned, 0})), ElementsAre(EServerMsg));
  EXPECT_EQ(ann->Last<proto::CommonResponse>(EServerMsg).msgstring(), "在这里做不到，去风草原试试");
  Put(*ann, kForest);
  ann->Ask(ERoleSummonWorldBoss, Numbers({kSummoned, 0}));
  EXPECT_THAT(bea->Hear(), IsEmpty());  // for the summoner alone
  ann->Ask(ERoleSummonWorldBoss, Numbers({kSummoned, 4}));
  EXPECT_THAT(bea->Hear(), Contains(ESummonWorldBossList));
  const auto list = bea->Last<proto::SummonWorldBossData>(ESummonWorldBossList);
  // Bea sees one boss of the two, as the first was summoned for Ann alone.
  ASSERT_EQ(list.summonworldbossvalues_size(), 1);
  const proto::SummonWorldBossValue boss = list.summonworldbossvalues(0);

  EXPECT_THAT(ann->Ask(ESummonWorldBossDamage, Damage(boss, boss.maxhp() / 2)),
              ElementsAre(ESummonWorldBossUpdate));
  EXPECT_THAT(ann->Ask(ESummonWorldBossExtendTime, LongNumber(boss.id())),
              ElementsAre(EInventoryInfo, ESummonWorldBossUpdate));
  EXPECT_EQ(ann->Last<proto::SummonWorldBossValue>(ESummonWorldBossUpdate).lifetime(),
            boss.lifetime() + 30);
  // The extension has added 30 seconds, so the boss still stands when its first lifetime is over,
  // and goes 30 seconds later. Ann took half its health and gets half of 250, which is 125.
  now += boss.lifetime() * 1000;
  EXPECT_THAT(ann->Hear(), Not(Contains(ESummonWorldBossDead)));
  now += 30'000;
  EXPECT_THAT(ann->Hear(), AllOf(Contains(ERoleGainExp), Contains(ESummonWorldBossDead)));
  EXPECT_EQ(ExpGained(*ann), 125);  // half of what he is worth
  EXPECT_EQ(ann->Last<proto::SummonWorldBossValue>(ESummonWorldBossUpdate).lifetime(), 0);
  EXPECT_THAT(bea->Hear(), Contains(ESummonWorldBossUpdate)) << "she may have begun just now";
}

// Its summoner is paid though others are quicker, but nobody who has gone long ago.
TEST_F(FightsTest, ASummonedBossPaysWhoeverHasAShareInIt) {
  const auto ann = Join("Ann");
  const auto bea = Join("Bea");
  const auto cleo = Join("Cleo");
  Raise(*ann);
  GiveHorns(*ann, 1);
  const proto::SummonWorldBossValue boss = Summon(*ann);
  bea->Ask(ESummonWorldBossDamage, Damage(boss, 10));
  // Bea's blow is more than a minute old by the time the boss falls, so she is not paid. Cleo, who
  // fells it, gets the full 250, and Ann is paid as the summoner without having struck.
  now += 61'000;
  cleo->Ask(ESummonWorldBossDamage, Damage(boss, boss.maxhp()));
  EXPECT_THAT(ann->Hear(), Contains(ERoleGainExp));
  EXPECT_THAT(bea->Hear(), Not(Contains(ERoleGainExp)));
  EXPECT_EQ(ExpGained(*cleo), 250);
}

TEST_F(FightsTest, WhoeverMissesTheFallOfHisBossHearsOfHisRewards) {
  const auto ann = Join("Ann");
  const auto bea = Join("Bea");
  Raise(*ann);
  // leave runs before the fall and comeBack after it. In the last case the reward goes over a line
  // that Ann gives up without reading it, so she has to be told again by a notice.
  const struct {
    const char* how;
    std::function<void()> leave, comeBack;
    int news;
  } cases[] = {{"there", [] {}, [] {}, 0},
               {"gone", [&] { Cut(*ann); }, [] {}, 1},
               {"just gone", [] {}, [&] { ann->Reconnect(); }, 1}};
  GiveHorns(*ann, std::size(cases));
  for (const auto& [how, leave, comeBack, news] : cases) {
    SCOPED_TRACE(how);
    const proto::SummonWorldBossValue boss = Summon(*ann);
    leave();
    bea->Ask(ESummonWorldBossDamage, Damage(boss, boss.maxhp()));
    comeBack();
    // The second round expects no notice in any case: the news is told once.
    for (const int count : {news, 0}) {
      EXPECT_EQ(std::ranges::count(ann->Ask(ECheckTeamData), EServerNoticeMsg), count);
    }
  }
}

// A client tells of the first blows seconds later, when strong friends have felled it already.
TEST_F(FightsTest, ABossPaysWhoeverIsHeardOnlyAfterItsFall) {
  const auto ann = Join("Ann");
  const auto bea = Join("Bea");
  const auto cleo = Join("Cleo");
  Raise(*ann);
  GiveHorns(*ann, 1);
  ann->Ask(EWorldBossList);
  const auto wanderer = ann->Last<proto::WorldBossData>(EWorldBossList).worldbossvalues(0);
  const auto summoned = Summon(*ann);
  const struct {
    int report, end;
    proto::IntArrayData death, blow;
    int exp;
  } cases[] = {{EMapWorldBossDamage, EWorldBossDead, Damage(wanderer, wanderer.maxhp()),
                Damage(wanderer, 1), 150},
               {ESummonWorldBossDamage, ESummonWorldBossDead, Damage(summoned, summoned.maxhp()),
                Damage(summoned, 1), 250}};
  // A blow of 1, told 3 seconds after the fall, brings the full 150 or 250, while half the health
  // brings 75 or 125 in other tests. Another minute later, Cleo's first blow brings nothing but
  // the news of the end.
  for (const auto& [report, end, death, blow, exp] : cases) {
    ann->Ask(report, death);
    now += 3000;
    EXPECT_THAT(bea->Ask(report, blow), AllOf(Contains(ERoleGainExp), Contains(end)));
    EXPECT_EQ(ExpGained(*bea), exp);
    for (Device* device : {ann.get(), bea.get()}) {  // paid by now
      EXPECT_THAT(device->Ask(report, blow), ElementsAre(end));
    }
    now += 60'000;
    cleo->Hear();
    EXPECT_THAT(cleo->Ask(report, blow), ElementsAre(end));
  }
}

TEST_F(FightsTest, WhoeverFightsABossMayFinishThoughTheTeamBreaksUp) {
  const auto ann = Join("Ann");
  const auto bea = Join("Bea");
  const auto cleo = Join("Cleo");
  const auto dora = Join("Dora");
  Raise(*ann);
  GiveHorns(*ann, 1);
  server->With([&](server::World& world) {
    server::FormTeam(world, {ann->roleId, bea->roleId, cleo->roleId, dora->roleId});
  });
  const proto::SummonWorldBossValue boss = Summon(*ann, kOwnTeam);
  // When the team breaks up, Bea has already struck, while Cleo and Dora have asked for the list
  // but not struck yet.
  bea->Ask(ESummonWorldBossDamage, Damage(boss, 1));
  for (Device* device : {cleo.get(), dora.get()}) device->Ask(ESummonWorldBossList);
  ann->Ask(ELeaveTeam);
  // Asking for the list after the break ends Cleo's claim, so the boss counts as dead for her.
  // Dora goes by the list from before it, and her blow is still taken.
  cleo->Ask(ESummonWorldBossList);  // she sets out only now; Dora is on her way
  EXPECT_THAT(cleo->Ask(ESummonWorldBossDamage, Damage(boss, 1)), Contains(ESummonWorldBossDead));
  EXPECT_THAT(dora->Ask(ESummonWorldBossDamage, Damage(boss, 1)), Contains(ESummonWorldBossUpdate));
  EXPECT_THAT(bea->Ask(ESummonWorldBossDamage, Damage(boss, boss.maxhp())), Contains(ERoleGainExp));
}

TEST_F(FightsTest, WhoeverLeavesABossIsPaidForWhatHeHasDone) {
  const auto ann = Join("Ann");
  Raise(*ann);
  JoinGuild(*ann);
  // Each of them takes half the boss's health and then stops, so that leaving pays half of 150,
  // which is 75.
  const std::function<void()> fights[] = {
      [&] {
        ann->Ask(EGuildBossChallenge, Number(1));
        const auto boss = ann->Last<proto::GuildBossValue>(EGuildBossDamage);
        ann->Ask(EGuildBossDamage, LongNumbers({boss.version(), boss.maxhp() / 2}));
      },
      [&] {
        ann->Ask(EWorldBossList);
        const auto boss = ann->Last<proto::WorldBossData>(EWorldBossList).worldbossvalues(0);
        ann->Ask(EMapWorldBossDamage, Damage(boss, boss.maxhp() / 2));
      }};
  for (const auto& fight : fights) {
    now += 4000;
    fight();
    Start();  // which forgets none of it
    ann->Reconnect();
    EXPECT_THAT(ann->Ask(EChangeMap, Number(kStart)), Contains(ERoleGainExp));
    EXPECT_EQ(ExpGained(*ann), 75);
    // Going home once more must not pay for the same damage again.
    EXPECT_THAT(ann->Ask(EChangeMap, Number(kStart)), Not(Contains(ERoleGainExp)));
  }
  // The wandering boss has kept its wound through the new start, so a second blow of half its
  // health fells it and pays for the other half.
  fights[1]();  // to its death
  EXPECT_EQ(ExpGained(*ann), 75);
}

TEST_F(FightsTest, ASummonedBossDropsThingsMoreOften) {
  constexpr int kBosses = 12;
  const auto ann = Join("Ann");
  Raise(*ann);
  GiveHorns(*ann, kBosses);
  DropInfoValue* drop = WithRole(*ann, [](server::World& world, server::Role&) {
    return &world.data->worldBossTemplates[kSummoned]->dropDetail.randomDropValues[0];
  });
  // Taken as a plain chance, 0.8 would make all twelve bosses drop the item in about 7 of 100
  // runs, as 0.8 to the power of 12 is 0.069. Twelve out of twelve therefore needs the higher
  // chance of a summoned boss.
  drop->dropValue = 0.8f;
  for (int i = 0; i < kBosses; ++i) {
    const proto::SummonWorldBossValue boss = Summon(*ann);
    ann->Ask(ESummonWorldBossDamage, Damage(boss, boss.maxhp()));
  }
  EXPECT_EQ(WithRole(*ann,
                     [drop](server::World&, server::Role& role) {
                       const auto& picked = drop->dropInfoWeightValues[0].itemTemplate;
                       return server::CountItem(role, *picked);
                     }),
            kBosses);
}

// A client tells it again when the answers to it were lost.
TEST_F(FightsTest, DamageIsCountedOnce) {
  const auto ann = Join("Ann");
  Raise(*ann);
  JoinGuild(*ann);
  ann->Ask(EGuildBossChallenge, Number(1));
  const auto boss = ann->Last<proto::GuildBossValue>(EGuildBossDamage);
  // The five reports carry three different versions, so 3 times 100 count. The second 1 and the
  // second 2 stand for repeats by the client.
  for (const int version : {1, 2, 1, 2, 3}) {
    ann->Ask(EGuildBossDamage, LongNumbers({boss.version(), 100}), version);
  }
  EXPECT_EQ(ann->Last<proto::GuildBossValue>(EGuildBossDamage).totaldamage(), 300);
}

TEST_F(FightsTest, AGuildBossIsHuntedWithinItsTime) {
  const auto ann = Join("Ann");
  Raise(*ann);
  JoinGuild(*ann);
  EXPECT_THAT(ann->Ask(EGuildBossChallenge, Number(1)), ElementsAre(EGuildBossDamage));
  const auto boss = ann->Last<proto::GuildBossValue>(EGuildBossDamage);
  // This leaves the boss one point of health, so the next blow, of 5, is more than enough to fell
  // it.
  EXPECT_THAT(ann->Ask(EGuildBossDamage, LongNumbers({boss.version(), boss.maxhp() - 1})),
              ElementsAre(EGuildBossDamage));
  EXPECT_THAT(ann->Ask(EGuildBossDamage, LongNumbers({boss.version(), 5})),
              AllOf(Contains(ERoleGainExp), Contains(EGuildBossDead)));
  ann->Ask(EGuildBossChallengeLeftTimes);
  EXPECT_EQ(ann->Last<proto::Int32Data>(EGuildBossChallengeLeftTimes).value(), 2);
  now += 4000;
  ann->Ask(EGuildBossChallenge, Number(1));
  // lefttime is in seconds. The second hunt runs out without a blow, so its end comes without a
  // reward.
  now += boss.lefttime() * 1000;
  EXPECT_THAT(ann->Hear(), ElementsAre(EGuildBossDead));
}

TEST_F(FightsTest, TheCarterTakesHisFare) {
  const auto ann = Join("Ann");
  // This first refusal comes before Ann has gone to the village, the next one in the village but
  // before Raise.
  EXPECT_THAT(ann->Ask(ETrans, Number(kVillage)), ElementsAre(EServerTargetMsg));
  ann->Ask(EChangeMap, Number(kVillage));
  now += 4000;
  EXPECT_THAT(ann->Ask(ETrans, Number(kForest)), ElementsAre(EServerTargetMsg));  // still closed
  Raise(*ann);
  EXPECT_THAT(ann->Ask(ETrans, Number(kForest)), ElementsAre(EInventoryInfo, EMapLoad));
  EXPECT_EQ(ann->Last<proto::RoleInventoryData>(EInventoryInfo).spritestones(), 999'950);
  EXPECT_EQ(ann->Last<proto::RoleMapData>(EMapLoad).mapindex(), kForest);
}

}  // namespace
}  // namespace game
