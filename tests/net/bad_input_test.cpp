/*
 * Throws random messages at the client and expects no handler to fail. AllMessages supplies one
 * empty message of each class, Garbler fills it through protobuf reflection and sometimes cuts its
 * bytes short, and the test wraps the result in envelopes under 55 areas of ids, first without a
 * role and then while one plays. A failure shows as an exception or as a line in the log, which
 * BadInputTest collects. The seed is fixed, so that a failure can be brought about again.
 */
#include <gmock/gmock.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>
#include <google/protobuf/stubs/logging.h>
#include <gtest/gtest.h>

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/log.h"
#include "engine/text/random.h"
#include "world/party/team.h"
#include "world/world_test.h"

namespace game {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;

// Fills messages of any class: with numbers of things that exist and of things that don't, with
// lists that are too short or belong to nothing, and with markup.
class Garbler {
 public:
  explicit Garbler(std::uint64_t seed) : random_(seed) {}

  void Fill(Message& message) {
    const google::protobuf::Descriptor& type = *message.GetDescriptor();
    for (int i = 0; i < type.field_count(); ++i) {
      const FieldDescriptor& field = *type.field(i);
      // The upper bound is left out: a plain field is set or skipped with even chance, a list gets
      // 0 to 3 entries.
      for (int n = random_.Whole(0, field.is_repeated() ? 4 : 2); n > 0; --n) {
        FillField(message, field);
      }
    }
  }

  // Sometimes without its end.
  std::string Bytes(const Message& message) {
    std::string bytes = message.SerializeAsString();
    // One message in four is cut, to between 0 bytes and one less than its length.
    if (random_.Whole(0, 4) == 0) bytes.resize(random_.Whole(0, static_cast<int>(bytes.size())));
    return bytes;
  }

 private:
  void FillField(Message& message, const FieldDescriptor& field) {
    const Reflection& access = *message.GetReflection();
    // Reflection wants Add for lists and Set for the rest; both take the same arguments, so one
    // call serves once the member pointer is picked.
    const auto put = [&](auto set, auto add, auto value) {
      (access.*(field.is_repeated() ? add : set))(&message, &field, value);
    };
    switch (field.cpp_type()) {
      case FieldDescriptor::CPPTYPE_INT32:
        // The cast keeps the low 32 bits: INT64_MAX arrives as -1, INT64_MIN as 0.
        return put(&Reflection::SetInt32, &Reflection::AddInt32, static_cast<int>(Number()));
      case FieldDescriptor::CPPTYPE_INT64:
        return put(&Reflection::SetInt64, &Reflection::AddInt64, Number());
      case FieldDescriptor::CPPTYPE_BOOL:
        return put(&Reflection::SetBool, &Reflection::AddBool, Number() > 1);
      case FieldDescriptor::CPPTYPE_FLOAT:
        return put(&Reflection::SetFloat, &Reflection::AddFloat, static_cast<float>(Number()));
      case FieldDescriptor::CPPTYPE_STRING:
        return put(&Reflection::SetString, &Reflection::AddString, "<b>[eq:1]{9}~a:");
      case FieldDescriptor::CPPTYPE_MESSAGE:
        // Goes down into nested messages; the descent ends where chance leaves the inner ones
        // unset.
        return Fill(*(field.is_repeated() ? access.AddMessage(&message, &field)
                                          : access.MutableMessage(&message, &field)));
      default:
        ADD_FAILURE() << "no value for " << field.full_name();
    }
  }

  std::int64_t Number() {
    constexpr std::int64_t kNumbers[] = {0,         1,         1,         2,         3,  4,
                                         5,         kVillage,  kForest,   999,       -1, INT32_MAX,
                                         INT32_MIN, INT64_MAX, INT64_MIN, kGrassland};
    return kNumbers[random_.Whole(0, std::size(kNumbers))];
  }

  engine::Random random_;
};

// One of each class that the server may send.
std::vector<std::unique_ptr<Message>> AllMessages() {
  auto* factory = google::protobuf::MessageFactory::generated_factory();
  std::vector<std::unique_ptr<Message>> messages;
  for (const google::protobuf::Descriptor* known :
       {proto::RoleMapData::descriptor(), proto::Int32Data::descriptor(),
        proto::CommonData::descriptor()}) {
    const google::protobuf::FileDescriptor& file = *known->file();
    for (int i = 0; i < file.message_type_count(); ++i) {
      // The factory keeps the prototype; New makes a fresh message that the caller owns.
      messages.emplace_back(factory->GetPrototype(file.message_type(i))->New());
    }
  }
  return messages;
}

class BadInputTest : public WorldTest {
 protected:
  BadInputTest() {
    engine::SetLogSink([this](std::string_view line) { log.emplace_back(line); });
  }
  // The sink points into this object, so it must be gone before log is.
  ~BadInputTest() override { engine::SetLogSink({}); }

  std::vector<std::string> log;  // a listener that fails is told of here
  google::protobuf::LogSilencer silencer;
};

// Nor before a role plays.
TEST_F(BadInputTest, FailsNoHandler) {
  const auto messages = AllMessages();
  Garbler garbler(1);
  for (const bool isPlaying : {false, true}) {
    for (int area = 10; area < 65; ++area) {
      // Anew for each area, since the messages of the last one may have changed the role or its
      // team.
      if (isPlaying) Join(Map(kGrassland, {1, 1}), 3);
      client.game().heartBeat = false;  // else the connection is replaced, since it is silent
      for (int id = area * 1000; id < area * 1000 + 25; ++id) {
        for (const auto& message : messages) {
          message->Clear();
          garbler.Fill(*message);
          proto::CommonData envelope;
          envelope.set_data_type(id);
          envelope.set_data(garbler.Bytes(*message));
          EXPECT_NO_THROW(client.Receive(envelope)) << id << "\n" << message->DebugString();
        }
      }
      // Lets whatever the messages set off run too, as it may fail later than the call.
      client.Steps(100);
    }
  }
  EXPECT_THAT(log, testing::IsEmpty());
  EXPECT_LE(client.server.connections(), 4);  // one more after each request that nobody answers
}

TEST_F(BadInputTest, AnEntryWithoutTeamOrMapChangesNeither) {
  Join(Map(kGrassland), 3);
  // The message is empty, so team and map are unset; the three members and the map from Join must
  // stay.
  client.Receive(ERoleJoinGame, proto::RoleJoinGameData());
  EXPECT_EQ(TeamManager::GetInstance().Team().teamMemberValues.size(), 3u);
  EXPECT_EQ(role->mapId.Value(), kGrassland);
}

}  // namespace
}  // namespace game
