/*
 * Plays guild life from the client's side: devices joined to a test server found, join, lead,
 * leave and lose guilds, and the tests compare the kinds of messages that come back. Ask sends a
 * request and returns the kinds received, Hear fetches what came unasked, and Last reads the
 * newest message of a kind, so a Hear or Ask has to come before Last. The fixture shares two
 * devices, the server and the clock `now`, which counts milliseconds and moves when a test adds to
 * it. Where a test needs a state that no request brings about quickly, it edits the role or the
 * world directly through WithRole or With.
 */
#include "proto/meanings.h"
#include "server_test.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// Ann can pay for a guild from the start and Bea can't, so a test that needs Bea in a guild has to
// get her invited or use JoinGuild.
class GuildTest : public ServerTest {
 protected:
  void SetUp() override {
    ServerTest::SetUp();
    ann = Join("Ann");
    bea = Join("Bea");
    WithRole(*ann, [](server::World&, server::Role& role) {
      role.data.mutable_roleinventorydata()->set_spritestones(3'000'000);
    });
  }

  // By Ann.
  void Found() {
    // The sum is set anew, so a second founding in the same test doesn't depend on what the first
    // one cost.
    WithRole(*ann, [](server::World&, server::Role& role) {
      role.data.mutable_roleinventorydata()->set_spritestones(3'000'000);
    });
    proto::StringArrayData name;
    name.add_values("Night Owls");
    ann->Ask(ECreateGuild, name);
  }

  // Asks before it reads, so the result is the state of this moment and not an older page. Without
  // a guild, the guildid in it is 0.
  static proto::RoleGuildInfo GuildOf(Device& device) {
    device.Ask(ECheckGuildInfo);
    return device.Last<proto::RoleGuildInfo>(ECheckGuildInfo);
  }

  std::unique_ptr<Device> ann;
  std::unique_ptr<Device> bea;
};

TEST_F(GuildTest, AsksThoseWithoutOneAgainAfterAWhile) {
  // The first check brings an invitation along, a second one at the same moment doesn't, and one
  // 60'000 ms later does again.
  EXPECT_THAT(ann->Ask(ECheckGuildInfo), ElementsAre(ECheckGuildInfo, EGuildInvite));
  EXPECT_THAT(ann->Ask(ECheckGuildInfo), ElementsAre(ECheckGuildInfo));
  now += 60'000;
  EXPECT_THAT(ann->Ask(ECheckGuildInfo), ElementsAre(ECheckGuildInfo, EGuildInvite));
}

