/*
 * Declares the read-only form of the server's roles and items, and the builder that makes it. A
 * team contains members; a member contains state, equipment, skills and artifacts; an equipment
 * entry points to an item. Items and members are passed round as shared pointers to const, so
 * several holders can keep one snapshot and new data calls for a new one.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/singletons.h"
#include "base/values.h"
#include "core/enums.h"

namespace google::protobuf {
template <class Message>
class RepeatedPtrField;
}

namespace proto {
// Declaring these ahead keeps the generated protobuf header out of whatever includes this one. A
// shared_ptr may point to an incomplete type, but code that reads fields through `origin` must
// include proto/game_data.pb.h itself.
class ItemData;
class RoleArtifactValue;
class RoleEquipmentValue;
class RoleJobValue;
class RoleSkillValue;
class TeamData;
class TeamMemberValue;
}  // namespace proto

namespace game {

// Roles as the stores, the fights and the screens hold them: what the server has sent, in value
// holders. `origin` keeps the message, for fields that only a few screens read.

struct EncryptionItemData {
  // FromItemData names these members in its initializer, so a change in their order has to be made
  // there too.
  LongValue Id;
  IntValue ItemIndex;
  IntValue ItemParam;
  IntValue ItemExtraValue;  // forge level
  IntValue ItemType;
  bool IsBinding = false;
  bool IsBroken = false;
  bool IsLocked = false;
  IntValue ItemExtraValue2;  // forge level whose bonus counts
  // Null in a record that was only default-constructed; FromItemData sets it to a copy of the
  // message.
  std::shared_ptr<const proto::ItemData> origin;
};
using ItemSnapshot = std::shared_ptr<const EncryptionItemData>;

struct EncryptionRoleStateData {
  LongValue id;
  IntValue jobId;
  IntValue level;
  IntValue unlockLevel;
  IntValue strength;
  IntValue dexterity;
  IntValue intelligence;
  IntValue mana;
  IntValue constitution;
  std::string name;
  LongValue teamId;
  IntValue mapIndex;
  IntValue attackPower;
  IntValue petIndex;
  IntValue skinIndex;
  std::string guildName;
  IntValue skinNumber;
};

struct EncryptionRoleEquipmentValue {
  // The plain number from the message, not converted to an enum.
  int equipmentType = 0;
  ItemSnapshot encryptionItemData;
};
struct EncryptionRoleEquipmentData {
  std::vector<EncryptionRoleEquipmentValue> encryptionRoleEquipmentValues;
};

// FromSkillValue fills this by position, so the order of the members is part of the contract.
struct EncryptionRoleSkillValue {
  LongValue skillId;
  IntValue skillIndex;
  IntValue skillUnlockLevel;
  IntValue skillLearnLevel;
  bool skillDisable = false;
};
struct EncryptionRoleJobValue {
  IntValue jobIndex;
  IntValue jobLevel;
};
struct EncryptionRoleSkillData {
  std::vector<EncryptionRoleSkillValue> roleSkillValues;
  std::vector<EncryptionRoleJobValue> roleJobValues;
};

// Here the kind is converted to StateType, unlike the equipment type above.
struct EncryptionRoleArtifactValue {
  StateType stateType{};
  IntValue stateValue;
};
struct EncryptionRoleArtifactData {
  std::vector<EncryptionRoleArtifactValue> encryptionRoleArtifactValues;
};

struct EncryptionTeamMemberValue {
  EncryptionRoleStateData encryptionRoleStateData;
  EncryptionRoleEquipmentData encryptionRoleEquipmentData;
  EncryptionRoleSkillData encryptionRoleSkillData;
  EncryptionRoleArtifactData encryptionRoleArtifactData;
  std::shared_ptr<const proto::TeamMemberValue> origin;
};
using MemberSnapshot = std::shared_ptr<const EncryptionTeamMemberValue>;

struct EncryptionTeamData {
  LongValue id;
  LongValue leaderId;
  LongValue version;
  // Copying a team copies only these pointers, so both copies share the same members.
  std::vector<MemberSnapshot> teamMemberValues;
};

// Turns the server's role messages into snapshots. An absent part counts as an empty one.
class RoleSnapshotBuilder : public LazySingleton<RoleSnapshotBuilder> {
 public:
  // The converters only read their messages; the results hold copies and stay valid after a
  // message is gone.
  EncryptionTeamData FromTeamData(const proto::TeamData& data) const;
  MemberSnapshot FromTeamMember(const proto::TeamMemberValue& value) const;
  ItemSnapshot FromItemData(const proto::ItemData& data) const;
  std::vector<ItemSnapshot> FromItemDataList(
      const google::protobuf::RepeatedPtrField<proto::ItemData>& list) const;
  EncryptionRoleEquipmentValue FromEquipmentValue(const proto::RoleEquipmentValue& value) const;
  EncryptionRoleSkillValue FromSkillValue(const proto::RoleSkillValue& value) const;
  EncryptionRoleJobValue FromJobValue(const proto::RoleJobValue& value) const;
  EncryptionRoleArtifactValue FromArtifactValue(const proto::RoleArtifactValue& value) const;
};

}  // namespace game
