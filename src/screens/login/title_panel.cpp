/*
 * Runs the title screen: it connects to the server, offers the sign-ins that fit the build and the
 * device, and gives way to the role list after a login. A platform's sign-in only yields a token
 * or similar proof, which is handed on to a manager; whether the player is logged in is decided by
 * the server's reply in OnLoginReply. The sign-ins share one waiting notice, kept under
 * EAccountLogin, so a path that stops before the reply has to end that notice itself.
 */
#include "screens/login/title_panel.h"

#include <string_view>
#include <utility>

#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/data/settings.h"
#include "engine/device/device.h"
#include "engine/text/format.h"
#include "net/announcements.h"
#include "net/buffered_messages.h"
#include "net/connection.h"
#include "net/dispatcher.h"
#include "proto/message_ids.h"
#include "screens/login/ping_and_review.h"
#include "screens/login/platform_sign_in.h"
#include "screens/login/qr_login.h"
#include "screens/settings/language_dialog.h"
#include "screens/store/qoo_app.h"
#include "screens/store/store_purchases.h"
#include "stores/account.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"
#include "ui/reading_dialogs.h"

namespace game {

namespace {

using Platform = engine::Device::Platform;

// A name has to match in full: "zh-Hant" gives CN_F and not CN, "uk" shares RU with "ru", and one
// that is not in the table, such as "fr", gives EN.
LanguageType LanguageOfDevice(std::string_view language) {
  constexpr std::pair<std::string_view, LanguageType> kLanguages[] = {
      {"zh", LanguageType::CN}, {"zh-Hant", LanguageType::CN_F}, {"ja", LanguageType::JP},
      {"ko", LanguageType::KR}, {"ru", LanguageType::RU},        {"uk", LanguageType::RU},
      {"es", LanguageType::ES}, {"it", LanguageType::IT},
  };
  for (const auto& [name, type] : kLanguages) {
    if (name == language) return type;
  }
  return LanguageType::EN;
}

void ShowLoggingIn() {
  RequestTextDialog::GetInstance().Show(Word("登录中..."), EAccountLogin);
}

// Takes down the waiting notice before giving the reason, so that the player is not left with
// both.
void EndLogin(std::string_view reason) {
  RequestTextDialog::GetInstance().End(EAccountLogin);
  Notify(reason, 2000);
}

// Tells the player how far the sign-in has come; true once it has succeeded.
bool TellResult(LoginResult result) {
  switch (result) {
    case LoginResult::StartLogin:
      ShowLoggingIn();
      return false;
    case LoginResult::LoginCancel:
      EndLogin(Word("登录取消"));
      return false;
    case LoginResult::LoginError:
      EndLogin(Word("登录失败"));
      return false;
    case LoginResult::LoginSuccess:
      // The waiting notice stays up, because the game server has yet to answer; OnLoginReply takes
      // it down.
      return true;
  }
  // Reached only by a value that is none of the cases above, which counts as no success.
  return false;
}

void ConnectServer() {
  TcpSocketClient::GetInstance().ConnectServer();
}

}  // namespace

// The title is no panel that counts as open, so the base has no part in this.
void MainPenal::InitPanel() {
  TcpSocketClient& connection = TcpSocketClient::GetInstance();
  // Both handlers are set before ConnectServer is called, so that an outcome reported at once
  // still finds them.
  connection.onNoNetwork = {this, &MainPenal::ShowConnectFailed};
  connection.onConnected = {this, &MainPenal::OnServerConnected};
  CommonDataDispatcher::GetInstance();  // before anything can arrive
  connection.ConnectServer();
  const ClientConfig& config = GameManager::config();
  if (config.haiwai && !config.qooApp) StorePurchaseManager::GetInstance().EnsureCreated();

  // Done before the language listener is added below, so this first pick does not reach
  // OnLanguageChanged.
  PickFirstLanguage();
  AccountManager::GetInstance().Prepare();
  BufferedMessageManager::GetInstance().AddMessageListener(EAccountLogin,
                                                           {this, &MainPenal::OnLoginReply});
  const engine::Device& device = engine::Device::Get();
  device.stay_awake();
  txVersion->SetText("v" + device.app_version);
  OfferSignIns();
  WireButtons();
  LanguageManager::GetInstance().AddChangeLanguageTypeListener(
      {this, &MainPenal::OnLanguageChanged});
}

// At the very first start; from then on the player's own choice holds.
void MainPenal::PickFirstLanguage() {
  constexpr char kPickedKey[] = "Reopen";
  engine::Settings& settings = engine::Settings::Get();
  if (settings.GetInt(kPickedKey) != 0) return;
  LanguageManager::GetInstance().SetLanguageType(LanguageOfDevice(engine::Device::Get().language));
  // Marked after the pick and saved at once, so that later starts return above and do not put the
  // device's language over the player's choice.
  settings.SetInt(kPickedKey, 1);
  settings.Save();
}

void MainPenal::OfferSignIns() {
  const ClientConfig& config = GameManager::config();
  const Platform platform = engine::Device::Get().platform;
  const bool isIPhone = platform == Platform::kIPhone;
  // The qooApp setting counts on Android only; an iPhone is treated as an iPhone whatever the
  // setting says.
  const bool isQooApp = platform == Platform::kAndroid && config.qooApp;
  if (isQooApp) QooAppUtils::GetInstance().StartInit();

  const auto offer = [](const auto& control, bool offered) { control->object().SetShown(offered); };
  // On Android with haiwai set, the world TapTap, Google and review buttons show; if qooApp is set
  // too, the QooApp button replaces the first two. An iPhone with haiwai set gets Apple's button
  // alone out of this group. Without haiwai, btTapTapLogin and txFCM show on every platform.
  offer(btTapTapLogin, !config.haiwai);
  offer(btTapTapWorldLogin, config.haiwai && !isQooApp && !isIPhone);
  offer(btGoogleLogin, config.haiwai && !isQooApp && !isIPhone);
  offer(btQooAppLogin, isQooApp);
  offer(btAppleLogin, isIPhone);
  offer(btReview, platform == Platform::kAndroid);  // other devices have no store that could do it
  offer(txFCM, !config.haiwai);
}

void MainPenal::WireButtons() {
  btTapTapLogin->on_click.Add({this, &MainPenal::OnTapTapLoginClick});
  // Shares the handler of the button above; OfferSignIns shows only one of the two, depending on
  // haiwai.
  btTapTapWorldLogin->on_click.Add({this, &MainPenal::OnTapTapLoginClick});
  btGoogleLogin->on_click.Add({this, &MainPenal::OnGoogleLoginClick});
  btAppleLogin->on_click.Add({this, &MainPenal::OnAppleLoginClick});
  btQooAppLogin->on_click.Add({this, &MainPenal::OnQooAppLoginClick});
  btQrCodeLogin->on_click.Add({this, &MainPenal::OnQrLoginClick});
  btLogout->on_click.Add([] { TapTapLoginManager::GetInstance().LogoutTapTap({}); });

  btLanguage->on_click.Add([] { UiLanguageDialog::GetInstance().Show(); });
  btNotice->on_click.Add([] { AnnouncementManager::GetInstance().ShowAnnouncement(); });
  btDiscord->on_click.Add([] { AnnouncementManager::GetInstance().RequestServerLink(); });
  btReview->on_click.Add(&AndroidReviewLauncher::Launch);
  btUserAgreement->on_click.Add([] { UserAgreementDialog::GetInstance().Show(); });
}

void MainPenal::SetupPanel() {
  rectTransform->Rebuild();
}

void MainPenal::OnLanguageChanged(LanguageType) {
  // Words differ in length from language to language, so the layout has to be worked out again.
  rectTransform->Rebuild();
}

// --- Signing in.

bool MainPenal::CheckUserAgreement() {
  // The player is told here, so callers need only return when the answer is false.
  if (!tgUserAgreement->on()) Notify(Word("您必须要同意用户协议才能继续游戏"), 3000);
  return tgUserAgreement->on();
}

void MainPenal::OnTapTapLoginClick() {
  if (!CheckUserAgreement()) return;
  // Opened by hand, because the TapTap callbacks carry a token and no LoginResult that could
  // announce the start.
  ShowLoggingIn();
  TapTapLoginManager::GetInstance().GetTapTapAccessToken(
      {this, &MainPenal::HandleStoredTapTapToken});
}

void MainPenal::HandleStoredTapTapToken(const TapTapToken& token) {
  TapTapLoginManager& manager = TapTapLoginManager::GetInstance();
  // A stored token goes straight to the server and spares the player the TapTap sign-in. Without
  // one, that sign-in starts and its outcome comes to HandleTapTapLogin.
  if (token) {
    manager.SubmitTapTapToken(*token);
  } else {
    manager.LoginWithTapTap({this, &MainPenal::HandleTapTapLogin});
  }
}

void MainPenal::HandleTapTapLogin(const TapTapToken& token) {
  if (token) {
    // The manager submits a new token once more after this; the server takes both as one login.
    TapTapLoginManager::GetInstance().SubmitTapTapToken(*token);
  } else {
    // Without a token nothing is sent, so no reply would come to end the notice that the click
    // opened.
    RequestTextDialog::GetInstance().End(EAccountLogin);
  }
}

void MainPenal::OnGoogleLoginClick() {
  if (!CheckUserAgreement()) return;
  GoogleSignInManager::GetInstance().SignInWithGoogle({this, &MainPenal::HandleGoogleResult});
}

void MainPenal::HandleGoogleResult(LoginResult result) {
  // This can be called more than once for one sign-in: StartLogin merely opens the notice, and the
  // token is read only on success.
  if (!TellResult(result)) return;
  AccountManager::GetInstance().LoginWithGoogle(GoogleSignInManager::GetInstance().IdToken());
}

void MainPenal::OnAppleLoginClick() {
  // Without a network the sign-in is not even started, so there is no waiting notice to end.
  if (engine::Device::Get().reachability == engine::Device::Reachability::kNone) {
    return Notify(Word("当前无网络"), 2000);
  }
  AppleSignInManager::GetInstance().SignInWithApple({this, &MainPenal::HandleAppleResult});
}

void MainPenal::HandleAppleResult(LoginResult result) {
  if (!TellResult(result)) return;
  const AppleSignInManager& apple = AppleSignInManager::GetInstance();
  AccountManager::GetInstance().LoginWithApple(apple.IdentityToken(), apple.AuthorizationCode());
}

void MainPenal::OnQooAppLoginClick() {
  if (!CheckUserAgreement()) return;
  QooAppUtils::GetInstance().SignIn({this, &MainPenal::HandleQooAppResult});
}

void MainPenal::HandleQooAppResult(LoginResult result) {
  if (!TellResult(result)) return;
  const QooAppUtils& store = QooAppUtils::GetInstance();
  AccountManager::GetInstance().LoginWithQooApp(store.GetSignature(), store.GetDataString());
}

void MainPenal::OnQrLoginClick() {
  if (CheckUserAgreement()) QrLoginDialog::GetInstance().Show();
}

// A sign-in can be answered twice, the second time when the player is in the world already.
void MainPenal::OnLoginReply() {
  // Comes before the checks below, so that the notice also goes when the reply is a refusal or
  // arrives late.
  RequestTextDialog::GetInstance().End(EAccountLogin);
  if (!object().shown()) return;
  constexpr std::int64_t kRefused = -1;
  // The listener is called without the message, which has to be fetched from the buffer and may be
  // absent.
  const auto* login =
      BufferedMessageManager::GetInstance().GetBufferedMessage<proto::ResponseLoginData>(
          EAccountLogin);
  if (!login) return;
  // An account id of -1 means that the login was refused; the title stays, and the player can try
  // again.
  if (login->account_id() == kRefused) return Notify(Word("登录失败"), 2000);
  GameManager::GetInstance().heartBeat = true;
  // The login may have come about through this dialog, which would otherwise stay open over the
  // role list.
  QrLoginDialog::GetInstance().Hide();
  roleListPanel->Show();
  Hide();
}

// --- The connection to the game server.

void MainPenal::ShowConnectFailed() {
  // Both buttons connect again, so whichever the player taps, another try is made. If that fails
  // too, the question comes back through onNoNetwork.
  ConfirmDialog::GetInstance()
      .Create()
      .SetTitle(Word("提示"))
      .SetContent(Word("无法连接服务器,请检查网络设置"))
      .AddCancelButton(&ConnectServer)
      .AddOkButton(&ConnectServer, 0)
      .Show();
}

void MainPenal::OnServerConnected() {
  PingProbe::GetInstance().CreatePing(GameManager::config().fallbackAddress,
                                      {this, &MainPenal::ShowPing});
  AnnouncementManager::GetInstance().RequestAnnouncement();
}

void MainPenal::ShowPing(int milliseconds) {
  // A negative time is not shown, and the label keeps what it said before.
  if (milliseconds >= 0) txDelay->SetText(engine::Format("{0}ms", milliseconds));
}

}  // namespace game
