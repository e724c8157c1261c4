#pragma once

#include <asio.hpp>
#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <thread>
#include <vector>

#include "core/game_manager.h"
#include "support/kept_port.h"

namespace game {

// A way to the game server on which things go wrong when a test wants it:
//
//   BadLine line;
//   Player player([&line] { line.StepBetween(GameManager::config()); });
//   line.CutAfter(3);
class BadLine {
 public:
  BadLine() = default;
  ~BadLine();

  // The client will connect to the line, and that to the client's server.
  void StepBetween(ClientConfig& client);

  // Breaks so many connections, each after so many more messages, whichever way they go. One that
  // falls silent stays open.
  void CutAfter(int messages, int times = 1) { BreakAfter(messages, times, false); }
  void FallSilentAfter(int messages, int times = 1) { BreakAfter(messages, times, true); }
  int BreaksLeft();
  // As if the server's machine were off.
  void SetAway(bool isAway);
  // From now on everything arrives so many seconds of the client's clock later, each way.
  void SetDelay(double seconds);

 private:
  struct Connection;
  struct Piece {
    double due;
    std::shared_ptr<Connection> connection;
    asio::ip::tcp::socket& to;
    std::string bytes;  // none: the sender has closed the connection
  };
  struct Port {
    KeptPort number;
    std::uint16_t server = 0;
    bool carriesMessages = false;
    asio::ip::tcp::acceptor acceptor;
  };

  void Open(Port& port);
  asio::awaitable<void> Accept(Port& port);
  asio::awaitable<void> Connect(asio::ip::tcp::socket client, const Port& port);
  asio::awaitable<void> Read(std::shared_ptr<Connection> connection, asio::ip::tcp::socket& from,
                             asio::ip::tcp::socket& to);
  void KeepPace();
  void Deliver();
  void BreakAfter(int messages, int times, bool areSilent);
  void CountMessage(Connection& connection);
  // On the line's own thread, which alone touches what follows.
  template <class F>
  auto Do(F&& act) {
    return asio::post(context_, asio::use_future(std::forward<F>(act))).get();
  }

  asio::io_context context_;
  Port game_{.carriesMessages = true, .acceptor = asio::ip::tcp::acceptor(context_)};
  Port web_{.acceptor = asio::ip::tcp::acceptor(context_)};
  std::vector<std::weak_ptr<Connection>> connections_;
  std::deque<Piece> onTheWay_;
  double now_ = 0;  // in seconds; stands still without a delay
  double delay_ = 0;
  int breaks_ = 0;
  int messagesBetween_ = 0;
  int messagesLeft_ = 0;
  bool areSilent_ = false;

  asio::executor_work_guard<asio::io_context::executor_type> work_ =
      asio::make_work_guard(context_);
  std::thread thread_{[this] { context_.run(); }};
};

}  // namespace game
