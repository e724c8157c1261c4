/*
 * Checks what the title screen offers on different builds and devices, which language a first
 * start chooses, and how sign-ins through several services end, along with payments and pings. A
 * function given to Player's constructor sets the device and the build before the screens are
 * looked up, so tests that vary them make a new Player for each case. The services' answers are
 * set on the player before the tap that asks for them, and the result is read from the notice or
 * from whether the title is still shown.
 */
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "core/game_manager.h"
#include "core/text/language.h"
#include "net/api_client.h"
#include "screens/login/ping_and_review.h"
#include "screens/login/role_list.h"
#include "screens/login/title_panel.h"
#include "screens/store/payment_wait.h"
#include "screens/store/qoo_app.h"
#include "support/player.h"
#include "ui/notice_dialog.h"

namespace game {
namespace {

using Platform = engine::Device::Platform;

// Empty when the dialog is hidden, whatever text it still holds.
std::string Notice() {
  RequestTextDialog& notice = RequestTextDialog::GetInstance();
  return notice.object().shown() ? notice.txMsg->text() : "";
}

// Captures by value, because the function runs after Build has returned.
std::function<void()> Build(bool haiwai, bool qooApp, Platform platform) {
  return [=] {
    GameManager::config().haiwai = haiwai;
    GameManager::config().qooApp = qooApp;
    engine::Device::Get().platform = platform;
  };
}

TEST(SignIn, OffersWhatTheBuildAndTheDeviceHave) {
  const struct {
    bool haiwai;
    bool qooApp;
    Platform platform;
    // Names of the visible controls in the order of the list below, each followed by a space. In
    // these cases the review button goes with Android and the advice with haiwai being off. QooApp
    // replaces the other logins when haiwai is on, and joins TapTap when it is off.
    std::string offered;
  } cases[] = {
      {false, false, Platform::kOther, "taptap advice "},
      {false, false, Platform::kAndroid, "taptap review advice "},
      {true, false, Platform::kAndroid, "taptap_world google review "},
      {true, true, Platform::kAndroid, "qooapp review "},
      {false, true, Platform::kAndroid, "taptap qooapp review advice "},
      {true, false, Platform::kIPhone, "apple "},
      {false, false, Platform::kIPhone, "taptap apple advice "},
  };
  for (const auto& [haiwai, qooApp, platform, offered] : cases) {
    Player player(Build(haiwai, qooApp, platform));
    const MainPenal& title = player.Find<MainPenal>();
    std::string shown;
    for (const engine::Object* control :
         {&title.btTapTapLogin->object(), &title.btTapTapWorldLogin->object(),
          &title.btGoogleLogin->object(), &title.btQooAppLogin->object(),
          &title.btAppleLogin->object(), &title.btReview->object(), &title.txFCM->object()}) {
      if (control->shown()) shown += control->name() + " ";
    }
    EXPECT_EQ(shown, offered);
  }
}

TEST(SignIn, StartsInTheLanguageOfTheDeviceOnce) {
  // "uk" leads to Russian and "zh-Hant" to CN_F, while "de" and an empty language fall back to
  // English. With Reopen at 1 the device is not asked: "ja" stays at CN instead of falling back.
  const struct {
    std::string device;
    int opened;
    LanguageType language;
  } cases[] = {
      {"uk", 0, LanguageType::RU}, {"zh-Hant", 0, LanguageType::CN_F}, {"de", 0, LanguageType::EN},
      {"", 0, LanguageType::EN},   {"ja", 1, LanguageType::CN},
  };
  for (const auto& [device, opened, language] : cases) {
    Player player([&, &device = device, &opened = opened] {
      engine::Device::Get().language = device;
      engine::Settings::Get().SetInt("Reopen", opened);
    });
    EXPECT_EQ(LanguageManager::GetInstance().GetCurrentLanguageType(), language) << device;
    // Set by the first start, so that the next one keeps its language.
    EXPECT_EQ(player.settings.GetInt("Reopen"), 1);
  }
}

TEST(SignIn, ALoginThatThePlayerBreaksOffLeavesNoNotice) {
  Player player;
  const MainPenal& title = player.Find<MainPenal>();
  // Only the error is given, so there is no token to sign in with.
  player.tap_tap.player = {.error = engine::TapTap::Login::kCancelled};
  player.Tap(*title.tgUserAgreement);
  player.Tap(*title.btTapTapLogin);
  player.Await([] { return Notice() == ""; });
  EXPECT_TRUE(title.object().shown());
}

TEST(SignIn, ARefusedAccountLeavesNoNotice) {
  Player player;
  player.tap_tap.stored = player.tap_tap.player.token;
  const MainPenal& title = player.Find<MainPenal>();
  // A refusal within a successful reply: both status codes are 200, and the account id of -1 is
  // what says no. The login data is JSON inside the JSON of the response, and the whole is then
  // encoded as form data.
  const std::string refusal = ToJson(ResponseData{200, ToJson(LoginData{-1, 0})});
  player.server.AnswerNext("/Login", {200, EncodeFormData(refusal)});
  player.Tap(*title.tgUserAgreement);
  player.Tap(*title.btTapTapLogin);
  // Read before any wait, while the request is still open.
  EXPECT_EQ(Notice(), "登录中...");
  player.Await([] { return Notice() == "登录失败"; });
  player.Await([] { return Notice() == ""; });
  EXPECT_TRUE(title.object().shown());
}

TEST(SignIn, TellsHowTheSignInWithAnotherServiceEnds) {
  using engine::Outcome;
  // An empty notice stands for success, which is recognised by the title going away. That case has
  // to be last, as the button is gone with it.
  const struct {
    Outcome outcome;
    std::string text;
    std::string notice;
  } cases[] = {
      {Outcome::kCancelled, "", "登录取消"},
      {Outcome::kError, "closed", "登录失败"},
      {Outcome::kSuccess, "no JSON", "登录失败"},
      {Outcome::kSuccess, R"({"data": {"id": 5}})", "登录失败"},
      {Outcome::kSuccess, R"({"signature": "s", "data": {"z": 5, "a": "ö"}})", ""},
  };
  Player player(Build(true, true, Platform::kAndroid));
  const MainPenal& title = player.Find<MainPenal>();
  player.Tap(*title.tgUserAgreement);
  for (const auto& [outcome, text, notice] : cases) {
    player.qoo_app.answer = {outcome, text};
    player.Tap(*title.btQooAppLogin);
    player.Await([&, &notice = notice] {
      return notice.empty() ? !title.object().shown() : Notice() == notice;
    });
  }
  // The data is handed on as compact text with its keys in the order received, z before a, and
  // without escaping the ö.
  EXPECT_EQ(QooAppUtils::GetInstance().GetDataString(), R"({"z":5,"a":"ö"})");
  EXPECT_EQ(QooAppUtils::GetInstance().GetSignature(), "s");
}

TEST(SignIn, AppleAndGoogleHandOverTheirTokens) {
  for (const Platform platform : {Platform::kIPhone, Platform::kAndroid}) {
    Player player([&] {
      Build(true, false, platform)();
      // Set for both platforms, though the Apple button is the one tapped on the iPhone only.
      engine::AppleSignIn::Get().supported = true;
    });
    const MainPenal& title = player.Find<MainPenal>();
    const engine::Button& button =
        platform == Platform::kIPhone ? *title.btAppleLogin : *title.btGoogleLogin;
    player.Tap(*title.tgUserAgreement);
    // Neither service has a token to give, so the first attempt fails. The two may word it
    // differently, hence the two notices accepted below.
    player.apple_sign_in.answer.reset();
    player.google_sign_in.answer = {};
    player.Tap(button);
    player.Await([] { return Notice() == "登录失败" || Notice() == "登录取消"; });

    player.apple_sign_in.answer = {true, "user", "identity", "token"};
    player.google_sign_in.answer = {engine::Outcome::kSuccess, "token"};
    player.Tap(button);
    player.Await([&] { return !title.object().shown(); });
    // The server has kept what the service handed over as the account's token, so it came through
    // unchanged.
    const std::string token = player.server.With(
        [](server::World& world) { return world.accounts.begin()->second.token; });
    EXPECT_EQ(token, "token");
  }
}

TEST(Store, WaitsForAPaymentAndTellsWhyItFailed) {
  Player player(Build(true, true, Platform::kAndroid));
  HttpApiClient::GetInstance().SetCurrentRoleId(345);
  const engine::Object& wait = PayRequireDialog::GetInstance().object();
  const struct {
    engine::QooApp::Result answer;
    std::string notice;
  } cases[] = {{{engine::Outcome::kError, "no money"}, "OnPurchaseFailed:no money"},
               {{engine::Outcome::kCancelled, ""}, "OnPurchaseCancel"},
               {{engine::Outcome::kSuccess, ""}, ""}};
  for (const auto& [answer, notice] : cases) {
    // The notice of the case before must not be taken for this one's, above all in the last case,
    // which expects none.
    RequestTextDialog::GetInstance().Hide();
    player.qoo_app.answer = answer;
    QooAppUtils::GetInstance().OnPurchase("gems_1");
    // The wait begins with the purchase itself and ends when the answer is handled, within two
    // steps.
    EXPECT_TRUE(wait.shown());
    player.Steps(2);
    EXPECT_FALSE(wait.shown());
    EXPECT_EQ(Notice(), notice);
  }
  // Role 345 is carried in both. The order is compared from its 14th character on, where the
  // payload's two numbers follow without the comma.
  EXPECT_EQ(player.qoo_app.last_purchase.payload, "0,345");
  EXPECT_EQ(player.qoo_app.last_purchase.order.substr(13), "0345");
}

TEST(Ping, GivesUpAfterItsTimeout) {
  Player player([] { engine::Device::Get().reachability = engine::Device::Reachability::kNone; });
  PingProbe& probe = PingProbe::GetInstance();
  std::vector<int> results;
  const auto ping = [&](const char* address) {
    probe.CreatePing(address, [&](int milliseconds) { results.push_back(milliseconds); });
  };
  // With no network and no address the callback is not called.
  ping("");
  player.Steps(2);
  EXPECT_TRUE(results.empty());

  player.device.reachability = engine::Device::Reachability::kLocalNetwork;
  // Started twice, yet one result is expected in the end: a single -1, which stands for no reply.
  // It must not be there after 100 steps and must be after 150.
  ping("nowhere.invalid");
  ping("nowhere.invalid");
  player.Steps(100);
  EXPECT_TRUE(results.empty());
  player.Steps(50);
  EXPECT_EQ(results, std::vector<int>{-1});
  EXPECT_EQ(probe.timeout(), 20);
}

}  // namespace
}  // namespace game
