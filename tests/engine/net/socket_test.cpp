/*
 * Drives a Socket against real loopback connections and checks the calls it makes back and the
 * bytes it moves. Most tests pair two ends: a Peer listens and accepts with blocking calls, while
 * an Owner holds the Socket and notes its callbacks as strings. Callbacks may come from another
 * thread, so notes are taken under a lock, and a test waits for one event before it takes its next
 * step. The order is resolve, connect, accept, exchange, end or close. Where nothing may happen, a
 * complete connection made beside it measures out the time to wait.
 */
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
using testing::IsEmpty;

constexpr char kLoopback[] = "127.0.0.1";
constexpr char kResolved[] = "resolved 127.0.0.1";

// The other end of the line.
class Peer {
 public:
  uint16_t Port() const { return acceptor_.local_endpoint().port(); }
  tcp::socket Accept() { return acceptor_.accept(); }

 private:
  asio::io_context context_;
  // Port 0 lets the system choose a free port, which Port() reads back. The acceptor is built from
  // context_, so context_ has to stay declared before it.
  tcp::acceptor acceptor_{context_, {asio::ip::address_v4::loopback(), 0}};
};

std::string ReadAll(tcp::socket& line) {
  std::string bytes;
  asio::error_code end;
  // The error code overload keeps the end of the stream from throwing. Whatever arrived before the
  // line ended is returned, so an empty result means that it ended without a byte.
  asio::read(line, asio::dynamic_buffer(bytes), end);
  return bytes;
}

// Owns a socket and keeps what it is told.
class Owner {
 public:
  explicit Owner(const std::string& host = kLoopback)
      : socket_(host, kLoopback,
                {.resolved = [this](const std::string& address) { Note("resolved " + address); },
                 .connected = [this] { Note("connected"); },
                 .received = [this](std::string_view bytes) { Note(std::string(bytes)); },
                 .ended = [this] { Note("ended"); }}) {}

  Socket& socket() { return socket_; }

  void Connect(uint16_t port) {
    // The address has to be known before the port is used. For a default Owner the host itself
    // yields this address, for an unusable host the fallback does.
    WaitFor(kResolved);
    socket_.Connect(port);
  }

  void WaitFor(const std::string& event) {
    std::unique_lock lock(mutex_);
    EXPECT_TRUE(changed_.wait_for(lock, std::chrono::seconds(20), [&] {
      // Just the newest event counts, so wait for one that nothing can follow until the test
      // itself acts.
      return !events_.empty() && events_.back() == event;
    })) << event;
  }

  std::vector<std::string> Events() {
    std::lock_guard lock(mutex_);
    return events_;
  }

 private:
  void Note(std::string event) {
    std::lock_guard lock(mutex_);
    events_.push_back(std::move(event));
    changed_.notify_all();
  }

  std::mutex mutex_;
  std::condition_variable changed_;
  std::vector<std::string> events_;
  // Declared last: its callbacks lock mutex_ and write to events_, so those must be built before
  // the socket and outlive it.
  Socket socket_;
};

// Long enough for a call that must not come, however busy the machine is: as long as others take.
void LetPass() {
  Peer peer;
  Owner other;
  other.Connect(peer.Port());
  // Closing the accepted line at once makes "ended" the last event, which the wait below needs.
  peer.Accept().close();
  other.WaitFor("ended");
}

TEST(Socket, ExchangesBytesUntilThePeerCloses) {
  Peer peer;
  Owner owner;
  owner.Connect(peer.Port());
  tcp::socket line = peer.Accept();
  owner.WaitFor("connected");
  owner.socket().Send("ping");
  std::string heard(4, '\0');
  asio::read(line, asio::buffer(heard));
  EXPECT_EQ(heard, "ping");
  asio::write(line, asio::buffer("pong", 4));
  owner.WaitFor("pong");

  line.close();
  owner.WaitFor("ended");
  // The line is already gone. The list of events below shows that this neither reports anything
  // nor ends the socket a second time.
  owner.socket().Send("too late");
  LetPass();
  EXPECT_THAT(owner.Events(), ElementsAre(kResolved, "connected", "pong", "ended"));
}

