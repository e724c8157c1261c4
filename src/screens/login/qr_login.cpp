/*
 * Polls the server until another device grants a login through a QR code. StartPolling hangs
 * PollQrLoginCode on the fixed update, where a pause and a flag let only one request out at a
 * time. Each usable answer is kept for the next request: without an account it is drawn as a code,
 * with one it starts the login and closes the dialog.
 */
#include "screens/login/qr_login.h"

#include "core/game_manager.h"
#include "engine/device/qr_codes.h"
#include "net/api_client.h"
#include "net/qr_login_requests.h"

namespace game {

void QrLoginDialog::InitDialog() {
  btRetry->on_click.Add({this, &QrLoginDialog::StartPolling});
}

void QrLoginDialog::Show() {
  BaseDialog::Show();
  // Drops what is left of a pause from an earlier showing, so the first request needn't wait for
  // it.
  pollPause_.End();
  StartPolling();
}

void QrLoginDialog::Hide() {
  BaseDialog::Hide();
  StopPolling();
}

void QrLoginDialog::StartPolling() {
  ShowRetry(false);
  tempLoginInfo_ = {};
  GameManager::GetInstance().AddFixedUpdateEvent({this, &QrLoginDialog::PollQrLoginCode});
}

void QrLoginDialog::StopPolling() {
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &QrLoginDialog::PollQrLoginCode});
}

void QrLoginDialog::PollQrLoginCode() {
  constexpr int kPause = 6000;  // milliseconds
  // The flag is tested first, so no pause begins while an answer is awaited. If an answer takes 8
  // seconds, the pause of 6 is already over and the next request goes out at the next update.
  if (isAnswerAwaited_ || !pollPause_.Begin(kPause)) return;
  isAnswerAwaited_ = true;  // two requests without a code would bring two codes
  RequestQrLoginCode(tempLoginInfo_, {this, &QrLoginDialog::OnQrLoginCodeResponse});
}

// Also when the dialog is hidden by then: the other device has already given its consent.
void QrLoginDialog::OnQrLoginCodeResponse(int code, const std::optional<ResponseData>& reply) {
  constexpr int kGranted = 200;
  constexpr int kSize = 256;
  // Cleared before any return, or no further request would ever be sent.
  isAnswerAwaited_ = false;
  if (GameManager::GetInstance().heartBeat) return;  // signed in meanwhile, maybe as another
  const auto info = code == kGranted ? FromJson<TempLoginInfo>(reply->data) : std::nullopt;
  // Covers a refused request and an unreadable reply alike. Polling rests until a retry or a new
  // Show.
  if (!info) {
    ShowRetry(true);
    return StopPolling();
  }
  tempLoginInfo_ = *info;
  // An account id below 1 means that nobody has consented yet.
  if (info->accountId < 1) {
    rawImage->SetSprite(CreateQrCodeTexture(std::to_string(info->deviceCode), kSize, kSize));
    return;
  }
  HttpApiClient::GetInstance().EnqueueLogin(info->accountId, info->pass);
  Hide();
}

void QrLoginDialog::ShowRetry(bool shown) {
  btRetry->object().parent()->SetShown(shown);
}

engine::Sprite QrLoginDialog::CreateQrCodeTexture(const std::string& text, int width, int height) {
  const engine::Pixels code = engine::DrawQrCode(text, width, height);
  return engine::Sprite::FromPixels(code.rgba.data(), code.width, code.height);
}

}  // namespace game
