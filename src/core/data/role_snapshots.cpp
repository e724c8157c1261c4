/*
 * Converts the server's messages about teams, members and items into the value records of the
 * game. FromTeamData calls FromTeamMember for each member, and that fills state, equipment,
 * skills, jobs and artifacts through the smaller converters. Nothing is kept between calls: each
 * one builds new records, which do not follow later changes to the message.
 */
#include "core/data/role_snapshots.h"

#include "proto/game_data.pb.h"

namespace game {

namespace {

// Designated initializers must stand in the order in which the struct declares its members. A
// member that gets no line here keeps its default value.
EncryptionRoleStateData FromStateData(const proto::RoleStateData& data) {
  return {
      .id = data.id(),
      .jobId = data.jobid(),
      .level = data.level(),
      .unlockLevel = data.unlock_level(),
      .strength = data.strength(),
      .dexterity = data.dexterity(),
      .intelligence = data.intelligence(),
      .mana = data.mana(),
      .constitution = data.constitution(),
      .name = data.name(),
      .teamId = data.teamid(),
      .mapIndex = data.mapindex(),
      .attackPower = data.attackpower(),
      .petIndex = data.petindex(),
      .skinIndex = data.skinindex(),
      .guildName = data.guildname(),
      .skinNumber = data.skinnumber(),
  };
}

}  // namespace

EncryptionTeamData RoleSnapshotBuilder::FromTeamData(const proto::TeamData& data) const {
  // The empty braces stand for the member list, which the loop fills in the order of the message.
  EncryptionTeamData team{data.id(), data.leaderid(), data.version(), {}};
  for (const auto& member : data.teammembervalues()) {
    team.teamMemberValues.push_back(FromTeamMember(member));
  }
  return team;
}

MemberSnapshot RoleSnapshotBuilder::FromTeamMember(const proto::TeamMemberValue& value) const {
  // Stays mutable while it is filled; the return turns it into a pointer to const.
  auto member = std::make_shared<EncryptionTeamMemberValue>();
  // Copies the whole message, so the snapshot can outlive the one the caller passed in.
  member->origin = std::make_shared<const proto::TeamMemberValue>(value);
  // Protobuf returns a default instance for a part that is not set, so neither this nor the loops
  // below test for presence.
  member->encryptionRoleStateData = FromStateData(value.statedata());
  for (const auto& piece : value.roleequipmentdata().equipmentvalue()) {
    member->encryptionRoleEquipmentData.encryptionRoleEquipmentValues.push_back(
        FromEquipmentValue(piece));
  }
  for (const auto& skill : value.skilldata().roleskillvalues()) {
    member->encryptionRoleSkillData.roleSkillValues.push_back(FromSkillValue(skill));
  }
  for (const auto& job : value.skilldata().rolejobvalues()) {
    member->encryptionRoleSkillData.roleJobValues.push_back(FromJobValue(job));
  }
  for (const auto& state : value.roleartifactdata().roleartifactvalues()) {
    member->encryptionRoleArtifactData.encryptionRoleArtifactValues.push_back(
        FromArtifactValue(state));
  }
  return member;
}

ItemSnapshot RoleSnapshotBuilder::FromItemData(const proto::ItemData& data) const {
  return std::make_shared<const EncryptionItemData>(EncryptionItemData{
      .Id = data.id(),
      .ItemIndex = data.itemindex(),
      .ItemParam = data.itemparam(),
      .ItemExtraValue = data.itemextravalue(),
      .ItemType = data.itemtype(),
      .IsBinding = data.isbinding(),
      .IsBroken = data.isbroken(),
      .IsLocked = data.islocked(),
      .ItemExtraValue2 = data.itemextravalue2(),
      .origin = std::make_shared<const proto::ItemData>(data),
  });
}

// Keeps the order of the list, one snapshot for each message and none of them null.
std::vector<ItemSnapshot> RoleSnapshotBuilder::FromItemDataList(
    const google::protobuf::RepeatedPtrField<proto::ItemData>& list) const {
  std::vector<ItemSnapshot> items;
  items.reserve(static_cast<std::size_t>(list.size()));
  for (const proto::ItemData& data : list) items.push_back(FromItemData(data));
  return items;
}

EncryptionRoleEquipmentValue RoleSnapshotBuilder::FromEquipmentValue(
    const proto::RoleEquipmentValue& value) const {
  // A piece without item data still gets a snapshot, one with default values, so the pointer is
  // not null.
  return {value.equipmenttype(), FromItemData(value.equipmentdata())};
}

EncryptionRoleSkillValue RoleSnapshotBuilder::FromSkillValue(
    const proto::RoleSkillValue& value) const {
  // Matched by position with the members of EncryptionRoleSkillValue; a swap of two numbers could
  // still compile.
  return {value.skillid(), value.skillindex(), value.skillunlocklevel(), value.skilllearnlevel(),
          value.skilldisable()};
}

EncryptionRoleJobValue RoleSnapshotBuilder::FromJobValue(const proto::RoleJobValue& value) const {
  return {value.jobindex(), value.joblevel()};
}

EncryptionRoleArtifactValue RoleSnapshotBuilder::FromArtifactValue(
    const proto::RoleArtifactValue& value) const {
  // The number is taken over as it is, so StateType has to keep the numbering that the messages
  // use.
  return {static_cast<StateType>(value.statetype()), value.statevalue()};
}

}  // namespace game
