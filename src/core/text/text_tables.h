#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/enums.h"

// The text tables below data/text/. A row of a file is a list: what the texts belong to, then the
// texts in the order of LanguageType. One that is null or left out at the end does not exist, which
// is not the same as an empty one.

namespace engine {
class Source;
}

namespace game {

struct GlobalWordValue {
  LanguageType languageType = LanguageType::CN;
  std::string value;
};

// A Chinese text and its translations: ["确定", "OK", "決定", ...].
struct GlobalWord {
  std::string keyString;
  std::vector<GlobalWordValue> values;
};
void Read(const engine::Source& row, GlobalWord& word);

struct LangTemplate {
  std::vector<GlobalWord> globalWords;

  static LangTemplate Load();
};

template <class K>
struct TextRow {
  K key{};
  std::vector<GlobalWordValue> values;
};

// What the members of the enumerations are called: ["Bow", "弓", "Bow", ...].
struct EnumNames {
  std::vector<TextRow<StateType>> stateTypeTrans;
  std::vector<TextRow<ItemType>> itemTypeTrans;
  std::vector<TextRow<WeaponType>> weaponTypeTrans;
  std::vector<TextRow<SubHandsType>> subHandsTypeTrans;

  static EnumNames Load();

  template <class F>
  void Fields(F&& field) {
    field("stateType", stateTypeTrans);
    field("itemType", itemTypeTrans);
    field("weaponType", weaponTypeTrans);
    field("subHandsType", subHandsTypeTrans);
  }
};

// The fixed messages of one language, by number.
struct MsgData {
  LanguageType languageType = LanguageType::CN;
  std::vector<std::string> msgValues;
};

// What the server says by number alone: [3, "背包已满", "Your bag is full", ...].
struct FixedMsgTemplate {
  std::vector<MsgData> fixedMsgArray;

  static FixedMsgTemplate Load();

  // In the language shown now; empty when it has no such message.
  std::string GetMessage(int number) const;
};

struct MinTemplate {
  std::vector<std::string> banWords;  // lower case, without spaces

  static MinTemplate Load();  // a plain list

  // False when the text contains a banned word, whatever its case and the spaces in it.
  bool IsTextAllowed(std::string_view text) const;
};

// The text of a language; none when there is none.
const std::string* FindText(const std::vector<GlobalWordValue>& texts, LanguageType language);

}  // namespace game
