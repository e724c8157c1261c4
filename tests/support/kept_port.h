#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdint>
#include <stdexcept>

namespace game {

// A port for a server that comes and goes: while it is away, nobody else gets the port, and
// connections are refused.
class KeptPort {
 public:
  KeptPort();
  ~KeptPort();
  KeptPort(const KeptPort&) = delete;
  KeptPort& operator=(const KeptPort&) = delete;

  operator std::uint16_t() const { return port_; }

 private:
  int holder_;
  std::uint16_t port_;
};

inline KeptPort::KeptPort() : holder_(socket(AF_INET, SOCK_STREAM, 0)) {
  const int yes = 1;
  setsockopt(holder_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in place{};
  place.sin_family = AF_INET;
  place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof place;
  auto* const address = reinterpret_cast<sockaddr*>(&place);
  if (bind(holder_, address, size) != 0 || getsockname(holder_, address, &size) != 0) {
    throw std::runtime_error("no port is free");
  }
  port_ = ntohs(place.sin_port);
}

inline KeptPort::~KeptPort() {
  close(holder_);
}

}  // namespace game