TEST_F(GuildTest, IsLedByWhomItsLeaderTrusts) {
  proto::StringArrayData name;
  name.add_values("Night Owls");
  EXPECT_THAT(bea->Ask(ECreateGuild, name), ElementsAre(EServerTargetMsg));  // has not the fee
  EXPECT_THAT(ann->Ask(ECreateGuild, name), Contains(ECheckGuildInfo));
  // The same request puts Ann on Bea's list and, sent again below, takes her off. In between,
  // neither a guild nor a team invitation from Ann reaches Bea.
  bea->Ask(EAddBlack, LongNumber(ann->roleId));
  for (const int question : {EGuildInvite, ETeamInviteMember}) {
    ann->Ask(question, LongNumber(bea->roleId));
    EXPECT_THAT(bea->Hear(), IsEmpty());
  }
  bea->Ask(EAddBlack, LongNumber(ann->roleId));
  // The question of those whom nobody plays gives way.
  EXPECT_THAT(bea->Ask(ECheckGuildInfo), ElementsAre(ECheckGuildInfo, EGuildInvite));
  EXPECT_THAT(ann->Ask(EGuildInvite, LongNumber(bea->roleId)), ElementsAre(EServerTargetMsg));
  EXPECT_THAT(bea->Hear(), ElementsAre(EGuildInvite));
  EXPECT_THAT(bea->Ask(EGuildInviteAccept), Contains(ECheckGuildInfo));
  EXPECT_EQ(GuildOf(*bea).guildmembernumber(), 2);

  const proto::Int64Data annsId = LongNumber(ann->roleId);
  const proto::Int64Data beasId = LongNumber(bea->roleId);
  // A member can't send the leader away; Bea gets a notice and stays in the guild.
  EXPECT_THAT(bea->Ask(EGuildKick, annsId), ElementsAre(EServerTargetMsg));
  // Fetches what is still waiting for Ann, so that the exact list below holds nothing but the
  // answer to her exit, which is refused while she leads Bea.
  ann->Hear();
  EXPECT_THAT(ann->Ask(EExitGuild), ElementsAre(EServerTargetMsg));
  // The same request gives an office and takes it back.
  ann->Ask(ESetGuildManager, beasId);
  EXPECT_THAT(bea->Hear(), Contains(EServerNoticeMsg));
  EXPECT_THAT(GuildOf(*bea).managerroleids(), ElementsAre(bea->roleId));
  ann->Ask(ESetGuildManager, beasId);
  EXPECT_THAT(GuildOf(*bea).managerroleids(), IsEmpty());

  // Who has gone was last seen then.
  Cut(*bea);
  // Taken before the clock moves on, and in seconds, as the member list has it. The hour added
  // next makes the moment of leaving differ from the moment of asking.
  const std::int64_t gone = now / server::kSecond;
  now += 3'600'000;
  ann->Ask(EGetGuildMember, Number(1));
  const auto members = ann->Last<proto::GuildMemberListData>(EGetGuildMember).guildmembervalues();
  EXPECT_EQ(members[1].recentonlinetime(), gone);

  // Whoever is sent away finds nobody there, and nothing to hunt.
  ann->Ask(EGuildKick, beasId);
  EXPECT_THAT(bea->Ask(EGetGuildMember, Number(1)), Contains(EGetGuildMember));
  EXPECT_THAT(bea->Ask(EGuildBossChallenge, Number(1)), ElementsAre(EServerTargetMsg));
  ann->Ask(EGuildInvite, LongNumber(bea->roleId));
  bea->Ask(EGuildInviteAccept);

  // Whoever is deleted leaves the guild to the others.
  server->With([&](server::World& world) { return world.roles.erase(ann->roleId); });
  // Bea is the one member left, so the guild passes to her and counts 1.
  EXPECT_EQ(GuildOf(*bea).leaderroleid(), bea->roleId);
  EXPECT_EQ(GuildOf(*bea).guildmembernumber(), 1);
  bea->Ask(EDisbandGuild);
  EXPECT_EQ(GuildOf(*bea).guildid(), 0);
}

TEST_F(GuildTest, HasRoomForSoManyMembersAndManagers) {
  // Ann and 24 invited owls would make 25 members, but 24 is the limit, so the last to accept
  // stays outside. That is why others.back() serves below as the one who could not join.
  constexpr int kSlots = 24;
  Found();
  std::vector<std::unique_ptr<Device>> others;
  for (int i = 0; i < kSlots; ++i) {
    others.push_back(Join("Owl" + std::to_string(i)));
    ann->Ask(EGuildInvite, LongNumber(others.back()->roleId));
  }
  for (const auto& other : others) other->Ask(EGuildInviteAccept);
  for (const auto& other : others) ann->Ask(ESetGuildManager, LongNumber(other->roleId));
  const proto::RoleGuildInfo guild = GuildOf(*ann);
  EXPECT_EQ(guild.guildmembernumber(), kSlots);
  // Appointments went out for 24 different roles, so none was taken back by a repetition; four is
  // where the guild stops.
  EXPECT_EQ(guild.managerroleids_size(), 4);

  // Nobody is asked who could not join.
  const auto ask = [this](Device& other) {
    // A minute passes before each question, so that silence comes from the guild's state and not
    // from a question asked shortly before.
    now += 60'000;
    ann->Ask(EGuildInvite, LongNumber(other.roleId));
    return other.Hear();
  };
  EXPECT_THAT(ask(*others.back()), IsEmpty());
  // Sending away the first owl frees one place, and the question to the last one goes through.
  ann->Ask(EGuildKick, LongNumber(others.front()->roleId));
  EXPECT_THAT(ask(*others.back()), ElementsAre(EGuildInvite));
  // Bea has a guild from here on, which is why she isn't asked.
  JoinGuild(*bea);
  EXPECT_THAT(ask(*bea), IsEmpty());
}

