/*
 * Lets the player give up a duel: a click asks first, and the confirmation fires onGiveUp.
 */
#include "world/duels/duel_exit.h"

#include "core/text/language.h"
#include "ui/confirm_dialog.h"

namespace game {

void PkProgressDialog::InitDialog() {
  btExit->on_click.Add({this, &PkProgressDialog::ConfirmExit});
}

void PkProgressDialog::ConfirmExit() {
  Ask(*this, Word("确定退出吗?"), {this, [this] { onGiveUp.Fire(); }});
}

}  // namespace game
