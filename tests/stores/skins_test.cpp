/*
 * Checks which skins the store counts as owned for each job, and how a change of skin reaches the
 * role profiles and the listeners. Both kinds of message are bare lists of numbers whose meaning
 * depends on their place, so short ones are tried as well.
 */
#include "stores/skins.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdint>
#include <vector>

#include "proto/message_ids.h"
#include "stores/roles.h"
#include "support/test_client.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using testing::UnorderedElementsAre;

TEST(Skins, AreOwnedByJob) {
  TestClient client;
  // The first number is the job and the rest are its skins. The second list for job 3 replaces the
  // first, and the empty one is passed over, which leaves 1 + 2 = 3 skins.
  for (const std::vector<int>& values :
       {std::vector{3, 1, 4}, std::vector{3, 2}, std::vector{5, 1, 2}, std::vector<int>{}}) {
    proto::Int32Array2Data message;
    message.mutable_values()->Assign(values.begin(), values.end());
    client.Receive(EGetJobUnlockSkins, message);
  }
  const SkinManager& skins = SkinManager::GetInstance();
  EXPECT_THAT(skins.GetOwnedSkins(),
              UnorderedElementsAre(Pair(3, ElementsAre(2)), Pair(5, ElementsAre(1, 2))));
  EXPECT_EQ(skins.GetOwnedSkinCount(), 3);
}

TEST(Skins, AreWornOnceTheServerSaysSo) {
  TestClient client;
  RoleStateManager& roles = RoleStateManager::GetInstance();
  proto::RoleList list;
  for (const int id : {1, 2}) list.add_roles()->mutable_statedata()->set_id(id);
  roles.SetRoleList(list);
  std::vector<int> told;
  SkinManager::GetInstance().AddListener(
      [&](const proto::IntArrayData& worn) { told.push_back(worn.int32values(1)); });
  const auto wear = [&](std::int64_t role, const std::vector<int>& jobAndSkin) {
    proto::IntArrayData message;
    message.add_int64values(role);
    message.mutable_int32values()->Assign(jobAndSkin.begin(), jobAndSkin.end());
    client.Receive(EChangeSkin, message);
  };

  // Nobody is playing yet, so the profile in the role list changes but the listener is not called.
  wear(2, {3, 6});
  EXPECT_EQ(roles.roleProfiles()[1]->skinIndex.Value(), 6);  // as the role list shows it
  EXPECT_THAT(told, IsEmpty());

  roles.SetCurrentRole(roles.roleProfiles()[0]);
  wear(1, {3, 7});
  wear(2, {3, 8});
  // With the job alone there is no skin to wear: role 1 keeps 7, and the listener, which reads the
  // second number, is not called.
  wear(1, {9});
  EXPECT_EQ(roles.CurrentRole()->skinIndex.Value(), 7);
  EXPECT_EQ(roles.roleProfiles()[0]->skinIndex.Value(), 7);
  EXPECT_EQ(roles.roleProfiles()[1]->skinIndex.Value(), 8);
  EXPECT_THAT(told, ElementsAre(7, 8));
}

}  // namespace
}  // namespace game
