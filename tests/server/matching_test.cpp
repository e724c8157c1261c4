/*
 * Drives a running server through the search for dungeon parties, with players as clients and with
 * roles that nobody plays. Players send join requests, the test moves the shared clock, and
 * PartyOf reads back who stands in a party, in order. A party holds four, and places that no
 * player takes are filled over the next seconds. The tests disturb this filling with teams,
 * cancelled searches, lost lines and running fights.
 */
#include "server/base/world_file.h"
#include "server/people/team.h"
#include "server_test.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

constexpr int kCellar = 1;
// Roles without a client; they fill up a lonely player's party in this order.
constexpr int kMoss = 1001;
constexpr int kWren = 1002;
constexpr int kFlint = 1003;

class MatchingTest : public ServerTest {
 protected:
  std::unique_ptr<Device> Come(const std::string& name) {
    auto device = Join(name);
    Raise(*device);
    return device;
  }
  void TeamUp(const std::vector<std::int64_t>& roles) {
    server->With([&](server::World& world) { server::FormTeam(world, roles); });
  }

  static void Look(Device& device) { device.Ask(EMatchJoinList, Numbers({2, kCellar})); }
  // Steps by single seconds and lets Ann listen after each one, so a test that cuts her line has
  // to move the clock itself.
  void Seconds(int count) {
    for (; count > 0; --count) {
      now += 1000;
      ann->Hear();
    }
  }
  // Whom the player has found so far.
  static std::vector<std::int64_t> PartyOf(Device& device) {
    // The answer is a list of message ids, and its last entry names the message that holds the
    // party. No answer at all counts as no party.
    const std::vector<int> answer = device.Ask(EMatchStatus);
    if (answer.empty()) return {};
    std::vector<std::int64_t> party;
    const auto match = device.Last<proto::MatchData>(answer.back());
    for (const auto& member : match.teammembervalues()) party.push_back(member.statedata().id());
    return party;
  }

  std::unique_ptr<Device> ann;
  std::unique_ptr<Device> bea;

  void SetUp() override {
    ServerTest::SetUp();
    ann = Come("Ann");
    bea = Come("Bea");
  }
};

TEST_F(MatchingTest, ATeamStaysTogether) {
  const auto cleo = Come("Cleo");
  const auto dora = Come("Dora");
  TeamUp({ann->roleId, bea->roleId, cleo->roleId});
  Look(*dora);
  Look(*ann);
  Seconds(1);
  Look(*bea);
  Seconds(3);
  Look(*cleo);
  for (Device* device : {ann.get(), bea.get(), cleo.get()}) {
    EXPECT_THAT(PartyOf(*device), ElementsAre(ann->roleId, bea->roleId, cleo->roleId, kMoss));
  }
  // Dora looked first, yet nobody of the team joined her: four seconds brought her three comrades
  // instead.
  EXPECT_THAT(PartyOf(*dora), ElementsAre(dora->roleId, kMoss, kWren, kFlint));

  // Who comes along unasked is left in peace.
  for (Device* device : {ann.get(), bea.get(), cleo.get()}) device->Ask(EMatchCancelList);
  Look(*ann);
  Seconds(3);
  EXPECT_THAT(bea->Hear(), IsEmpty());
  EXPECT_THAT(PartyOf(*bea), IsEmpty());
}

TEST_F(MatchingTest, NobodyJoinsAWholePartyOrOneForAnotherDungeon) {
  constexpr int kCulvert = 2;
  Look(*ann);
  bea->Ask(EMatchJoinList, Numbers({2, kCulvert}));
  EXPECT_THAT(PartyOf(*bea), ElementsAre(bea->roleId));
  bea->Ask(EMatchCancelList);
  // Three seconds fill Ann's party, 1 + 3 = 4, so Bea has to open one of her own.
  Seconds(3);
  Look(*bea);
  EXPECT_THAT(PartyOf(*bea), ElementsAre(bea->roleId));
}

