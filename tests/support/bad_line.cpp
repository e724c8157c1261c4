/*
 * Stands between a client and the server on this machine and passes their bytes on, late, cut off
 * or not at all, as a test wishes. Accept and Connect pair each client with a socket to the
 * server, and two Read loops put what arrives into one queue, which Deliver empties as its time
 * comes. The public methods hand their changes to Do, so that they take turns with this work. Time
 * moves on only in KeepPace, once a delay has been set.
 */
#include "support/bad_line.h"

#include <array>
#include <string>
#include <string_view>
#include <utility>

#include "engine/scene/runtime.h"
#include "proto/frames.h"
#include "support/quiet.h"

namespace game {

using asio::use_awaitable;
using asio::ip::tcp;

namespace {

tcp::endpoint Here(std::uint16_t port) {
  return {asio::ip::address_v4::loopback(), port};
}

}  // namespace

// Ends with its two directions.
struct BadLine::Connection {
  tcp::socket client;
  tcp::socket server;
  // Decides whether the bytes are cut into whole messages, which can be counted, or passed on as
  // they come.
  bool carriesMessages;
  bool isBroken = false;

  // Lets go out what has been sent.
  void Cut() {
    // From here on Deliver drops what is still queued for this connection. Only the sending sides
    // are shut, so bytes already written still reach their reader, followed by the end of the
    // stream.
    isBroken = true;
    asio::error_code ignored;
    client.shutdown(tcp::socket::shutdown_send, ignored);
    server.shutdown(tcp::socket::shutdown_send, ignored);
  }
};

BadLine::~BadLine() {
  // The context has to stop first, or the join would wait for work that goes on.
  context_.stop();
  thread_.join();
}

void BadLine::StepBetween(ClientConfig& client) {
  // Each exchange puts this line's port into the client's settings and keeps the server's. With a
  // tcp_port of 7000 and a number of 9000, the client dials 9000 and the line dials 7000.
  game_.server = static_cast<std::uint16_t>(std::exchange(client.tcp_port, game_.number));
  web_.server = static_cast<std::uint16_t>(std::exchange(client.http_port, web_.number));
  SetAway(false);
}

void BadLine::SetAway(bool isAway) {
  Do([this, isAway] {
    for (Port* port : {&game_, &web_}) {
      // Closing makes the waiting async_accept fail, which ends the old Accept loop before a new
      // one is started on the port.
      port->acceptor.close();
      if (!isAway) Open(*port);
    }
    if (!isAway) return;
    for (const auto& connection : connections_) {
      if (const auto open = connection.lock()) open->Cut();
    }
  });
}

void BadLine::Open(Port& port) {
  port.acceptor = tcp::acceptor(context_, Here(port.number));
  asio::co_spawn(context_, Accept(port), asio::detached);
}

asio::awaitable<void> BadLine::Accept(Port& port) {
  while (true) {
    tcp::socket client = co_await port.acceptor.async_accept(use_awaitable);
    asio::co_spawn(context_, Connect(std::move(client), port), asio::detached);
  }
}

asio::awaitable<void> BadLine::Connect(tcp::socket client, const Port& port) {
  tcp::socket server(context_);
  // If the server cannot be reached, this throws and ends the coroutine, and the client's socket
  // closes with it.
  co_await server.async_connect(Here(port.server), use_awaitable);
  for (tcp::socket* end : {&client, &server}) end->set_option(tcp::no_delay(true));
  const auto connection = std::make_shared<Connection>(
      Connection{std::move(client), std::move(server), port.carriesMessages});
  // The list does not keep a connection alive; its two Read loops and the queued pieces do, so the
  // sockets they refer to outlast them.
  connections_.push_back(connection);
  asio::co_spawn(context_, Read(connection, connection->client, connection->server),
                 asio::detached);
  asio::co_spawn(context_, Read(connection, connection->server, connection->client),
                 asio::detached);
}

asio::awaitable<void> BadLine::Read(std::shared_ptr<Connection> connection, tcp::socket& from,
                                    tcp::socket& to) {
  const auto send = [&](std::string bytes) {
    onTheWay_.push_back({now_ + delay_, connection, to, std::move(bytes)});
    Deliver();
  };
  std::array<char, 65536> bytes;
  FrameCutter cutter;
  asio::error_code ended;
  while (!ended) {
    const std::size_t size = co_await from.async_read_some(
        asio::buffer(bytes), asio::redirect_error(use_awaitable, ended));
    // This leads to the loop's condition, which is now false.
    if (ended) continue;
    if (!connection->carriesMessages) {
      send({bytes.data(), size});
      continue;
    }
    // A read may end within a message. The cutter keeps the rest until it is whole, so a break
    // falls between messages.
    cutter.Add({bytes.data(), size});
    while (const auto payload = cutter.Next()) send(BuildFrame(*payload));
  }
  // Empty bytes mark the end. They queue behind the data and wait out the same delay, so the
  // connection is cut only after what was sent before.
  send({});
}

void BadLine::Deliver() {
  // Only the front is looked at, so the order holds even if the delay is shortened. A piece sent
  // at 10.0 with a delay of 0.5 leaves once now_ has reached 10.5.
  while (!onTheWay_.empty() && onTheWay_.front().due <= now_) {
    const Piece piece = std::move(onTheWay_.front());
    onTheWay_.pop_front();
    if (piece.bytes.empty()) {
      piece.connection->Cut();
    } else if (!piece.connection->isBroken) {
      asio::error_code ignored;  // the reader hears of it, too
      asio::write(piece.to, asio::buffer(piece.bytes), ignored);
      // The message is counted after it is written, so the one that triggers a break still
      // arrives.
      if (piece.connection->carriesMessages) CountMessage(*piece.connection);
    }
  }
}

void BadLine::SetDelay(double seconds) {
  const engine::Action<> keepPace(this, &BadLine::KeepPace);
  engine::Event<>& frames = engine::Runtime::Get().on_drawing;
  // KeepPace is added once, however often the delay is set.
  if (!frames.Has(keepPace)) frames.Add(keepPace);
  KeepPace();
  Do([=, this] { delay_ = seconds; });
}

// What is sent in a frame sets out in that frame, however busy the machine is.
void BadLine::KeepPace() {
  WaitForQuiet();
  Do([this, now = engine::Clocks::Get().RealTime()] {
    now_ = now;
    Deliver();
  });
}

void BadLine::CountMessage(Connection& connection) {
  // Messages of both directions and of all such connections share one count. After BreakAfter(3,
  // 2) the third message breaks its connection, the count starts again at 3, and the sixth uses up
  // the last break.
  if (breaks_ == 0 || --messagesLeft_ > 0) return;
  --breaks_;
  messagesLeft_ = messagesBetween_;
  if (areSilent_) {
    // The sockets stay open, so neither side learns of the break except by hearing nothing more.
    connection.isBroken = true;
  } else {
    connection.Cut();
  }
}

void BadLine::BreakAfter(int messages, int times, bool areSilent) {
  Do([=, this] {
    breaks_ = times;
    messagesBetween_ = messagesLeft_ = messages;
    areSilent_ = areSilent;
  });
}

int BadLine::BreaksLeft() {
  return Do([this] { return breaks_; });
}

}  // namespace game
