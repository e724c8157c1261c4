/*
 * Holds drawn QR codes before a simulated camera and follows them through the scan dialog, the
 * question to the player and the web request to the test server. The fixture logs an account in
 * and answers the request; each test sets answer and isSlow before it scans, then checks the
 * dialog, the camera and what was sent.
 */
#include "screens/settings/qr_scan.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <string>
#include <thread>

#include "engine/device/camera.h"
#include "engine/device/qr_codes.h"
#include "engine/ui/input.h"
#include "net/api_client.h"
#include "screens/settings/settings_dialog.h"
#include "support/test_client.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"

namespace game {
namespace {

using engine::Click;

// A phone that is logged in, before the code of another device.
class QrScanTest : public testing::Test {
 protected:
  QrScanTest() {
    camera.permitted = true;
    camera.devices = {"back", "front"};
    proto::ResponseLoginData login;
    login.set_account_id(7);
    login.set_pass(99);
    HttpApiClient::GetInstance().SetLoginData(login);
    client.server.Answer("/ApiQrLogin", [this](const TestServer::WebRequest& request) {
      sent = DecodeResponseText(request.data).value();
      while (isSlow) std::this_thread::sleep_for(std::chrono::milliseconds(1));
      // A refusal travels inside the body: the web status stays 200 even when answer is 403.
      return TestServer::WebAnswer{200, EncodeFormData(ToJson(ResponseData{answer, ""}))};
    });
  }

  void Open() {
    SettingsDialog& settings = SettingsDialog::GetInstance();
    settings.Show();
    Click(*settings.btQrLogin);
    EXPECT_FALSE(settings.object().shown());
    client.Steps(2);
  }
  // At 50 steps a second, 51 steps are just over a second for the dialog to read the picture.
  void Look(const std::string& text) {
    camera.See(engine::DrawQrCode(text, 320, 240), 90);
    client.Steps(51);
  }
  bool IsOpen() const { return dialog.object().shown(); }

  engine::DeviceCamera camera;
  TestClient client;
  QrLoginScanDialog& dialog = QrLoginScanDialog::GetInstance();
  ConfirmDialog& question = ConfirmDialog::GetInstance();
  int answer = 200;
  // Atomic because the web handler waits on it while the test goes on stepping and clears it
  // later.
  std::atomic<bool> isSlow = false;
  std::string sent;
};

TEST_F(QrScanTest, SendsACodeOnlyWithThePlayersConsent) {
  Open();
  EXPECT_TRUE(camera.playing());
  Look("https://example.org");
  EXPECT_TRUE(camera.playing());
  // The 320 by 240 picture keeps its 4:3 shape at 1080 by 810, and its turn of 90 is undone by
  // -90.
  EXPECT_EQ(engine::Box::Of(*dialog.cameraTexture).size(), (engine::Vec2{1080, 810}));
  EXPECT_EQ(dialog.cameraTexture->object().turn(), -90);

  // This is 2^53 + 1, which a double can't hold: it would become 9007199254740992. The code
  // therefore has to stay an integer all the way into the request.
  Look("9007199254740993");
  EXPECT_FALSE(camera.playing());
  ASSERT_TRUE(question.object().shown());
  Click(*question.btCancel);
  EXPECT_TRUE(camera.playing());

  Look("9007199254740993");
  EXPECT_EQ(sent, "");
  Click(*question.btOk);
  client.WaitFor([&] { return !IsOpen(); });
  EXPECT_EQ(sent, R"({"accountId":7,"pass":99,"deviceCode":9007199254740993,"createTime":0})");
  EXPECT_FALSE(RequestTextDialog::GetInstance().object().shown());
}

TEST_F(QrScanTest, TellsOfARefusal) {
  answer = 403;
  Open();
  Look("5");
  Click(*question.btOk);
  client.WaitFor([&] { return !IsOpen(); });
  EXPECT_TRUE(RequestTextDialog::GetInstance().object().shown());
}

TEST_F(QrScanTest, ALateAnswerLeavesTheNextScanAlone) {
  answer = 403;
  isSlow = true;
  Open();
  Look("5");
  Click(*question.btOk);
  Click(*dialog.btClose);
  dialog.Show();
  client.Steps(2);
  Look("6");
  isSlow = false;
  client.WaitFor([] { return RequestTextDialog::GetInstance().object().shown(); });
  // The refusal belongs to code 5. It is reported, but must neither close the reopened dialog nor
  // spoil the question about code 6, whose cancel still restarts the camera.
  EXPECT_TRUE(IsOpen());
  Click(*question.btCancel);
  EXPECT_TRUE(camera.playing());
}

TEST_F(QrScanTest, ClosesWithoutACamera) {
  camera.permitted = false;
  Open();
  EXPECT_FALSE(IsOpen());

  camera.permitted = true;
  dialog.Show();
  Click(*dialog.btClose);  // before the user has answered
  client.Steps(2);
  EXPECT_FALSE(camera.playing());
}

}  // namespace
}  // namespace game
