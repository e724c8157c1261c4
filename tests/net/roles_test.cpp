/*
 * Checks how messages from the server change the list of roles and the role in play. The fixture
 * loads two roles, makes the first the current one and records what the two kinds of listeners are
 * told. Tests then feed in messages and compare the stored values, the recorded events with their
 * order, and the gains shown to the player.
 */
#include "stores/roles.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "proto/message_ids.h"
#include "support/gains.h"
#include "support/test_client.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr std::int64_t kGuard = 10001;
constexpr std::int64_t kMage = 10002;
constexpr std::int64_t kStranger = 7;

class RolesTest : public testing::Test {
 protected:
  RolesTest() {
    proto::RoleList list;
    for (const std::int64_t id : {kGuard, kMage}) {
      proto::RoleStateData& role = *list.add_roles()->mutable_statedata();
      role.set_id(id);
      role.set_mapindex(56);
      role.set_strength(18);
    }
    roles.SetRoleList(list);
    roles.SetCurrentRole(roles.roleProfiles()[0]);
    roles.AddCurrentRoleListener([this](const RoleProfile& role) { Tell("current", role); });
    roles.AddRoleChangedListener([this](const RoleProfile& role) { Tell("changed", role); });
    // Drops whatever was told during the set-up, so that a test sees only the events it causes.
    told.clear();
  }

  void Tell(const std::string& event, const RoleProfile& role) {
    told.push_back(event + " " + std::to_string(role->id.Value()));
  }

  void ReceiveExp(std::int32_t id, const std::vector<std::int64_t>& values) {
    proto::Int64Array2Data message;
    message.mutable_values()->Assign(values.begin(), values.end());
    client.Receive(id, message);
  }

  TestClient client;
  RoleStateManager& roles = RoleStateManager::GetInstance();
  std::vector<std::string> told;
};

TEST_F(RolesTest, TakeTheTotalsOfTheServerAndShowTheGain) {
  // The values are the role's id, its new total and the gain. The total is stored as it comes,
  // 5200, and is not computed from the 200, which is only shown. A loss works alike: the mage ends
  // at 10 and the player sees -1,200.
  ReceiveExp(ERoleGainExp, {kGuard, 5200, 200});
  ReceiveExp(ERoleGainSoulExp, {kMage, 10, -1200});
  EXPECT_EQ(roles.CurrentRole()->exp.Value(), 5200);
  EXPECT_EQ(roles.roleProfiles()[1]->soulExp.Value(), 10);
  // The current role is told after either message, even when the one that changed is the mage.
  EXPECT_THAT(told,
              ElementsAre("changed 10001", "current 10001", "changed 10002", "current 10001"));
  EXPECT_THAT(ShownGains(), ElementsAre("经验 +200", "魂 -1,200"));
}

TEST_F(RolesTest, PassOverWhatIsShortOrAboutStrangers) {
  ReceiveExp(ERoleGainExp, {kGuard, 5200});
  ReceiveExp(ERoleGainExp, {kStranger, 5200, 200});
  proto::IntArrayData level;
  level.add_int32values(2);
  client.Receive(ERoleLevelUp, level);
  proto::RoleStateData state;
  state.set_id(kStranger);
  client.Receive(ERoleAddAbility, state);
  EXPECT_THAT(told, IsEmpty());
  EXPECT_THAT(ShownGains(), IsEmpty());
  EXPECT_EQ(roles.roleProfiles().size(), 2u);
}

TEST_F(RolesTest, ThrowWhenNoneIsPlayed) {
  roles.SetCurrentRole({});
  EXPECT_THROW(roles.CurrentRole()->level.Value(), engine::MissingObject);
}

TEST_F(RolesTest, RaiseLevelAndSoulPower) {
  proto::IntArrayData level;
  level.add_int32values(2);
  level.add_int64values(kGuard);
  client.Receive(ERoleLevelUp, level);
  client.Receive(ERoleUnlockLevel, level);
  EXPECT_EQ(roles.CurrentRole()->level.Value(), 2);
  EXPECT_EQ(roles.CurrentRole()->unlockLevel.Value(), 2);
  EXPECT_THAT(told, ElementsAre("changed 10001", "changed 10001"));
  EXPECT_THAT(ShownGains(), ElementsAre("魂力提升", "等级提升"));
}

TEST_F(RolesTest, ANewListGoesOnWithTheRoleInPlay) {
  const RoleProfile played = roles.CurrentRole();
  // Set on the client and absent from the list, so it shows that the new list updates the same
  // profile object: level becomes 3, while the target map stays 57.
  played->targetMapId = 57;
  proto::RoleList list = roles.GetRoleList();
  list.mutable_roles(0)->mutable_statedata()->set_level(3);
  roles.SetRoleList(list);
  ReceiveExp(ERoleGainExp, {kGuard, 5200, 200});
  EXPECT_EQ(roles.CurrentRole(), played);
  EXPECT_EQ(played->level.Value(), 3);
  EXPECT_EQ(played->targetMapId.Value(), 57);
  EXPECT_EQ(played->exp.Value(), 5200);
}

TEST_F(RolesTest, AReplacedRoleStaysOnItsMapAndItsWay) {
  // Keeps the old profile, because this message puts a new object in its place. The old one still
  // has strength 18, while the new one has 20 but takes over map 56 and target 57, so the 99 sent
  // as map is passed over.
  const RoleProfile before = roles.CurrentRole();
  before->targetMapId = 57;
  proto::RoleStateData state;
  state.set_id(kGuard);
  state.set_strength(20);
  state.set_mapindex(99);
  client.Receive(ERoleAddAbility, state);
  EXPECT_EQ(before->states.at(StateType::Strength).Value(), 18);
  EXPECT_EQ(roles.CurrentRole()->states.at(StateType::Strength).Value(), 20);
  EXPECT_EQ(roles.CurrentRole()->mapId.Value(), 56);
  EXPECT_EQ(roles.CurrentRole()->targetMapId.Value(), 57);
  EXPECT_EQ(roles.CurrentRole(), roles.roleProfiles()[0]);
  EXPECT_THAT(told, ElementsAre("current 10001", "changed 10001"));
}

}  // namespace
}  // namespace game
