#pragma once

#include <optional>
#include <string>

#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/device/taptap.h"
#include "engine/scene/handle.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "screens/store/login_result.h"
#include "ui/base_panel.h"

namespace game {

// The title: the first thing a player sees. It connects to the game server and offers the ways to
// sign in that this build and this device have. However a login comes about, the list of roles then
// takes its place for good.
class MainPenal : public BasePanel {
 public:
  engine::Handle<BasePanel> roleListPanel;

  // Ways to sign in.
  engine::Handle<engine::Button> btTapTapLogin;
  engine::Handle<engine::Button> btTapTapWorldLogin;  // abroad
  engine::Handle<engine::Button> btGoogleLogin;
  engine::Handle<engine::Button> btAppleLogin;
  engine::Handle<engine::Button> btQooAppLogin;
  engine::Handle<engine::Button> btQrCodeLogin;
  engine::Handle<engine::Button> btLogout;
  engine::Handle<engine::Toggle> tgUserAgreement;
  engine::Handle<engine::Button> btUserAgreement;

  engine::Handle<engine::Label> txVersion;
  engine::Handle<engine::Label> txFCM;  // a word to players at home about playing for too long
  engine::Handle<engine::Label> txDelay;

  engine::Handle<engine::Button> btNotice;
  engine::Handle<engine::Button> btLanguage;
  engine::Handle<engine::Button> btDiscord;
  engine::Handle<engine::Button> btReview;

  engine::Handle<engine::Box> rectTransform;

  FIELDS(roleListPanel, btTapTapLogin, btTapTapWorldLogin, btGoogleLogin, btAppleLogin,
         btQooAppLogin, btQrCodeLogin, btLogout, tgUserAgreement, btUserAgreement, txVersion, txFCM,
         txDelay, btNotice, btLanguage, btDiscord, btReview, rectTransform)

 protected:
  void InitPanel() override;
  void SetupPanel() override;

 private:
  using TapTapToken = std::optional<engine::TapTap::Token>;

  void PickFirstLanguage();
  void OfferSignIns();
  void WireButtons();
  void OnLanguageChanged(LanguageType language);

  // The player's consent, without which no sign-in starts.
  bool CheckUserAgreement();
  void OnTapTapLoginClick();
  void HandleStoredTapTapToken(const TapTapToken& token);
  void HandleTapTapLogin(const TapTapToken& token);
  void OnGoogleLoginClick();
  void HandleGoogleResult(LoginResult result);
  void OnAppleLoginClick();
  void HandleAppleResult(LoginResult result);
  void OnQooAppLoginClick();
  void HandleQooAppResult(LoginResult result);
  void OnQrLoginClick();
  void OnLoginReply();

  void ShowConnectFailed();
  void OnServerConnected();
  void ShowPing(int milliseconds);
};

}  // namespace game
