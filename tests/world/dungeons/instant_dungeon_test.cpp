/*
 * Checks a fight of four roles against one monster, from loading to leaving. The first
 * ApplyInstantDungeonData opens the loading dialog and has the roles' data asked for one at a
 * time; each Answer brings the next request. Once all four are there, EnterInstantBattle begins
 * the fight, provided it names the version of the data. After that, the same
 * ApplyInstantDungeonData carries the server's news of the others into the running fight, until
 * LeaveInstantBattle clears it.
 */
#include "world/dungeons/instant_dungeon.h"

#include <gmock/gmock.h>

#include <limits>

#include "../world_test.h"
#include "combat/ai/unit_ai.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "engine/scene/object.h"
#include "world/duels/duel_exit.h"
#include "world/duels/duel_loading.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Role 1 with three others against one rat.
class InstantDungeonTest : public WorldTest {
 protected:
  InstantDungeonTest() { Join(Map(kGrassland, {2})); }

  // How roles 2 and 3 and the rat are told to be: hit points, x and y.
  struct Told {
    int hp;
    float x, y;
  };
  static proto::InstantDungeonData Data(Told second = {-1, 0, 0}, Told third = {-1, 0, 0},
                                        Told rat = {-1, 0, 0}) {
    proto::InstantDungeonData data;
    // EnterInstantBattle has to name this number: 5 begins the fight, while 4 is ignored.
    data.set_version(5);
    // Role 1 is told to have 0 hit points each time, so a client that believed this of its own
    // hero would let it fall.
    const Told members[] = {{0, 3, 3}, second, third, {-1, 0, 0}};
    for (int i = 0; i < 4; ++i) {
      proto::InstantDungeonMemberInfo& member = *data.add_instantdungeonmemberinfos();
      member.set_roleid(i + 1);
      member.set_currenthp(members[i].hp);
      member.add_position(members[i].x);
      member.add_position(members[i].y);
    }
    proto::InstantDungeonMobInfo& mob = *data.add_instantdungeonmobinfos();
    mob.set_id(77);
    mob.set_mobindex(1);
    mob.set_currenthp(rat.hp);
    mob.add_position(rat.x);
    mob.add_position(rat.y);
    return data;
  }
  // Goes straight to the manager instead of arriving as a message.
  void Answer(int role) {
    proto::TeamMemberValue member;
    *member.mutable_statedata() = State(role, kGrassland);
    dungeon.AddInstantMember(member);
  }
  // Keeps the order and the repeats, so a request sent again shows up as a further entry.
  std::vector<std::int64_t> Asked() {
    std::vector<std::int64_t> roles;
    for (const auto& role : client.Sent<proto::Int64Data>(EMapBattleLoadRoleData)) {
      roles.push_back(role.value());
    }
    return roles;
  }
  static std::vector<UnitRef> Units(CombatTag tag) {
    return CombatTargetManager::GetInstance().GetUnitsOfTags({&tag, 1});
  }

  InstantDungeonManager& dungeon = InstantDungeonManager::GetInstance();
  FriendPkDialog& loading = FriendPkDialog::GetInstance();
};

TEST_F(InstantDungeonTest, AsksForOneFighterAfterTheOther) {
  dungeon.ApplyInstantDungeonData(Data());
  EXPECT_TRUE(loading.object().shown());
  Answer(1);
  Answer(2);
  Answer(2);
  Answer(9);  // nobody of them
  // Two of four are 50%. The second answer of role 2 and the one of role 9 must not count.
  EXPECT_EQ(loading.txProgress->text(), "50%");
  client.Steps(160);  // the answer stays out
  // In 160 steps, 3.2 seconds, role 3 is asked for three more times after the first, so about once
  // a second.
  EXPECT_THAT(Asked(), ElementsAre(1, 2, 3, 3, 3, 3));
  Answer(3);
  Answer(4);
  EXPECT_FALSE(loading.object().shown());
  Answer(4);
  // Six requests so far and one for role 4. An answer after the last one asks for nothing more.
  EXPECT_THAT(Asked(), SizeIs(7));

  dungeon.EnterInstantBattle(4);  // of another fight
  client.Steps(60);
  // Only the hero who was on the map before is there; no fight has begun.
  EXPECT_THAT(Units(CombatTag::PlayerHero), SizeIs(1));
}

