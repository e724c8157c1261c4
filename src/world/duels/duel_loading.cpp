/*
 * Shows the loading progress as a percentage, set to 0% before the dialog appears.
 */
#include "world/duels/duel_loading.h"

#include "engine/text/format.h"

namespace game {

void FriendPkDialog::Show() {
  txProgress->SetText("0%");
  BaseDialog::Show();
}

void FriendPkDialog::SetProgress(float progress) {
  txProgress->SetText(engine::Format("{0:P0}", progress));
}

}  // namespace game
