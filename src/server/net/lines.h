#pragma once

#include <poll.h>

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "proto/frames.h"
#include "server/base/client.h"

namespace game::server {

// One game connection.
class Line : public Client {
 public:
  explicit Line(int socket) : socket_(socket) {}
  ~Line() override;

  using Client::Send;
  void Send(const proto::CommonData& envelope) override;

  // Hands out every whole payload that has arrived.
  void Read(const std::function<void(std::string_view payload)>& take);
  // Brings as much on its way as the network takes.
  void Flush();
  // Lets go out what has been sent, then neither sends nor hears any more.
  void Cut();

  int socket() const { return socket_; }
  bool isWaiting() const { return !waiting_.empty(); }
  bool isGone() const { return isGone_; }

 private:
  const int socket_;
  FrameCutter cutter_;
  std::string waiting_;
  bool isCut_ = false;
  bool isGone_ = false;  // the other end has closed it
};

// The port for game connections, open to this machine alone. One thread waits for it; everything
// else takes turns.
class Lines {
 public:
  explicit Lines(std::uint16_t port);  // 0: any free one
  ~Lines();

  std::uint16_t port() const { return port_; }
  const std::vector<std::unique_ptr<Line>>& all() const { return lines_; }

  // Until something has happened, or so many milliseconds.
  void Wait(int milliseconds);
  // Takes new connections and forgets those that are gone.
  void Refresh();

 private:
  int socket_;
  std::uint16_t port_ = 0;
  std::vector<std::unique_ptr<Line>> lines_;
  std::vector<pollfd> watched_;
};

}  // namespace game::server