// Players with comrades would never meet else.
TEST_F(MatchingTest, ComradesAndMatesWhoHaveGoneGiveWay) {
  const auto old = Come("Old");
  Cut(*old);
  now += 60'000;
  ann->Hear();
  bea->Hear();
  TeamUp({ann->roleId, kFlint, old->roleId});
  TeamUp({bea->roleId, kWren});
  Look(*ann);
  Look(*bea);
  EXPECT_THAT(PartyOf(*ann), ElementsAre(ann->roleId, bea->roleId));
  Seconds(2);
  // Two places were left, and Ann's mates kFlint and Old take them, so none remains for Bea's mate
  // kWren.
  EXPECT_THAT(PartyOf(*bea), ElementsAre(ann->roleId, bea->roleId, kFlint, old->roleId));
}

TEST_F(MatchingTest, NobodyStandsInAPartyTwice) {
  TeamUp({ann->roleId, bea->roleId});
  Look(*ann);
  bea->Ask(ELeaveTeam);
  Look(*bea);
  Seconds(2);
  for (Device* device : {ann.get(), bea.get()}) {
    EXPECT_THAT(PartyOf(*device), ElementsAre(ann->roleId, bea->roleId, kMoss, kWren));
  }
}

TEST_F(MatchingTest, WhoHasFoundOthersComesOverToHisFriends) {
  Look(*ann);
  Seconds(3);
  TeamUp({ann->roleId, bea->roleId});
  // Ann's party was full with three comrades; now Bea stands in it and kFlint no longer does.
  Look(*bea);
  for (Device* device : {ann.get(), bea.get()}) {
    EXPECT_THAT(PartyOf(*device), ElementsAre(ann->roleId, bea->roleId, kMoss, kWren));
  }

  // But not out of the fight.
  ann->Ask(EMatchCancelList);
  bea->Ask(EMatchCancelList);
  // Teams of one undo the shared team, so that Ann searches alone again.
  TeamUp({ann->roleId});
  TeamUp({bea->roleId});
  Look(*ann);
  Seconds(3);
  ann->Ask(EDungeonRefreshState, Number(kCellar));
  TeamUp({ann->roleId, bea->roleId});
  Look(*bea);
  EXPECT_THAT(PartyOf(*ann), ElementsAre(ann->roleId, kMoss, kWren, kFlint));
  EXPECT_THAT(PartyOf(*bea), ElementsAre(ann->roleId, bea->roleId));
}

TEST_F(MatchingTest, AWorldThatIsBeingSavedChangesNoMore) {
  Look(*ann);
  const auto copy = server->With([](server::World& world) { return server::SavedWorld(world); });
  const std::string before = server::WriteWorld(copy);
  // Ann's party fills meanwhile, so a copy that shared its records with the living world would
  // change too.
  Seconds(3);
  EXPECT_TRUE(server::WriteWorld(copy) == before);
}

// His client would show that he looks for the others, for ever.
TEST_F(MatchingTest, WhoeverMissedInAFightThatHisPartyIsWholeHearsOfItAtHome) {
  Look(*ann);
  ann->Ask(EFriendPk, LongNumber(bea->roleId));
  Cut(*ann);
  // Bea listens here in place of Ann, whose party fills up while her line is cut.
  for (int second = 0; second < 3; ++second) {
    now += 1000;
    bea->Hear();
  }
  EXPECT_THAT(ann->Ask(ECheckTeamData), Not(Contains(EMatchSuccess)));
  for (int i = 0; i < 2; ++i) {  // the duel begins, and is over
    now += 4000;
    EXPECT_THAT(ann->Hear(), Not(Contains(EMatchSuccess)));
  }
  EXPECT_THAT(ann->Ask(EChangeMap, Number(kStart)), Contains(EMatchSuccess));
}

}  // namespace
}  // namespace game
