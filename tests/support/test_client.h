#pragma once

#include <google/protobuf/message_lite.h>

#include <cstdint>
#include <functional>
#include <source_location>
#include <vector>

#include "app/client.h"
#include "core/game_manager.h"
#include "proto/parse.h"
#include "proto/proto_data.pb.h"
#include "support/test_server.h"

namespace game {

// A whole client without a window, connected to a server that the test speaks for:
//
//   TestClient client;
//   client.Receive(ERoleLevelUp, level);
//   client.Steps(250);
//   EXPECT_EQ(client.Sent(EHeartBeat).size(), 1u);
//
// Every clock moves with the steps alone, chance always runs the same way, and nothing is stored.
// The services are members: client.settings, client.device, client.runtime.random, ...
class TestClient : public ClientServices {
 public:
  // `prepare` runs before the game is built: for settings of an earlier run, the device, or
  // GameManager::config(). With another port there the client is left unconnected.
  explicit TestClient(const std::function<void()>& prepare = {});

  GameManager& game() { return GameManager::GetInstance(); }

  // One frame with one fixed step, 0.02 seconds.
  void Step() { runtime.Step(); }
  void Steps(int count);

  // Everything that the client has sent with this id, and the same as messages.
  std::vector<proto::CommonData> Sent(std::int32_t id);
  template <class T>
  std::vector<T> Sent(std::int32_t id) {
    std::vector<T> messages;
    for (const auto& envelope : Sent(id)) messages.push_back(Parse<T>(envelope.data()).value());
    return messages;
  }

  // Something from the server; it has been handled when this returns.
  void Receive(proto::CommonData envelope);
  void Receive(std::int32_t id, const google::protobuf::MessageLite& message);
  void Receive(std::int32_t id);
  // The server has handled the first order that is under way.
  void EndOrder();

  // Lets sockets and web requests do their work, while the clocks stand still. Fails the test after
  // some seconds, and names the line that waits.
  void WaitFor(const std::function<bool()>& condition,
               std::source_location line = std::source_location::current());

  TestServer server;

 private:
  void Mark();
  bool IsMarkThere() const;

  std::int64_t mark_ = 0;
};

}  // namespace game
