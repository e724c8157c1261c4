/*
 * Keeps the names of four enumerations in the current language, so that lookups need no search.
 * The tables are built at first use and again at each change of language.
 */
#include "core/text/enum_names.h"

#include "core/text/language.h"

namespace game {

namespace {

template <class E>
std::vector<std::string> NamesOf(LanguageType language) {
  // Filled in the order of Members, while NameIn reads by value; both agree only if the values
  // count from 0 without gaps.
  std::vector<std::string> names;
  for (const auto& member : Members(E())) {
    names.push_back(LanguageManager::GetInstance().GetLanguageName(language, member.value));
  }
  return names;
}

}  // namespace

void LocalizedEnumNames::Init() {
  OnLanguageChanged(LanguageManager::GetInstance().GetCurrentLanguageType());
}

void LocalizedEnumNames::OnLanguageChanged(LanguageType language) {
  // Replaces the whole table, so references from GetEnumName must not be kept across a change of
  // language.
  stateTypes_ = NamesOf<StateType>(language);
  itemTypes_ = NamesOf<ItemType>(language);
  weaponTypes_ = NamesOf<WeaponType>(language);
  subHandsTypes_ = NamesOf<SubHandsType>(language);
}

std::string LocalizedEnumNames::GetEnumName(LanguageType value) const {
  switch (value) {
    case LanguageType::CN:
      return "简体中文";
    case LanguageType::EN:
      return "English";
    case LanguageType::JP:
      return "日本語";
    case LanguageType::KR:
      return "한국인";
    case LanguageType::CN_F:
      return "繁體中文";
    case LanguageType::RU:
      return "Русский";
    case LanguageType::ES:
      return "español";
    case LanguageType::IT:
      return "Italiano";
  }
  // Reached by a number outside the enumeration.
  return "--";
}

}  // namespace game