TEST_F(GuildTest, TellsWhoeverIsHandedIt) {
  Found();
  ann->Ask(EGuildInvite, LongNumber(bea->roleId));
  bea->Ask(EGuildInviteAccept);
  // Returns what the new leader hears, not what the old one is answered.
  const auto hand = [](Device& leader, Device& next) {
    leader.Ask(ETransferGuildLeader, LongNumber(next.roleId));
    return next.Hear();
  };
  // The page that he knows follows; it would open for anybody else.
  EXPECT_THAT(hand(*ann, *bea), ElementsAre(ECheckGuildInfo, EServerNoticeMsg));
  // Ann comes back without having looked at her guild, so when Bea returns the office she gets the
  // notice without the page.
  Cut(*ann);
  ann->Ask(ERoleJoinGame, Number(kStart));
  EXPECT_THAT(hand(*bea, *ann), ElementsAre(EServerNoticeMsg));
}

TEST_F(GuildTest, ItsOpenPagesFollowGifts) {
  const auto cleo = Join("Cleo");
  Found();
  for (Device* device : {bea.get(), cleo.get()}) {
    ann->Ask(EGuildInvite, LongNumber(device->roleId));
    device->Ask(EGuildInviteAccept);
  }
  // Cleo remains a member, but her new connection hasn't opened the page. Being a member is thus
  // not enough to be sent updates.
  cleo->Reconnect();
  cleo->Ask(ERoleJoinGame, Number(kStart));  // where it has not been open
  for (Device* device : {ann.get(), bea.get()}) device->Hear();
  // The giver's client adds the gift to what it knows before it hears the sum.
  EXPECT_THAT(ann->Ask(EGuildDonate, Number(kGemGift)),
              ElementsAre(EInventoryInfo, EGainGuildExp, ECheckGuildInfo));
  EXPECT_THAT(bea->Hear(), ElementsAre(ECheckGuildInfo));
  // The gift's 1000 is already in the page sent to Bea, who didn't have to ask for it.
  EXPECT_EQ(bea->Last<proto::RoleGuildInfo>(ECheckGuildInfo).guildexp(), 1000);
  EXPECT_THAT(cleo->Hear(), IsEmpty());
}

TEST_F(GuildTest, TellsWhoeverInheritsIt) {
  const auto cleo = Join("Cleo");
  Found();
  for (Device* device : {bea.get(), cleo.get()}) {
    ann->Ask(EGuildInvite, LongNumber(device->roleId));
    device->Ask(EGuildInviteAccept);
  }
  // Empties Bea's queue, so that the notice of her new office is the one thing expected below.
  bea->Hear();
  server->With([&](server::World& world) { return world.roles.erase(ann->roleId); });
  // Cleo does the asking, and Bea is told nevertheless. Bea joined before Cleo and inherits.
  cleo->Ask(ECheckGuildInfo);
  EXPECT_THAT(bea->Hear(), ElementsAre(EServerNoticeMsg));
}

TEST_F(GuildTest, KeepsOpenPagesUpToDateAfterARestart) {
  Found();
  Start();
  for (Device* device : {ann.get(), bea.get()}) {
    // After the restart the devices ask for their team and not for the guild page, yet Ann's page
    // must follow when Bea joins.
    device->Reconnect();
    device->Ask(ECheckTeamData);
  }
  ann->Ask(EGuildInvite, LongNumber(bea->roleId));
  bea->Ask(EGuildInviteAccept);
  EXPECT_THAT(ann->Hear(), Contains(ECheckGuildInfo));
}

