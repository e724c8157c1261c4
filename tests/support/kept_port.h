#pragma once

#include <asio.hpp>
#include <cstdint>

namespace game {

// A port for a server that comes and goes: while it is away, nobody else gets the port, and
// connections are refused.
class KeptPort {
 public:
  KeptPort() {
    holder_.set_option(asio::socket_base::reuse_address(true));
    holder_.bind({asio::ip::address_v4::loopback(), 0});
  }

  operator std::uint16_t() const { return holder_.local_endpoint().port(); }

 private:
  asio::io_context context_;
  asio::ip::tcp::socket holder_{context_, asio::ip::tcp::v4()};
};

}  // namespace game
