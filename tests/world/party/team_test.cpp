/*
 * Feeds server messages to a test client and checks what becomes of the party: who has a hero, who
 * is shown, where they stand and what is sent back. Most tests build a map and some members, join
 * the world through Enter, send further team messages and then read the party manager. The
 * managers are singletons, so a message given to the client shows its effect there without being
 * handed around. Tests about time step the client and count steps, of which fifty make a second.
 */
#include "world/party/team.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdint>
#include <string>
#include <vector>

#include "base/time_helper.h"
#include "combat/battle_modes.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/movement.h"
#include "engine/ui/input.h"
#include "net/listener_registry.h"
#include "proto/message_ids.h"
#include "stores/roles.h"
#include "support/test_client.h"
#include "ui/confirm_dialog.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/mobs/mob_spawner.h"
#include "world/travel/travel_dialog.h"

namespace game {
namespace {

using engine::Vec3;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kGrassland = 56;
constexpr int kVillage = 57;

// The map defaults to the grassland, so a member counts as standing beside our role unless a test
// says otherwise.
proto::TeamMemberValue Member(std::int64_t id, int map = kGrassland, int level = 1) {
  proto::TeamMemberValue member;
  proto::RoleStateData& state = *member.mutable_statedata();
  state.set_id(id);
  state.set_name("Role " + std::to_string(id));
  state.set_jobid(1);
  state.set_level(level);
  state.set_mapindex(map);
  return member;
}

proto::TeamData Team(std::int64_t version, const std::vector<proto::TeamMemberValue>& members) {
  proto::TeamData team;
  team.set_version(version);
  team.mutable_teammembervalues()->Assign(members.begin(), members.end());
  return team;
}

// The grassland has monsters, but none comes while a test runs.
proto::RoleMapData Map(int index) {
  proto::RoleMapData map;
  map.set_mapindex(index);
  map.set_spawndelay(10'000);
  if (index == kGrassland) {
    proto::MobDamage& mob = *map.add_mobdamages();
    mob.set_mobindex(1);
    mob.set_mobleftnum(2);
  }
  return map;
}

// Role 1 is ours.
class TeamTest : public testing::Test {
 protected:
  // The members below are initialised before this body runs, so the client is already up when the
  // role store gets its list.
  TeamTest() {
    proto::RoleList list;
    list.add_roles()->mutable_statedata()->set_id(1);
    RoleStateManager& roles = RoleStateManager::GetInstance();
    roles.SetRoleList(list);
    roles.SetCurrentRole(roles.roleProfiles()[0]);
  }

  // Each entry carries team version 7. A later full team message is therefore older with 6, equal
  // with 7 and newer with 8.
  void Enter(const proto::RoleMapData& map, const std::vector<proto::TeamMemberValue>& members) {
    proto::RoleJoinGameData world;
    *world.mutable_mapdata() = map;
    *world.mutable_teamdata() = Team(7, members);
    client.Receive(ERoleJoinGame, world);
  }

  // Null while the role has no hero, for instance after a fall. StepsUntilBack relies on that. The
  // pointer doesn't own the hero.
  CombatModule* Hero(std::int64_t role) const {
    return LongKeyValueListExtensions::GetValue(party.MemberModules(), role).get();
  }
  // The order is that of the party's own list, not of the server's message: members sent as 3, 1,
  // 4 are listed as 1, 3, 4.
  std::vector<std::int64_t> Heroes() const {
    std::vector<std::int64_t> roles;
    for (const auto& [role, hero] : party.MemberModules()) roles.push_back(role.Value());
    return roles;
  }
  // A member on another map keeps a hero that is merely hidden, so this list can be shorter than
  // Heroes.
  std::vector<std::int64_t> ShownHeroes() const {
    std::vector<std::int64_t> roles;
    for (const auto& [role, hero] : party.MemberModules()) {
      if (hero->object().shown()) roles.push_back(role.Value());
    }
    return roles;
  }
  // The unit strikes itself for exactly the hit points it has left. The reference is taken first
  // because Hero no longer finds the role once it has fallen.
  void Fall(std::int64_t role) {
    const UnitRef unit = Hero(role)->GetCombat();
    unit->TakeDamage(unit, 0, unit->vitals.hp.Value());
  }
  // Gives up after 1000 steps, so a hero that stays away makes a test fail instead of hang.
  int StepsUntilBack(std::int64_t role) {
    int steps = 0;
    for (; !Hero(role) && steps < 1000; ++steps) client.Step();
    return steps;
  }

  TestClient client;
  TeamManager& party = TeamManager::GetInstance();
};

// Three rules by version, starting from 7: an older team is ignored, an equal one replaces the
// member data but leaves the heroes alone, and a newer one also brings heroes in and out.
TEST_F(TeamTest, FollowsTheVersionsOfTheServer) {
  Enter(Map(kGrassland), {Member(1), Member(2), Member(3)});
  int changes = 0;
  party.AddTeamChangedListener([&] { ++changes; });
  const CombatModule* kept = Hero(3);
  // Held across the removal of role 2, so that the unit can still be asked whether it was
  // released.
  const UnitRef left = Hero(2)->GetCombat();

  // Counting starts here, whatever the entry or the registration may have reported.
  changes = 0;
  client.Receive(ERefreshTeamAllMember, Team(6, {Member(1)}));
  EXPECT_EQ(party.Team().teamMemberValues.size(), 3u);
  // The data shrinks to two members while three heroes stay, since the version hasn't moved.
  client.Receive(ERefreshTeamAllMember, Team(7, {Member(1), Member(2)}));
  EXPECT_EQ(party.Team().teamMemberValues.size(), 2u);
  EXPECT_THAT(Heroes(), ElementsAre(1, 2, 3));
  EXPECT_EQ(changes, 0);

  client.Receive(ERefreshTeamAllMember, Team(7, {Member(1), Member(2), Member(3)}));
  // Role 3 moves to the front, 4 is new, 2 is gone, and id 0 is an empty seat that gets no hero.
  // Role 3 must keep the very same module and just take index 0, and all this counts as one
  // change.
  client.Receive(ERefreshTeamAllMember, Team(8, {Member(3), Member(1), Member(4), Member(0)}));
  EXPECT_THAT(Heroes(), ElementsAre(1, 3, 4));
  EXPECT_TRUE(left->IsReleased());
  EXPECT_EQ(Hero(3), kept);
  EXPECT_EQ(kept->GetTeamIndex(), 0);
  EXPECT_EQ(changes, 1);

  // The poll carries the version held now, 8, by which the server can tell whether the client is
  // behind.
  party.PollVersion();
  EXPECT_EQ(client.Sent<proto::Int64Data>(ECheckTeamData).back().value(), 8);
}

// Neighbours stand one unit apart, and those with an odd index half a unit higher.
TEST_F(TeamTest, StandsInARow) {
  const auto places = [&] {
    std::vector<Vec3> found;
    for (const auto& [role, hero] : party.MemberModules()) {
      found.push_back(hero->GetCombat()->GetPosition());
    }
    return found;
  };
  Enter(Map(kGrassland), {Member(1), Member(2), Member(3), Member(4)});
  // Four seats begin 4 / 2 = 2 units left of the middle, at x = -2, and end at x = 1.
  EXPECT_THAT(places(), ElementsAre(Vec3{-2, 0}, Vec3{-1, 0.5f}, Vec3{0, 0}, Vec3{1, 0.5f}));
  client.Receive(ERefreshTeamAllMember, Team(8, {Member(1), Member(0), Member(3)}));
  // The empty seat keeps its place in the row. Three seats around x = 5 begin at 5 - 3 / 2 = 4 in
  // whole numbers, so index 0 stands at 4, index 1 is the gap at 5, and index 2 stands at 6. Both
  // heroes have even indexes and stay at y = 1.
  party.SpawnPartyInFormation(5, 1, 0);
  EXPECT_THAT(places(), ElementsAre(Vec3{4, 1}, Vec3{6, 1}));
}

TEST_F(TeamTest, ShowsWhoStandsOnTheSameMap) {
  const std::vector<proto::TeamMemberValue> members = {Member(1), Member(2), Member(3, kVillage)};
  Enter(Map(kGrassland), members);
  EXPECT_THAT(ShownHeroes(), ElementsAre(1, 2));
  EXPECT_FALSE(client.game().syncPosition);
  // A message about one member has no version and takes effect at once. Here it brings role 3 onto
  // our map.
  client.Receive(ERefreshTeamMember, Member(3));
  EXPECT_THAT(ShownHeroes(), ElementsAre(1, 2, 3));
  client.Receive(ERefreshTeamMember, Member(2, kVillage));
  EXPECT_THAT(ShownHeroes(), ElementsAre(1, 3));

  // In a fight of the whole party everybody is there.
  bool isFighting = true;
  // The mode reads the flag through a reference, so flipping the local variable starts and ends
  // the fight. RestoreParty is called after each flip to work out anew who is shown.
  BattleModes::GetInstance().Register(
      BattleMode::kWorldBoss, {.keepsBusy = [&] { return isFighting; }, .isForParty = true});
  party.RestoreParty();
  EXPECT_THAT(ShownHeroes(), ElementsAre(1, 2, 3));
  isFighting = false;
  party.RestoreParty();
  EXPECT_THAT(ShownHeroes(), ElementsAre(1, 3));

  // In the village just our own hero is shown, even though role 3 has the village as its map. The
  // others keep their modules, and positions are now synchronised, which they weren't on the
  // grassland.
  Enter(Map(kVillage), members);
  EXPECT_THAT(Heroes(), ElementsAre(1, 2, 3));
  EXPECT_THAT(ShownHeroes(), ElementsAre(1));
  EXPECT_TRUE(client.game().syncPosition);
  const Vec3 place = Hero(1)->GetCombat()->GetPosition();
  const auto& entries = MapManager::GetInstance().GetCurrentMap()->villageHeroSpawnPoints;
  // The squared distance is compared with 1, so our hero may stand up to one unit from an entry
  // point.
  EXPECT_TRUE(std::ranges::any_of(
      entries, [&](const Vec3& entry) { return DistanceSquared(entry, place) <= 1; }));
}

// Role 2 leaves and returns a few steps after it began an attack. The interrupted attack must not
// leave it stuck: two seconds later it is idle and can move again.
TEST_F(TeamTest, WhoeverComesBackFightsOn) {
  Enter(Map(kGrassland), {Member(1), Member(2)});
  // The reference stays good through the absence because a member on another map is hidden, not
  // removed.
  CombatModule& hero = *Hero(2);
  hero.Attack();
  client.Steps(5);
  client.Receive(ERefreshTeamMember, Member(2, kVillage));
  client.Receive(ERefreshTeamMember, Member(2));
  client.Steps(100);
  EXPECT_EQ(hero.GetCombat()->actionState, ActionState::Idle);
  EXPECT_TRUE(hero.GetMovementModule()->IsMoveAble());
}

TEST_F(TeamTest, MembersFightWithWhatTheServerLastSaid) {
  Enter(Map(kGrassland), {Member(1), Member(2)});
  // The same unit is read before and after the message: a refresh changes its states in place
  // instead of making a new unit.
  const CombatUnit& unit = *Hero(2)->GetCombat();
  const int before = unit.GetState(StateType::MaxHp);
  proto::TeamMemberValue member = Member(2);
  proto::RoleArtifactValue& artifact = *member.mutable_roleartifactdata()->add_roleartifactvalues();
  artifact.set_statetype(static_cast<int>(StateType::MaxHp));
  // A flat bonus, so the expected maximum is the old one plus exactly 500.
  artifact.set_statevalue(500);
  client.Receive(ERefreshTeamMember, member);
  EXPECT_EQ(unit.GetState(StateType::MaxHp), before + 500);

  // Role 9 isn't in the team, and news of a single member doesn't add one.
  client.Receive(ERefreshTeamMember, Member(9));
  EXPECT_THAT(Heroes(), ElementsAre(1, 2));
}

TEST_F(TeamTest, TheFallenWaitByTheirLevel) {
  const struct {
    std::int64_t role;
    int level;
    int wait;
  } cases[] = {{1, 1, 1000}, {2, 4, 2000}, {3, 70, 18'000}};
  // The expected waits fit 1 + level / 4 seconds in whole numbers: level 1 gives 1 + 0 = 1, level
  // 4 gives 1 + 1 = 2, and level 70 gives 1 + 17 = 18.
  std::vector<proto::TeamMemberValue> members;
  for (const auto& [role, level, wait] : cases) members.push_back(Member(role, kGrassland, level));
  Enter(Map(kGrassland), members);
  for (const auto& [role, level, wait] : cases) {
    Fall(role);
    // The queue holds the moment of return, not the time left. No step lies between the fall and
    // this check, so the clock hasn't moved and the values can be compared exactly.
    EXPECT_EQ(LongKeyValueListExtensions::GetValue(party.ReviveQueue(), role),
              TimeHelper::GetInstance().ElapsedMillis() + wait);
  }
  EXPECT_THAT(Heroes(), IsEmpty());

  // Forming up doesn't wait for the queue: all three are back at once and nobody is left in it to
  // return a second time.
  party.SpawnPartyInFormation(0, 0, 0);  // on the way to another fight
  EXPECT_THAT(Heroes(), ElementsAre(1, 2, 3));
  EXPECT_THAT(party.ReviveQueue(), IsEmpty());
}

// Both fall in the same step with the same wait of two seconds, so they are due together. The
// queue lets one through and holds the other back for a second more.
TEST_F(TeamTest, TheFallenComeBackOneASecond) {
  Enter(Map(kGrassland), {Member(1), Member(2, kGrassland, 4), Member(3, kGrassland, 4)});
  std::vector<std::int64_t> left;
  // Index 2 is role 3, the one that has to wait longer.
  party.SetReviveCountdownAction(*party.Team().teamMemberValues[2],
                                 [&](std::int64_t time) { left.push_back(time); });
  Fall(2);
  Fall(3);
  // Two seconds are 100 steps, and the return comes just after them.
  EXPECT_GT(StepsUntilBack(2), 100);
  EXPECT_EQ(Hero(2)->GetTeamIndex(), 1);
  EXPECT_GT(left.front(), 0);
  // When role 2 is back, role 3 has been due as well, so its countdown has already run below zero
  // while it is still missing.
  EXPECT_LT(left.back(), 0);
  EXPECT_EQ(Hero(3), nullptr);
  // One second later, give or take a step.
  EXPECT_NEAR(StepsUntilBack(3), 50, 1);
}

TEST_F(TeamTest, RowsFollowTheirHero) {
  Enter(Map(kGrassland), {Member(1), Member(2)});
  const EncryptionTeamMemberValue& member = *party.Team().teamMemberValues[1];
  int refreshed = 0;
  // The action hangs on this member, and a change of its hero's hit points calls it once. After
  // removal the same change goes unnoticed.
  party.SetMemberRefreshAction(member, [&] { ++refreshed; });
  CombatUnit& unit = *Hero(2)->GetCombat();
  unit.SetHp(10);
  EXPECT_EQ(refreshed, 1);
  party.RemoveMemberRefreshAction(member);
  unit.SetHp(20);
  EXPECT_EQ(refreshed, 1);
}

// Joining has an order that others depend on: listeners hear the message first, then running
// fights end, and then the journey shows over the new map.
TEST_F(TeamTest, EntersTheWorldInOrder) {
  RoleProfileData& role = *RoleStateManager::GetInstance().CurrentRole();
  bool wasTold = false;
  // When the listener runs, neither the team nor the map's monsters have been taken in yet. It
  // notes that state here because it is gone once Enter returns.
  MessageListenerRegistry::GetInstance().AddTypeListener<proto::RoleJoinGameData>(
      [&](const proto::RoleJoinGameData&) {
        wasTold =
            party.Team().teamMemberValues.empty() && !MobSpawnManager::GetInstance().GetMapData();
      });
  std::vector<std::string> ended;
  BattleModes& fights = BattleModes::GetInstance();
  const auto end = [&](bool travelBack) { ended.push_back(travelBack ? "back" : "stay"); };
  // Just this mode ends with a journey, so its callback is the one that records "stay". The duel
  // below doesn't, and is merely told that its curtain was taken.
  fights.Register(BattleMode::kAdventure, {.end = end, .endsWithJourney = true});
  fights.Register(BattleMode::kFriendDuel,
                  {.end = end, .curtainTaken = [&] { ended.push_back("unopened"); }});

  proto::RoleMapData map = Map(kGrassland);
  // Three maps still lie ahead, which is the number in the progress text.
  for (const int next : {57, 58, 57}) map.add_changemapindexes(next);
  Enter(map, {Member(1)});
  EXPECT_TRUE(wasTold);
  EXPECT_EQ(role.mapId.Value(), kGrassland);
  EXPECT_THAT(ended, ElementsAre("stay", "unopened"));
  const MapChangingDialog& journey = MapChangingDialog::GetInstance();
  EXPECT_TRUE(journey.object().shown());
  EXPECT_THAT(journey.txProgress->text(), testing::EndsWith("(3)"));

  // The next map waits for the curtain.
  client.Receive(EMapLoad, Map(kVillage));
  EXPECT_EQ(role.mapId.Value(), kGrassland);
  // Two seconds are enough for the curtain to close and the village to open. Its message names no
  // further maps, so the journey ends there and the dialog goes away.
  client.Steps(100);
  EXPECT_EQ(role.mapId.Value(), kVillage);
  const auto& members = party.Team().teamMemberValues;
  // The role's own entry in the team follows to the new map without a team message.
  EXPECT_EQ(members.at(0)->encryptionRoleStateData.mapIndex.Value(), kVillage);
  EXPECT_FALSE(journey.object().shown());
}

TEST_F(TeamTest, NeedsARoleInTheWorld) {
  // Undoes what the fixture set up. Without a current role both a join and a next turn are dropped
  // whole: no heroes and no monster data.
  RoleStateManager::GetInstance().SetCurrentRole(nullptr);
  Enter(Map(kGrassland), {Member(1)});
  client.Receive(EMapNextTurn, Map(kGrassland));
  EXPECT_THAT(Heroes(), IsEmpty());
  EXPECT_FALSE(MobSpawnManager::GetInstance().GetMapData());
}

TEST_F(TeamTest, AsksBeforeItJoinsAnother) {
  proto::TeamInviteData invitation;
  invitation.set_inviterolename("<b>Ann</b>");
  client.Receive(ETeamInviteMember, invitation);
  const ConfirmDialog& question = ConfirmDialog::GetInstance();
  // A word joiner, U+2060, follows each opening bracket. It can't be seen, but it keeps the name
  // from being read as a bold tag.
  EXPECT_THAT(question.txContent->text(),
              testing::StartsWith("<\u2060b>Ann<\u2060/b> "));  // plain text, no markup
  // Merely being asked sends nothing. The answer goes out with the click.
  EXPECT_THAT(client.Sent(EAcceptTeamInvite), IsEmpty());
  engine::Click(*question.btOk);
  EXPECT_EQ(client.Sent(EAcceptTeamInvite).size(), 1u);
}

TEST_F(TeamTest, KnowsWhatItsMembersDo) {
  int told = 0;
  party.AddMemberStatusListener([&](const auto&) { ++told; });
  proto::Int64Array2Data statuses;
  // The values are pairs of role and status: 11 has 3 and 12 has -1. The last id, 13, has no
  // partner, and asking for it gives 0.
  for (const int value : {11, 3, 12, -1, 13}) statuses.add_values(value);
  client.Receive(ETeamMemberStatus, statuses);
  // The listener is told once for the message, not once for each pair.
  EXPECT_EQ(told, 1);
  EXPECT_EQ(party.GetMemberStatus(11), 3);
  EXPECT_EQ(party.GetMemberStatus(12), -1);
  EXPECT_EQ(party.GetMemberStatus(13), 0);
}

TEST_F(TeamTest, LooksForMembers) {
  std::vector<bool> recruiting;
  std::vector<std::int64_t> posts;
  party.AddRecruitStateListener([&](bool state) { recruiting.push_back(state); });
  party.AddRecruitDataListener([&](const proto::TeamRecruitData& data) {
    for (const auto& post : data.teamrecruitvalues()) posts.push_back(post.roleid());
  });
  proto::Int64Data state;
  // The number is read as a yes or no: unset is 0 and means no, while 5 means yes.
  client.Receive(ECheckRecruiting, state);
  state.set_value(5);
  client.Receive(ECheckRecruiting, state);
  proto::TeamRecruitData board;
  board.add_teamrecruitvalues()->set_roleid(21);
  client.Receive(EGetRecruitTeamList, board);
  EXPECT_THAT(recruiting, ElementsAre(false, true));
  EXPECT_THAT(posts, ElementsAre(21));

  // An invitation sends the given role, an application the role that wrote the post, and a new
  // post goes out as a whole entry.
  party.InviteToTeam(31);
  party.ApplyToRecruit(board.teamrecruitvalues(0));
  party.PostRecruit(board.teamrecruitvalues(0));
  party.CancelRecruit();
  EXPECT_EQ(client.Sent<proto::Int64Data>(ETeamInviteMember).at(0).value(), 31);
  EXPECT_EQ(client.Sent<proto::Int64Data>(EJoinRecruitTeam).at(0).value(), 21);
  EXPECT_EQ(client.Sent<proto::TeamRecruitValue>(ETeamStartRecruit).at(0).roleid(), 21);
  EXPECT_EQ(client.Sent(ETeamCancelRecruit).size(), 1u);
}

TEST_F(TeamTest, IsAskedForEveryTenSecondsWithTheForge) {
  Enter(Map(kGrassland), {Member(1)});
  // Enter delivers the join message directly and doesn't go through EnterGame, which would turn
  // this on.
  client.game().syncStatus = true;
  // 600 steps are twelve seconds, past the first ten but short of the second, so one request of
  // each kind is due.
  client.Steps(600);
  EXPECT_EQ(client.Sent<proto::Int64Data>(ECheckTeamData).at(0).value(), 7);
  EXPECT_EQ(client.Sent(EServerEventList).size(), 1u);
}

}  // namespace
}  // namespace game
