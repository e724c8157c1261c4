/*
 * Keeps at most one socket and decides when it is given up for a new one. The socket's callbacks
 * only queue steps with the dispatcher, and a step runs only if its attempt is still the current
 * one. connectStarted_ tells that an attempt or connection is under way, connected_ that it got
 * through. A check at fixed updates renews a connection on which an answer stays out too long.
 */
#include "net/connection.h"

#include <algorithm>
#include <exception>
#include <string>
#include <utility>

#include "base/debug_log.h"
#include "base/time_helper.h"
#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/device/device.h"
#include "engine/text/format.h"
#include "net/dispatcher.h"
#include "net/orders.h"
#include "net/reliable_requests.h"
#include "net/reports.h"
#include "proto/frames.h"
#include "ui/notice_dialog.h"

namespace game {

namespace {

// What the notice waits for is no message.
constexpr std::int32_t kConnection = 0;

constexpr std::int64_t kPatience = 10'000;  // milliseconds that an answer may take

bool HasNetwork() {
  return engine::Device::Get().reachability != engine::Device::Reachability::kNone;
}

}  // namespace

void TcpSocketClient::Init() {
  GameManager::GetInstance().AddFixedUpdateEvent({this, &TcpSocketClient::CheckSilence});
}

void TcpSocketClient::ConnectServer() {
  if (connectStarted_) return;
  // Remembered for SendFrame: after a try without network, sending starts no further try until
  // there is a network again.
  hadNetwork_ = HasNetwork();
  if (!hadNetwork_) {
    // Not at once: a dialog that is shown while the client starts would hide itself again.
    CommonDataDispatcher::GetInstance().EnqueueAction([this] { onNoNetwork(); });
    return;
  }
  connectStarted_ = true;
  connected_ = false;
  // Starts the count of silence afresh. With the old time, Renew could take the new attempt for a
  // dead one and end it at once.
  OnHeard();
  try {
    socket_ = MakeSocket();
  } catch (const std::exception& failure) {  // the system has no thread left
    DebugLog::Log(failure.what());
    // Clears connectStarted_, so that a later SendFrame can try again.
    SocketQuit();
  }
}

void TcpSocketClient::Renew() {
  // An attempt heard from less than 10 seconds ago is left alone: heard at 50000, a call at 59999
  // does nothing and one at 60000 renews.
  if (connectStarted_ && TimeHelper::GetInstance().ElapsedMillis() - aliveAt_ < kPatience) return;
  RequestTextDialog::GetInstance().End(kConnection);
  // Has to come first, as ConnectServer returns at once while connectStarted_ is set.
  SocketQuit();
  ConnectServer();
}

void TcpSocketClient::CheckSilence() {
  constexpr std::int64_t kLongSilence = 30'000;  // milliseconds
  if (!connectStarted_ || !GameManager::GetInstance().heartBeat) return;
  const std::int64_t now = TimeHelper::GetInstance().ElapsedMillis();
  if (const auto askedAt = OrderManager::GetInstance().AskedAt()) {
    // Patience runs from the later of the two times: asked at 40000 and last heard at 42000, it
    // ends at 52000. Renew's own test then passes too, as aliveAt_ is never later than that
    // maximum.
    if (now - std::max(*askedAt, aliveAt_) >= kPatience) Renew();
  } else if (now - aliveAt_ >= kLongSilence) {
    OrderManager::GetInstance().Ask();
  }
}

std::unique_ptr<engine::Socket> TcpSocketClient::MakeSocket() {
  // The socket reports on a thread of its own. Each step follows on the main thread, in order with
  // the envelopes received, unless the attempt is over by then.
  const auto then = [this, attempt = ++attempt_](void (TcpSocketClient::*step)()) {
    // The numbers are compared when the step runs, not when it is queued: a step of attempt 3 does
    // nothing once SocketQuit has made the count 4.
    CommonDataDispatcher::GetInstance().EnqueueAction([this, attempt, step] {
      if (attempt == attempt_) (this->*step)();
    });
  };
  const ClientConfig& config = GameManager::config();
  // Each attempt has its own cutter, so half a frame left from the old socket cannot run into the
  // bytes of the new one.
  FrameCutter cutter(static_cast<std::size_t>(config.largestFrame));

  engine::SocketCallbacks callbacks;
  callbacks.resolved = [then](const std::string& address) {
    DebugLog::Log(engine::Format("服务器IP地址:{0}", address));
    then(&TcpSocketClient::OnResolved);
  };
  callbacks.connected = [then] { then(&TcpSocketClient::OnConnected); };
  callbacks.received = [then, cutter = std::move(cutter)](std::string_view bytes) mutable {
    // SocketQuit is only queued below, so more bytes may come before it runs; they are passed
    // over.
    if (cutter.IsBroken()) return;
    then(&TcpSocketClient::OnHeard);
    CommonDataDispatcher::GetInstance().EnqueueFrames(cutter, bytes);
    if (cutter.IsBroken()) then(&TcpSocketClient::SocketQuit);
  };
  callbacks.ended = [then] { then(&TcpSocketClient::OnEnded); };
  return std::make_unique<engine::Socket>(config.host, config.fallbackAddress,
                                          std::move(callbacks));
}

void TcpSocketClient::OnResolved() {
  RequestTextDialog::GetInstance().ShowBehind(Word("服务器连接中..."), kConnection);
  // socket_ is set here, because SocketQuit raises attempt_ whenever it drops the socket, and this
  // step would then not run.
  socket_->Connect(static_cast<std::uint16_t>(GameManager::config().tcp_port));
}

void TcpSocketClient::OnConnected() {
  connected_ = true;
  RequestTextDialog::GetInstance().End(kConnection);
  onConnected();
  ReportManager::GetInstance().TellAgain();
  ReliableRequestManager::GetInstance().SendAgain();
  OrderManager::GetInstance().AskAgain();
}

void TcpSocketClient::OnHeard() {
  aliveAt_ = TimeHelper::GetInstance().ElapsedMillis();
}

void TcpSocketClient::OnEnded() {
  SocketQuit();
  // SocketQuit leaves connected_ as it was, so this tells whether the attempt ever got through. A
  // connection that breaks later ends without a notice, and the next SendFrame starts another.
  if (connected_) return;
  RequestTextDialog& notice = RequestTextDialog::GetInstance();
  notice.End(kConnection);
  notice.ShowWithAutoHide(Word("无法连接服务器,请检查网络设置"), 2000);
}

// Without a running attempt the envelope is not kept; the call only starts connecting. OnConnected
// has the managers repeat what they hold.
void TcpSocketClient::SendFrame(std::string_view envelope) {
  if (connectStarted_) {
    socket_->Send(BuildFrame(envelope));
  } else if (hadNetwork_ || HasNetwork()) {
    ConnectServer();
  }
}

void TcpSocketClient::SocketQuit() {
  // Makes the steps still queued by this socket void; otherwise a late OnEnded could close its
  // successor.
  ++attempt_;
  connectStarted_ = false;
  socket_.reset();
}

}  // namespace game
