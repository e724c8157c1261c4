/*
 * Plays teams through the messages of several devices and checks who is in them, in what order,
 * and what each side is told. What a player knows is read from the last team message that his
 * device has heard, so a device has to Ask or Hear after somebody else has changed the team. Time
 * passes when a test adds milliseconds to now, which decides who counts as away, when an
 * invitation may be repeated and when another player leads. Where messages do not reach, the tests
 * change the world through With and WithRole.
 */
#include "server/people/team.h"

#include <functional>

#include "server/base/members.h"
#include "server_test.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

// Ids of the comrades, roles that are in the world without any device having joined as them. They
// come at the invitation itself and need not accept.
constexpr int kMoss = 1001;
constexpr int kWren = 1002;
constexpr int kFlint = 1003;

class TeamTest : public ServerTest {
 protected:
  void SetUp() override {
    ServerTest::SetUp();
    ann = Join("Ann");
    bea = Join("Bea");
  }

  // The leader first.
  static std::vector<std::int64_t> TeamOf(const Device& device) {
    // This is the last news of the device, not the state of the server: without an Ask or a Hear
    // after a change it still shows the old team.
    const auto team = device.Last<proto::TeamData>(ERefreshTeamAllMember);
    std::vector<std::int64_t> members;
    for (const auto& member : team.teammembervalues()) members.push_back(member.statedata().id());
    return members;
  }

  void TeamUp() { Take(*ann, *bea); }
  // Afterwards both know the new team, the newcomer from the answer to his yes and the member from
  // the Hear. The member need not have a team before.
  static void Take(Device& member, Device& newcomer) {
    member.Ask(ETeamInviteMember, LongNumber(newcomer.roleId));
    newcomer.Ask(EAcceptTeamInvite);
    member.Hear();
  }

  // A team whose others were here yesterday. Returns their roles.
  std::vector<std::int64_t> PlayedYesterday(const Device& device, int others) {
    // The role of the device comes first and so leads, and the returned list leaves it out: two
    // others for Ann form the team Ann, Old1, Old2 and give back Old1 and Old2. Cut waits until
    // the server has seen them go, so that none of them is present when the team is formed.
    std::vector<std::int64_t> team = {device.roleId};
    for (int i = 0; i < others; ++i) {
      const auto other = Join("Old" + std::to_string(++strangers));
      Cut(*other);
      team.push_back(other->roleId);
    }
    server->With([&](server::World& world) { server::FormTeam(world, team); });
    return {team.begin() + 1, team.end()};
  }

  // Why the request was refused.
  template <class Body>
  static Notice Refusal(Device& device, std::int32_t id, const Body& body) {
    // Nothing but this one message may come back, so whatever is still unheard has to be fetched
    // with Hear beforehand. An invitation that did go out is answered in the same way, with
    // kAsked.
    EXPECT_THAT(device.Ask(id, body), ElementsAre(EServerTargetMsg));
    return Notice{device.Last<proto::Int32Data>(EServerTargetMsg).value()};
  }

  std::unique_ptr<Device> ann;
  std::unique_ptr<Device> bea;
  // Counts on over several calls of PlayedYesterday, so that no name comes twice in a test.
  int strangers = 0;
};

TEST_F(TeamTest, PlayersComeInvitedAndGoAsTheyLike) {
  // Nobody has invited Ann yet, so she gets a notice and no team.
  EXPECT_THAT(ann->Ask(EAcceptTeamInvite), ElementsAre(EServerTargetMsg));
  EXPECT_THAT(ann->Ask(ETeamInviteMember, LongNumber(bea->roleId)), ElementsAre(EServerTargetMsg));
  EXPECT_THAT(bea->Hear(), ElementsAre(ETeamInviteMember));
  EXPECT_THAT(bea->Ask(EAcceptTeamInvite), Contains(ERefreshTeamAllMember));
  ann->Hear();
  EXPECT_THAT(TeamOf(*ann), ElementsAre(ann->roleId, bea->roleId));
  // Kicking is for the leader. After the transfer below, the very same request succeeds.
  EXPECT_THAT(bea->Ask(ETeamKickMember, LongNumber(ann->roleId)), ElementsAre(EServerTargetMsg));

  ann->Ask(ETransferTeamLeader, LongNumber(bea->roleId));
  EXPECT_EQ(ann->Last<proto::TeamData>(ERefreshTeamAllMember).leaderid(), bea->roleId);
  bea->Ask(ETeamKickMember, LongNumber(ann->roleId));
  EXPECT_THAT(TeamOf(*bea), ElementsAre(bea->roleId));
  ann->Hear();
  EXPECT_THAT(TeamOf(*ann), ElementsAre(ann->roleId));
}