TEST_F(InstantDungeonTest, IsLeftWhenAFighterNeverComes) {
  dungeon.ApplyInstantDungeonData(Data());
  // No answer comes at all for 31 seconds. By then the client has given up and asked for the way
  // back, once.
  client.Steps(31 * 50);
  EXPECT_FALSE(loading.object().shown());
  EXPECT_THAT(client.Sent(EChangeMap), SizeIs(1));
}

TEST_F(InstantDungeonTest, OthersAreMovedByTheServer) {
  dungeon.ApplyInstantDungeonData(Data());
  for (int role = 1; role <= 4; ++role) Answer(role);
  dungeon.EnterInstantBattle(5);
  while (!PkProgressDialog::GetInstance().object().shown()) client.Step();
  const std::vector<UnitRef> heroes = Units(CombatTag::PlayerHero);
  ASSERT_THAT(heroes, SizeIs(4));
  const UnitRef rat = Units(CombatTag::Mob).at(0);
  // Noted before the hit points are cut to 5, to serve below as a value the server raises them to.
  const int healthy = heroes[1]->vitals.hp.Value();
  heroes[1]->SetHp(5);

  dungeon.ApplyInstantDungeonData(Data({4, 2, 1}, {0, 0, 0}, {10, 99, -99}));
  EXPECT_FALSE(heroes[0]->IsDeadOrInactive());  // our own
  // Told 4 while having 5: another hero isn't lowered by the server's number, though 0 for role 3
  // does take him out. Below, a higher number is taken over.
  EXPECT_EQ(heroes[1]->vitals.hp.Value(), 5);
  EXPECT_EQ(heroes[1]->GetPosition(), engine::Vec3(2, 1, 0));
  EXPECT_TRUE(heroes[2]->IsReleased());
  EXPECT_EQ(rat->vitals.hp.Value(), 10);
  // The place told, 99 and -99, lies far outside, so the rat is held at the edge, at 8 and -4.
  EXPECT_EQ(rat->GetPosition(), engine::Vec3(8, -4, 0));

  // Not a number compares false with everything, so a plain check against the edges could let it
  // through. The hero must stay where he was.
  constexpr float kNowhere = std::numeric_limits<float>::quiet_NaN();
  dungeon.ApplyInstantDungeonData(Data({healthy, kNowhere, 0}, {50, 0, 0}, {20, 0, 0}));
  EXPECT_EQ(heroes[1]->vitals.hp.Value(), healthy);
  EXPECT_EQ(heroes[1]->GetPosition(), engine::Vec3(2, 1, 0));
  // 50 hit points don't bring back a hero who has fallen.
  EXPECT_TRUE(heroes[2]->IsReleased());
  // The rat goes the other way from the heroes: 10 was taken over as lower, 20 is ignored as
  // higher.
  EXPECT_EQ(rat->vitals.hp.Value(), 10);

  dungeon.LeaveInstantBattle();
  EXPECT_THAT(Units(CombatTag::Mob), IsEmpty());
  EXPECT_FALSE(PkProgressDialog::GetInstance().object().shown());
  EXPECT_THAT(client.Sent(EChangeMap), SizeIs(1));
  // Leaving twice must not ask for a second change of maps.
  dungeon.LeaveInstantBattle();
  EXPECT_THAT(client.Sent(EChangeMap), SizeIs(1));
}

TEST_F(InstantDungeonTest, AsksTheServerBeforeIt) {
  std::vector<int> told;
  dungeon.dungeonStateListener = [&](const proto::DungeonState& state) {
    told.push_back(state.dungeonindex());
  };
  proto::DungeonState state;
  state.set_dungeonindex(2);
  client.Receive(EInstantDungeonStatus, state);
  EXPECT_THAT(told, ElementsAre(2));

  bool isMatching = true;
  // Both hooks hold references to locals of this test while the manager outlives it, so they are
  // emptied at the end.
  dungeon.isMatching = [&] { return isMatching; };
  dungeon.StartInstantMatching(2);
  // While another match is being looked for, the request is swallowed without a message.
  EXPECT_THAT(client.Sent(EInstantDungeonMatchStart), IsEmpty());
  isMatching = false;
  dungeon.StartInstantMatching(2);
  EXPECT_EQ(client.Sent<proto::Int32Data>(EInstantDungeonMatchStart).at(0).value(), 2);
  dungeon.dungeonStateListener = {};
  dungeon.isMatching = {};
}

}  // namespace
}  // namespace game
