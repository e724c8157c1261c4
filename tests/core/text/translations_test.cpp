/*
 * Gathers Chinese texts from the string literals of the sources and the captions of the views, and
 * expects each to be a key of the word table unless kNoWords lists it. Further tests compare
 * numbers written into texts with the constants of the rules, and check that the tables are
 * complete and keep their placeholders. They read the game's own folder under GAME_ROOT, so a new
 * text or a changed rule can fail them without any change here.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <nlohmann/json.hpp>
#include <set>

#include "core/rules.h"
#include "core/text/text_tables.h"
#include "engine/data/files.h"
#include "engine/text/format.h"
#include "engine/text/texts.h"
#include "proto/meanings.h"

// Whatever the client shows is written in Chinese. These tests find texts that would stay Chinese
// in another language.

namespace game {
namespace {

namespace fs = std::filesystem;
using Json = nlohmann::json;

// Shown as they stand whatever the language, or in Chinese alone.
const std::set<std::string> kNoWords = {
    "简体中文",     "日本語",
    "繁體中文",     "击杀奖励(Rewards)",
    "击杀奖励",     "简单",
    "普通",         "困难",
    "极难",         "大师",
    "未知",         "从[",
    "]中获得了[",   "<color=#f33>[已损坏]</color>",
    "时间:{0}s",    "普攻:{0:0}",
    "总秒伤:{0:0}", "击杀怪物数量:{0} 平均耗时:{1:0}秒",
};

// One character between U+3400 and U+9FFF is enough. Kana and Chinese punctuation lie below or
// above that range, but Japanese written with such characters counts too, which is why "日本語" is
// listed above.
bool IsChinese(const std::string& text) {
  const std::u32string characters = engine::Characters(text);
  return std::ranges::any_of(characters, [](char32_t c) { return c >= 0x3400 && c <= 0x9fff; });
}

// The string literals of a source file but for its log lines, those that the compiler joins in one
// piece.
std::vector<std::string> Literals(std::string_view code) {
  std::vector<std::string> literals;
  // True while nothing but blanks, line ends or skipped pieces has followed the last literal. "ab"
  // and "cd" on two lines become "abcd", as the compiler would have it; a comma between them
  // clears the flag and makes two texts.
  bool joins = false;
  // Counts may run past the end, as when find returns npos for a comment on the last line. Cutting
  // them down ends the loop there instead of throwing.
  const auto skip = [&](std::size_t count) { code.remove_prefix(std::min(count, code.size())); };
  while (!code.empty()) {
    if (code.starts_with("//")) {
      skip(code.find('\n'));
    } else if (code.starts_with("DebugLog::Log(")) {
      skip(code.find(';'));
    } else if (code.starts_with("'\"'")) {
      // A quote as a character would otherwise open a literal and turn the rest of the file inside
      // out.
      skip(3);
    } else if (code.starts_with("'\\")) {
      // An escaped character such as '\n' takes four places with its quotes. Skipping it whole
      // also keeps an escaped quote from opening a literal.
      skip(4);
    } else if (code.starts_with('"')) {
      if (!joins) literals.emplace_back();
      joins = true;
      for (skip(1); !code.empty() && code[0] != '"'; skip(1)) {
        // Has to be asked before the backslash is dropped, since afterwards an escaped n looks
        // like a plain one. Other escapes give the character behind the backslash, so \" does not
        // end the literal.
        const bool line_end = code.starts_with("\\n");
        if (code[0] == '\\') skip(1);
        literals.back() += line_end ? '\n' : code[0];
      }
      skip(1);
    } else {
      if (code[0] != ' ' && code[0] != '\n') joins = false;
      skip(1);
    }
  }
  return literals;
}

// Captions that follow the language, and what nested views are given to show.
void AddCaptions(const Json& view, std::vector<std::string>& captions) {
  // Goes down through lists and records alike, so it also meets views nested inside a component's
  // field. A Label counts only if FollowsLanguage stands beside it; "with" and "takes" give each
  // of their texts, whichever field these end up in.
  if (!view.is_structured()) return;
  const auto add = [&](const Json& text) {
    if (text.is_string()) captions.push_back(text.get<std::string>());
  };
  if (view.is_object()) {
    if (view.contains("FollowsLanguage"))
      add(view.value("Label", Json::object()).value("text", Json()));
    for (const char* given : {"with", "takes"}) {
      for (const Json& value : view.value(given, Json::object())) add(value);
    }
  }
  for (const Json& inner : view) AddCaptions(inner, captions);
}

class TranslationsTest : public testing::Test {
 protected:
  void ExpectTranslated(const std::vector<std::string>& texts, const fs::path& where) {
    for (const std::string& text : texts) {
      // Blanks at the ends do not matter for an exemption, but the key must match the text
      // exactly, blanks included.
      if (!IsChinese(text) || kNoWords.contains(std::string(engine::Trim(text)))) continue;
      EXPECT_TRUE(keys.contains(text)) << "data/text/words/ has no \"" << text << "\" of " << where;
    }
  }

  const engine::Files files{GAME_ROOT};
  const LangTemplate words = LangTemplate::Load();
  // Built from words, so it must be declared after it. The set swallows repeated keys, which
  // AreComplete detects by comparing sizes.
  const std::set<std::string> keys = [this] {
    std::set<std::string> keys;
    for (const GlobalWord& word : words.globalWords) keys.insert(word.keyString);
    return keys;
  }();
};

TEST_F(TranslationsTest, CoverTheSources) {
  for (const auto& entry : fs::recursive_directory_iterator(fs::path(GAME_ROOT) / "src")) {
    const fs::path& path = entry.path();
    if (path.extension() != ".cpp" && path.extension() != ".h") continue;
    ExpectTranslated(Literals(engine::Files::ReadWhole(path)), path);
  }
}

TEST_F(TranslationsTest, CoverTheViews) {
  for (const std::string& stem : files.Stems("views", ".json")) {
    std::vector<std::string> captions;
    AddCaptions(Json::parse(engine::Files::ReadWhole(files.Find("views", stem, ".json"))),
                captions);
    ExpectTranslated(captions, stem);
  }
}

// Captions of the views, and a message, that repeat a rule.
TEST_F(TranslationsTest, TellTheRules) {
  std::vector<std::string> captions;
  for (const std::string& stem : files.Stems("views", ".json")) {
    AddCaptions(Json::parse(engine::Files::ReadWhole(files.Find("views", stem, ".json"))),
                captions);
  }
  // Fills the numbers into the form and wants a caption that starts with the result; more may
  // follow it. If the bounds were 2 and 8, the second form would be "2 到 8 个字", and each
  // translation of a key starting so would have to contain both "2" and "8" as digits.
  const auto expect = [&](std::string_view form, auto... rules) {
    const std::string text = engine::Format(form, rules...);
    const auto tells = [&](const std::string& caption) { return caption.starts_with(text); };
    EXPECT_TRUE(std::ranges::any_of(captions, tells)) << "no view says " << text;
    for (const GlobalWord& word : words.globalWords) {
      if (!tells(word.keyString)) continue;
      for (const GlobalWordValue& translated : word.values) {
        for (const int rule : {rules...}) {
          EXPECT_THAT(translated.value, testing::HasSubstr(std::to_string(rule)));
        }
      }
    }
  };
  expect("输入角色名,{0}到{1}个字", kShortestName, kLongestName);
  expect("{0} 到 {1} 个字", kShortestGuildName, kLongestGuildName);
  expect("每人每天有{0}点挑战点", kChallengesADay);
  expect("+{0}s", kBossExtension);

  // The notice's value is its index in msgValues. At that place each language must state the pause
  // in digits.
  constexpr auto kAskedAlready = static_cast<std::size_t>(Notice::kAskedAlready);
  for (const MsgData& translated : FixedMsgTemplate::Load().fixedMsgArray) {
    EXPECT_THAT(translated.msgValues.at(kAskedAlready),
                testing::HasSubstr(std::to_string(kInvitationPause)));
  }
}

// Takes each piece from a brace to the closing one, so "{0}到{1}个字" gives "{0}" and "{1}", and
// "{0:0}" keeps its format. A multiset lets a translation change their order, but not drop one or
// use it twice.
std::multiset<std::string> Placeholders(const std::string& text) {
  std::multiset<std::string> found;
  for (std::size_t i = text.find('{'); i != std::string::npos; i = text.find('{', i + 1)) {
    found.insert(text.substr(i, text.find('}', i) + 1 - i));
  }
  return found;
}

TEST_F(TranslationsTest, AreComplete) {
  EXPECT_EQ(keys.size(), words.globalWords.size()) << "a key stands twice";
  for (const GlobalWord& word : words.globalWords) {
    // A word's key is itself the Chinese text, so it has one value fewer than the eight of an enum
    // name, which list the Chinese one too.
    EXPECT_EQ(word.values.size(), 7u) << word.keyString;
    for (const GlobalWordValue& text : word.values) {
      EXPECT_NE(text.value, "") << word.keyString;
      EXPECT_EQ(Placeholders(text.value), Placeholders(word.keyString));
    }
  }
  // Wants as many names as the enumeration has members, so a new member needs a row in the table.
  // The first key serves to pick the enumeration, and at(0) throws if a list is empty.
  const auto expect_names = [](const auto& names, auto members) {
    EXPECT_EQ(names.size(), members.size());
    for (const auto& name : names) EXPECT_EQ(name.values.size(), 8u) << name.values.at(0).value;
  };
  EnumNames::Load().Fields(
      [&](std::string_view, const auto& names) { expect_names(names, Members(names.at(0).key)); });
  const auto messages = FixedMsgTemplate::Load().fixedMsgArray;
  for (const MsgData& translated : messages) {
    // Compares each language with the first, message by message, through one trait. A message may
    // be empty, but then in all languages, and its placeholders must agree everywhere; a list of
    // another length fails as well.
    const auto expect_alike = [&](auto trait) {
      EXPECT_TRUE(
          std::ranges::equal(translated.msgValues, messages.at(0).msgValues, {}, trait, trait));
    };
    expect_alike(&std::string::empty);
    expect_alike(&Placeholders);
  }
  EXPECT_FALSE(MinTemplate::Load().banWords.empty());
}

}  // namespace
}  // namespace game
