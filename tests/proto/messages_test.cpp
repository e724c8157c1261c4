/*
 * Pins down the protobuf messages as the other side sees them: field numbers, widths, enum values
 * and message ids. The expected bytes are written out by hand, so a change in a schema shows here
 * even when our own writer and reader still agree. Parse is tested with broken input, which has to
 * yield nothing, and with fields it doesn't know.
 */
#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include <climits>
#include <string>

#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "proto/parse.h"
#include "proto/proto_data.pb.h"
#include "proto/t_game.pb.h"
#include "proto/t_game_reflection.h"

namespace game {
namespace {

using namespace std::string_literals;

// Goes through the text format, so that a case can name fields the way the schema does.
template <class T>
std::string Bytes(const char* text) {
  T message;
  EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &message)) << text;
  return message.SerializeAsString();
}

// Where a field's number or width is not what one would expect.
TEST(Messages, KeepTheirPlaceOnTheWire) {
  // A key byte is the field number times 8 plus the wire type, so 0x48 is field 9 as a varint.
  // 10001 takes two bytes, 0x91 0x4e, lowest seven bits first.
  EXPECT_EQ(Bytes<proto::CommonData>("data_type: 10001 data: 'x' lang: 1"),
            "\x08\x91\x4e\x12\x01x\x48\x01"s);
  // Zigzag coding: -1 becomes 1 and 1 becomes 2.
  EXPECT_EQ(Bytes<proto::SInt32_2>("x: -1 y: 1"), "\x08\x01\x10\x02"s);
  // A packed list: field 6, one byte long, holding 1.
  EXPECT_EQ(Bytes<proto::ProtoEquipmentState>("main_state_type: 1"), "\x32\x01\x01"s);
  EXPECT_EQ(Bytes<proto::RoleStateData>("unlock_level: 1 soulExp: 1"), "\x28\x01\xb8\x01\x01"s);
  EXPECT_EQ(Bytes<proto::ArtifactRowInfo>("artifactRowValues {}"), "\x1a\0"s);
  EXPECT_EQ(Bytes<proto::AdventureStatus>("globalMobDamages {} bossMobDamages {}"),
            "\x42\0\x4a\0"s);
  // 2 to the power of 33, which a 32-bit field couldn't hold.
  EXPECT_EQ(Bytes<proto::RoleGuildInfo>("guildLevel: 8589934592"), "\x18\x80\x80\x80\x80\x20"s);
  EXPECT_EQ(Bytes<proto::BuffStateValue>("stateType: DamageIncrease value: 1"),
            "\x08\x1a\x10\x01"s);
}

TEST(Messages, TableSchemaIsKnownAtRunTime) {
  const google::protobuf::FileDescriptor& schema = TGameReflection::Descriptor();
  EXPECT_EQ(schema.message_type_count(), 42);
  EXPECT_EQ(schema.message_type(41), proto::TArtifactRowState::descriptor());
  EXPECT_EQ(schema.enum_type(0)->value_count(), 47);
}

TEST(Parse, GivesAMessageOrNone) {
  EXPECT_EQ(Parse<proto::Int32Data>("\x08\x05")->value(), 5);
  // No bytes at all are a valid message with its defaults.
  EXPECT_EQ(Parse<proto::Int32Data>("")->value(), 0);
  for (const std::string& bytes : {
           "\x08"s,                        // ends inside a value
           "\x12\x05x"s,                   // claims more than there is
           "\0\x01"s,                      // field 0
           "\x08"s + std::string(11, -1),  // a number that never ends
           std::string(1'000'000, '\x0b')  // groups in groups
       }) {
    EXPECT_FALSE(Parse<proto::Int32Data>(bytes)) << bytes.substr(0, 20);
  }
  // The view claims more bytes than the literal behind it has, so the size must be refused before
  // anything is read.
  EXPECT_FALSE(Parse<proto::Int32Data>({"", std::size_t{INT_MAX} + 1}));
}

TEST(Parse, KeepsUnknownFieldsAndWritesThemLast) {
  // Key 0x50 is field 10, which Int32Data doesn't know. It comes in first and goes out last.
  EXPECT_EQ(Parse<proto::Int32Data>("\x50\x07\x08\x05")->SerializeAsString(), "\x08\x05\x50\x07");
}

// Ids that are easily taken for one another.
TEST(MessageIds, AreWhatTheServerKnows) {
  const struct {
    MessageIds id;
    int number;
  } kCases[] = {
      {EHeartBeat, 10001},         {EAccountLogin, 20000},
      {ERoleGetList, 30000},       {EMapLoad, 50000},
      {EChangeMap, 50001},         {ERoleJoinGame, 50004},
      {EGuildBossDamage, 38013},   {EGuildHunterBossDamage, 38018},
      {EWorldBossDead, 52004},     {ESummonWorldBossDead, 52006},
      {EInstallEquipment, 61002},  {EUnInstallEquipment, 61003},
      {EExPutOnTheShelfV2, 64015}, {ENotLogin, 70000},
  };
  for (const auto& [id, number] : kCases) EXPECT_EQ(id, number);
}

}  // namespace
}  // namespace game
