/*
 * Turns a team message written as protobuf text into snapshots and checks them from the team down
 * to single skills and artifacts. One member is filled in and one is left empty, which shows both
 * how values are carried over and what stands in for absent parts. Snapshots hold wrapped numbers,
 * read through Value(), and lead back to their message through origin.
 */
#include "core/data/role_snapshots.h"

#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include "proto/game_data.pb.h"

namespace game {
namespace {

TEST(RoleSnapshots, HoldAWholeTeam) {
  proto::TeamData data;
  // Fatal on failure, since the checks below index into lists that a half-read message would not
  // fill.
  ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(R"(
    id: 1 leaderId: 2 version: 3
    teamMemberValues {
      stateData { id: 2 jobId: 4 unlock_level: 5 name: "A" skinNumber: 6 }
      roleEquipmentData {
        equipmentValue { equipmentType: 0 equipmentData { id: 7 itemIndex: 8 itemExtraValue2: 9 } }
        equipmentValue { equipmentType: 3 }
      }
      skillData {
        roleSkillValues { skillIndex: 10 skillLearnLevel: 2 skillDisable: true }
        roleJobValues { jobIndex: 1 jobLevel: 11 }
        roleJobValues { jobIndex: 1 jobLevel: 12 }
      }
      roleArtifactData { roleArtifactValues { stateType: 13 stateValue: 14 } }
    }
    teamMemberValues {}
  )",
                                                            &data));
  const EncryptionTeamData team = RoleSnapshotBuilder::GetInstance().FromTeamData(data);

  EXPECT_EQ(team.leaderId.Value(), 2);
  EXPECT_EQ(team.version.Value(), 3);
  // The sizes are asserted before the indexing that relies on them; a member without any data
  // still counts.
  ASSERT_EQ(team.teamMemberValues.size(), 2u);
  const EncryptionTeamMemberValue& member = *team.teamMemberValues[0];
  EXPECT_EQ(member.encryptionRoleStateData.unlockLevel.Value(), 5);
  EXPECT_EQ(member.encryptionRoleStateData.name, "A");
  EXPECT_EQ(member.encryptionRoleStateData.skinNumber.Value(), 6);
  // The job is read from the message behind origin, not from the snapshot's own fields.
  EXPECT_EQ(member.origin->statedata().jobid(), 4);

  const auto& pieces = member.encryptionRoleEquipmentData.encryptionRoleEquipmentValues;
  ASSERT_EQ(pieces.size(), 2u);
  EXPECT_EQ(pieces[0].encryptionItemData->ItemExtraValue2.Value(), 9);
  EXPECT_EQ(pieces[0].encryptionItemData->origin->id(), 7);
  // This slot came without equipmentData, yet its item is there to be dereferenced and has index
  // 0.
  EXPECT_EQ(pieces[1].equipmentType, 3);
  EXPECT_EQ(pieces[1].encryptionItemData->ItemIndex.Value(), 0);

  // Binds by position: skills first, then jobs. Reordering the members of that struct would swap
  // the two names.
  const auto& [skills, jobs] = member.encryptionRoleSkillData;
  EXPECT_TRUE(skills.at(0).skillDisable);
  // Both job records name job 1; the entry found at 1 is that of the second, level 12.
  EXPECT_EQ(jobs.at(1).jobLevel.Value(), 12);
  const auto& artifacts = member.encryptionRoleArtifactData.encryptionRoleArtifactValues;
  // The plain number 13 in the message has become an enum value.
  EXPECT_EQ(artifacts.at(0).stateType, StateType::Defence);

  const EncryptionTeamMemberValue& bare = *team.teamMemberValues[1];
  EXPECT_TRUE(bare.encryptionRoleEquipmentData.encryptionRoleEquipmentValues.empty());
  EXPECT_TRUE(bare.encryptionRoleArtifactData.encryptionRoleArtifactValues.empty());
  // There is no fixture here, so the test releases the singletons itself.
  ReleaseSingletons();
}

}  // namespace
}  // namespace game