TEST_F(TeamTest, WhoeverWasAwayHearsOfItAfterARestart) {
  server->With([&](server::World& world) { server::FormTeam(world, {ann->roleId, bea->roleId}); });
  bea->Hear();
  // The version of the team that Bea knows. She sends it after the restart, and since the team has
  // changed meanwhile she must get the whole of it. For that, the file has to keep what happened
  // to her team.
  const std::int64_t held = bea->Last<proto::TeamData>(ERefreshTeamAllMember).version();
  bea->Reconnect();
  ann->Ask(ETeamKickMember, LongNumber(bea->roleId));
  Start();
  bea->Reconnect();
  EXPECT_THAT(bea->Ask(ECheckTeamData, LongNumber(held)), Contains(ERefreshTeamAllMember));
  EXPECT_THAT(TeamOf(*bea), ElementsAre(bea->roleId));
}

TEST_F(TeamTest, WhoeverWasSentAwayUnseenIsToldOnceWhenHeIsBack) {
  // The lines end with the old server. Ann needs a new one too, for the cases that follow.
  const auto restart = [&] {
    Start();
    for (Device* device : {ann.get(), bea.get()}) device->Reconnect();
  };
  // The clock stands still over both questions, so the notice does not yet count as received and
  // must come again over the next line.
  const auto comeForAMoment = [&] {
    for (int i = 0; i < 2; ++i) bea->Ask(ECheckTeamData);
    bea->Reconnect();
  };
  // A way to leave before the kick, a way to come back after it, and the first word said then,
  // which is ERoleJoinGame in the last case and the default in the others.
  const struct {
    const char* how;
    std::function<void()> leave;
    std::function<void()> comeBack;
    int firstWord = ECheckTeamData;
  } cases[] = {{"over a new line", [&] { Cut(*bea); }, [] {}},
               {"over the same line", [&] { now += 20'000; }, [] {}},
               {"before the server knew that he had gone", [&] { now += 20'000; },
                [&] { bea->Reconnect(); }},
               {"just after his line had broken", [] {}, [&] { bea->Reconnect(); }},
               {"over a line that breaks again", [&] { Cut(*bea); }, comeForAMoment},
               {"after a restart", [&] { Cut(*bea); }, restart},
               {"in a new game", [&] { Cut(*bea); }, [] {}, ERoleJoinGame}};
  // The body is the map that ERoleJoinGame wants, and it is sent along with the other word too.
  const auto countNews = [&](int word) {
    return std::ranges::count(bea->Ask(word, Number(kStart)), EServerNoticeMsg);
  };
  for (const auto& [how, leave, comeBack, firstWord] : cases) {
    SCOPED_TRACE(how);
    // The round before has left Bea without a team but in touch with the server, as its last
    // question went over her new line. So the two can team up again.
    TeamUp();
    bea->Hear();
    leave();
    ann->Ask(ETeamKickMember, LongNumber(bea->roleId));
    comeBack();
    EXPECT_EQ(countNews(firstWord), 1);
    // The text tells him in Chinese that he has been asked out of the team.
    EXPECT_EQ(bea->Last<proto::NoticeData>(EServerNoticeMsg).noticecontent(), "你已被请出队伍");
    // With a second gone and another Hear on the same line, the notice counts as received, and the
    // next line must not bring it again.
    now += 1000;
    bea->Hear();  // so he has got it
    Cut(*bea);
    EXPECT_EQ(countNews(firstWord), 0);
  }
}

TEST_F(TeamTest, ComradesComeAtOnceAndGoAlong) {
  for (const int comrade : {kMoss, kWren, kFlint}) {
    // The new team comes along with the notice. An invitation to a player brings the notice alone,
    // as he has yet to accept.
    EXPECT_THAT(ann->Ask(ETeamInviteMember, LongNumber(comrade)),
                ElementsAre(ERefreshTeamAllMember, EServerTargetMsg));
  }
  ann->Ask(EChangeMap, Number(kVillage));
  now += 4000;
  // Where the others are is told first: the map that is loaded shows those who stand on it.
  const auto heard = ann->Ask(EChangeMap, Number(kStart));
  // One message for each of the three comrades, who go where Ann goes, and then the map.
  EXPECT_THAT(heard,
              ElementsAre(ERefreshTeamMember, ERefreshTeamMember, ERefreshTeamMember, EMapLoad));
  EXPECT_EQ(ann->Last<proto::TeamMemberValue>(ERefreshTeamMember).statedata().mapindex(), kStart);

  ann->Ask(ELeaveTeam);
  EXPECT_THAT(TeamOf(*ann), ElementsAre(ann->roleId));
  server->With([](server::World& world) {
    // His own role now has no team and is in the village, although he was last shown beside Ann on
    // kStart.
    EXPECT_EQ(world.roles.at(kMoss).state().teamid(), 0);
    EXPECT_EQ(world.roles.at(kMoss).state().mapindex(), kVillage);
  });
}

TEST_F(TeamTest, ComradesGiveWayToPlayers) {
  for (const int comrade : {kMoss, kWren}) ann->Ask(ETeamInviteMember, LongNumber(comrade));
  bea->Ask(ETeamInviteMember, LongNumber(kFlint));
  // Bea leaves Flint behind and takes the fourth and last place.
  TeamUp();
  EXPECT_THAT(TeamOf(*ann), ElementsAre(ann->roleId, kMoss, kWren, bea->roleId));

  const auto cleo = Join("Cleo");
  // Cleo needs a place in a full team, and the first comrade makes room: Ann, Moss, Wren, Bea
  // becomes Ann, Wren, Bea, Cleo.
  ann->Ask(ETeamInviteMember, LongNumber(cleo->roleId));
  cleo->Ask(EAcceptTeamInvite);
  EXPECT_THAT(TeamOf(*cleo), ElementsAre(ann->roleId, kWren, bea->roleId, cleo->roleId));
}

TEST_F(TeamTest, YesterdaysMatesGiveWayAfterTheComrades) {
  const std::vector<std::int64_t> old = PlayedYesterday(*ann, 2);
  PlayedYesterday(*bea, 3);
  const auto cleo = Join("Cleo");
  // A minute makes the old mates count as long gone. The Hear that follows keeps the three who are
  // really here from counting so too.
  now += 60'000;
  for (Device* device : {ann.get(), bea.get(), cleo.get()}) device->Hear();
  ann->Ask(ETeamInviteMember, LongNumber(kMoss));
  EXPECT_THAT(TeamOf(*ann), ElementsAre(ann->roleId, kMoss, old[0], old[1]));
  // Moss makes room for Bea, and the old mates stay; her own three do not come along. When Cleo
  // follows there is no comrade left, so the first old mate, old[0], has to go.
  TeamUp();
  EXPECT_THAT(TeamOf(*ann), ElementsAre(ann->roleId, bea->roleId, old[0], old[1]));
  Take(*ann, *cleo);
  EXPECT_THAT(TeamOf(*ann), ElementsAre(ann->roleId, bea->roleId, old[1], cleo->roleId));
}

TEST_F(TeamTest, WhoeverHasGivenWayHearsOfItWhenHeIsBack) {
  TeamUp();
  // The devices last until the end of the statement, and by then their roles are in the team. Ann,
  // Bea, Cleo and Dora fill its four places.
  for (const char* name : {"Cleo", "Dora"}) Take(*ann, *Join(name));
  Cut(*bea);
  now += 60'000;
  // Eve gets the place of Bea, who has been away for a full minute. Bea learns of it from the
  // first question over her new line.
  Take(*ann, *Join("Eve"));
  EXPECT_THAT(bea->Ask(ECheckTeamData), Contains(EServerNoticeMsg));
  EXPECT_THAT(TeamOf(*bea), ElementsAre(bea->roleId));
}

TEST_F(TeamTest, TellsWhyNobodyComes) {
  const auto invite = [](Device& device, std::int64_t id) {
    return Refusal(device, ETeamInviteMember, LongNumber(id));
  };
  const auto cleo = Join("Cleo");
  EXPECT_EQ(invite(*ann, cleo->roleId), Notice::kAsked);
  // With Ann's invitation still fresh, Bea is told that somebody has just asked and Ann that she
  // has done so already. Three requests thus reach Cleo as one message.
  EXPECT_EQ(invite(*bea, cleo->roleId), Notice::kJustAsked);
  EXPECT_EQ(invite(*ann, cleo->roleId), Notice::kAskedAlready);
  EXPECT_THAT(cleo->Hear(), ElementsAre(ETeamInviteMember));
  // Ten seconds are enough for the same invitation to go out again.
  now += 10'000;
  EXPECT_EQ(invite(*ann, cleo->roleId), Notice::kAsked);
  EXPECT_THAT(cleo->Hear(), ElementsAre(ETeamInviteMember));
  cleo->Ask(EAddBlack, LongNumber(bea->roleId));  // who is told nothing of it
  // Bea gets answers that look like anybody's, though nothing reaches Cleo. She is not even told
  // kJustAsked, although Ann has asked in this same moment.
  EXPECT_EQ(invite(*bea, cleo->roleId), Notice::kAsked);
  EXPECT_EQ(invite(*bea, cleo->roleId), Notice::kAskedAlready);
  EXPECT_THAT(cleo->Hear(), IsEmpty());
  Cut(*cleo);
  EXPECT_EQ(invite(*ann, cleo->roleId), Notice::kNotOnline);
  // The first id belongs to nobody and the second is Ann's own; both get the same answer.
  for (const std::int64_t id : {std::int64_t{99}, ann->roleId}) {
    EXPECT_EQ(invite(*ann, id), Notice::kNoSuchPlayer);
  }

  // Whoever says yes to somebody who has left meanwhile keeps his comrades.
  bea->Ask(ETeamInviteMember, LongNumber(kMoss));
  ann->Ask(ETeamInviteMember, LongNumber(bea->roleId));
  Cut(*ann);
  // Fetches the invitation, since Refusal allows no message beside the notice.
  bea->Hear();
  EXPECT_EQ(Refusal(*bea, EAcceptTeamInvite, Device::Nothing()), Notice::kNotOnline);
  EXPECT_THAT(TeamOf(*bea), ElementsAre(bea->roleId, kMoss));

  ann->Hear();
  for (const char* name : {"Dora", "Eve", "Fay"}) Take(*ann, *Join(name));
  // Dora, Eve and Fay have filled the team, and a comrade does not push out a player.
  EXPECT_EQ(invite(*ann, kWren), Notice::kNoRoom);
}

TEST_F(TeamTest, ComradesFightBesideEachPlayerAndAsWell) {
  TeamUp();
  ann->Ask(ETeamInviteMember, LongNumber(kMoss));
  bea->Ask(EChangeMap, Number(kVillage));
  const auto moss = [](Device& device) {
    // Asked without a version, the server sends the whole team as this device is to see it. Entry
    // 1 is Moss, who stands before Bea although he came after her.
    device.Ask(ECheckTeamData);
    return device.Last<proto::TeamData>(ERefreshTeamAllMember).teammembervalues(1).statedata();
  };
  // One comrade is in two places: each member sees him on the map where that member is.
  EXPECT_EQ(moss(*ann).mapindex(), kStart);
  EXPECT_EQ(moss(*bea).mapindex(), kVillage);
  bea->Ask(ECheckOtherPlayerInfo, LongNumber(kMoss));
  const auto card = bea->Last<proto::OtherPlayerInfo>(ECheckOtherPlayerInfo).teammembervalue();
  EXPECT_EQ(card.roleequipmentdata().equipmentvalue_size(), 1);  // as he is at her side

  // The level is set without any message, so SendMember has to spread the news. The last that Ann
  // hears is about Moss, whose level has followed hers to 9.
  WithRole(*ann, [](server::World& world, server::Role& role) {
    role.state().set_level(9);
    server::SendMember(world, role);
  });
  ann->Hear();
  const auto grown = ann->Last<proto::TeamMemberValue>(ERefreshTeamMember).statedata();
  EXPECT_EQ(grown.id(), kMoss);
  EXPECT_EQ(grown.level(), 9);
}

TEST_F(TeamTest, IsLedByAPlayerWhoIsThere) {
  // With the id of a comrade this request brings him to Ann, who leads, and not her to him.
  for (const int comrade : {kMoss, kWren}) ann->Ask(EJoinRecruitTeam, LongNumber(comrade));
  EXPECT_THAT(TeamOf(*ann), ElementsAre(ann->roleId, kMoss, kWren));
  ann->Ask(ETeamKickMember, LongNumber(kWren));
  EXPECT_THAT(ann->Ask(ETransferTeamLeader, LongNumber(kMoss)), Contains(EServerTargetMsg));
  EXPECT_THAT(TeamOf(*ann), ElementsAre(ann->roleId, kMoss));

  TeamUp();
  Cut(*ann);
  // One millisecond short of a minute Ann still leads. At 60,000 the lead passes over Moss, who is
  // no player, to Bea, and Ann moves to the end.
  now += 59'999;
  bea->Hear();
  EXPECT_THAT(TeamOf(*bea), ElementsAre(ann->roleId, kMoss, bea->roleId));
  now += 1;
  bea->Hear();
  EXPECT_THAT(TeamOf(*bea), ElementsAre(bea->roleId, kMoss, ann->roleId));
}

TEST_F(TeamTest, ComradesAreAsStrongAsWhoeverLooks) {
  constexpr int kCulvert = 2;
  constexpr int kLevel = 12;
  JoinGuild(*ann);
  // The lists below do not all tell the same level: friends and guild give rolelevel, the ranking
  // roleunlocklevel. So both are set.
  WithRole(*ann, [](server::World&, server::Role& role) {
    role.state().set_level(kLevel);
    role.state().set_unlock_level(kLevel);
  });
  for (const int list : {EGetFriendList, EGetGuildMember, EGetRecruitTeamList}) {
    ann->Ask(list, Number(1));
  }
  ann->Ask(EDungeonCostTimeRank, Number(kCulvert));
  std::vector<int> levels;
  const auto friends = ann->Last<proto::FriendListData>(EGetFriendList);
  for (const auto& known : friends.friendvalues()) levels.push_back(known.rolelevel());
  const auto guild = ann->Last<proto::GuildMemberListData>(EGetGuildMember);
  for (const auto& member : guild.guildmembervalues()) levels.push_back(member.rolelevel());
  const auto board = ann->Last<proto::TeamRecruitData>(EGetRecruitTeamList);
  for (const auto& team : board.teamrecruitvalues()) levels.push_back(team.memberlevels(0));
  const auto ranking = ann->Last<proto::DungeonRankData>(EDungeonCostTimeRank);
  for (const auto& hero : ranking.dungeonrankvalues()) levels.push_back(hero.roleunlocklevel());
  // Three comrades in four lists make 12, and Ann herself makes 13. The fixed number also catches
  // a list that came back empty.
  EXPECT_EQ(levels, std::vector<int>(13, kLevel));  // hers is among the guild's
}

TEST_F(TeamTest, ComradesDoNotWaitForAHeroWhoIsAway) {
  for (const int comrade : {kMoss, kWren}) ann->Ask(ETeamInviteMember, LongNumber(comrade));
  // Moss is with Ann, so Bea gets a notice and no team.
  EXPECT_THAT(bea->Ask(ETeamInviteMember, LongNumber(kMoss)), ElementsAre(EServerTargetMsg));
  // The same player starts another hero, whose id is in roleId from here on. The hero before is
  // away at once, without the minute that a cut line is given, and his comrades are free.
  ann->CreateRole("Ada");
  ann->Ask(ERoleJoinGame, Number(kStart));
  EXPECT_THAT(ann->Ask(ETeamInviteMember, LongNumber(kMoss)), Contains(ERefreshTeamAllMember));
  EXPECT_THAT(TeamOf(*ann), ElementsAre(ann->roleId, kMoss));
  ann->Ask(EGetRecruitTeamList);
  // Wren and Flint; Moss has gone with the new hero.
  EXPECT_EQ(ann->Last<proto::TeamRecruitData>(EGetRecruitTeamList).teamrecruitvalues_size(), 2);
}

TEST_F(TeamTest, ComradesWaitForAHeroWhoseLineWasCut) {
  ann->Ask(ETeamInviteMember, LongNumber(kMoss));
  Cut(*ann);
  const auto countFree = [&] {
    bea->Ask(EGetRecruitTeamList);
    return bea->Last<proto::TeamRecruitData>(EGetRecruitTeamList).teamrecruitvalues_size();
  };
  // Right after the cut Moss still belongs to Ann, which leaves two on the board. After a minute
  // he is back on it.
  EXPECT_EQ(countFree(), 2);
  now += 60'000;
  EXPECT_EQ(countFree(), 3);
}

TEST_F(TeamTest, TeamsFindMembersOnTheBoard) {
  proto::TeamRecruitValue wanted;
  wanted.set_minsoulpower(1);
  wanted.set_maxsoulpower(5);
  ann->Ask(ETeamStartRecruit, wanted);
  ann->Ask(ECheckRecruiting);
  EXPECT_GT(ann->Last<proto::Int64Data>(ECheckRecruiting).value(), 0);
  bea->Ask(EGetRecruitTeamList);
  const auto board = bea->Last<proto::TeamRecruitData>(EGetRecruitTeamList);
  ASSERT_EQ(board.teamrecruitvalues_size(), 4);  // comrades look for a team too
  // The three comrades come first, so the entry of Ann is number 3.
  EXPECT_EQ(board.teamrecruitvalues(3).roleid(), ann->roleId);

  // The range is held against the unlock level and includes its upper end: with 1 to 5 wanted, 6
  // is refused and 5 is let in.
  WithRole(*bea, [](server::World&, server::Role& role) { role.state().set_unlock_level(6); });
  EXPECT_THAT(bea->Ask(EJoinRecruitTeam, LongNumber(ann->roleId)), ElementsAre(EServerTargetMsg));
  WithRole(*bea, [](server::World&, server::Role& role) { role.state().set_unlock_level(5); });
  bea->Ask(EJoinRecruitTeam, LongNumber(ann->roleId));
  EXPECT_THAT(TeamOf(*bea), ElementsAre(ann->roleId, bea->roleId));
  const auto isRecruiting = [&] {
    ann->Ask(ECheckRecruiting);
    return ann->Last<proto::Int64Data>(ECheckRecruiting).value() > 0;
  };
  ann->Ask(ETeamCancelRecruit);
  EXPECT_FALSE(isRecruiting());
  ann->Ask(ETeamStartRecruit, wanted);
  EXPECT_TRUE(isRecruiting());
  // A change of leader ends the search just as the cancel above did.
  ann->Ask(ETransferTeamLeader, LongNumber(bea->roleId));
  EXPECT_FALSE(isRecruiting());
}

// The friend has said yes while the other tapped on the board.
TEST_F(TeamTest, NobodyLeavesAFriendForTheBoard) {
  proto::TeamRecruitValue anybody;
  anybody.set_maxsoulpower(99);
  const auto cleo = Join("Cleo");
  cleo->Ask(ETeamStartRecruit, anybody);
  TeamUp();
  // While Bea is there, Ann stays with her and gets a notice. Once Bea's line is cut, the same
  // request takes Ann to Cleo.
  EXPECT_THAT(ann->Ask(EJoinRecruitTeam, LongNumber(cleo->roleId)), ElementsAre(EServerTargetMsg));
  Cut(*bea);
  ann->Ask(EJoinRecruitTeam, LongNumber(cleo->roleId));
  EXPECT_THAT(TeamOf(*ann), ElementsAre(cleo->roleId, ann->roleId));
}

TEST_F(TeamTest, NobodyJoinsUnasked) {
  // The answer is kGone in all three cases below, so Bea cannot tell being unwanted from having
  // come too late.
  const auto join = [&] { return Refusal(*bea, EJoinRecruitTeam, LongNumber(ann->roleId)); };
  proto::TeamRecruitValue anybody;
  anybody.set_maxsoulpower(99);
  ann->Ask(ETeamStartRecruit, anybody);
  ann->Ask(EAddBlack, LongNumber(bea->roleId));
  EXPECT_EQ(join(), Notice::kGone);
  ann->Ask(EAddBlack, LongNumber(bea->roleId));

  // The next day.
  Cut(*ann);
  // Entering the game anew does not bring back the search from before the cut.
  ann->Ask(ERoleJoinGame, Number(kStart));
  EXPECT_EQ(join(), Notice::kGone);

  // Meanwhile he has played in another team.
  const auto cleo = Join("Cleo");
  ann->Ask(ETeamStartRecruit, anybody);
  // Joining Cleo ends Ann's own search, and leaving that team again does not revive it.
  Take(*cleo, *ann);
  ann->Ask(ELeaveTeam);
  EXPECT_EQ(join(), Notice::kGone);
}

TEST_F(TeamTest, ALeaderWhoHasSleptForHoursGivesWay) {
  TeamUp();
  const auto cleo = Join("Cleo");
  for (Device* device : {ann.get(), bea.get()}) Cut(*device);
  now += 3 * 3'600'000;
  // Cleo is heard while neither of the two is there, so the server goes on past the three hours
  // with nobody in the team who could lead. Bea is the first to return and stands before Ann from
  // then on.
  cleo->Hear();
  bea->Ask(ERoleJoinGame, Number(kStart));
  bea->Hear();
  EXPECT_THAT(TeamOf(*bea), ElementsAre(bea->roleId, ann->roleId));
}

}  // namespace
}  // namespace game
