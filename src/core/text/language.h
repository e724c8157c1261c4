#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/singletons.h"
#include "core/enums.h"
#include "core/text/text_tables.h"
#include "engine/scene/event.h"

namespace engine {
class Label;
}

namespace game {

// Shows the game in the player's language. Every text is written in Chinese, in code and in views,
// and that Chinese text is the key of its translations.
class LanguageManager : public SingletonComponent<LanguageManager> {
 public:
  LanguageType GetCurrentLanguageType() const { return currentLanguageType_; }
  // Remembers the choice, shows every fixed caption anew and then tells the listeners.
  void SetLanguageType(LanguageType language);
  void AddChangeLanguageTypeListener(engine::Action<LanguageType> listener);

  // The text of a Chinese key in the current language; the key itself where there is none. With
  // "{0}" in it, the text is a pattern for engine::Format. Lends from the tables or from the key,
  // so it is used on the spot or copied.
  std::string_view GetWord(std::string_view key) const;

  // What a member is called in a language; empty when the data doesn't say.
  const std::string& GetLanguageName(LanguageType language, StateType value) const;
  const std::string& GetLanguageName(LanguageType language, ItemType value) const;
  const std::string& GetLanguageName(LanguageType language, WeaponType value) const;
  const std::string& GetLanguageName(LanguageType language, SubHandsType value) const;

  // Stands in place of the title that the server gives to the mails with a boss's rewards.
  std::string GetBossKillMailTitle() const;

  // A caption that follows the language from now on, until it is given another text. Its text at
  // this moment is its key.
  void AddText(engine::Label& caption);
  void RefreshAllText();

  // The language as the server counts it, in every envelope: one above LanguageType, 0 before the
  // set-up.
  int envelopeLanguage = 0;

 protected:
  void InitSingleton() override;

 private:
  struct Caption {
    engine::Handle<engine::Label> label;
    std::string key;
    std::string shown = key;
  };

  void Show(Caption& caption) const;

  LanguageType currentLanguageType_ = LanguageType::CN;
  std::vector<Caption> tmpTexts_;
  LangTemplate langTemplate_;
  std::unordered_map<std::string_view, const GlobalWord*> wordTable_;  // lends from langTemplate_
  EnumNames enumNames_;
  engine::Event<LanguageType> languageChangedEvent_;
};

// Stands beside a label of a view: the text that the view gives it is shown in the player's
// language, also after a switch. One that gets its texts from code is left alone.
class FollowsLanguage : public engine::Component {
 public:
  void OnCreate() override;
};

// A word in the player's language, for the code that writes texts: see GetWord.
inline std::string_view Word(std::string_view key) {
  return LanguageManager::GetInstance().GetWord(key);
}

}  // namespace game
