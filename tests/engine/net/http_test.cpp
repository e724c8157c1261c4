/*
 * Sends real requests over the loopback interface to a small server and checks what goes out and
 * what comes back. The server runs on threads of its own and passes each raw request to a function
 * of the test, whose returned bytes it writes unchanged, so even broken answers can be given. The
 * client's callbacks arrive through the main thread's queue, which RunUntil works off until the
 * test has what it waits for. Get and Post wrap this into calls that wait for one answer.
 */
#include "engine/net/http.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/socket.h>

#include <asio.hpp>
#include <atomic>
#include <latch>
#include <numeric>
#include <stdexcept>
#include <thread>

#include "engine/text/log.h"

namespace engine {
namespace {

using asio::ip::tcp;
using std::chrono::milliseconds;
using testing::HasSubstr;
using testing::StartsWith;

// Answers each request, given as it came over the wire, with the bytes that the test returns;
// with none it stays silent until the client gives up.
class WebServer {
 public:
  explicit WebServer(std::function<std::string(const std::string& request)> answer)
      : answer_(std::move(answer)) {}

  ~WebServer() {
    // Wakes the accept call that the other thread is blocked in; without this the join would wait
    // for ever. That thread in turn joins the threads of all connections when its list of them
    // goes, so none still uses the members once they are destroyed.
    shutdown(acceptor_.native_handle(), SHUT_RDWR);
    accepting_.join();
  }

  std::string Url(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(acceptor_.local_endpoint().port()) + path;
  }

 private:
  void Accept() {
    std::vector<std::jthread> lines;
    asio::error_code closed;
    while (true) {
      tcp::socket line = acceptor_.accept(closed);
      if (closed) {
        return;
      }
      lines.emplace_back([this, line = std::move(line)]() mutable { Serve(line); });
    }
  }

  void Serve(tcp::socket& line) {
    std::string request;
    // This is the length of the head, but the read may have taken in part of the body too.
    size_t end = asio::read_until(line, asio::dynamic_buffer(request), "\r\n\r\n");
    constexpr std::string_view kLength = "Content-Length: ";
    if (const size_t length = request.find(kLength); length != std::string::npos) {
      end += std::stoul(request.substr(length + kLength.size()));
      // Fetches just the rest: with a head of 100 bytes, a body of 20 and 110 read so far, 120 -
      // 110 = 10 are missing. Waiting for more would block, as the client keeps the line open for
      // its answer.
      asio::read(line, asio::dynamic_buffer(request), asio::transfer_exactly(end - request.size()));
    }
    asio::error_code ignored;
    const std::string answer = answer_(request);
    if (answer.empty()) {
      // Returns when the client closes the line, which is how a silent server learns that it was
      // given up.
      asio::read(line, asio::dynamic_buffer(request), ignored);
    }
    asio::write(line, asio::buffer(answer), ignored);
  }

  std::function<std::string(const std::string&)> answer_;
  asio::io_context context_;
  // Port 0 lets the system choose a free one; Url asks for the number.
  tcp::acceptor acceptor_{context_, {asio::ip::address_v4::loopback(), 0}};
  // Has to be the last member, because the thread starts at once and uses those above.
  std::thread accepting_{[this] { Accept(); }};
};

std::string Reply(const std::string& status, const std::string& body) {
  return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) +
         "\r\nConnection: close\r\n\r\n" + body;
}

struct HttpTest : testing::Test {
  // A sink set by a test refers to its local variables, which are gone by now.
  ~HttpTest() override { SetLogSink({}); }

  // Frames of the main thread, until this is so or far too much time has passed.
  void RunUntil(const std::function<bool()>& reached) {
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!reached() && std::chrono::steady_clock::now() < deadline) {
      // Callbacks run here, on the test's own thread, so what they write needs no lock.
      main_thread.RunPosted();
      std::this_thread::sleep_for(milliseconds(1));
    }
    EXPECT_TRUE(reached());
  }

  HttpAnswer Get(const std::string& url, HttpFields headers = {}) {
    std::optional<HttpAnswer> got;
    http.Get(url, std::move(headers), timeout, [&](HttpAnswer answer) { got = std::move(answer); });
    RunUntil([&] { return got.has_value(); });
    // No answer at all gives -1, to tell it from a failed request, whose status is 0.
    return got.value_or(HttpAnswer{-1});
  }

  HttpAnswer Post(const std::string& url, HttpForm form) {
    std::optional<HttpAnswer> got;
    http.Post(url, std::move(form), timeout, [&](HttpAnswer answer) { got = std::move(answer); });
    RunUntil([&] { return got.has_value(); });
    return got.value_or(HttpAnswer{-1});
  }

