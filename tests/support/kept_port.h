#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdint>

namespace game {

// A port for a server that comes and goes: while it is away, nobody else gets the port, and
// connections are refused.
class KeptPort {
 public:
  KeptPort() {
    const int on = 1;
    setsockopt(holder_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof place;
    auto* address = reinterpret_cast<sockaddr*>(&place);
    bind(holder_, address, size);
    getsockname(holder_, address, &size);
    port_ = ntohs(place.sin_port);
  }
  ~KeptPort() { close(holder_); }
  KeptPort(const KeptPort&) = delete;
  KeptPort& operator=(const KeptPort&) = delete;

  operator std::uint16_t() const { return port_; }

 private:
  const int holder_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  std::uint16_t port_ = 0;
};

}  // namespace game
