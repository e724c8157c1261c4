/*
 * Plays duels between connected devices, on the map and in the arena, and checks what each side
 * hears and what the fight costs. The fixture brings two raised players to the same map and clears
 * away their first messages. From there a test sends a challenge, reports health or a result, and
 * moves now past the curtain of 4000 milliseconds or past the end of a fight. Scores, points and
 * notices are read from the last message of an id. Some tests also cut a line or start the server
 * anew in between.
 */
#include "core/rules.h"
#include "server/fights/maps.h"
#include "server/people/team.h"
#include "server_test.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

constexpr int kMoss = 1001;  // nobody plays him

class DuelsTest : public ServerTest {
 protected:
  void SetUp() override {
    ServerTest::SetUp();
    ann = Join("Ann");
    bea = Join("Bea");
    for (Device* device : {ann.get(), bea.get()}) {
      Raise(*device);
      Put(*device, kStoneRing);
    }
    now += 4000;  // the curtain opens
    // Read now, or what came during the set-up would turn up in the first answer that a test
    // compares.
    ann->Hear();
    bea->Hear();
  }

  static proto::MapBattleStatus StatusOf(const Device& device) {
    return device.Last<proto::MapBattleStatus>(EMapBattleStatus);
  }
  // What the device says of both heroes.
  static std::vector<int> Report(Device& device, int challengerHp, int otherHp) {
    // The report is the last status heard with two numbers changed, so a battle must already have
    // begun on this device, with a hero on each side.
    proto::MapBattleStatus report = StatusOf(device);
    report.mutable_challengerteammembers(0)->set_currenthp(challengerHp);
    report.mutable_enemiesteammembers(0)->set_currenthp(otherHp);
    return device.Ask(EMapBattleStatusUpdate, report);
  }
  static int ChallengesOf(Device& device) {
    device.Ask(EMapBattleGetChallengeValue);
    return device.Last<proto::Int32Data>(EMapBattleGetChallengeValue).value();
  }

  std::unique_ptr<Device> ann;
  std::unique_ptr<Device> bea;
};

TEST_F(DuelsTest, ABattleOnTheMapEndsAlikeForBoth) {
  ann->Ask(EMapBattleGetMapRoleList, Number(9));
  const auto page = ann->Last<proto::MapBattleRoleInfo>(EMapBattleGetMapRoleList);
  EXPECT_EQ(page.pageindex(), 0);
  EXPECT_EQ(page.mapbattlerolevalues_size(), 5);

  EXPECT_THAT(ann->Ask(EMapBattleChallenge, LongNumber(bea->roleId)), Contains(EMapBattleStatus));
  EXPECT_THAT(bea->Hear(), Contains(EMapBattleStatus));
  EXPECT_EQ(bea->Last<proto::NoticeData>(EServerNoticeMsg).noticecontent(), "Ann向你发起挑战");
  EXPECT_EQ(StatusOf(*bea).challengerroleid(), ann->roleId);
  EXPECT_THAT(bea->Ask(EMapBattleChallenge, LongNumber(kMoss)), ElementsAre(EServerTargetMsg));

  // Each hears of the other's hero alone.
  Report(*ann, 70, 60);
  bea->Hear();
  EXPECT_EQ(StatusOf(*bea).challengerteammembers(0).currenthp(), 70);
  // Ann's word on Bea's own hero, 60, is not passed on to Bea; -1 stands in its place.
  EXPECT_EQ(StatusOf(*bea).enemiesteammembers(0).currenthp(), -1);
  // Bea gives Ann's hero 0, which ends the battle. The result is told from the challenger's side
  // to both, so false means that Ann has lost.
  EXPECT_THAT(Report(*bea, 0, 10), Contains(EMapBattleStatus));
  ann->Hear();
  for (const Device* device : {ann.get(), bea.get()}) {
    EXPECT_EQ(StatusOf(*device).status(), 1);
    EXPECT_FALSE(StatusOf(*device).result());
  }
  // Both had 3 points. The challenge takes one from Ann and the defeat another, 3 - 1 - 1 = 1,
  // while Bea gains the lost one, 3 + 1 = 4.
  EXPECT_EQ(ChallengesOf(*ann), 1);  // one spent, one lost
  EXPECT_EQ(ChallengesOf(*bea), 4);
  EXPECT_THAT(Report(*ann, 70, 0), ElementsAre(EMapBattleOver));
}

