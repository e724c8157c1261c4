/*
 * Checks how the server leads a player into fights and home again when messages are lost, lines
 * break or the server restarts. Ann is the player under test: Pass moves the clock and returns
 * what she hears, for a fight may begin only seconds after it is asked for, once a curtain has
 * opened. With AnswerNext a test lets her miss a beginning, then looks for it in a later answer.
 * Other tests make sure that a fight which never begins costs nothing and harms nobody else.
 */
#include "server/base/places.h"

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <string>

#include "core/data/map_node_template.h"
#include "engine/text/log.h"
#include "server_test.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

constexpr int kMoss = 1001;  // nobody plays him

class PlacesTest : public ServerTest {
 protected:
  void SetUp() override {
    ServerTest::SetUp();
    ann = Join("Ann");
    Raise(*ann);
    JoinGuild(*ann);
  }

  std::vector<int> Pass(int seconds) {
    now += seconds * 1000;
    return ann->Hear();
  }
  // As a client does every few seconds, from the map that it was told of last.
  std::vector<int> Hunt(Device& device) {
    return device.Ask(EMapMobKill, WithRole(device, [](server::World&, server::Role& role) {
                        return role.data.mapdata();
                      }));
  }
  // All pieces of the torn map that lies there.
  proto::Int64Array2Data FindPieces() const {
    // Pieces are named to the server by their versions, taken from the last message about them.
    // Enough time must have passed on the map for such a message to come.
    proto::Int64Array2Data pieces;
    const auto found = ann->Last<proto::AdventureMapFragmentData>(EMapFragment);
    for (const auto& piece : found.adventuremapfragmentvalues()) pieces.add_values(piece.version());
    return pieces;
  }

  std::unique_ptr<Device> ann;
};

// Clients in duels report nothing, so only a new connection tells, be it to the next server.
TEST_F(PlacesTest, WhoeverMissesTheBeginningOfAFightIsToldAgain) {
  // The table below captures this by reference, and each round fills it anew before asking.
  proto::Int64Array2Data pieces;
  // Ann stands on map and misses the answer to request; beginning is the message that shows her
  // the fight. The two can differ: an adventure is asked for with EUseMapFragment and begins with
  // EAdventureStatus.
  const struct {
    const char* what;
    int map;
    int request;
    std::function<std::vector<int>()> ask;
    int beginning;
  } fights[] = {
      {"a dungeon", kForest, EDungeonRefreshState,
       [&] { return ann->Ask(EDungeonRefreshState, Number(1)); }, EDungeonRefreshState},
      {"an adventure", kAdventureMap, EUseMapFragment,
       [&] { return ann->Ask(EUseMapFragment, pieces); }, EAdventureStatus},
      {"a hunt", kForest, EGuildBossChallenge,
       [&] { return ann->Ask(EGuildBossChallenge, Number(1)); }, EGuildBossDamage},
      {"a boss of the guild", kForest, EGuildHunterBossChallenge,
       [&] { return ann->Ask(EGuildHunterBossChallenge, Number(1)); }, EGuildHunterBossDamage},
      {"a ranked duel", kForest, EPk, [&] { return ann->Ask(EPk, Number(1)); }, EPk},
      {"a friend's duel", kForest, EFriendPk,
       [&] { return ann->Ask(EFriendPk, LongNumber(kMoss)); }, EFriendPk},
      {"a battle on the map", kStoneRing, EMapBattleChallenge,
       [&] { return ann->Ask(EMapBattleChallenge, LongNumber(kMoss)); }, EMapBattleStatus},
  };
  for (const auto& [what, map, request, ask, beginning] : fights) {
    // Seven fights, each asked for at home and in a duel, less the one that a duel rules out, make
    // 13 rounds.
    for (const bool isInDuel : {false, true}) {
      if (isInDuel && request == EMapBattleChallenge) continue;  // nobody can
      SCOPED_TRACE(std::string(what) + (isInDuel ? ", asked for in a duel" : ""));
      Put(*ann, map);
      ann->Ask(EChangeMap, Number(map));  // home
      Pass(150);
      pieces = FindPieces();
      if (isInDuel) {
        // The opponent is not kMoss, whom the table challenges, so this duel cannot be taken for
        // the one asked for later.
        ann->Ask(EFriendPk, LongNumber(1002));
        ann->Ask(ELoadRoleBattleData, LongNumber(1002));
        Pass(4);
      }
      server->AnswerNext(request);
      EXPECT_THAT(ask(), Not(Contains(beginning)));
      EXPECT_THAT(Pass(4), Not(Contains(beginning)));
      if (isInDuel) {
        // Another server takes over, so the beginning that Ann missed must have outlasted the old
        // one.
        Start();
        ann->Reconnect();
      }
      EXPECT_THAT(isInDuel ? ann->Ask(ECheckTeamData) : Hunt(*ann), Contains(beginning));
      EXPECT_THAT(Pass(4), Not(Contains(beginning)));
      ann->Ask(EMapBattleGiveUp);
    }
  }
}

