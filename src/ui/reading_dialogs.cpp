/*
 * Fills the scrolled labels of two dialogs through ShowPage, which needs each label to lie below a
 * ScrollView.
 */
#include "ui/reading_dialogs.h"

#include "core/text/language.h"
#include "engine/data/files.h"
#include "engine/scene/object.h"
#include "engine/ui/box.h"
#include "engine/ui/scroll_view.h"

namespace game {

namespace {

// From its first line.
void ShowPage(engine::Label& label, std::string_view text) {
  label.SetText(text);
  // The box takes the new text's size before the position is set, so that the top is that of the
  // new page.
  label.object().Find<engine::Box>()->Rebuild();
  label.object().FindAbove<engine::ScrollView>()->SetPosition(1);
}

}  // namespace

void AnnouncementDialog::Show(std::string_view title, std::string_view text) {
  txTitle->SetText(title);
  Show();
  ShowPage(*txContent, text);
}

void UserAgreementDialog::Show() {
  BaseDialog::Show();
  const LanguageType language = LanguageManager::GetInstance().GetCurrentLanguageType();
  const std::string file =
      engine::Files::Get().Find("data", KeyValueLookup(textFileNames_, language), ".txt");
  // Without a file the label keeps what it had, which is nothing after a Hide.
  if (!file.empty()) ShowPage(*txContent, engine::Files::ReadWhole(file));
}

void UserAgreementDialog::Hide() {
  BaseDialog::Hide();
  ShowPage(*txContent, "");
}

}  // namespace game