TEST_F(DuelsTest, WhoeverMissesABattleLearnsWhoTookAPoint) {
  const std::string loss = "Ann夺走了你1点挑战点";
  // isThere says whether Bea is heard shortly before the challenge, seesBattle whether she asks
  // while it runs, and losesLine whether her connection goes before she has read the end. An
  // annsHp of 70 is reported with 0 for Bea, so Ann wins; 0 is reported with 70 for Bea, so Ann
  // loses.
  const struct {
    const char* when;
    bool isThere, seesBattle, losesLine;
    std::string news;
    int annsHp = 70;
    bool closesGame = false;
  } cases[] = {{"never", true, true, false, ""},
               {"before it", false, false, false, loss},
               {"before one that Ann loses", false, false, false, "你夺走了Ann的1点挑战点", 0},
               {"before it, and is back in time", false, true, false, ""},
               {"before its end", true, true, true, loss},
               {"by closing the game", true, true, true, loss, 70, true}};
  const auto hear_news = [&] {
    const auto count = std::ranges::count(bea->Ask(ECheckTeamData), EServerNoticeMsg);
    EXPECT_LE(count, 1);
    return count > 0 ? bea->Last<proto::NoticeData>(EServerNoticeMsg).noticecontent() : "";
  };
  for (const auto& [when, isThere, seesBattle, losesLine, news, annsHp, closesGame] : cases) {
    SCOPED_TRACE(std::string("Bea goes ") + when);
    now += 86'400'000;  // which brings new points
    ann->Hear();
    now += 4000;
    if (isThere) bea->Hear();
    ann->Ask(EMapBattleChallenge, LongNumber(bea->roleId));
    if (seesBattle) {
      EXPECT_EQ(hear_news(), "Ann向你发起挑战");
    }
    if (!closesGame) Report(*ann, annsHp, 70 - annsHp);
    if (losesLine) bea->Reconnect();
    // Send leaves the answers unread, so that hear_news can still count the notice among them; Ask
    // would have taken it away.
    if (closesGame) bea->Send(ERoleJoinGame, Number(kStart));  // which ends the battle
    EXPECT_EQ(hear_news(), news);
    EXPECT_EQ(hear_news(), "");
    now += 4000;
    ann->Ask(EChangeMap, Number(kStoneRing));
    if (seesBattle) {
      bea->Ask(EChangeMap, Number(kStoneRing));
    } else {  // she still hunts, and can be challenged again
      bea->Ask(EMapMobKill, WithRole(*bea, [](auto&, auto& role) { return role.data.mapdata(); }));
    }
  }
}

