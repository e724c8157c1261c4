#pragma once

#include <google/protobuf/message_lite.h>

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "base/singletons.h"
#include "engine/device/taptap.h"
#include "engine/scene/action.h"
#include "engine/scene/event.h"
#include "net/http_requests.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "proto/parse.h"
#include "proto/proto_data.pb.h"
#include "proto/web_records.h"

namespace game {

// What the client asks of its server, with the identity that every request carries.
class HttpApiClient : public LazySingleton<HttpApiClient> {
 public:
  // --- Over the game connection. The answer comes to the handler of its message id. There are
  // four ways to send a request:
  // - Plainly, as here. It is lost without a connection: for what is sent again soon anyway, or can
  //   be done without. What the player can simply tap again goes by SendForPlayer, which tells him.
  // - Until it is answered, by ReliableRequestManager: for what may arrive twice. A page asks by
  //   SendForPage for what it waits for, and by AskForList for a list.
  // - Never twice, by OrderManager: for whatever costs or changes something.
  // - Once, though over a second connection, by ReportManager: for what a fight has come to.
  void SendServerMessage(const google::protobuf::MessageLite& message, std::int32_t messageId);
  // Without a body. Role 0 is the one being played.
  void SendServerCommand(std::int32_t messageId, std::int64_t roleId = 0);
  // What SendServerMessage sends, for whoever may have to send it again.
  std::string Pack(const google::protobuf::MessageLite& message, std::int32_t messageId,
                   std::int64_t version = 0) const;

  template <class T>
  static std::optional<T> Parse(std::string_view bytes) {
    return game::Parse<T>(bytes);
  }

  // --- Who asks. The ids are those of the last run until there are new ones; the pass is 0 before
  // the login.
  std::int64_t GetCurrentAccountId() const { return currentAccountId_; }
  std::int64_t GetPass() const { return loginData_.pass(); }
  void SetLoginData(const proto::ResponseLoginData& loginData);
  std::int64_t GetCurrentRoleId() const { return currentRoleId_; }
  void SetCurrentRoleId(std::int64_t roleId);

  // --- Signing in with an account of another service. The player is told of a refusal.
  void HttpLoginTapTap(const engine::TapTap::Token& token);
  void HttpLoginGoogle(const std::string& idToken);
  void HttpLoginApple(const std::string& identityToken, const std::string& authorisationCode);
  void HttpLoginQooApp(const std::string& signature, const std::string& data);
  // A granted login takes the same way as one that comes over the game connection.
  void EnqueueLogin(std::int64_t accountId, std::int64_t pass);

  // --- Over the web, where no game connection is needed. Both call back only with what they were
  // asked for; else the player may try again or quit.
  void RequestRoleList(engine::Action<const proto::RoleList&> callback);
  void DeleteAccount(engine::Action<const proto::Int32Data&> callback);

  // 200 and the body of the answer, if it has one; else the reason.
  using Answer = engine::Action<int, const std::optional<std::string>&>;
  // A message that the server handles as if it had come over the game connection. None: no body.
  void PostHttp2Udp(const google::protobuf::MessageLite* message, std::int32_t messageId,
                    Answer callback, std::int64_t roleId);

  // --- Questions that others ask in the same words.
  void ShowNetworkRetryDialog(engine::Action<> retry, engine::Action<> cancel);
  // Leaves only quitting.
  void ShowDisconnectedDialog();

 protected:
  void Init() override;

 private:
  proto::CommonData MakeEnvelope(std::int32_t messageId, std::int64_t roleId) const;

  void HttpLogin(int provider, const std::string& accessToken, const std::string& macKey);
  void OnLoginResponse(int code, const std::optional<ResponseData>& response);

  template <class T>
  void Fetch(const std::string& path, engine::Action<const T&> callback);
  void OnHttp2UdpAnswer(engine::HttpAnswer answer, const Answer& callback);

  // What the answer to the question about the network does.
  struct Failed {
    engine::Event<> retry;
    engine::Event<> cancel;
  };
  Failed failed_;

  proto::ResponseLoginData loginData_;
  std::int64_t currentAccountId_ = 0;
  std::int64_t currentRoleId_ = 0;
  int platform_ = 0;
};

// In short: Send(LongNumber(role), ECheckBlack).
inline void Send(const google::protobuf::MessageLite& message, std::int32_t messageId) {
  HttpApiClient::GetInstance().SendServerMessage(message, messageId);
}
// Whether it set out.
bool SendForPlayer(const google::protobuf::MessageLite& message, std::int32_t messageId);
inline bool SendForPlayer(std::int32_t messageId) {
  return SendForPlayer(proto::Int32Data(), messageId);
}

}  // namespace game
