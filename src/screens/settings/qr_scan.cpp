/*
 * Reads a login code with the camera and, if the player agrees, lets another device into the
 * account. Permission comes first, then ResumeScanning starts the camera, the routine that shows
 * its picture and a tick that looks for a code. A code that is a number pauses the scan and brings
 * up the question; declining resumes the scan, agreeing sends the request.
 */
#include "screens/settings/qr_scan.h"

#include <memory>
#include <string_view>

#include "core/game_manager.h"
#include "core/text/language.h"
#include "engine/device/camera.h"
#include "engine/device/device.h"
#include "engine/device/qr_codes.h"
#include "engine/scene/clocks.h"
#include "engine/text/numbers.h"
#include "engine/ui/box.h"
#include "engine/ui/screen.h"
#include "net/qr_login_requests.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"

namespace game {

namespace {

bool IsIPhone() {
  return engine::Device::Get().platform == engine::Device::Platform::kIPhone;
}

}  // namespace

bool QrLoginScanDialog::HasCamera() {
  return engine::DeviceCamera::exists() && !engine::DeviceCamera::Get().devices.empty();
}

void QrLoginScanDialog::InitDialog() {
  // Mirrors the picture from left to right; ShowFeed also turns it the opposite way on an iPhone.
  if (IsIPhone()) cameraTexture->object().SetScale({-1, 1});
}

void QrLoginScanDialog::Show() {
  BaseDialog::Show();
  Run(RequestCamera());
}

void QrLoginScanDialog::Hide() {
  // Marks requests still under way as belonging to an earlier showing; OnQrLoginResult compares
  // the number.
  ++showing_;
  BaseDialog::Hide();
  PauseScanning();
  cameraTexture->SetSprite({});
}

engine::Routine QrLoginScanDialog::RequestCamera() {
  // Shared with the callback, so that the answer has a place to go even if this routine is gone by
  // then.
  const auto permitted = std::make_shared<std::optional<bool>>();
  engine::DeviceCamera::Get().AskPermission([permitted](bool answer) { *permitted = answer; });
  const auto answered = engine::Wait::Until([permitted] { return permitted->has_value(); });
  co_yield answered;
  if (!**permitted) co_return Hide();
  ResumeScanning();
}

void QrLoginScanDialog::ResumeScanning() {
  // Without a device there is no front() to start below, so the dialog closes instead.
  if (!HasCamera()) return Hide();
  engine::DeviceCamera& camera = engine::DeviceCamera::Get();
  camera.Start(camera.devices.front());
  // Has to follow Start, since ShowFeed goes on only while the camera is playing.
  Run(ShowFeed());
  GameManager::GetInstance().AddFixedUpdateEvent({this, &QrLoginScanDialog::ScanTick});
}

void QrLoginScanDialog::PauseScanning() {
  // Hide calls this too, even when permission was refused and there is no scan to stop.
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &QrLoginScanDialog::ScanTick});
  engine::DeviceCamera::Get().Stop();
}

// As wide as the screen. The camera knows its measures once it has seen something.
engine::Routine QrLoginScanDialog::ShowFeed() {
  const engine::DeviceCamera& camera = engine::DeviceCamera::Get();
  while (camera.playing()) {
    const engine::Pixels& picture = camera.picture();
    if (picture.width > 0) {
      const float width = engine::Screen::Get().size().x;
      // Keeps the proportions: a picture of 640 by 480 on a screen 320 wide gets a height of 320 *
      // 0.75 = 240. The check of the width above also keeps this from dividing by 0.
      const auto shape = static_cast<float>(picture.height) / static_cast<float>(picture.width);
      engine::Box::Of(*cameraTexture).SetSize({width, width * shape});
      cameraTexture->object().SetTurn(
          static_cast<float>(IsIPhone() ? camera.turn() : -camera.turn()));
      cameraTexture->SetSprite(
          engine::Sprite::FromPixels(picture.rgba.data(), picture.width, picture.height));
    }
    co_yield engine::Wait::FrameEnd();
  }
}

void QrLoginScanDialog::ScanTick() {
  scanTimer_ += engine::Clocks::kFixedStep;
  // The steps add up until they reach 1, so a picture is not searched for a code at every tick.
  if (scanTimer_ < 1) return;
  scanTimer_ = 0;
  ScanQrFrame();
}

// A code that is no number of a device is somebody else's.
void QrLoginScanDialog::ScanQrFrame() {
  const std::optional<std::string> text = engine::ReadQrCode(engine::DeviceCamera::Get().picture());
  const std::optional<std::int64_t> deviceCode = text ? engine::ParseLong(*text) : std::nullopt;
  if (!deviceCode) return;
  // Stops the ticks before asking, or the same code would be read again and bring up a second
  // question.
  PauseScanning();
  AskConsent(*deviceCode);
}

void QrLoginScanDialog::AskConsent(std::int64_t deviceCode) {
  const engine::Action<int, const std::optional<ResponseData>&> answered = {
      this, [this, showing = showing_](int code, const auto&) { OnQrLoginResult(showing, code); }};
  ConfirmDialog::GetInstance()
      .Create()
      .SetTitle(Word("提示"))
      .SetContent(Word("是否允许另一台设备登录此账号?"))
      .AddOkButton([deviceCode, answered] { AuthoriseQrLogin(deviceCode, answered); }, 0)
      .AddCancelButton({this, &QrLoginScanDialog::ResumeScanning})
      .Show();
}

void QrLoginScanDialog::OnQrLoginResult(int showing, int code) {
  constexpr int kGranted = 200;
  // If showing 4 sent the request and was hidden since, showing_ is 5 by now and a dialog opened
  // again stays open. A failure is announced in either case.
  if (showing == showing_) Hide();
  if (code != kGranted) RequestTextDialog::GetInstance().ShowWithAutoHide(Word("失败"), 2000);
}

}  // namespace game
