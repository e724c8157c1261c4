/*
 * Supplies the benchmarks with fixed sample messages, so that the ways they compare work on equal
 * data. MakeBodies fills three bodies of very different size and depth, and BuildEnvelope turns
 * any one of them into the bytes of an envelope.
 */
#pragma once

#include <string>

#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "proto/proto_data.pb.h"

namespace game {

// A mix of what the server sends: five numbers, a pocket of items, a whole team.
struct Bodies {
  proto::Int32Array2Data numbers;
  proto::RoleInventoryItemData items;
  proto::TeamData team;
};

inline Bodies MakeBodies() {
  Bodies bodies;
  for (int i = 0; i < 5; ++i) bodies.numbers.add_values(100 * i);
  for (int i = 0; i < 40; ++i) {
    proto::ItemData& item = *bodies.items.add_itemdata();
    // Ids from 7,000,000,000 on do not fit into 32 bits, and neither do those of the members and
    // their equipment below.
    item.set_id(7'000'000'000 + i);
    item.set_itemindex(1200 + i);
    item.set_itemparam(i);
    item.set_itemtype(1);
  }
  for (int member = 0; member < 5; ++member) {
    proto::TeamMemberValue& value = *bodies.team.add_teammembervalues();
    value.mutable_statedata()->set_id(9'000'000'000 + member);
    value.mutable_statedata()->set_name("Wanderer");
    value.mutable_statedata()->set_level(40);
    value.mutable_statedata()->set_exp(123'456'789);
    // With five members, this comes to 50 pieces of equipment and 60 skills, each in a nested
    // message of its own.
    for (int i = 0; i < 10; ++i) {
      proto::RoleEquipmentValue& piece = *value.mutable_roleequipmentdata()->add_equipmentvalue();
      piece.set_equipmenttype(i);
      piece.mutable_equipmentdata()->set_id(8'000'000'000 + i);
      piece.mutable_equipmentdata()->set_itemindex(300 + i);
    }
    for (int i = 0; i < 12; ++i) {
      proto::RoleSkillValue& skill = *value.mutable_skilldata()->add_roleskillvalues();
      skill.set_skillindex(i);
      skill.set_skilllearnlevel(3);
    }
  }
  return bodies;
}

// The body is serialized into a field of the envelope and then once more as part of it. Nothing
// but the id tells the receiver which type to parse, so id and body must match.
inline std::string BuildEnvelope(MessageIds id, const google::protobuf::MessageLite& body) {
  proto::CommonData envelope;
  envelope.set_data_type(id);
  body.SerializeToString(envelope.mutable_data());
  envelope.set_accountid(1'000'001);
  envelope.set_pass(3'141'592'653'589);
  envelope.set_roleid(2'000'002);
  return envelope.SerializeAsString();
}

}  // namespace game
