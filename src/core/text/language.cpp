/*
 * Keeps the chosen language and turns Chinese keys into the text to show. InitSingleton restores
 * the choice from the settings and indexes the loaded words, and GetWord answers from that index.
 * Captions taken in by AddText keep their key, so a switch can look them up again. SetLanguageType
 * changes the current language first, because RefreshAllText reads it through GetWord, and fires
 * the event last, so that listeners find captions and enumeration names already switched.
 */
#include "core/text/language.h"

#include <algorithm>
#include <utility>

#include "core/game_manager.h"
#include "core/text/enum_names.h"
#include "engine/data/settings.h"
#include "engine/ui/label.h"

namespace game {

namespace {

constexpr char kLanguageKey[] = "LanguageType";

template <class E>
const std::string& NameIn(const std::vector<TextRow<E>>& names, LanguageType language, E value) {
  // The result is a reference, so the empty answer must outlive the call.
  static const std::string none;
  const auto row = std::ranges::find(names, value, &TextRow<E>::key);
  const std::string* name = row == names.end() ? nullptr : FindText(row->values, language);
  return name ? *name : none;
}

}  // namespace

void LanguageManager::InitSingleton() {
  const int unchosen =
      static_cast<int>(GameManager::config().haiwai ? LanguageType::EN : LanguageType::CN);
  const int chosen = engine::Settings::Get().GetInt(kLanguageKey, unchosen);
  currentLanguageType_ = static_cast<LanguageType>(chosen);
  envelopeLanguage = chosen + 1;

  langTemplate_ = LangTemplate::Load();
  // The index borrows both the key and the row, so globalWords must neither grow nor be replaced
  // after this. When a key occurs twice, the later row wins.
  for (const GlobalWord& word : langTemplate_.globalWords) wordTable_[word.keyString] = &word;
  enumNames_ = EnumNames::Load();
}

void LanguageManager::SetLanguageType(LanguageType language) {
  currentLanguageType_ = language;
  engine::Settings::Get().SetInt(kLanguageKey, static_cast<int>(language));
  engine::Settings::Get().Save();
  RefreshAllText();
  envelopeLanguage = static_cast<int>(language) + 1;
  LocalizedEnumNames::GetInstance().OnLanguageChanged(language);
  languageChangedEvent_.Fire(language);
}

void LanguageManager::AddChangeLanguageTypeListener(engine::Action<LanguageType> listener) {
  languageChangedEvent_.Add(std::move(listener));
}

std::string_view LanguageManager::GetWord(std::string_view key) const {
  // Word rows hold no CN text, since the key itself is that text.
  if (currentLanguageType_ == LanguageType::CN) return key;
  const auto word = wordTable_.find(key);
  if (word == wordTable_.end()) return key;
  const std::string* text = FindText(word->second->values, currentLanguageType_);
  // An empty translation counts as found and is shown empty; only a missing one falls back to the
  // key.
  return text ? *text : key;
}

const std::string& LanguageManager::GetLanguageName(LanguageType language, StateType value) const {
  return NameIn(enumNames_.stateTypeTrans, language, value);
}
const std::string& LanguageManager::GetLanguageName(LanguageType language, ItemType value) const {
  return NameIn(enumNames_.itemTypeTrans, language, value);
}
const std::string& LanguageManager::GetLanguageName(LanguageType language, WeaponType value) const {
  return NameIn(enumNames_.weaponTypeTrans, language, value);
}
const std::string& LanguageManager::GetLanguageName(LanguageType language,
                                                    SubHandsType value) const {
  return NameIn(enumNames_.subHandsTypeTrans, language, value);
}

std::string LanguageManager::GetBossKillMailTitle() const {
  return currentLanguageType_ == LanguageType::CN ? "击杀奖励" : "Rewards";
}

void LanguageManager::AddText(engine::Label& caption) {
  Show(tmpTexts_.emplace_back(caption, caption.text()));
}

void LanguageManager::RefreshAllText() {
  // A label whose text differs from what was last shown has been given another one by code. If
  // "OK" was shown and the label now says "3/5", it is dropped here instead of being overwritten.
  // Labels that are gone must leave first too, as Show uses the handle unchecked.
  std::erase_if(tmpTexts_, [](const Caption& caption) {
    return !caption.label || caption.label->text() != caption.shown;
  });
  for (Caption& caption : tmpTexts_) Show(caption);
}

void LanguageManager::Show(Caption& caption) const {
  caption.shown = GetWord(caption.key);
  caption.label->SetText(caption.shown);
}

void FollowsLanguage::OnCreate() {
  engine::Label* label = object().Find<engine::Label>();
  if (label && !label->text().empty()) LanguageManager::GetInstance().AddText(*label);
}

}  // namespace game
