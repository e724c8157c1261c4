#pragma once

#include <cstdint>
#include <optional>

#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/routine.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "proto/web_records.h"
#include "ui/base_dialog.h"

namespace game {

// Lets another device log in to this account: the camera reads the code that the other one shows,
// and the player gives consent.
class QrLoginScanDialog : public BaseDialog<QrLoginScanDialog> {
 public:
  engine::Handle<engine::Image> cameraTexture;

  // Without one there is nothing to show.
  static bool HasCamera();

  void Show() override;
  void Hide() override;

  FIELDS(btClose, cameraTexture)

 protected:
  void InitDialog() override;

 private:
  engine::Routine RequestCamera();
  engine::Routine ShowFeed();

  void ResumeScanning();
  void PauseScanning();
  void ScanTick();
  void ScanQrFrame();

  void AskConsent(std::int64_t deviceCode);
  void OnQrLoginResult(int showing, int code);

  float scanTimer_ = 1;  // seconds since the last scan
  int showing_ = 0;      // counts; an answer to an earlier one must not close a later one
};

}  // namespace game
