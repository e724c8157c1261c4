/*
 * Fills a dialog with one item for each configured language. A tap passes from the item through
 * its callback to the dialog, which sets the language and closes.
 */
#include "screens/settings/language_dialog.h"

#include <utility>

#include "core/text/enum_names.h"
#include "core/text/language.h"

namespace game {

void UiLanguageItem::OnCreate() {
  btClick->on_click.Add({this, &UiLanguageItem::OnItemClick});
  SetSwitchedOn(false);
}

void UiLanguageItem::SetData(LanguageType language, const engine::Sprite& picture,
                             engine::Action<LanguageType> onPicked) {
  // OnItemClick calls this with language_, so SetData has to run before the item can be tapped.
  pickCallback_ = std::move(onPicked);
  language_ = language;
  icon->SetSprite(picture);
  txName->SetText(LocalizedEnumNames::GetInstance().GetEnumName(language));
}

void UiLanguageDialog::SetupDialog() {
  for (const auto& [language, picture] : settingsData) {
    languageItemTemplate.Copy<UiLanguageItem>(parent.get())
        .SetData(language, picture, {this, &UiLanguageDialog::OnLanguageSelected});
  }
}

void UiLanguageDialog::OnLanguageSelected(LanguageType language) {
  LanguageManager::GetInstance().SetLanguageType(language);
  Hide();
}

}  // namespace game