TEST(Socket, SendsFramesWholeAndInOrderToASlowReader) {
  Peer peer;
  Owner owner;
  owner.Connect(peer.Port());
  tcp::socket line = peer.Accept();
  owner.WaitFor("connected");

  std::string sent;
  for (int i = 0; i < 3000; ++i) {
    // Lengths run 0, 7, 14 up to 9996 at i = 1428, then start over at 3, so empty and large frames
    // are both among them. The fill byte changes with i, so swapped or torn frames change the
    // text. Together they make about 14 MB.
    const std::string frame(i * 7 % 10'000, static_cast<char>(i));
    owner.socket().Send(frame);
    sent += frame;
  }
  // Far more than the system buffers: the rest waits in the socket.
  std::string heard(100'000, '\0');
  // A hundred reads of 1000 bytes with pauses keep the reader behind the sender. The remainder is
  // then read in one go.
  for (size_t at = 0; at < heard.size(); at += 1000) {
    asio::read(line, asio::buffer(&heard[at], 1000));
    std::this_thread::sleep_for(std::chrono::microseconds(100));
  }
  std::string rest(sent.size() - heard.size(), '\0');
  asio::read(line, asio::buffer(rest));
  // Compared inside EXPECT_TRUE so that a failure does not print megabytes of text.
  EXPECT_TRUE(heard + rest == sent);
}

TEST(Socket, TakesTheFallbackForAHostWithoutIpv4Address) {
  // The first is an IPv6 address, the second a name whose single label exceeds the 63 characters
  // DNS allows. Neither yields an IPv4 address, so the second constructor argument is used.
  for (const std::string& host : {std::string("::1"), std::string(64, 'x')}) {
    Peer peer;
    Owner owner(host);
    owner.Connect(peer.Port());
    owner.WaitFor("connected");
  }
}

TEST(Socket, EndsOnceWhenRefused) {
  Owner owner;
  owner.Connect(1);  // nobody listens there
  owner.WaitFor("ended");
  LetPass();
  EXPECT_THAT(owner.Events(), ElementsAre(kResolved, "ended"));
}

TEST(Socket, CloseDuringConnectIsSilent) {
  // A full queue of connections leaves the next one waiting.
  asio::io_context context;
  tcp::acceptor busy(context, tcp::v4());
  busy.bind({asio::ip::address_v4::loopback(), 0});
  busy.listen(0);
  tcp::socket first(context);
  // This connection is never accepted and keeps the queue filled, so the owner's attempt stays
  // pending.
  first.connect(busy.local_endpoint());

  Owner owner;
  owner.Connect(busy.local_endpoint().port());
  LetPass();
  // The first pause lets the attempt get under way, the second would reveal a late "connected" or
  // "ended".
  owner.socket().Close();
  LetPass();
  EXPECT_THAT(owner.Events(), ElementsAre(kResolved));
}

TEST(Socket, CloseAtAnyMomentIsSafeAndFinal) {
  Peer peer;
  for (int i = 0; i < 200; ++i) {
    Owner owner;
    // The remainder picks the moment: 0 closes straight after construction, 1 closes with bytes on
    // their way in, 2 and 3 close right after a Send and then once more below.
    if (i % 4 > 0) {
      owner.Connect(peer.Port());
      tcp::socket line = peer.Accept();
      asio::write(line, asio::buffer("hello", 5));
      if (i % 4 > 1) {
        owner.socket().Send("bye");
        owner.socket().Close();
        ReadAll(line);
      }
    }
    owner.socket().Close();
    // Counted after Close() has returned: from then on no callback may add to it. The pause grows
    // from 0 to 995 microseconds to catch stragglers at different delays.
    const size_t told = owner.Events().size();
    std::this_thread::sleep_for(std::chrono::microseconds(i * 5));
    EXPECT_EQ(owner.Events().size(), told);
  }
}

TEST(Socket, CallbackMayCloseOrThrow) {
  std::atomic<int> logged = 0;
  SetLogSink([&](std::string_view) { ++logged; });
  Peer peer;
  std::atomic<bool> resolved = false;
  std::atomic<int> received = 0;
  std::atomic<bool> ended = false;
  // The callback needs the socket that is still being constructed, so it goes through this
  // pointer. It is set before Connect(), hence before any bytes can arrive.
  Socket* self = nullptr;
  Socket socket(kLoopback, kLoopback,
                {.resolved = [&](const std::string&) { resolved = true; },
                 .connected = [] { throw std::runtime_error("broken"); },
                 .received =
                     [&](std::string_view) {
                       ++received;
                       self->Close();
                     },
                 .ended = [&] { ended = true; }});
  self = &socket;
  while (!resolved) {
    std::this_thread::yield();
  }
  socket.Connect(peer.Port());
  tcp::socket line = peer.Accept();
  asio::write(line, asio::buffer("hello", 5));
  // Returns once the callback's Close() has ended the line, so the counts below are settled. The
  // one log entry comes from the exception in connected, after which the connection still went on
  // to receive.
  EXPECT_EQ(ReadAll(line), "");
  EXPECT_EQ(logged, 1);
  EXPECT_EQ(received, 1);
  EXPECT_FALSE(ended);
  // The sink refers to a local counter and must be taken out before that goes out of scope.
  SetLogSink({});
}

}  // namespace
}  // namespace engine
