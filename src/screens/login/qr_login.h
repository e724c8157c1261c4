#pragma once

#include <optional>
#include <string>

#include "base/pause.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/handle.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "proto/web_records.h"
#include "ui/base_dialog.h"

namespace game {

// Shows a QR code and waits until another device, on which the player is logged in, has read it.
// This one then has the same login.
class QrLoginDialog : public BaseDialog<QrLoginDialog> {
 public:
  engine::Handle<engine::Image> rawImage;
  engine::Handle<engine::Button> btRetry;  // its parent is what a failure shows

  void Show() override;
  void Hide() override;

  FIELDS(rawImage, btClose, btRetry)

 protected:
  void InitDialog() override;

 private:
  // From the beginning, with a code of its own.
  void StartPolling();
  void StopPolling();
  void PollQrLoginCode();
  void OnQrLoginCodeResponse(int code, const std::optional<ResponseData>& reply);
  void ShowRetry(bool shown);
  static engine::Sprite CreateQrCodeTexture(const std::string& text, int width, int height);

  Pause pollPause_;
  bool isAnswerAwaited_ = false;
  TempLoginInfo tempLoginInfo_;  // the last answer, which the next request takes along
};

}  // namespace game
