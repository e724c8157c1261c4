#pragma once

#include <optional>
#include <string>

#include "base/singletons.h"
#include "engine/device/apple_sign_in.h"
#include "engine/device/google_sign_in.h"
#include "engine/device/taptap.h"
#include "engine/scene/action.h"
#include "screens/store/login_result.h"

namespace game {

// Each of these asks one service who the player is. What it brings is good for the game's own login
// and holds until the next success.

class AppleSignInManager : public LazySingleton<AppleSignInManager> {
 public:
  void SignInWithApple(engine::Action<LoginResult> callback);

  const std::string& IdentityToken() const { return identityToken_; }
  const std::string& AuthorizationCode() const { return authorizationCode_; }

 protected:
  void Init() override;

 private:
  void UpdateAppleAuth();
  void OnSignedIn(const std::optional<engine::AppleSignIn::Credential>& credential,
                  const engine::Action<LoginResult>& callback);

  engine::AppleSignIn* authManager_ = nullptr;  // none where the device has no such sign-in
  std::string identityToken_;
  std::string authorizationCode_;
};

class GoogleSignInManager : public LazySingleton<GoogleSignInManager> {
 public:
  // The last callback gets the results of all sign-ins that are under way.
  void SignInWithGoogle(engine::Action<LoginResult> callback);

  const std::string& IdToken() const { return idToken_; }

 private:
  void OnGoogleSignInFinished(const engine::GoogleSignIn::Result& result);

  engine::Action<LoginResult> resultCallback_;
  std::string idToken_;
};

// Hands the token over to the game's login itself.
class TapTapLoginManager : public LazySingleton<TapTapLoginManager> {
 public:
  using Token = engine::TapTap::Token;
  using Profile = engine::TapTap::Profile;

  // Once, before anything else: the builds for home and abroad are two apps there.
  void InitTapTapLogin();

  // The token of an earlier login, or none.
  void GetTapTapAccessToken(engine::Action<const std::optional<Token>&> callback);
  // Asks the player, tells the callback, and then submits the token.
  void LoginWithTapTap(engine::Action<const std::optional<Token>&> callback);
  void SubmitTapTapToken(const Token& token);
  void LogoutTapTap(engine::Action<> callback);
  void GetTapTapProfile(engine::Action<const std::optional<Profile>&> callback);
};

}  // namespace game
