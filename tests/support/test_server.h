#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "proto/proto_data.pb.h"
#include "support/kept_port.h"

namespace httplib {
class Server;
}

namespace game {

// The game server as a client sees it: one game connection at a time, and a web port. It keeps what
// arrives and says only what the test makes it say.
class TestServer {
 public:
  TestServer();
  ~TestServer();

  std::uint16_t tcp_port() const { return tcp_port_; }
  std::uint16_t http_port() const { return http_port_; }

  // --- The game connection.
  std::vector<proto::CommonData> Received(std::int32_t id) const;
  int connections() const;  // taken so far
  // As it stands, to the client that is connected.
  void Send(std::string_view bytes);
  void Disconnect();
  // Refuses connections until it is started again, on the same port.
  void Stop();
  void Start();

  // --- The web port. What nobody answers is answered by 404.
  struct WebRequest {
    std::multimap<std::string, std::string> headers;
    std::string data;  // the form field of this name
  };
  struct WebAnswer {
    int status = 200;
    std::string body;
  };
  void Answer(const std::string& path, std::function<WebAnswer(const WebRequest&)> answer);

 private:
  struct Port;

  void Serve();

  KeptPort tcp_port_;
  std::uint16_t http_port_ = 0;

  mutable std::mutex mutex_;  // for all that several threads use
  std::vector<proto::CommonData> received_;
  int connections_ = 0;
  std::map<std::string, std::function<WebAnswer(const WebRequest&)>> answers_;

  std::unique_ptr<Port> port_;
  std::atomic<bool> open_ = false;
  std::thread serving_;

  std::unique_ptr<httplib::Server> web_;
  std::thread web_serving_;
};

}  // namespace game
