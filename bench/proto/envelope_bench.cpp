/*
 * Builds, carries and reads back three message envelopes per pass, once through the frame code and
 * once with bare protobuf calls. Both sides get their bytes from BuildEnvelope, so the difference
 * between the two times lies in BuildFrame, FrameCutter and Parse. The bodies are filled before
 * the timed loop and only read inside it, while serializing them is timed on both sides.
 */
#include <benchmark/benchmark.h>

#include <optional>
#include <string>

#include "proto/default_data.pb.h"
#include "proto/frames.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "proto/parse.h"
#include "proto/proto_data.pb.h"

// What the frames add to the work of the message library. Both ways send the same three envelopes:
// numbers, a pocket of items, a whole team.

namespace game {
namespace {

struct Bodies {
  proto::Int32Array2Data numbers;
  proto::RoleInventoryItemData items;
  proto::TeamData team;
};

// The ids lie above 4,294,967,296, so they need 64-bit fields. The team is nested deepest: five
// members with ten pieces and twelve skills each, which makes 50 pieces and 60 skills.
Bodies MakeBodies() {
  Bodies bodies;
  for (int i = 0; i < 5; ++i) bodies.numbers.add_values(100 * i);
  for (int i = 0; i < 40; ++i) {
    proto::ItemData& item = *bodies.items.add_itemdata();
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

std::string BuildEnvelope(MessageIds id, const google::protobuf::MessageLite& body) {
  proto::CommonData envelope;
  envelope.set_data_type(id);
  // The body is written straight into the data field, so no string of its own is made for it; the
  // envelope is then serialized around these bytes.
  body.SerializeToString(envelope.mutable_data());
  envelope.set_accountid(1'000'001);
  envelope.set_pass(3'141'592'653'589);
  envelope.set_roleid(2'000'002);
  return envelope.SerializeAsString();
}

template <class Body>
void Ours(MessageIds id, const Body& body, FrameCutter& cutter) {
  cutter.Add(BuildFrame(BuildEnvelope(id, body)));
  // Next is dereferenced unchecked, which relies on Add having just received one whole frame.
  // Taking it out at once also keeps frames from piling up in the shared cutter.
  const std::optional<proto::CommonData> envelope = Parse<proto::CommonData>(*cutter.Next());
  benchmark::DoNotOptimize(Parse<Body>(envelope->data()));
}

template <class Body>
void Bare(MessageIds id, const Body& body) {
  proto::CommonData envelope;
  envelope.ParseFromString(BuildEnvelope(id, body));
  // Envelope and body are fresh objects in each call, so no memory of an earlier message is reused
  // here.
  Body received;
  received.ParseFromString(envelope.data());
  benchmark::DoNotOptimize(received);
}

void EnvelopeOurs(benchmark::State& state) {
  const Bodies bodies = MakeBodies();
  // One cutter serves all passes, as it would on a lasting connection.
  FrameCutter cutter;
  for (auto _ : state) {
    Ours(EHeartBeat, bodies.numbers, cutter);
    Ours(EInventoryItemList, bodies.items, cutter);
    Ours(ERefreshTeamAllMember, bodies.team, cutter);
  }
}
BENCHMARK(EnvelopeOurs)->Name("envelope/ours");

void EnvelopeBare(benchmark::State& state) {
  const Bodies bodies = MakeBodies();
  for (auto _ : state) {
    Bare(EHeartBeat, bodies.numbers);
    Bare(EInventoryItemList, bodies.items);
    Bare(ERefreshTeamAllMember, bodies.team);
  }
}
BENCHMARK(EnvelopeBare)->Name("envelope/bare");

}  // namespace
}  // namespace game
