/*
 * Writes the progress text of a journey and writes it again when the language changes.
 */
#include "world/travel/travel_dialog.h"

#include "core/text/language.h"
#include "engine/text/format.h"

namespace game {

void MapChangingDialog::SetupDialog() {
  LanguageManager::GetInstance().AddChangeLanguageTypeListener({this, [this](LanguageType) {
                                                                  if (changesLeft_ > 0)
                                                                    WriteChangesLeft();
                                                                }});
}

void MapChangingDialog::Show(const std::string& text) {
  // Zero keeps the language listener from replacing this text with the count of changes.
  changesLeft_ = 0;
  txProgress->SetText(text);
  Show();
}

void MapChangingDialog::ShowChangesLeft(int changes) {
  // Set before the writing, which reads it, and kept for the listener's later rewrites.
  changesLeft_ = changes;
  WriteChangesLeft();
  Show();
}

void MapChangingDialog::WriteChangesLeft() {
  txProgress->SetText(engine::Format("{0}({1})", Word("移动中..."), changesLeft_));
}

}  // namespace game