TEST_F(GuildTest, TakesMoreAtOnceFromTheStrong) {
  JoinGuild(*ann);
  // Sets the level, gives once and returns the guild experience that this gift brought.
  const auto give = [this](int level, int kind) {
    WithRole(*ann, [level](server::World&, server::Role& role) { role.state().set_level(level); });
    ann->Ask(EGuildDonate, Number(kind));
    return ann->Last<proto::Int32Data>(EGainGuildExp).value();
  };
  const auto stones = [this] {
    return WithRole(*ann, [](server::World&, server::Role& role) {
      return role.data.roleinventorydata().spritestones();
    });
  };
  // The step lies between level 29 and 30: the same kind of gift brings 1000 and then 10'000, and
  // the larger one also costs 10'000 stones. The gift for gems stays at 1000.
  EXPECT_EQ(give(29, 1), 1000);
  const std::int64_t before = stones();
  EXPECT_EQ(give(30, 1), 10'000);
  EXPECT_EQ(before - stones(), 10'000);
  EXPECT_EQ(give(30, 2), 1000);  // for gems
}

TEST_F(GuildTest, LeavesNothingToTheNextOfItsName) {
  // Asks anew at each call, so it shows blows struck since the last one.
  const auto bossHp = [&] {
    ann->Ask(EGuildHunterBossInfo, Numbers({1}));
    return ann->Last<proto::GuildShareBossInfo>(EGuildHunterBossInfo)
        .guildbossvalues(0)
        .currenthp();
  };
  Found();
  const std::int64_t whole = bossHp();
  ann->Ask(EGuildInvite, LongNumber(bea->roleId));
  bea->Ask(EGuildInviteAccept);
  // Bea has to look at the boss once, or she would not be told of its death below.
  bea->Ask(EGuildHunterBossInfo, Numbers({1}));
  ann->Ask(EGuildHunterBossChallenge, Number(1));
  const auto fight = ann->Last<proto::GuildBossValue>(EGuildHunterBossDamage);
  proto::Int64Array2Data blow;
  // A blow carries the version of the fight first and then the damage. Dealing the whole of the
  // hit points kills the boss at once.
  blow.add_values(fight.version());
  blow.add_values(whole);
  ann->Ask(EGuildHunterBossDamage, blow);
  EXPECT_EQ(bossHp(), 0);
  EXPECT_THAT(bea->Hear(), ElementsAre(EGuildHunterBossInfo));  // her page may still be open
  EXPECT_TRUE(
      bea->Last<proto::GuildShareBossInfo>(EGuildHunterBossInfo).guildbossvalues(0).isdead());

  ann->Ask(EDisbandGuild);
  EXPECT_THAT(bea->Hear(), Contains(EServerTargetMsg));
  Found();
  // The second guild has the same name and the same founder, but its boss is unhurt.
  EXPECT_EQ(bossHp(), whole);
}

TEST_F(GuildTest, WhoeverIsSentAwayFromItsBossReadsWhy) {
  Found();
  ann->Ask(EGuildInvite, LongNumber(bea->roleId));
  bea->Ask(EGuildInviteAccept);
  bea->Ask(EGuildHunterBossChallenge, Number(1));
  const auto fight = bea->Last<proto::GuildBossValue>(EGuildHunterBossDamage);
  // Reads the newest notice received, so a Hear or Ask has to fetch it first.
  const auto notice = [&] { return Notice{bea->Last<proto::Int32Data>(EServerTargetMsg).value()}; };
  ann->Ask(EDisbandGuild);
  bea->Hear();
  EXPECT_EQ(notice(), Notice::kGuildDisbanded);
  // The fight began before the guild was disbanded. Her late blow ends it, and the reason is
  // repeated after that.
  const auto heard = bea->Ask(EGuildHunterBossDamage, LongNumbers({fight.version(), 1}));
  EXPECT_THAT(heard, Contains(EGuildHunterBossDead));
  EXPECT_EQ(heard.back(), EServerTargetMsg);  // the newest notice is the one that is seen
  EXPECT_EQ(notice(), Notice::kGuildDisbanded);

  // Neither the 20 seconds nor the change of map makes the server forget why she has no guild.
  now += 10'000;
  bea->Ask(EChangeMap, Number(kStart));
  now += 10'000;
  // A page of the guild may still be open.
  for (const int request :
       {EGuildHunterBossChallenge, EGuildBossChallenge, EGetGuildMember, EGuildDonate}) {
    // The request's number goes into the failure message, as four requests share these checks.
    EXPECT_THAT(bea->Ask(request, Number(1)), Contains(EServerTargetMsg)) << request;
    EXPECT_EQ(notice(), Notice::kGuildDisbanded) << request;
  }
}

}  // namespace
}  // namespace game
