/*
 * Reads the text tables from data files and answers lookups in them. The row readers take item 0
 * as the key and leave the remaining items to ReadTexts, which derives each language from the
 * position. Fixed messages are regrouped while being read, from one row per message to one list
 * per language, so GetMessage picks a list and then indexes it by number.
 */
#include "core/text/text_tables.h"

#include <algorithm>

#include "core/data_file.h"
#include "core/text/language.h"
#include "engine/text/texts.h"

namespace game {

namespace {

using engine::Source;

constexpr int kHighestMessage = 999;

// The texts of a row, the first of which is in the given language.
std::vector<GlobalWordValue> ReadTexts(const Source& row, LanguageType first) {
  std::vector<GlobalWordValue> texts;
  for (std::size_t i = 1; i < row.size(); ++i) {
    // Item 0 is the key, so item 1 belongs to the first language. If that one has number 1, item 3
    // gets 1 + 3 - 1 = 3.
    const std::size_t language = static_cast<std::size_t>(first) + i - 1;
    if (language >= Members(LanguageType()).size()) row.Fail("there are more texts than languages");
    const Source text = row.Item(i);
    // A null still uses up its position but adds no entry, so FindText reports it as missing.
    if (!text.IsNull()) texts.push_back({static_cast<LanguageType>(language), text.Text()});
  }
  return texts;
}

}  // namespace

void Read(const Source& row, GlobalWord& word) {
  word.keyString = row.Item(0).Text();
  word.values = ReadTexts(row, LanguageType::EN);
}

template <class K>
void Read(const Source& row, TextRow<K>& texts) {
  Read(row.Item(0), texts.key);
  texts.values = ReadTexts(row, LanguageType::CN);
}

void Read(const Source& source, FixedMsgTemplate& messages) {
  // The texts below are placed by the number of their language, so this list needs one entry for
  // each, in counting order from 0.
  for (const auto& language : Members(LanguageType())) {
    messages.fixedMsgArray.push_back({language.value, {}});
  }
  std::vector<TextRow<int>> rows;
  Read(source, rows);
  for (std::size_t i = 0; i < rows.size(); ++i) {
    // Read a second time for its range: the number becomes an index and decides how far a list
    // grows.
    const auto number = static_cast<std::size_t>(source.Item(i).Item(0).Whole(0, kHighestMessage));
    for (const GlobalWordValue& text : rows[i].values) {
      std::vector<std::string>& texts =
          messages.fixedMsgArray[static_cast<std::size_t>(text.languageType)].msgValues;
      // Number 7 in an empty list makes it 8 long; places 0 to 6 stay empty, which GetMessage
      // returns just like an absent message.
      if (number >= texts.size()) texts.resize(number + 1);
      texts[number] = text.value;
    }
  }
}

LangTemplate LangTemplate::Load() {
  constexpr std::string_view kStem = "words";  // one file for all, and one for each room's own
  LangTemplate texts;
  // Without the file service the table stays empty, and GetWord answers with its keys.
  if (!engine::Files::exists()) return texts;
  for (const std::string& stem : engine::Files::Get().Stems("data", ".json")) {
    if (!stem.starts_with(kStem)) continue;
    std::vector<GlobalWord> words = ReadDataFile<std::vector<GlobalWord>>(stem);
    std::ranges::move(words, std::back_inserter(texts.globalWords));
  }
  return texts;
}

EnumNames EnumNames::Load() {
  return ReadDataFile<EnumNames>("enum_names");
}

FixedMsgTemplate FixedMsgTemplate::Load() {
  return ReadDataFile<FixedMsgTemplate>("fixed_messages");
}

MinTemplate MinTemplate::Load() {
  return {ReadDataFile<std::vector<std::string>>("banned_words")};
}

std::string FixedMsgTemplate::GetMessage(int number) const {
  const LanguageType language = LanguageManager::GetInstance().GetCurrentLanguageType();
  const auto row = std::ranges::find(fixedMsgArray, language, &MsgData::languageType);
  const auto place = static_cast<std::size_t>(number);  // a negative one is beyond every list
  if (row == fixedMsgArray.end() || place >= row->msgValues.size()) return {};
  return row->msgValues[place];
}

bool MinTemplate::IsTextAllowed(std::string_view text) const {
  // "B a D" becomes "bad" before the search. The banned words are compared as they stand, so an
  // entry with a capital or a space would never match.
  const std::string prepared = engine::ToLower(engine::Replace(text, " ", ""));
  return std::ranges::none_of(
      banWords, [&](const std::string& word) { return engine::Contains(prepared, word); });
}

const std::string* FindText(const std::vector<GlobalWordValue>& texts, LanguageType language) {
  const auto found = std::ranges::find(texts, language, &GlobalWordValue::languageType);
  // Points into the given list, so it holds only while that list is unchanged.
  return found == texts.end() ? nullptr : &found->value;
}

}  // namespace game
