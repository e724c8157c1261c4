/*
 * Hiding the dialog also stops the countdown that RefreshState has started.
 */
#include "world/bosses/time_left_dialog.h"

namespace game {

void LeftTimeDialog::Hide() {
  BaseDialog::Hide();
  line_.Stop();
}

}  // namespace game
