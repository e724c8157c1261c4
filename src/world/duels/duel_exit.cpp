#include "world/duels/duel_exit.h"

#include "core/text/language.h"
#include "engine/text/format.h"
#include "ui/confirm_dialog.h"
#include "ui/notice_dialog.h"

namespace game {

void PkProgressDialog::InitDialog() {
  btExit->on_click.Add({this, &PkProgressDialog::ConfirmExit});
}

void PkProgressDialog::ConfirmExit() {
  Ask(Word("确定退出吗?"), {this, [this] { onGiveUp.Fire(); }});
}

void ShowResult(bool won, std::string_view text) {
  Notify(
      engine::Format("<size=96><color={0}>{1}</color></size>", won ? "#f7b84b" : "#c5ced3", text),
      2000);
}

}  // namespace game
