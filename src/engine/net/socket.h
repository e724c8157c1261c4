#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

// What a socket tells its owner, always from a worker thread and one call at a time. Any may be
// left unset; one that throws is logged and ends only itself.
struct SocketCallbacks {
  // The host lookup is over and found this IPv4 address, or fell back to the given one.
  std::function<void(const std::string& address)> resolved;
  std::function<void()> connected;
  // The next bytes of the stream, cut wherever the network cut them; they hold during the call.
  std::function<void(std::string_view bytes)> received;
  // The connection could not be made, broke, or was closed by the peer. The last call, made once.
  std::function<void()> ended;
};

// One attempt at a TCP connection, from the host lookup to its end; whoever connects again makes a
// new one. All sockets work on one thread of their own and never keep their caller waiting.
class Socket {
 public:
  // Starts the host lookup. The fallback is an IPv4 address, for a host that has none.
  Socket(std::string host, std::string fallback_address, SocketCallbacks callbacks);
  ~Socket();

  // After `resolved` was called.
  void Connect(uint16_t port);

  // Frames go out whole and in the order of the calls. One sent while there is no connection is
  // dropped.
  void Send(std::string frame);

  // From any thread, callbacks included. No callback is made after it has returned: it waits for
  // one that is just running, so the caller must hold no lock which that one needs.
  void Close();

 private:
  class Attempt;

  // Shared with the operations under way, which end a moment after the socket.
  std::shared_ptr<Attempt> attempt_;
};

}  // namespace engine