// Before the doors of an adventure, clients report nothing either.
TEST_F(PlacesTest, WhoeverMissesTheRoomBehindADoorIsToldAgain) {
  Put(*ann, kAdventureMap);
  Pass(20);
  ann->Ask(EUseMapFragment, FindPieces());
  auto room = ann->Last<proto::AdventureStatus>(EAdventureStatus);
  // The report claims that no normal monster is left, so that a door can be chosen next.
  for (proto::MobDamage& mob : *room.mutable_normalmobdamages()) mob.set_mobleftnum(0);
  Pass(4);
  ann->Ask(EAdventureMobKilled, room);
  server->AnswerNext(EAdventureChooseDoor);
  ann->Ask(EAdventureChooseDoor, Number(1));
  Pass(4);
  ann->Reconnect();
  EXPECT_THAT(ann->Ask(ECheckTeamData), Contains(EAdventureStatus));
  EXPECT_EQ(ann->Last<proto::AdventureStatus>(EAdventureStatus).roomindex(), 1);
}

// His first blows are told seconds after they began, and a robber may come in between.
TEST_F(PlacesTest, WhoeverIsLedAwayFromABossIsPaidForHisBlowsAlone) {
  const auto bea = Join("Bea");
  for (Device* device : {ann.get(), bea.get()}) Put(*device, kStoneRing);
  ann->Ask(EWorldBossList);
  const auto boss = ann->Last<proto::WorldBossData>(EWorldBossList).worldbossvalues(0);
  const auto hit = [&](Device& device, std::int64_t damage) {
    return device.Ask(EMapWorldBossDamage, IdsAndNumbers({damage}, {boss.index(), boss.version()}));
  };
  bea->Ask(EMapBattleChallenge, LongNumber(ann->roleId));
  // Half its life leaves the boss standing. Ann is already in Bea's battle and is paid at once for
  // her own blows, so Bea's last blow must not pay her again.
  EXPECT_THAT(hit(*ann, boss.maxhp() / 2), Contains(ERoleGainExp));
  Pass(30);
  hit(*bea, boss.maxhp());
  EXPECT_THAT(ann->Hear(), Not(Contains(ERoleGainExp)));
}

// Its beginning was lost with his line. Of what he asks for meanwhile, only the way home leads out.
TEST_F(PlacesTest, WhateverIsAskedForBeforeAFightIsSeenDoesNotLoseIt) {
  Put(*ann, kAdventureMap);
  Pass(20);
  server->AnswerNext(EUseMapFragment);
  ann->Ask(EUseMapFragment, FindPieces());
  Pass(10);
  ann->Reconnect();
  // The journey to the village does not start; she gets the beginning that she missed.
  EXPECT_THAT(ann->Ask(EChangeMap, Number(kVillage)), Contains(EAdventureStatus));
  ann->Ask(EGuildBossChallenge, Number(1));
  EXPECT_THAT(Pass(4), IsEmpty());
  // This is the map that she set out from, so unlike kVillage above it counts as the way home and
  // ends the adventure.
  EXPECT_THAT(ann->Ask(EChangeMap, Number(kAdventureMap)), Contains(EMapLoad));
}

TEST_F(PlacesTest, NobodyPaysForAFightThatWouldBeginAfterHeHasGone) {
  Put(*ann, kForest);
  ann->Ask(EChangeMap, Number(kForest));  // which draws the curtain
  ann->Ask(EGuildBossChallenge, Number(1));
  Cut(*ann);
  // The clock is moved by hand, since Pass would listen on the line that was just cut.
  now += 4000;
  ann->Ask(ERoleJoinGame, Number(kForest));
  ann->Ask(EGuildBossChallengeLeftTimes);
  // All three are left: a challenge is spent when its fight begins, not when it is asked for.
  EXPECT_EQ(ann->Last<proto::Int32Data>(EGuildBossChallengeLeftTimes).value(), 3);
}

TEST_F(PlacesTest, AFightThatCannotBeginEndsOnlyItself) {
  static constexpr server::Place kBroken;
  std::string log;
  engine::SetLogSink([&log](std::string_view line) { log += line; });
  ann->Ask(EChangeMap, Number(kForest));  // which draws the curtain
  WithRole(*ann, [](server::World& world, server::Role& role) {
    // The beginning runs later, behind the curtain and outside this call. Its exception must end
    // up in the log, while Ann's next request is answered as usual.
    server::Lead(world, role, kBroken, [] { throw std::runtime_error("no monsters"); });
  });
  Pass(4);
  EXPECT_THAT(ann->Ask(ECheckGems), Contains(ECheckGems));
  // The sink writes to a local string, so it has to go before the test ends.
  engine::SetLogSink({});
  EXPECT_THAT(log, testing::HasSubstr("no monsters"));
}

