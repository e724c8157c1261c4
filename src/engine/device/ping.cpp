#include "engine/device/ping.h"

#include <array>
#include <asio.hpp>
#include <chrono>
#include <thread>

#include "engine/scene/contain.h"

namespace engine {
namespace {

using asio::ip::tcp;
using std::chrono::steady_clock;
using Datagrams = asio::generic::datagram_protocol;

constexpr std::chrono::seconds kPatience(30);

// Not every system lets a plain user do this.
bool SendEchoRequest(Datagrams::socket& socket, const tcp::endpoint& server) {
  constexpr std::array<unsigned char, 8> kRequest = {8, 0, 0xf7, 0xff};  // type, code, checksum
  asio::error_code error;
  socket.open(Datagrams(AF_INET, IPPROTO_ICMP), error);
  if (!error) socket.connect({server.data(), server.size(), IPPROTO_ICMP}, error);
  if (!error) socket.send(asio::buffer(kRequest), 0, error);
  return !error;
}

void Measure(const std::string& address, Echo& echo) {
  asio::io_context context;
  asio::error_code error;
  // By number: not every system has a list of service names.
  const auto found = tcp::resolver(context).resolve(tcp::v4(), address, "80",
                                                    tcp::resolver::numeric_service, error);
  if (error) return;
  const tcp::endpoint server = found.begin()->endpoint();

  const auto start = steady_clock::now();
  const auto answered = [&] {
    const auto time = steady_clock::now() - start;
    echo.milliseconds =
        static_cast<int>(std::chrono::duration_cast<std::chrono::milliseconds>(time).count());
  };
  Datagrams::socket datagrams(context);
  tcp::socket line(context);
  std::array<char, 64> reply;
  if (SendEchoRequest(datagrams, server)) {
    datagrams.async_receive(asio::buffer(reply), [&](asio::error_code error, std::size_t) {
      if (!error) answered();
    });
  } else {
    // A refusal has come all the way, too.
    line.async_connect(server, [&](asio::error_code error) {
      if (!error || error == asio::error::connection_refused) answered();
    });
  }
  context.run_for(kPatience);
}

}  // namespace

std::shared_ptr<const Echo> Ping::Send(const std::string& address) {
  const auto echo = std::make_shared<Echo>();
  // Nobody waits for this thread: a host lookup can hang for many seconds. Without one there is no
  // answer.
  Contain("measuring the way to a server",
          [&] { std::thread([address, echo] { Measure(address, *echo); }).detach(); });
  return echo;
}

}  // namespace engine
