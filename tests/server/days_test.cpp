/*
 * Moves the test clock over midnights, long waits and set-backs, and checks what a player then
 * hears and what the server has kept. The fixture joins one raised player, and its member now, in
 * milliseconds, is the clock that the tests shift. A shift alone brings nothing to the device: a
 * test changes now, then asks or hears, and compares the last message of an id with what it
 * expects. Where Start comes in between, the state has to outlast the server, and the device takes
 * a new connection.
 */
#include <functional>

#include "server/hero/cards.h"
#include "server_test.h"

namespace game {
namespace {

using testing::IsSupersetOf;

constexpr std::int64_t kHour = 3'600'000;

class DaysTest : public ServerTest {
 protected:
  void SetUp() override {
    ServerTest::SetUp();
    ann = Join("Ann");
    Raise(*ann);
  }

  // Half a minute before it.
  void GoToMidnight() { now = 1'700'006'400'000 - 30'000; }

  std::unique_ptr<Device> ann;
};

TEST_F(DaysTest, WhoeverLooksSeesWhatMidnightBrings) {
  constexpr int kCellar = 1;
  GoToMidnight();
  ann->Ask(EDungeonRefreshState, Number(kCellar));
  ann->Ask(EDungeonGiveUp);
  ann->Ask(EDungeonTimesCheck, Number(kCellar));
  const auto tries = [&] {
    return ann->Last<proto::IntArrayData>(EDungeonTimesCheck).int32values(0);
  };
  // Giving up has used one of three tries, so that midnight has something to bring back: 2 becomes
  // 3.
  EXPECT_EQ(tries(), 2);
  now += 60'000;
  EXPECT_THAT(ann->Hear(), IsSupersetOf({EDungeonTimesCheck, EMapBattleGetChallengeValue,
                                         EGuildBossChallengeLeftTimes, EExRefresh, EExGemRefresh}));
  EXPECT_EQ(tries(), 3);
}

TEST_F(DaysTest, ABossThatAGuildFightsAtMidnightStaysHurtUntilTheEnd) {
  constexpr int kBoss = 2;
  WithRole(*ann, [](server::World&, server::Role& role) { role.state().set_guildname("Owls"); });
  const auto lostHp = [&] {
    ann->Ask(EGuildHunterBossInfo, Numbers({kBoss}));
    const proto::GuildBossValue boss =
        ann->Last<proto::GuildShareBossInfo>(EGuildHunterBossInfo).guildbossvalues(0);
    return boss.maxhp() - boss.currenthp();
  };
  GoToMidnight();
  ann->Ask(EGuildHunterBossChallenge, Number(kBoss));
  const auto hit = [&] {
    const auto boss = ann->Last<proto::GuildBossValue>(EGuildHunterBossDamage);
    ann->Ask(EGuildHunterBossDamage, LongNumbers({boss.version(), 100}));
  };
  hit();
  now += 60'000;
  hit();
  // The blows of 100 before and after midnight add up, so the new day must not heal the boss while
  // the hunt goes on. Going home does.
  EXPECT_EQ(lostHp(), 200);
  ann->Ask(EChangeMap, Number(kStart));
  EXPECT_EQ(lostHp(), 0);
}

TEST_F(DaysTest, AFighterWhoStaysAwayFromTheNextServerKeepsNoBossHurt) {
  constexpr int kBoss = 2;
  const auto bea = Join("Bea");
  WithRole(*ann, [](server::World&, server::Role& role) { role.state().set_guildname("Owls"); });
  ann->Ask(EGuildHunterBossChallenge, Number(kBoss));
  const auto fight = ann->Last<proto::GuildBossValue>(EGuildHunterBossDamage);
  ann->Ask(EGuildHunterBossDamage, LongNumbers({fight.version(), 100}));
  Start();
  now += 24 * kHour;
  bea->Reconnect();
  bea->Ask(EGuildHunterBossInfo, Numbers({kBoss}));
  const auto boss = bea->Last<proto::GuildShareBossInfo>(EGuildHunterBossInfo).guildbossvalues(0);
  EXPECT_EQ(boss.currenthp(), fight.maxhp());
}

TEST_F(DaysTest, ACardLastsWholeDays) {
  GoToMidnight();
  const auto days = [&] {
    ann->Ask(EGetRoleVipLeftTimes, Number(2));
    return ann->Last<proto::Int32Array2Data>(EGetRoleVipLeftTimes).values(1);
  };
  WithRole(*ann, [](server::World& world, server::Role& role) {
    server::GiveCard(world, role, Card::kShop, 30);
  });
  now += 60'000;
  // The card was given half a minute before midnight and still shows 30 now: the rest of that
  // first day costs nothing. One day later 29 are left, and 29 days after that 0.
  EXPECT_EQ(days(), 30);
  now += 24 * kHour;
  EXPECT_EQ(days(), 29);
  now += 29 * 24 * kHour;
  EXPECT_EQ(days(), 0);
}

// What began meanwhile takes its usual time from now on.
TEST_F(DaysTest, AClockThatRanAheadPutsNothingOff) {
  const auto findBosses = [&] {
    ann->Ask(EWorldBossList);
    return ann->Last<proto::WorldBossData>(EWorldBossList).worldbossvalues();
  };
  Device bea(*server, "Bea");
  for (const char* name : {"Bea", "Cleo"}) bea.CreateRole(name);
  const auto remove = [&](std::int64_t role) {
    bea.roleId = role;
    return bea.PostEnvelope(bea.Envelope(ERoleDelete)).status;
  };

  now += 24 * kHour;
  const proto::WorldBossValue boss = findBosses()[0];
  // A blow of its whole health fells the boss, so its death is dated a day ahead of the clock that
  // follows.
  proto::IntArrayData blow = IdsAndNumbers({boss.maxhp()}, {boss.index(), boss.version()});
  ann->Ask(EMapWorldBossDamage, blow);
  ann->Ask(EPk, Number(1));
  // CreateRole leaves the id of the role made last, Cleo's; Bea's is taken to be one lower.
  const std::int64_t cleo = bea.roleId;
  EXPECT_EQ(remove(cleo), 200);

  now -= 24 * kHour;
  Start();
  now += 60'000;
  EXPECT_TRUE(WithRole(*ann, std::mem_fn(&server::World::IsSilent)));
  ann->Reconnect();
  ann->Ask(EPkStatus, Number(4));
  EXPECT_LE(ann->Last<proto::PkRankData>(EPkStatus).pkrolestatus().challengetime(), now / 1000);
  EXPECT_EQ(findBosses().size(), 0);
  EXPECT_EQ(remove(cleo - 1), 402);
  now += 2 * kHour;
  EXPECT_EQ(findBosses().size(), 1);
  EXPECT_EQ(remove(cleo - 1), 200);
}

// By which the player's device counts down.
TEST_F(DaysTest, ADungeonEndsByTheClockAlsoWhenThatWasSetBack) {
  const auto start = [&] {
    return ann->Last<proto::DungeonState>(EDungeonRefreshState).dungeonstarttime();
  };
  now -= kHour;
  ann->Ask(EDungeonRefreshState, Number(1));
  EXPECT_EQ(start(), now / 1000);
  now -= kHour;
  // Nothing is asked for here: Hear alone must bring a state whose start has moved back with the
  // clock.
  ann->Hear();
  EXPECT_EQ(start(), now / 1000);
}

}  // namespace
}  // namespace game
