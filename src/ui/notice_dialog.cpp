/*
 * Keeps the awaited messages in waiting_ and lays short notices over them. A short notice changes
 * the label but not waiting_, so Hide can bring back the newest text that still waits. Hide closes
 * the box only when nothing waits.
 */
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

void RequestTextDialog::Show(std::string_view text, std::int32_t awaited) {
  // Drops an earlier entry of the same number, so asking again moves it to the back, where the
  // newest belongs.
  std::erase_if(waiting_, [=](const Waiting& notice) { return notice.awaited == awaited; });
  waiting_.push_back({awaited, std::string(text)});
  isShort_ = false;
  txMsg->SetText(text);
  Show();
}

void RequestTextDialog::ShowBehind(std::string_view text, std::int32_t awaited) {
  if (!object().shown()) return Show(text, awaited);
  // Hide reads from the back, so the front comes up last.
  waiting_.insert(waiting_.begin(), {awaited, std::string(text)});
}

void RequestTextDialog::End(std::int32_t awaited) {
  std::erase_if(waiting_, [=](const Waiting& notice) { return notice.awaited == awaited; });
  // A short notice stays until its own delayed Hide, which then finds this entry gone.
  if (!isShort_) Hide();
}

void RequestTextDialog::ShowWithAutoHide(std::optional<std::string_view> text, int delayMs) {
  if (text) txMsg->SetText(*text);
  Show();
  if (delayMs < 1) return Hide();
  isShort_ = true;
  ValueAnimationSupport::GetInstance().DelayCall(
      static_cast<float>(delayMs) / 1000, {this, &RequestTextDialog::Hide}, "RequestTextDialog");
}

void RequestTextDialog::Hide() {
  isShort_ = false;
  if (waiting_.empty()) return BaseDialog::Hide();
  txMsg->SetText(waiting_.back().text);
  txMsg->object().parent()->Find<engine::Box>()->Rebuild();
}

void RequestTextDialog::ShowFixedMsg(int number) {
  constexpr int kDelay = 2000;
  if (number >= 0) ShowWithAutoHide(fixedMsgTemplate_.GetMessage(number), kDelay);
}

}  // namespace game
