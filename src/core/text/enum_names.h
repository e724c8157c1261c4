#pragma once

#include <string>
#include <vector>

#include "base/singletons.h"
#include "core/enums.h"

namespace game {

// What attributes, items, weapons and off-hand pieces are called in the current language, ready for
// screens that show many of them at once.
class LocalizedEnumNames : public LazySingleton<LocalizedEnumNames> {
 public:
  // Empty when the data has no name.
  const std::string& GetEnumName(StateType value) const { return NameIn(stateTypes_, value); }
  const std::string& GetEnumName(ItemType value) const { return NameIn(itemTypes_, value); }
  const std::string& GetEnumName(WeaponType value) const { return NameIn(weaponTypes_, value); }
  const std::string& GetEnumName(SubHandsType value) const { return NameIn(subHandsTypes_, value); }

  // A language in its own words, whatever the current one; "--" for a number that is none.
  std::string GetEnumName(LanguageType value) const;

  // The language manager's call, before it tells anybody of a new language.
  void OnLanguageChanged(LanguageType language);

 protected:
  void Init() override;

 private:
  using Names = std::vector<std::string>;  // by the member's value

  template <class E>
  static const std::string& NameIn(const Names& names, E value) {
    return names.at(static_cast<std::size_t>(value));
  }

  Names stateTypes_;
  Names itemTypes_;
  Names weaponTypes_;
  Names subHandsTypes_;
};

}  // namespace game
