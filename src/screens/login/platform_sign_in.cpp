/*
 * Runs the sign-in of three services and reports to callbacks. The Apple and Google managers
 * report StartLogin first and the outcome later, and they store their tokens before they report
 * success, so the callback can already read them from the getters. The TapTap manager keeps no
 * token itself; it gives it to the callback and then to the HTTP login.
 */
#include "screens/login/platform_sign_in.h"

#include <utility>

#include "base/debug_log.h"
#include "core/game_manager.h"
#include "engine/data/settings.h"
#include "engine/text/format.h"
#include "net/api_client.h"
#include "ui/notice_dialog.h"

namespace game {

// --- Apple.

void AppleSignInManager::Init() {
  engine::AppleSignIn& service = engine::AppleSignIn::Get();
  // Where the service isn't supported the pointer stays null, and the other methods test it
  // instead of asking the service again.
  if (service.supported) authManager_ = &service;
  GameManager::GetInstance().AddFixedUpdateEvent({this, &AppleSignInManager::UpdateAppleAuth});
}

void AppleSignInManager::UpdateAppleAuth() {
  if (authManager_) authManager_->Update();
}

void AppleSignInManager::SignInWithApple(engine::Action<LoginResult> callback) {
  // Comes before the check, so a caller sees StartLogin and then LoginError even on a device
  // without the service.
  callback(LoginResult::StartLogin);
  if (!authManager_) return callback(LoginResult::LoginError);
  // The callback is copied into the lambda because the answer may come after this method has
  // returned.
  authManager_->SignIn(
      [this, callback](const auto& credential) { OnSignedIn(credential, callback); });
}

void AppleSignInManager::OnSignedIn(
    const std::optional<engine::AppleSignIn::Credential>& credential,
    const engine::Action<LoginResult>& callback) {
  // No credential and one of another kind end alike, and the tokens of an earlier sign-in stay as
  // they were.
  if (!credential || !credential->is_apple_id) return callback(LoginResult::LoginError);
  // The user id goes into the settings, while the two tokens are held in memory only.
  engine::Settings::Get().SetText("AppleUserIdKey", credential->user);
  identityToken_ = credential->identity_token;
  authorizationCode_ = credential->authorization_code;
  callback(LoginResult::LoginSuccess);
}

// --- Google.

void GoogleSignInManager::SignInWithGoogle(engine::Action<LoginResult> callback) {
  // OnGoogleSignInFinished needs the callback later, so it moves into the member first. After the
  // move the parameter must not be used, which is why StartLogin goes through the member too.
  resultCallback_ = std::move(callback);
  resultCallback_(LoginResult::StartLogin);
  engine::GoogleSignIn& service = engine::GoogleSignIn::Get();
  // Has to be set before SignIn. The id token is asked for because idToken_ is filled from the
  // result.
  service.configuration = {.web_client_id = GameManager::config().googleWebClientId,
                           .game_sign_in = false,
                           .request_email = true,
                           .request_id_token = true};
  service.SignIn({this, &GoogleSignInManager::OnGoogleSignInFinished});
}

void GoogleSignInManager::OnGoogleSignInFinished(const engine::GoogleSignIn::Result& result) {
  switch (result.outcome) {
    case engine::Outcome::kError: {
      // errors[0] may be read only when the list has entries; otherwise the failure itself is the
      // text. Further errors are not shown.
      const std::string reason = result.errors.empty()
                                     ? engine::Format("task.Exception:{0}", result.failure)
                                     : engine::Format("Got Error: {0} {1}", result.errors[0].status,
                                                      result.errors[0].message);
      RequestTextDialog::GetInstance().ShowWithAutoHide(reason, 5000);
      return resultCallback_(LoginResult::LoginError);
    }
    case engine::Outcome::kCancelled:
      // A cancelled sign-in is reported without a notice, unlike an error.
      return resultCallback_(LoginResult::LoginCancel);
    case engine::Outcome::kSuccess:
      idToken_ = result.id_token;
      return resultCallback_(LoginResult::LoginSuccess);
  }
}

// --- TapTap.

void TapTapLoginManager::InitTapTapLogin() {
  const ClientConfig& config = GameManager::config();
  // One flag picks the client id and is also passed on with it, so the two always match.
  engine::TapTap::Get().identity = {
      config.haiwai ? config.tapTapOverseasClientId : config.tapTapClientId, config.haiwai};
}

void TapTapLoginManager::GetTapTapAccessToken(
    engine::Action<const std::optional<Token>&> callback) {
  engine::TapTap::Get().AskToken(std::move(callback));
}

void TapTapLoginManager::LoginWithTapTap(engine::Action<const std::optional<Token>&> callback) {
  engine::TapTap::Get().LogIn([this, callback](const engine::TapTap::Login& login) {
    // Called on failure as well, then with an empty token. The reason for the failure goes only to
    // the log.
    callback(login.token);
    if (login.token) return SubmitTapTapToken(*login.token);
    DebugLog::Log(
        engine::Format("encounter exception:{0} message:{1}", login.error, login.message));
  });
}

void TapTapLoginManager::SubmitTapTapToken(const Token& token) {
  HttpApiClient::GetInstance().HttpLoginTapTap(token);
}

void TapTapLoginManager::LogoutTapTap(engine::Action<> callback) {
  engine::TapTap::Get().LogOut();
  callback();
}

void TapTapLoginManager::GetTapTapProfile(engine::Action<const std::optional<Profile>&> callback) {
  engine::TapTap::Get().AskProfile(std::move(callback));
}

}  // namespace game
