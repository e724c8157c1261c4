/*
 * Sets the dialog's text before showing it; with 3 changes left the text ends in (3).
 */
#include "world/maps/travel_dialog.h"

#include "core/text/language.h"
#include "engine/text/format.h"

namespace game {

void MapChangingDialog::Show(const std::string& text) {
  txProgress->SetText(text);
  Show();
}

void MapChangingDialog::ShowChangesLeft(int changes) {
  Show(engine::Format("{0}({1})", Word("移动中..."), changes));
}

}  // namespace game
