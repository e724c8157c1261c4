/*
 * Carries the game connections over TCP without ever blocking on one of them. Lines listens on the
 * loopback address and polls; a Line cuts what arrives into payloads and keeps what the network
 * has not yet taken. Read finds out that a connection is gone, and the next Refresh drops it and
 * sets what Wait watches.
 */
#include "server/net/lines.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <system_error>

namespace game::server {

Line::~Line() {
  close(socket_);
}

void Line::Send(const proto::CommonData& envelope) {
  if (isCut_ || isMuted) return;
  waiting_ += BuildFrame(envelope.SerializeAsString());
  Flush();
}

void Line::Read(const std::function<void(std::string_view payload)>& take) {
  std::array<char, 65536> bytes;
  ssize_t size = 0;
  while ((size = recv(socket_, bytes.data(), bytes.size(), MSG_DONTWAIT)) > 0) {
    // A cut line is still read, with the bytes thrown away, so that the other end's close is
    // noticed.
    if (isCut_) continue;
    cutter_.Add({bytes.data(), static_cast<std::size_t>(size)});
    while (const auto payload = cutter_.Next()) take(*payload);
    if (cutter_.IsBroken()) Cut();
  }
  // 0 means the other end has closed. Below 0, EAGAIN only says that nothing more is there now.
  isGone_ = size == 0 || (errno != EAGAIN && errno != EINTR);
}

void Line::Flush() {
  const ssize_t sent = send(socket_, waiting_.data(), waiting_.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
  // The network may take just a part. The rest stays, and Refresh then watches for room to write.
  if (sent > 0) waiting_.erase(0, static_cast<std::size_t>(sent));
  // Only after the last byte, or the other end would miss what was sent before the cut.
  if (isCut_ && waiting_.empty()) shutdown(socket_, SHUT_WR);
}

void Line::Cut() {
  isCut_ = true;
  Flush();
}

Lines::Lines(std::uint16_t port)
    : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)) {
  const int on = 1;
  setsockopt(socket_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  sockaddr_in place{};
  place.sin_family = AF_INET;
  place.sin_port = htons(port);
  place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof place;
  auto* address = reinterpret_cast<sockaddr*>(&place);
  if (bind(socket_, address, size) != 0 || listen(socket_, SOMAXCONN) != 0 ||
      getsockname(socket_, address, &size) != 0) {
    // Kept before close, which may change errno.
    const std::error_code reason(errno, std::generic_category());
    close(socket_);
    throw std::system_error(reason, "port " + std::to_string(port));
  }
  // getsockname has written the real port into place, which matters when 0 was asked for.
  port_ = ntohs(place.sin_port);
}

Lines::~Lines() {
  close(socket_);
}

void Lines::Wait(int milliseconds) {
  poll(watched_.data(), watched_.size(), milliseconds);
}

void Lines::Refresh() {
  std::erase_if(lines_, [](const auto& line) { return line->isGone(); });
  int taken = -1;
  while ((taken = accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC)) >= 0) {
    const int on = 1;
    setsockopt(taken, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    lines_.push_back(std::make_unique<Line>(taken));
  }
  watched_ = {{socket_, POLLIN, 0}};
  for (const auto& line : lines_) {
    // POLLOUT only while something waits; an idle socket is nearly always writable and would end
    // each Wait at once.
    const int wanted = line->isWaiting() ? POLLIN | POLLOUT : POLLIN;
    watched_.push_back({line->socket(), static_cast<short>(wanted), 0});
  }
}

}  // namespace game::server
