#pragma once

#include <memory>
#include <string_view>

#include "base/singletons.h"
#include "engine/net/socket.h"
#include "engine/scene/action.h"

namespace game {

// The one TCP connection to the game server. What arrives goes to the dispatcher.
//
// Once it has broken, the next frame to be sent makes a new one. That frame is lost, and so are
// those that follow until the connection stands.
class TcpSocketClient : public LazySingleton<TcpSocketClient> {
 public:
  engine::Action<> onNoNetwork;  // the device has none; frames sent meanwhile don't tell it again
  engine::Action<> onConnected;  // each time the connection stands

  // Does nothing while there is a connection or an attempt at one. The player is told how it goes.
  void ConnectServer();
  // What is sent now sets out. The connection may be dead all the same.
  bool IsConnected() const { return connectStarted_ && connected_; }
  // For whoever has waited in vain: the connection may be dead without anybody having noticed. One
  // that has given a sign of life lately is kept, and so is a young one.
  void Renew();
  void SendFrame(std::string_view envelope);
  void SocketQuit();

 protected:
  void Init() override;

 private:
  std::unique_ptr<engine::Socket> MakeSocket();
  // Nobody answers heartbeats. So after a long silence asks for an answer, and replaces a
  // connection that stays silent while one is due.
  void CheckSilence();

  // The steps of an attempt, on the main thread.
  void OnResolved();
  void OnConnected();
  void OnHeard();
  void OnEnded();

  std::unique_ptr<engine::Socket> socket_;
  bool hadNetwork_ = true;  // at the last attempt
  bool connectStarted_ = false;
  bool connected_ = false;
  int attempt_ = 0;  // what others still report is out of date

  // The connection's start or the last sign of life, in elapsed milliseconds.
  std::int64_t aliveAt_ = 0;
};

}  // namespace game
