/*
 * Builds a whole client in the test's process and connects it to the member server over loopback.
 * What the server says skips the socket: Receive puts an envelope into the dispatcher's queue and
 * drains it at once. What the client says takes the real way: Sent sends a numbered mark behind
 * it, waits until the server holds that mark, and then reads the server's store. WaitFor carries
 * both the first connection and Sent, and runs posted work and queued messages between two looks.
 */
#include "support/test_client.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>
#include <utility>

#include "net/connection.h"
#include "net/dispatcher.h"
#include "proto/default_data.pb.h"
#include "proto/message_ids.h"

namespace game {

namespace {

// An id that no message has. The connection keeps the order, so once a mark has arrived, so has
// everything that was sent before it.
constexpr std::int32_t kMark = 1;

}  // namespace

TestClient::TestClient(const std::function<void()>& prepare) : ClientServices(GAME_ROOT, {}) {
  runtime.random = engine::Random(1);
  runtime.clocks.SetUnixMillis(1'700'000'000'000);
  runtime.clocks.zone_offset = [](std::int64_t) { return 0; };
  device.language = "zh";
  device.browser = [](const std::string&) {};

  ClientConfig& config = GameManager::config();
  config.host = "127.0.0.1";
  config.tcp_port = server.tcp_port();
  config.http_port = server.http_port();
  if (prepare) prepare();

  SetUpClient();
  Step();
  // Without a connection no mark could arrive, and the wait below would fail the test after 20
  // seconds.
  if (config.tcp_port != server.tcp_port()) return;
  TcpSocketClient::GetInstance().ConnectServer();
  WaitFor([this] {
    Mark();
    return !server.Received(kMark).empty();
  });
  CommonDataDispatcher::GetInstance().DrainQueue();
}

void TestClient::Steps(int count) {
  for (int i = 0; i < count; ++i) Step();
}

std::vector<proto::CommonData> TestClient::Sent(std::int32_t id) {
  // A connection that is just being made loses the first mark.
  int looks = 0;
  WaitFor([&] {
    // Looks 0, 100, 200 and so on send a mark; with 200 microseconds between looks, that is at
    // most one in 20 milliseconds.
    if (looks++ % 100 == 0) Mark();
    return IsMarkThere();
  });
  return server.Received(id);
}

void TestClient::Mark() {
  proto::CommonData mark;
  mark.set_data_type(kMark);
  mark.set_version(++mark_);
  TcpSocketClient::GetInstance().SendFrame(mark.SerializeAsString());
}

bool TestClient::IsMarkThere() const {
  const std::vector<proto::CommonData> marks = server.Received(kMark);
  // A mark left from an earlier call says nothing about what was sent since, so the last one must
  // bear the newest number.
  return !marks.empty() && marks.back().version() == mark_;
}

void TestClient::Receive(proto::CommonData envelope) {
  CommonDataDispatcher::GetInstance().EnqueueCommonData(std::move(envelope));
  CommonDataDispatcher::GetInstance().DrainQueue();
}

void TestClient::Receive(std::int32_t id, const google::protobuf::MessageLite& message) {
  proto::CommonData envelope;
  envelope.set_data_type(id);
  message.SerializeToString(envelope.mutable_data());
  Receive(std::move(envelope));
}

void TestClient::Receive(std::int32_t id) {
  Receive(id, proto::CommonData());
}

void TestClient::EndOrder() {
  Receive(ECheckGems, proto::Int64Data());
}

void TestClient::WaitFor(const std::function<bool()>& condition, std::source_location line) {
  const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(20);
  while (!condition()) {
    if (std::chrono::steady_clock::now() > deadline) {
      ADD_FAILURE_AT(line.file_name(), static_cast<int>(line.line())) << "waited in vain";
      return;
    }
    std::this_thread::sleep_for(std::chrono::microseconds(200));
    runtime.main_thread.RunPosted();
    CommonDataDispatcher::GetInstance().DrainQueue();
  }
}

}  // namespace game
