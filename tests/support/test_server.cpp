/*
 * Plays the game server on loopback. One thread accepts a game connection, cuts its bytes into
 * frames and stores the parsed envelopes, from which Received copies those with one id; httplib
 * serves the web port and looks up the answer that the test has set for a path. One mutex guards
 * the store, the answers and the pointer to the connected socket, since the test's thread uses
 * them while the others run. Stop joins the accepting thread, and Start binds the same port again.
 */
#include "support/test_server.h"

#include <httplib.h>
#include <sys/socket.h>

#include <algorithm>
#include <array>
#include <asio.hpp>
#include <iterator>
#include <utility>

#include "proto/frames.h"
#include "proto/parse.h"
#include "server/net/form_field.h"

namespace game {

using asio::ip::tcp;

struct TestServer::Port {
  asio::io_context context;
  tcp::acceptor acceptor{context};
  tcp::socket* line = nullptr;  // while a client is connected
};

TestServer::TestServer()
    : port_(std::make_unique<Port>()), web_(std::make_unique<httplib::Server>()) {
  Start();

  const auto answer = [this](const httplib::Request& request, httplib::Response& response) {
    const WebRequest asked{{request.headers.begin(), request.headers.end()},
                           server::ReadFormField(request, "data")};
    // Copied out under the lock and called after its release: the mutex isn't recursive, so an
    // answer that calls Received would otherwise block itself.
    std::function<WebAnswer(const WebRequest&)> answer;
    {
      const std::lock_guard lock(mutex_);
      const auto found = answers_.find(request.path);
      if (found != answers_.end()) answer = found->second;
    }
    const WebAnswer answered = answer ? answer(asked) : WebAnswer{404, ""};
    response.status = answered.status;
    response.set_content(answered.body, "application/octet-stream");
  };
  web_->Get(".*", answer);
  web_->Post(".*", answer);
  // An open connection holds one of the pool's threads; with one request for each, it is free
  // again after the answer.
  web_->set_keep_alive_max_count(1);
  web_->new_task_queue = [] { return new httplib::ThreadPool(2); };
  http_port_ = static_cast<std::uint16_t>(web_->bind_to_any_port("127.0.0.1"));
  web_serving_ = std::thread([this] { web_->listen_after_bind(); });
  while (!web_->is_running()) std::this_thread::yield();
}

TestServer::~TestServer() {
  Stop();
  web_->stop();
  web_serving_.join();
}

void TestServer::Start() {
  const tcp::endpoint place(asio::ip::address_v4::loopback(), tcp_port_);
  port_->acceptor = tcp::acceptor(port_->context, place);
  // Set before the thread starts, since Serve returns as soon as it finds this false.
  open_ = true;
  serving_ = std::thread([this] { Serve(); });
}

void TestServer::Stop() {
  if (!open_) return;
  open_ = false;
  // On Linux this wakes an accept that blocks; closing the socket alone need not.
  shutdown(port_->acceptor.native_handle(), SHUT_RDWR);
  Disconnect();
  serving_.join();
  port_->acceptor.close();
}

void TestServer::Serve() {
  asio::error_code stopped;
  while (true) {
    tcp::socket line = port_->acceptor.accept(stopped);
    {
      // Stop clears open_ before it calls Disconnect, which takes this same lock. So either
      // Disconnect finds the line set here, or this check sees that open_ is false.
      const std::lock_guard lock(mutex_);
      if (stopped || !open_) return;
      port_->line = &line;
      ++connections_;
    }
    FrameCutter cutter;
    std::array<char, 65536> bytes;
    asio::error_code ended;
    // read_some returns 0 at the end and on an error, so both leave the loop. One read may bring
    // several frames or a part of one.
    while (const std::size_t size = line.read_some(asio::buffer(bytes), ended)) {
      cutter.Add({bytes.data(), size});
      while (const auto payload = cutter.Next()) {
        const std::lock_guard lock(mutex_);
        received_.push_back(Parse<proto::CommonData>(*payload).value());
      }
    }
    // The socket dies with this round, so the pointer to it has to go first.
    const std::lock_guard lock(mutex_);
    port_->line = nullptr;
  }
}

std::vector<proto::CommonData> TestServer::Received(std::int32_t id) const {
  const std::lock_guard lock(mutex_);
  std::vector<proto::CommonData> found;
  std::ranges::copy_if(received_, std::back_inserter(found),
                       [&](const auto& envelope) { return envelope.data_type() == id; });
  return found;
}

int TestServer::connections() const {
  const std::lock_guard lock(mutex_);
  return connections_;
}

void TestServer::Send(std::string_view bytes) {
  const std::lock_guard lock(mutex_);
  asio::write(*port_->line, asio::buffer(bytes));
}

void TestServer::Disconnect() {
  const std::lock_guard lock(mutex_);
  if (port_->line) port_->line->shutdown(tcp::socket::shutdown_both);
}

void TestServer::Answer(const std::string& path,
                        std::function<WebAnswer(const WebRequest&)> answer) {
  const std::lock_guard lock(mutex_);
  answers_[path] = std::move(answer);
}

}  // namespace game
