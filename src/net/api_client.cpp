/*
 * Puts the player's identity, the platform, the version and the language on requests and sends
 * them over the game connection or the web. What goes over the game connection gets no answer
 * here, while web answers come back to callbacks in this class. A web sign-in ends with an
 * envelope built here and put into the dispatcher's queue, as if the server had sent it. Requests
 * take the identity from the login data and the current role at the moment they are built, so both
 * must be set before a request that depends on them.
 */
#include "net/api_client.h"

#include <algorithm>
#include <utility>

#include "base/time_helper.h"
#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/data/settings.h"
#include "engine/device/device.h"
#include "engine/scene/runtime.h"
#include "engine/text/numbers.h"
#include "net/buffered_messages.h"
#include "net/connection.h"
#include "net/dispatcher.h"
#include "proto/frames.h"
#include "proto/message_ids.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"

namespace game {

namespace {

constexpr char kAccountKey[] = "_currentAccountId";
constexpr char kRoleKey[] = "_currentRoleId";

constexpr int kGranted = 200;
constexpr int kNotLoggedIn = 401;

// These numbers are sent to the server as they are, counting up from 1 to 4, so a new provider
// belongs at the end.
enum SignInProvider { kTapTap = 1, kGoogle, kApple, kQooApp };

// The ids are kept as text and parsed back to 64 bits; text that is no number gives 0.
std::int64_t StoredId(const std::string& key) {
  return engine::ParseLong(engine::Settings::Get().GetText(key)).value_or(0);
}

void StoreId(const std::string& key, std::int64_t id) {
  engine::Settings::Get().SetText(key, std::to_string(id));
  engine::Settings::Get().Save();
}

void Quit() {
  engine::Runtime::Get().Quit();
}

}  // namespace

// Only the ids come back from the last run. The login data stays empty until SetLoginData, so
// envelopes carry account 0 and pass 0 until then, even if currentAccountId_ is known.
void HttpApiClient::Init() {
  currentAccountId_ = StoredId(kAccountKey);
  currentRoleId_ = StoredId(kRoleKey);
  const engine::Device::Platform platform = engine::Device::Get().platform;
  platform_ = platform == engine::Device::Platform::kAndroid  ? 1
              : platform == engine::Device::Platform::kIPhone ? 2
                                                              : 0;
}

// Changes both places of the account id together: loginData_ feeds the envelopes and web headers,
// while currentAccountId_ is what the next start reads back. The pass is not stored.
void HttpApiClient::SetLoginData(const proto::ResponseLoginData& loginData) {
  loginData_ = loginData;
  currentAccountId_ = loginData.account_id();
  StoreId(kAccountKey, currentAccountId_);
}

void HttpApiClient::SetCurrentRoleId(std::int64_t roleId) {
  currentRoleId_ = roleId;
  StoreId(kRoleKey, roleId);
}

proto::CommonData HttpApiClient::MakeEnvelope(std::int32_t messageId, std::int64_t roleId) const {
  proto::CommonData envelope;
  envelope.set_data_type(messageId);
  envelope.set_accountid(loginData_.account_id());
  envelope.set_pass(loginData_.pass());
  envelope.set_platform(platform_);
  envelope.set_versioncode(GameManager::config().versionCode);
  // Any id below 1 means the current role: while role 7 is played, 0 gives 7 and 9 gives 9.
  envelope.set_roleid(roleId >= 1 ? roleId : currentRoleId_);
  envelope.set_lang(LanguageManager::GetInstance().envelopeLanguage);
  return envelope;
}

void HttpApiClient::SendServerMessage(const google::protobuf::MessageLite& message,
                                      std::int32_t messageId) {
  TcpSocketClient::GetInstance().SendFrame(Pack(message, messageId));
}

// The bytes hold the identity of this moment. A caller that keeps them and sends them after a new
// login or a change of role still sends the old one.
std::string HttpApiClient::Pack(const google::protobuf::MessageLite& message,
                                std::int32_t messageId, std::int64_t version) const {
  proto::CommonData envelope = MakeEnvelope(messageId, currentRoleId_);
  message.SerializeToString(envelope.mutable_data());
  envelope.set_version(version);
  return envelope.SerializeAsString();
}

void HttpApiClient::SendServerCommand(std::int32_t messageId, std::int64_t roleId) {
  TcpSocketClient::GetInstance().SendFrame(MakeEnvelope(messageId, roleId).SerializeAsString());
}

void HttpApiClient::HttpLoginTapTap(const engine::TapTap::Token& token) {
  HttpLogin(kTapTap, token.access_token, token.mac_key);
}

void HttpApiClient::HttpLoginGoogle(const std::string& idToken) {
  HttpLogin(kGoogle, idToken, "");
}

void HttpApiClient::HttpLoginApple(const std::string& identityToken,
                                   const std::string& authorisationCode) {
  // The login record takes two texts whatever the provider, so the code goes in as access token
  // and the identity token as mac key, the reverse of the parameters' order. HttpLoginQooApp turns
  // its two round in the same way.
  HttpLogin(kApple, authorisationCode, identityToken);
}

void HttpApiClient::HttpLoginQooApp(const std::string& signature, const std::string& data) {
  HttpLogin(kQooApp, data, signature);
}

void HttpApiClient::HttpLogin(int provider, const std::string& accessToken,
                              const std::string& macKey) {
  HttpRequestManager::GetInstance().PostForm("/Login",
                                             HttpRequestLoginData{provider, accessToken, macKey},
                                             {this, &HttpApiClient::OnLoginResponse});
}

void HttpApiClient::OnLoginResponse(int code, const std::optional<ResponseData>& response) {
  // Ends the notice that waits for the login before giving the reason. A granted login does not
  // pass here and goes on through the dispatcher.
  const auto refuse = [](std::string_view reason, int milliseconds) {
    RequestTextDialog::GetInstance().End(EAccountLogin);
    Notify(reason, milliseconds);
  };
  // These codes hold for the login alone: Fetch and OnHttp2UdpAnswer take 401 as not being logged
  // in. With 501 the reason to show is the text in the answer's data.
  constexpr int kFaultyAccount = 401;
  constexpr int kRefusedWithReason = 501;
  if (code == kFaultyAccount) return refuse(Word("账号数据异常"), 2000);
  if (code == kRefusedWithReason) return refuse(response->data, 5000);
  // A granted answer whose data cannot be read as LoginData is refused like any unknown code.
  const auto login = code == kGranted ? FromJson<LoginData>(response->data) : std::nullopt;
  if (!login) return refuse(Word("登录失败"), 2000);
  EnqueueLogin(login->accountId, login->pass);
}

// Id and pass go both into the envelope and into the message within it. The version is the larger
// of the clock and the one held: with 1000 held and a clock at 900 it becomes 1000, which
// OnBufferedMessage still takes, since it drops only lower ones.
void HttpApiClient::EnqueueLogin(std::int64_t accountId, std::int64_t pass) {
  proto::ResponseLoginData login;
  login.set_account_id(accountId);
  login.set_pass(pass);
  proto::CommonData envelope;
  envelope.set_data_type(EAccountLogin);
  login.SerializeToString(envelope.mutable_data());
  envelope.set_accountid(accountId);
  envelope.set_pass(pass);
  // The device's clock may have been set back since the last login, which must not outlive this
  // one.
  envelope.set_version(std::max(TimeHelper::GetInstance().UnixNowSeconds(),
                                BufferedMessageManager::GetInstance().GetVersion(EAccountLogin)));
  CommonDataDispatcher::GetInstance().EnqueueCommonData(std::move(envelope));
}

void HttpApiClient::RequestRoleList(engine::Action<const proto::RoleList&> callback) {
  Fetch("/OnRequestRoleList", std::move(callback));
}

void HttpApiClient::DeleteAccount(engine::Action<const proto::Int32Data&> callback) {
  Fetch("/ApiAccountDelete", std::move(callback));
}

template <class T>
void HttpApiClient::Fetch(const std::string& path, engine::Action<const T&> callback) {
  // The same identity as in an envelope, but as text in headers; the pass goes under the name
  // Time.
  const engine::HttpFields headers = {
      {"AccountId", std::to_string(loginData_.account_id())},
      {"Platform", std::to_string(platform_)},
      {"VersionCode", std::to_string(GameManager::config().versionCode)},
      {"Time", std::to_string(loginData_.pass())},
      {"RoleId", std::to_string(currentRoleId_)},
      {"Lang", std::to_string(LanguageManager::GetInstance().envelopeLanguage)},
  };
  // The server expects these two paths behind a second slash.
  HttpRequestManager::GetInstance().Get(
      "/" + path, headers, [this, path, callback, pass = GetPass()](engine::HttpAnswer answer) {
        // The pass was noted when the request set out. If it went with 5 and a login has since
        // made it 6, the refusal is for the old pass, and Fetch asks again with new headers. If
        // the pass is unchanged, asking again would be refused too, so the callback is dropped and
        // the player can only quit.
        if (answer.status == kNotLoggedIn) {
          const bool isFromBefore = pass != GetPass();  // a newer login has come into force
          return isFromBefore ? Fetch(path, callback) : ShowDisconnectedDialog();
        }
        // Must come before parsing, as it turns the body back in place.
        ScramblePayload(answer.body);
        const auto message = answer.Succeeded() ? Parse<T>(answer.body) : std::nullopt;
        if (message) {
          callback(*message);
        } else {
          // A failed status and a body that does not parse both end here. Retrying goes through
          // Fetch again, so the headers are built anew from the identity of that time.
          ShowNetworkRetryDialog([this, path, callback] { Fetch(path, callback); }, &Quit);
        }
      });
}

void HttpApiClient::PostHttp2Udp(const google::protobuf::MessageLite* message,
                                 std::int32_t messageId, Answer callback, std::int64_t roleId) {
  proto::CommonData envelope = MakeEnvelope(messageId, roleId);
  if (message) message->SerializeToString(envelope.mutable_data());
  std::string bytes = envelope.SerializeAsString();
  // Works on the finished bytes, so the whole envelope is scrambled and not just the data in it.
  ScramblePayload(bytes);
  engine::HttpForm form;
  form.bytes = {{"data", std::move(bytes)}};
  HttpRequestManager::GetInstance().Post(
      "/ApiHttp2Udp", std::move(form),
      [this, callback = std::move(callback)](engine::HttpAnswer answer) {
        OnHttp2UdpAnswer(std::move(answer), callback);
      });
}

// Calls back exactly once on every path, so a caller can end its waiting there.
void HttpApiClient::OnHttp2UdpAnswer(engine::HttpAnswer answer, const Answer& callback) {
  if (answer.Succeeded()) {
    ScramblePayload(answer.body);
    return callback(kGranted, answer.body.empty() ? std::nullopt : std::optional(answer.body));
  }
  constexpr int kRefusedWithReason = 400;
  constexpr int kNoAnswer = 500;
  int code = answer.status;
  // A failure without a body counts as no answer whatever its status: even a 401 then gives 500
  // and the notice about the network, not the dialog.
  if (answer.body.empty()) {
    callback(kNoAnswer, std::nullopt);
    return Notify(Word("网络不好,请重新尝试"));
  }
  // The body of a failure is read as it came, without ScramblePayload. With 400 it may hold a more
  // exact code: "1203" gives 1203, and text that is no number leaves 400.
  if (code == kRefusedWithReason) code = engine::ParseInt(answer.body).value_or(code);
  // Looks at the status and not at code, so a 401 that was read from the body of a 400 does not
  // count as a lost login.
  if (answer.status == kNotLoggedIn) ShowDisconnectedDialog();
  callback(code, std::nullopt);
}

// One answer is for all that have failed meanwhile.
void HttpApiClient::ShowNetworkRetryDialog(engine::Action<> retry, engine::Action<> cancel) {
  failed_.retry.Add(std::move(retry));
  failed_.cancel.Add(std::move(cancel));
  // Either button takes both lists out of failed_ before firing one of them. A retry that fails
  // again during the firing thus adds itself to fresh lists and waits for the next answer, and the
  // actions of the other button are dropped.
  ConfirmDialog::GetInstance()
      .Create()
      .SetTitle(Word("提示"))
      .SetContent(Word("网络不佳,是否重新尝试?"))
      .AddOkButton([this] { std::exchange(failed_, {}).retry.Fire(); }, 0)
      .AddCancelButton([this] { std::exchange(failed_, {}).cancel.Fire(); })
      .Show();
}

void HttpApiClient::ShowDisconnectedDialog() {
  Ask(Word("已断开连接"), &Quit);
}

bool SendForPlayer(const google::protobuf::MessageLite& message, std::int32_t messageId) {
  // Read once, so that the notice and the result agree. If no attempt to connect is running,
  // SendFrame drops the message and only starts one, which is why the player is asked to try
  // again.
  const bool isConnected = TcpSocketClient::GetInstance().IsConnected();
  if (!isConnected) Notify(Word("网络不好,请重新尝试"));
  Send(message, messageId);  // which also makes a new connection
  return isConnected;
}

}  // namespace game
