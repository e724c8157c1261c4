#include "engine/net/socket.h"

#include <netinet/tcp.h>

#include <array>
#include <asio.hpp>
#include <atomic>
#include <chrono>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>

#include "engine/text/log.h"

namespace engine {
namespace {

using asio::ip::tcp;

// A connection that has not come about by then is tried anew.
constexpr std::chrono::seconds kConnectPatience(10);

// A device that changes networks leaves its connections open and dead. The system asks a silent
// peer for a sign of life, and gives up when nothing confirms what was sent.
void EndWhenDead(tcp::socket& socket) {
  constexpr int kPatience = 20;  // seconds
  constexpr int kQuestions = 2;
  const int handle = socket.native_handle();
  const auto set = [handle](int level, int option, int value) {
    setsockopt(handle, level, option, &value, sizeof value);
  };
  set(SOL_SOCKET, SO_KEEPALIVE, 1);
  set(IPPROTO_TCP, TCP_KEEPIDLE, kPatience / 2);
  set(IPPROTO_TCP, TCP_KEEPINTVL, kPatience / 2 / kQuestions);
  set(IPPROTO_TCP, TCP_KEEPCNT, kQuestions);
  set(IPPROTO_TCP, TCP_USER_TIMEOUT, kPatience * 1000);
}

// The thread of all sockets: starts with the first connection, ends with the process.
class SocketThread {
 public:
  static asio::io_context& Context() {
    static SocketThread thread;
    return thread.context_;
  }

  ~SocketThread() {
    context_.stop();
    thread_.join();
  }

 private:
  asio::io_context context_;
  asio::executor_work_guard<asio::io_context::executor_type> work_ =
      asio::make_work_guard(context_);
  std::thread thread_{[this] { context_.run(); }};
};

// The host's first IPv4 address as text, or none.
std::optional<std::string> LookUp(const std::string& host) {
  asio::io_context context;
  asio::error_code error;
  const auto found =
      tcp::resolver(context).resolve(tcp::v4(), host, "", asio::ip::resolver_base::flags(), error);
  if (error || found.empty()) {
    return std::nullopt;
  }
  return found.begin()->endpoint().address().to_string();
}

}  // namespace

class Socket::Attempt : public std::enable_shared_from_this<Attempt> {
 public:
  explicit Attempt(SocketCallbacks callbacks)
      : callbacks_(std::move(callbacks)), patience_(SocketThread::Context()) {}

  // On a thread of its own, which nobody waits for: a lookup can hang for many seconds, and neither
  // the next attempt nor the end of the process should hang with it.
  void Resolve(std::string host, std::string fallback_address) {
    std::thread([attempt = weak_from_this(), host = std::move(host),
                 fallback_address = std::move(fallback_address)] {
      const std::string address = LookUp(host).value_or(fallback_address);
      if (const auto self = attempt.lock()) {
        self->address_ = address;
        self->Tell(self->callbacks_.resolved, address);
      }
    }).detach();
  }

  void Connect(uint16_t port) {
    asio::post(SocketThread::Context(), [self = shared_from_this(), port] {
      if (!self->closed_) {
        self->StartConnect(port);
      }
    });
  }

  void Send(std::string frame) {
    asio::post(SocketThread::Context(), [self = shared_from_this(), frame = std::move(frame)] {
      if (self->connected_) {
        self->queued_ += frame;
        if (self->sending_.empty()) {
          self->SendNext();
        }
      }
    });
  }

  void Close() {
    std::lock_guard lock(telling_);
    if (!closed_.exchange(true)) {
      asio::post(SocketThread::Context(), [self = shared_from_this()] { self->Shut(); });
    }
  }

 private:
  template <class... Args>
  void Tell(const std::function<void(Args...)>& callback, std::type_identity_t<Args>... args) {
    std::lock_guard lock(telling_);
    if (closed_ || !callback) {
      return;
    }
    try {
      callback(args...);
    } catch (...) {
      LogCaught("A socket callback");
    }
  }

  // All below runs on the socket thread alone.

  void StartConnect(uint16_t port) {
    asio::error_code error;
    const auto address = asio::ip::make_address_v4(address_, error);
    if (error) {
      End();
      return;
    }
    socket_.emplace(SocketThread::Context());
    socket_->async_connect({address, port}, [self = shared_from_this()](asio::error_code error) {
      if (error == asio::error::operation_aborted) {
        return;  // closed, or being tried anew
      }
      self->patience_.cancel();
      if (error) {
        self->End();
        return;
      }
      EndWhenDead(*self->socket_);
      // Frames are small, and the next one does not wait until the last has been confirmed.
      self->socket_->set_option(tcp::no_delay(true), error);
      self->connected_ = true;
      self->Tell(self->callbacks_.connected);
      self->Receive();
    });
    patience_.expires_after(kConnectPatience);
    patience_.async_wait([self = shared_from_this(), port](asio::error_code stopped) {
      if (!stopped && !self->connected_ && !self->closed_) {
        self->StartConnect(port);
      }
    });
  }

  void Receive() {
    socket_->async_read_some(
        asio::buffer(received_), [self = shared_from_this()](asio::error_code error, size_t count) {
          if (error) {
            self->End();
            return;
          }
          self->Tell(self->callbacks_.received, std::string_view(self->received_.data(), count));
          self->Receive();
        });
  }

  // The rest of what is being sent, else all that was queued meanwhile in one piece.
  void SendNext() {
    if (sent_ == sending_.size()) {
      sending_.clear();
      sending_.swap(queued_);
      sent_ = 0;
    }
    if (sending_.empty()) {
      return;
    }
    asio::async_write(*socket_, asio::buffer(sending_) + sent_,
                      [self = shared_from_this()](asio::error_code error, size_t count) {
                        self->sent_ += count;
                        if (error == asio::error::timed_out) {
                          LogError("Sending timed out; the rest is sent again");
                        } else if (error) {
                          self->End();
                          return;
                        }
                        self->SendNext();
                      });
  }

  void End() {
    if (!std::exchange(ended_, true)) {
      Shut();
      Tell(callbacks_.ended);
    }
  }

  void Shut() {
    connected_ = false;
    patience_.cancel();
    if (socket_) {
      asio::error_code ignored;
      socket_->shutdown(tcp::socket::shutdown_both, ignored);
      socket_->close(ignored);
    }
  }

  const SocketCallbacks callbacks_;
  // Held during a callback, which may itself close the socket.
  std::recursive_mutex telling_;
  std::atomic<bool> closed_ = false;
  // Written before `resolved` is told.
  std::string address_;

  std::optional<tcp::socket> socket_;
  asio::steady_timer patience_;  // with the connection that is being made
  bool connected_ = false;
  bool ended_ = false;
  std::array<char, 65536> received_;
  std::string queued_;
  std::string sending_;
  size_t sent_ = 0;
};

Socket::Socket(std::string host, std::string fallback_address, SocketCallbacks callbacks)
    : attempt_(std::make_shared<Attempt>(std::move(callbacks))) {
  attempt_->Resolve(std::move(host), std::move(fallback_address));
}

Socket::~Socket() {
  Close();
}

void Socket::Connect(uint16_t port) {
  attempt_->Connect(port);
}

void Socket::Send(std::string frame) {
  attempt_->Send(std::move(frame));
}

void Socket::Close() {
  attempt_->Close();
}

}  // namespace engine