TEST_F(DuelsTest, ABattleEndsWithItsTimeOrWhenSomebodyGoes) {
  // Lets Ann challenge Bea, ends the battle by act and returns whether the challenger has won.
  // Both are then sent home and the curtain is passed, so that the next round can begin.
  const auto won = [&](const auto& act) {
    ann->Ask(EMapBattleChallenge, LongNumber(bea->roleId));
    act();
    ann->Hear();
    EXPECT_EQ(StatusOf(*ann).status(), 1);
    // Both go home, as their clients do.
    for (Device* device : {ann.get(), bea.get()}) device->Ask(EChangeMap, Number(kStoneRing));
    now += 4000;
    for (Device* device : {ann.get(), bea.get()}) device->Hear();
    return StatusOf(*ann).result();
  };
  EXPECT_TRUE(won([&] { bea->Ask(EMapBattleGiveUp); }));
  // When the 300 seconds run out, the battle counts as lost for the challenger.
  EXPECT_FALSE(won([&] { now += 300'000; }));
  EXPECT_TRUE(won([&] {
    for (int curtain = 0; curtain < 2; ++curtain) {
      now += 4000;
      bea->Hear();
    }
    bea->Ask(EChangeMap, Number(kVillage));
  }));
}

TEST_F(DuelsTest, WhoeverCannotBeChallengedSaysWhy) {
  const auto cleo = Join("Cleo");
  Put(*cleo, kStoneRing);
  const auto refusal = [&](const Device& target) {
    EXPECT_THAT(cleo->Ask(EMapBattleChallenge, LongNumber(target.roleId)),
                Contains(EServerTargetMsg));
    return Notice{cleo->Last<proto::Int32Data>(EServerTargetMsg).value()};
  };
  ann->Ask(EMapBattleChallenge, LongNumber(bea->roleId));
  EXPECT_EQ(refusal(*bea), Notice::kInDuel);
  ann->Ask(EMapBattleGiveUp);
  for (Device* device : {ann.get(), bea.get()}) device->Ask(EChangeMap, Number(kStoneRing));
  // Three challenges, each given up, use up the points that Cleo has.
  for (int i = 0; i < 3; ++i) {
    now += 4000;
    cleo->Ask(EMapBattleChallenge, LongNumber(kMoss));
    cleo->Ask(EMapBattleGiveUp);
    cleo->Ask(EChangeMap, Number(kStoneRing));
  }
  EXPECT_EQ(refusal(*ann), Notice::kNoTries);
  Put(*ann, kVillage);
  // Cleo still has no points, so this answer shows that the absence of the target is looked at
  // before the tries.
  EXPECT_EQ(refusal(*ann), Notice::kGone);
}

// On a slow line, the way home from another fight may be asked for before the duel begins there.
TEST_F(DuelsTest, WhoeverGathersTheFightersOfADuelIsInIt) {
  ann->Ask(EFriendPk, LongNumber(kMoss));
  ann->Ask(EChangeMap, Number(kStoneRing));
  // Loading the opponent's data is the sign that Ann's device is in the duel, and has to cancel
  // the way home that she asked for before.
  ann->Ask(ELoadRoleBattleData, LongNumber(kMoss));
  now += 4000;
  EXPECT_THAT(ann->Hear(), Not(Contains(EMapLoad)));
  bea->Ask(EMapBattleChallenge, LongNumber(ann->roleId));
  EXPECT_EQ(Notice{bea->Last<proto::Int32Data>(EServerTargetMsg).value()}, Notice::kInDuel);
}

// Its player can't know yet that the role is attacked.
TEST_F(DuelsTest, WhateverIsAskedForDuringAnAttackDoesNotLoseIt) {
  const std::pair<int, proto::Int64Data> requests[] = {{EPk, LongNumber(1)},
                                                       {EFriendPk, LongNumber(kMoss)},
                                                       {EDungeonRefreshState, LongNumber(1)},
                                                       {EGuildBossChallenge, LongNumber(1)},
                                                       {EChangeMap, LongNumber(kVillage)},
                                                       {ETrans, LongNumber(kVillage)}};
  ann->Ask(EMapBattleChallenge, LongNumber(bea->roleId));
  bea->Hear();
  for (const auto& [id, body] : requests) EXPECT_THAT(bea->Ask(id, body), IsEmpty());
  // A status of 0 is a battle still going on; its end would show as 1.
  EXPECT_EQ(StatusOf(*bea).status(), 0);
}

TEST_F(DuelsTest, ABattleOnTheMapIsFoughtByThoseWhoAreThere) {
  const auto cleo = Join("Cleo");
  server->With([&](server::World& world) {
    server::FormTeam(world, {bea->roleId, cleo->roleId, kMoss});
    server::EnterMap(world, world.roles.at(kMoss), kStoneRing);
  });
  ann->Ask(EMapBattleChallenge, LongNumber(bea->roleId));
  const proto::MapBattleStatus battle = StatusOf(*ann);
  // Cleo is in the team but was not brought to this map, so two of the three take part.
  ASSERT_EQ(battle.enemiesteammembers_size(), 2);
  EXPECT_EQ(battle.enemiesteammembers(0).roleid(), bea->roleId);
  EXPECT_EQ(battle.enemiesteammembers(1).roleid(), kMoss);
}

TEST_F(DuelsTest, NobodyMeetsTheirOwnTeamInTheArena) {
  const std::vector<std::int64_t> team = {ann->roleId, bea->roleId, kMoss, 1002};
  server->With([&](server::World& world) { server::FormTeam(world, team); });
  ann->Hear();
  ann->Ask(EPk, Number(2));
  const auto duel = ann->Last<proto::PkData>(EPk);
  ASSERT_EQ(duel.enemyteammembervalues_size(), 4);
  for (const proto::TeamMemberValue& enemy : duel.enemyteammembervalues()) {
    EXPECT_EQ(std::ranges::count(team, enemy.statedata().id()), 0);
  }
}

TEST_F(DuelsTest, BothPlayersHearOfARankedDuel) {
  server->With([&](server::World& world) {
    server::FormTeam(world, {ann->roleId, kMoss, 1002, 1003});  // nobody is left but Bea
  });
  const auto duel = [this](int isWon) {
    now += 4000;
    ann->Ask(EPk, Number(2));
    ann->Ask(EPkResult, LongNumbers({ann->Last<proto::PkData>(EPk).pkid(), isWon}));
  };
  const auto told = [](const Device& device) {
    return device.Last<proto::NoticeData>(EServerNoticeMsg).noticecontent();
  };
  duel(1);
  // A duel moves 25 points: 1000 becomes 1025 for the winner and 975 for the loser. The second
  // duel, which Ann loses, brings both back to 1000.
  EXPECT_EQ(told(*ann), "你与Bea决斗。竞技场积分：1025");
  EXPECT_THAT(bea->Hear(), ElementsAre(EServerNoticeMsg));
  EXPECT_EQ(told(*bea), "Ann与你的分身决斗。竞技场积分：975");
  Cut(*bea);
  duel(0);
  EXPECT_EQ(told(*ann), "你与Bea决斗。竞技场积分：1000");
  EXPECT_THAT(bea->Ask(ERoleJoinGame, Number(kStoneRing)), Contains(EServerNoticeMsg));
  EXPECT_EQ(told(*bea), "Ann与你的分身决斗。竞技场积分：1000");
  Cut(*bea);
  EXPECT_THAT(bea->Ask(ERoleJoinGame, Number(kStoneRing)), Not(Contains(EServerNoticeMsg)));

  // One that ends while both lines are gone.
  now += 4000;
  ann->Ask(EPk, Number(2));
  for (Device* device : {ann.get(), bea.get()}) Cut(*device);
  // No result is sent, so the 600 seconds end the duel as a loss for Ann: 1000 - 25 = 975.
  now += 600'000;
  for (Device* device : {ann.get(), bea.get()}) {
    EXPECT_THAT(device->Ask(ECheckTeamData), Contains(EServerNoticeMsg));
  }
  EXPECT_EQ(told(*ann), "你与Bea决斗。竞技场积分：975");
}

// Each with what begins it.
TEST_F(DuelsTest, TheirBeginningIsToldAgainOverTheNextConnection) {
  const std::tuple<int, proto::Int64Data, int> fights[] = {
      {EMapBattleChallenge, LongNumber(bea->roleId), EMapBattleStatus},
      {EPk, LongNumber(1), EPk},
      {EFriendPk, LongNumber(kMoss), EFriendPk},
      {EGuildBossChallenge, LongNumber(1), EGuildBossDamage}};
  JoinGuild(*ann);
  for (const auto& [request, body, beginning] : fights) {
    now += 4000;
    server->AnswerNext(request);
    // Nothing is heard here, so the player has missed the beginning and has to learn of it over
    // the next connection.
    EXPECT_THAT(ann->Ask(request, body), IsEmpty());
    now += 4000;
    ann->Reconnect();
    EXPECT_THAT(ann->Ask(ECheckTeamData), Contains(beginning));
    ann->Ask(EMapBattleGiveUp);
  }
}

// Its player may not know of it yet, and has paid for it.
TEST_F(DuelsTest, AFightThatHasJustBegunIsNotBrokenOffByAnotherRequest) {
  JoinGuild(*ann);
  EXPECT_THAT(ann->Ask(EGuildBossChallenge, Number(1)), ElementsAre(EGuildBossDamage));
  const std::pair<int, int> requests[] = {
      {EPk, 1}, {EDungeonRefreshState, 1}, {EChangeMap, kVillage}};
  for (const auto& [id, what] : requests) EXPECT_THAT(ann->Ask(id, Number(what)), IsEmpty());
  now += 4000;
  EXPECT_THAT(ann->Hear(), IsEmpty());
  const std::int64_t hunt = ann->Last<proto::GuildBossValue>(EGuildBossDamage).version();
  // A blow with the version of the first hunt is still taken, so none of the requests has put an
  // end to it.
  EXPECT_THAT(ann->Ask(EGuildBossDamage, LongNumbers({hunt, 1})), ElementsAre(EGuildBossDamage));
}

TEST_F(DuelsTest, ABattleThatTheServerForgetsCostsNothing) {
  ann->Ask(EMapBattleChallenge, LongNumber(bea->roleId));
  Start();
  ann->Reconnect();
  // A report on a battle that the new server doesn't know is answered with its end, which lets the
  // device leave it.
  EXPECT_THAT(Report(*ann, 70, 60), Contains(EMapBattleOver));
  EXPECT_THAT(ann->Ask(EMapBattleLoadRoleData, LongNumber(kMoss)), ElementsAre(EMapBattleOver));
  EXPECT_EQ(ChallengesOf(*ann), 3);
}

TEST_F(DuelsTest, ARankedOneCountsOnceAndTakesATry) {
  std::int64_t passed = 0;  // seconds in which tries have come
  // Tries are not sent as a number. They follow from challengetime, the second from which they
  // build up: one for each kDuelTryTime since then, up to kMostDuelTries. A spent try therefore
  // shows as a later challengetime.
  const auto standing = [&] {
    ann->Ask(EPkStatus, Number(4));
    const auto own = ann->Last<proto::PkRankData>(EPkStatus).pkrolestatus();
    passed = now / 1000 - own.challengetime();
    return std::pair(own.score(), std::min<std::int64_t>(passed / kDuelTryTime, kMostDuelTries));
  };
  EXPECT_EQ(standing(), std::pair(1000, std::int64_t{kMostDuelTries}));
  const auto begin = [&] {
    // Three requests must lead to one duel, and another begin() before the result must give the
    // same id again.
    for (int i = 0; i < 3; ++i) ann->Ask(EPk, Number(1));
    now += 4000;
    ann->Hear();
    return ann->Last<proto::PkData>(EPk).pkid();
  };
  const std::int64_t id = begin();
  EXPECT_EQ(begin(), id);
  Start();
  ann->Reconnect();
  // The second of the two is a repeat, so 25 points are added once.
  for (int i = 0; i < 2; ++i) ann->Ask(EPkResult, LongNumbers({id, 1}));
  EXPECT_EQ(standing(), std::pair(1025, std::int64_t{kMostDuelTries - 1}));
  now += 4000;

  // Without a result it is lost, at the latest when the game is started anew.
  begin();
  ann->Reconnect();
  ann->Ask(ERoleJoinGame, Number(kStoneRing));
  EXPECT_EQ(standing(), std::pair(1000, std::int64_t{kMostDuelTries - 2}));
  begin();
  now += 600'000;
  // The unfinished duel takes 25 points, 1000 to 975, and a try. Still, one more is left than
  // before, as the 600 seconds have brought back two.
  EXPECT_EQ(standing(), std::pair(975, std::int64_t{kMostDuelTries - 1}));
  while (standing().second > 0) ann->Ask(EPkResult, LongNumbers({begin(), 1}));
  // The last standing() of the loop has set passed, which is below one kDuelTryTime as no try was
  // left. This step therefore stops 68 seconds before the next try, shown as 1:08, and another
  // 68'000 milliseconds bring it.
  now += (kDuelTryTime - 68 - passed) * 1000;
  EXPECT_THAT(ann->Ask(EPk, Number(1)), ElementsAre(EServerMsg));
  EXPECT_EQ(ann->Last<proto::CommonResponse>(EServerMsg).msgstring(), "次数已用完，1:08后恢复一次");
  now += 68'000;
  EXPECT_THAT(ann->Ask(EPk, Number(1)), ElementsAre(EPk));
}

}  // namespace
}  // namespace game
