#include "ui/notice_dialog.h"

#include "base/value_animation.h"
#include "engine/scene/object.h"
#include "engine/ui/box.h"

namespace game {

void RequestTextDialog::InitDialog() {
  fixedMsgTemplate_ = FixedMsgTemplate::Load();
}

void RequestTextDialog::Show() {
  BaseDialog::Show();
  txMsg->object().parent()->Find<engine::Box>()->Rebuild();
}

void RequestTextDialog::Show(std::string_view text) {
  txMsg->SetText(text);
  Show();
}

void RequestTextDialog::ShowWithAutoHide(std::optional<std::string_view> text, int delay_ms) {
  if (text) txMsg->SetText(*text);
  Show();
  if (delay_ms < 1) {
    Hide();
    return;
  }
  ValueAnimationSupport::GetInstance().DelayCall(static_cast<float>(delay_ms) / 1000,
                                                 {this, &RequestTextDialog::RequestHide},
                                                 "RequestTextDialog");
}

void RequestTextDialog::ShowFixedMsg(int number) {
  constexpr int kDelay = 2000;
  if (number >= 0) ShowWithAutoHide(fixedMsgTemplate_.GetMessage(number), kDelay);
}

}  // namespace game