// His client passes over the beginning of the duel.
TEST_F(PlacesTest, WhoeverGoesToABossBeforeHisFriendlyDuelBeginsStaysThere) {
  const auto bea = Join("Bea");
  ann->Ask(EWorldBossList);
  const auto boss = ann->Last<proto::WorldBossData>(EWorldBossList).worldbossvalues(0);
  const auto hit = [&](Device& device, std::int64_t damage) {
    return device.Ask(EMapWorldBossDamage, IdsAndNumbers({damage}, {boss.index(), boss.version()}));
  };
  ann->Ask(EFriendPk, LongNumber(kMoss));
  Pass(5);
  hit(*ann, 1);
  EXPECT_THAT(Pass(5), Not(Contains(EFriendPk)));
  hit(*bea, boss.maxhp());
  EXPECT_THAT(ann->Hear(), Contains(EWorldBossDead));
}

// Else his client shows him on his way for ever.
TEST_F(PlacesTest, ATravellerWhoMissesHisRobberHearsThatHisJourneyIsOver) {
  const auto bea = Join("Bea");
  Raise(*bea);
  server->With([](server::World& world) {
    // Lets players rob each other in the forest, where Bea waits on Ann's way from the village.
    world.data->mapNodeTemplates[kForest]->mapPvpType = MapPvpType::Share;
  });
  Put(*ann, kVillage);
  Put(*bea, kForest);
  ann->Ask(EChangeMap, Number(kAdventureMap));
  // Kept as what Ann's client goes on showing. She reports from it at the end, when the journey is
  // long over for the server.
  const auto map = ann->Last<proto::RoleMapData>(EMapLoad);
  ASSERT_THAT(map.changemapindexes(), ElementsAre(kAdventureMap));
  // The robbery takes place, but Ann is not told of it.
  WithRole(*ann,
           [](server::World& world, server::Role& role) { world.ClientOf(role)->isMuted = true; });
  EXPECT_THAT(bea->Ask(EMapBattleChallenge, LongNumber(ann->roleId)), Contains(EMapBattleStatus));
  now += 4000;
  bea->Ask(EMapBattleGiveUp);
  ann->Reconnect();
  ann->Ask(ECheckTeamData);
  Pass(4);
  EXPECT_THAT(ann->Ask(EMapMobKill, map), Contains(EMapLoad));
  EXPECT_THAT(ann->Last<proto::RoleMapData>(EMapLoad).changemapindexes(), IsEmpty());
}

// On a slow line each curtain would come too late for his next report, and bring another one.
TEST_F(PlacesTest, WhoeverIsHomeSeesNoSecondCurtainOnABadLine) {
  Put(*ann, kForest);
  // A copy from before the curtain, sent below as a report that comes late. It is answered with
  // the next turn alone, not with another map to load.
  const auto before =
      WithRole(*ann, [](server::World&, server::Role& role) { return role.data.mapdata(); });
  EXPECT_THAT(ann->Ask(EChangeMap, Number(kForest)), Contains(EMapLoad));
  ann->Reconnect();
  EXPECT_THAT(ann->Ask(ECheckTeamData), Not(Contains(EMapLoad)));
  EXPECT_THAT(Pass(5), Not(Contains(EMapLoad)));
  EXPECT_THAT(ann->Ask(EMapMobKill, before), ElementsAre(EMapNextTurn));

  ann->Ask(EDungeonRefreshState, Number(1));
  Pass(4);
  ann->Ask(EChangeMap, Number(kForest));
  ann->Ask(EDungeonMobKill, ann->Last<proto::DungeonState>(EDungeonRefreshState));  // his last one
  EXPECT_THAT(Pass(5), Not(Contains(EMapLoad)));
}

// With his company, also by the next server. Whoever has left, stays at home.
TEST_F(PlacesTest, WhoeverClosesTheGameInADungeonIsLedBack) {
  for (const bool isRestarted : {false, true}) {
    for (const bool hasLeft : {false, true}) {
      SCOPED_TRACE(std::string(hasLeft ? "left" : "inside") + (isRestarted ? ", restarted" : ""));
      Put(*ann, kForest);
      ann->Ask(EMatchJoinList, Numbers({2, 1}));
      // Gives the company time to gather, second by second, so that there is a party to come back
      // to.
      for (int i = 0; i < 4; ++i) Pass(1);
      ann->Ask(EDungeonRefreshState, Number(1));
      Pass(1);
      if (hasLeft) ann->Ask(EChangeMap, Number(kForest));
      if (isRestarted) Start();
      ann->Reconnect();
      const auto heard = ann->Ask(ERoleJoinGame, Number(kForest));
      for (const int message : {EMatchSuccess, EDungeonRefreshState}) {
        // Counted, since Contains would also accept a message that came twice. Whoever left
        // beforehand must get neither of the two.
        EXPECT_EQ(std::ranges::count(heard, message), hasLeft ? 0 : 1) << message;
      }
      EXPECT_THAT(Pass(4), Not(Contains(EDungeonRefreshState)));
      // Ends the dungeon for those who were led back into it, so that the next of the four rounds
      // starts from home.
      ann->Ask(EDungeonGiveUp);
      ann->Ask(EChangeMap, Number(kForest));
      Pass(4);
    }
  }
}

}  // namespace
}  // namespace game
