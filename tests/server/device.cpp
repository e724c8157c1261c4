/*
 * Acts as a player's client, over HTTP and over a TCP connection. The constructor logs in before
 * anything else, since each envelope carries the account and the pass from that answer. On the TCP
 * side, bytes go through the frame cutter and become parsed messages, which are kept in one list
 * across reconnections for later lookup. Sending doesn't wait; Hear then sends a marker and reads
 * up to its answer. An HTTP call blocks its caller by running the main thread's posted work until
 * the answer has arrived.
 */
#include "device.h"

#include <gtest/gtest.h>

#include <array>
#include <chrono>
#include <optional>
#include <thread>

#include "proto/message_ids.h"

namespace game {

Device::Device(const GameServer& server, const std::string& token)
    : web_("http://127.0.0.1:" + std::to_string(server.http_port())),
      game_(asio::ip::address_v4::loopback(), server.tcp_port()) {
  login = PostRecord<LoginData>("/Login", HttpRequestLoginData{1, token, ""}).second;
  Reconnect();
}

void Device::CreateRole(const std::string& name) {
  proto::RoleStateData wanted;
  wanted.set_name(name);
  wanted.set_jobid(1);
  EXPECT_EQ(PostEnvelope(Envelope(ERoleCreate, wanted)).status, 200);
  std::string list = Get("//OnRequestRoleList").body;
  ScramblePayload(list);
  // The new role is taken to be the last in the list, which must not be empty. Its id goes into
  // each later envelope.
  roleId = Parse<proto::RoleList>(list).value().roles().rbegin()->statedata().id();
}

void Device::Reconnect() {
  socket_ = asio::ip::tcp::socket(context_);
  socket_.connect(game_);
  socket_.set_option(asio::ip::tcp::no_delay(true));  // a test asks much and waits for each answer
  // Half a frame from the old connection must not be joined to the first bytes of the new one.
  cutter_ = FrameCutter();
}

std::vector<int> Device::Ask(std::int32_t id, const Body& body, std::int64_t version) {
  Send(id, body, version);
  return Hear();
}

std::vector<int> Device::Hear() {
  // The server answers in order, and this in any case.
  Send(EDiscord);
  std::vector<int> ids;
  while (const auto envelope = Next()) {
    if (envelope->data_type() == EDiscord) break;
    // What is left out of the ids has still been kept by Next, so Last can find it.
    if (envelope->data_type() != ETeamMemberStatus) ids.push_back(envelope->data_type());
  }
  return ids;
}

void Device::Send(std::int32_t id, const Body& body, std::int64_t version) {
  proto::CommonData envelope = Envelope(id, body);
  envelope.set_version(version);
  asio::write(socket_, asio::buffer(BuildFrame(envelope.SerializeAsString())));
}

std::optional<proto::CommonData> Device::Next() {
  std::array<char, 4096> bytes;
  while (true) {
    // One read can bring several frames or a part of one, so those already complete are handed out
    // before the next read, which blocks.
    if (const auto payload = cutter_.Next()) {
      heard_.push_back(Parse<proto::CommonData>(*payload).value());
      return heard_.back();
    }
    asio::error_code ended;
    const std::size_t size = socket_.read_some(asio::buffer(bytes), ended);
    if (ended) return std::nullopt;
    cutter_.Add({bytes.data(), size});
  }
}

proto::CommonData Device::Envelope(std::int32_t id, const Body& body) const {
  proto::CommonData envelope;
  envelope.set_data_type(id);
  body.SerializeToString(envelope.mutable_data());
  envelope.set_accountid(login.accountId);
  envelope.set_pass(login.pass);
  envelope.set_roleid(roleId);
  envelope.set_lang(language);
  return envelope;
}

engine::HttpAnswer Device::Post(const std::string& path, engine::HttpForm form) {
  return Await([&](engine::Http::Done done) {
    http_.Post(web_ + path, std::move(form), std::chrono::seconds(20), std::move(done));
  });
}

engine::HttpAnswer Device::PostEnvelope(const proto::CommonData& envelope) {
  std::string bytes = envelope.SerializeAsString();
  ScramblePayload(bytes);
  return Post("/ApiHttp2Udp", {{}, {{"data", bytes}}});
}

engine::HttpAnswer Device::Get(const std::string& path) {
  return Await([&](engine::Http::Done done) {
    http_.Get(
        web_ + path,
        {{"AccountId", std::to_string(login.accountId)}, {"Time", std::to_string(login.pass)}},
        std::chrono::seconds(20), std::move(done));
  });
}

engine::HttpAnswer Device::Await(const std::function<void(engine::Http::Done)>& start) {
  std::optional<engine::HttpAnswer> answer;
  // The callback writes to a local variable by reference, so this method must not return before it
  // has run.
  start([&](engine::HttpAnswer arrived) { answer = std::move(arrived); });
  while (!answer) {
    std::this_thread::sleep_for(std::chrono::microseconds(200));
    mainThread_.RunPosted();
  }
  return *answer;
}

}  // namespace game