  milliseconds timeout{20'000};
  MainThread main_thread;
  // Declared after the main thread that it posts to, and so destroyed before it.
  Http http{main_thread};
};

TEST_F(HttpTest, KeepsPathAndOrderOfHeaders) {
  WebServer echo([](const std::string& request) { return Reply("200 OK", request); });
  const HttpAnswer answer =
      Get(echo.Url("//Roles/../List"), {{"Time", "0"}, {"AccountId", "7"}, {"Lang", ""}});
  // The double slash and the ".." must reach the server as given, and a header with an empty value
  // must be sent, not dropped.
  EXPECT_THAT(answer.body, StartsWith("GET //Roles/../List HTTP/1.1\r\n"));
  EXPECT_THAT(answer.body, HasSubstr("\r\nTime: 0\r\nAccountId: 7\r\nLang:\r\n"));
}

TEST_F(HttpTest, EncodesTextsAndLeavesBytesAsTheyAre) {
  WebServer echo([](const std::string& request) { return Reply("200 OK", request); });
  const std::string texts = Post(echo.Url("/"), {.texts = {{"data", "a+/="}, {"b", "&"}}}).body;
  EXPECT_THAT(texts, HasSubstr("\r\nContent-Type: application/x-www-form-urlencoded\r\n"));
  EXPECT_THAT(texts, testing::EndsWith("\r\n\r\ndata=a%2B%2F%3D&b=%26"));

  // Holds each byte value once, with zero and line ends among them, so any conversion or cut would
  // show.
  std::string bytes(256, '\0');
  std::iota(bytes.begin(), bytes.end(), '\0');
  const std::string parts = Post(echo.Url("/"), {.bytes = {{"data", bytes}}}).body;
  EXPECT_THAT(parts, HasSubstr("\r\nContent-Type: multipart/form-data; boundary="));
  EXPECT_THAT(parts, HasSubstr("form-data; name=\"data\";"));
  EXPECT_THAT(parts, HasSubstr("\r\n\r\n" + bytes + "\r\n--"));
}

TEST_F(HttpTest, TellsHowARequestEnded) {
  // An error status with a whole answer keeps its number and body, and a redirect is reported
  // rather than followed. An answer cut short, 3 bytes of 10, counts as none: status 0 and no
  // body, in spite of the 200 in its head. The length given for "a\0b" keeps the text from ending
  // at its zero byte.
  const struct {
    std::string answer;
    int status;
    std::string body;
  } cases[] = {
      {Reply("200 OK", std::string("a\0b", 3)), 200, std::string("a\0b", 3)},
      {Reply("400 Bad Request", "3"), 400, "3"},
      {Reply("500 Internal Server Error", ""), 500, ""},
      {"HTTP/1.1 302 Found\r\nLocation: /\r\nContent-Length: 0\r\n\r\n", 302, ""},
      {"HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\ncut", 0, ""},
      {"no HTTP at all", 0, ""},
  };
  for (const auto& expected : cases) {
    WebServer server([&](const std::string&) { return expected.answer; });
    const HttpAnswer answer = Get(server.Url("/"));
    EXPECT_EQ(answer.status, expected.status) << expected.answer;
    EXPECT_EQ(answer.body, expected.body) << expected.answer;
    EXPECT_EQ(answer.Succeeded(), expected.status == 200) << expected.answer;
  }
}

TEST_F(HttpTest, FailsWithoutAnAnswer) {
  // Nobody listens on port 1.
  for (const char* url : {"http://127.0.0.1:1/", "file:///etc/hostname", "//"}) {
    EXPECT_EQ(Get(url).status, 0) << url;
  }
  WebServer server([](const std::string&) { return ""; });
  // Shortened for the silent server, which would otherwise hold the test for the usual 20 seconds.
  timeout = milliseconds(100);
  EXPECT_EQ(Get(server.Url("/")).status, 0);
}

TEST_F(HttpTest, GivesUpAnAnswerWithoutEnd) {
  WebServer server([](const std::string& request) {
    const bool isTooLarge = request.starts_with("GET /large");
    // 16 << 20 is 16,777,216 bytes, the largest body accepted; a single byte more fails the
    // request.
    return Reply("200 OK", std::string((16 << 20) + (isTooLarge ? 1 : 0), 'x'));
  });
  EXPECT_EQ(Get(server.Url("/")).body.size(), 16u << 20);
  EXPECT_EQ(Get(server.Url("/large")).status, 0);
}

TEST_F(HttpTest, RunsManyAtOnceAndEndsEachOnce) {
  constexpr int kCount = 50;
  std::latch all_there(kCount);
  WebServer server([&](const std::string& request) {
    // No request is answered until all 50 have arrived, so a client that held some back would run
    // into its timeout.
    all_there.arrive_and_wait();
    // Takes the text between "GET /" and the next space: "GET /7 HTTP/1.1" gives "7".
    return Reply("200 OK", request.substr(5, request.find(' ', 5) - 5));
  });
  std::vector<std::string> bodies(kCount);
  int ended = 0;
  for (int i = 0; i < kCount; ++i) {
    http.Get(server.Url("/" + std::to_string(i)), {}, timeout, [&, i](HttpAnswer answer) {
      // Appended rather than assigned, so that a second call for the same request would show as
      // "77".
      bodies[i] += answer.body;
      ++ended;
      if (i % 10 == 0) {
        throw std::runtime_error("broken");
      }
    });
  }
  std::atomic<int> logged = 0;
  // Early enough, since no callback runs before the loop below. Requests 0, 10, 20, 30 and 40
  // throw, hence five entries, and the throwing must not keep the others from their callbacks.
  SetLogSink([&](std::string_view) { ++logged; });
  RunUntil([&] { return ended >= kCount; });
  // Leaves time for a surplus callback to be posted, which the next line would then run.
  std::this_thread::sleep_for(milliseconds(20));
  main_thread.RunPosted();
  for (int i = 0; i < kCount; ++i) {
    EXPECT_EQ(bodies[i], std::to_string(i));
  }
  EXPECT_EQ(logged, 5);
}

TEST_F(HttpTest, EndingGivesUpRequestsUnderWay) {
  std::latch asked(1);
  WebServer server([&](const std::string&) {
    asked.count_down();
    return "";
  });
  bool called = false;
  {
    Http ending(main_thread);
    ending.Get(server.Url("/"), {}, timeout, [&](HttpAnswer) { called = true; });
    // Makes sure that the request has reached the server, so the end of the block meets one under
    // way and not one still to be sent.
    asked.wait();
  }
  // Would run the callback if ending the client had left one in the queue.
  main_thread.RunPosted();
  EXPECT_FALSE(called);
}

}  // namespace
}  // namespace engine
