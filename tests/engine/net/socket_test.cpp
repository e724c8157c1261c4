#include "engine/net/socket.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <asio.hpp>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "engine/text/log.h"

namespace engine {
namespace {

using asio::ip::tcp;
using testing::ElementsAre;

constexpr char kLoopback[] = "127.0.0.1";

// The other end of the line, on loopback.
class Peer {
 public:
  uint16_t Port() const { return acceptor_.local_endpoint().port(); }
  tcp::socket Accept() { return acceptor_.accept(); }

 private:
  asio::io_context context_;
  tcp::acceptor acceptor_{context_, {asio::ip::address_v4::loopback(), 0}};
};

std::string ReadAll(tcp::socket& line) {
  std::string bytes;
  asio::error_code end;
  asio::read(line, asio::dynamic_buffer(bytes), end);
  return bytes;
}

// Owns a socket that connects by itself, and keeps what it is told.
class Owner {
 public:
  explicit Owner(uint16_t port, const std::string& host = kLoopback)
      : socket_(host, kLoopback,
                {.resolved =
                     [this, port](const std::string& address) {
                       Note("resolved " + address);
                       started_.Connect(port);
                     },
                 .connected = [this] { Note("connected"); },
                 .received =
                     [this](std::string_view bytes) {
                       std::lock_guard lock(mutex_);
                       received_ += bytes;
                     },
                 .ended = [this] { Note("ended"); }}) {}
};

}  // namespace
}  // namespace engine
