/*
 * Writes small text tables into a scratch folder and checks what the language manager, the enum
 * names, the fixed messages and the banned words make of them. A switch of language drives most of
 * it: captions are rewritten, listeners are called, enum names change and the choice goes into the
 * settings. The tables differ in what a missing translation gives, as a word falls back to its key
 * and a fixed message to an empty text.
 */
#include "core/text/language.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "../../engine/data/scratch_folder.h"
#include "core/game_manager.h"
#include "core/text/banned_words.h"
#include "core/text/enum_names.h"
#include "engine/data/files.h"
#include "engine/data/settings.h"
#include "engine/scene/runtime.h"
#include "engine/ui/label.h"

namespace game {
namespace {

using testing::ElementsAre;

class LanguageTest : public testing::Test {
 protected:
  LanguageTest() {
    // A row holds the key, which is the Chinese text, then the English and the Japanese one. Of
    // two rows with one key the later wins, so "剑" gives "Sword" and not "Old sword".
    folder.Write("data/words.json", R"([
      ["剑", "Old sword"],
      ["剑", "Sword", "剣"],
      ["弓", null, "弓の"],
      ["盾", ""]
    ])");
    folder.Write("data/enum_names.json", R"({"weaponType": [["Sword", "剑", "Sword"]]})");
    folder.Write("data/fixed_messages.json", R"([[2, "满", "Full"], [4, "完", null, "完了"]])");
    folder.Write("data/banned_words.json", R"(["abc"])");
    // Files looks through the folder when it is made, so it has to wait until the tables are
    // written; hence the optional.
    files.emplace(folder.Path(""));
  }
  // The body of a destructor runs before the members go, so the singletons are released while the
  // runtime, settings and files still exist.
  ~LanguageTest() override { ReleaseSingletons(); }

  engine::ScratchFolder folder;
  engine::Runtime runtime;
  engine::Settings settings;
  std::optional<engine::Files> files;
};

TEST_F(LanguageTest, TranslatesWords) {
  // A null or absent translation, an unknown key and an unknown language give back the key. An
  // empty text counts as a translation, so "盾" is "" in English.
  const struct {
    LanguageType language;
    const char* key;
    const char* text;
  } kCases[] = {
      {LanguageType::CN, "剑", "剑"},     {LanguageType::EN, "剑", "Sword"},
      {LanguageType::JP, "剑", "剣"},     {LanguageType::EN, "弓", "弓"},
      {LanguageType::JP, "弓", "弓の"},   {LanguageType::EN, "盾", ""},
      {LanguageType::EN, "没有", "没有"}, {static_cast<LanguageType>(99), "剑", "剑"},
  };
  LanguageManager& languages = LanguageManager::GetInstance();
  for (const auto& [language, key, text] : kCases) {
    languages.SetLanguageType(language);
    EXPECT_EQ(languages.GetWord(key), text) << key << " in " << static_cast<int>(language);
  }
}

TEST_F(LanguageTest, ASwitchReachesEverything) {
  LanguageManager& languages = LanguageManager::GetInstance();
  // This number is not the one kept in the settings: Chinese is 1 here and English 2, while the
  // settings hold 1 for English.
  EXPECT_EQ(languages.envelopeLanguage, 1);
  engine::Object& caption = runtime.scene.Make("caption");
  engine::Label& label = caption.Add<engine::Label>();
  label.SetText("剑");
  caption.Add<FollowsLanguage>();

  LocalizedEnumNames& names = LocalizedEnumNames::GetInstance();
  std::vector<std::string> told;
  // The listener notes the caption's text, not the language, which shows that captions are
  // rewritten before listeners are called.
  languages.AddChangeLanguageTypeListener([&](LanguageType) { told.push_back(label.text()); });
  languages.SetLanguageType(LanguageType::EN);
  EXPECT_THAT(told, ElementsAre("Sword"));
  EXPECT_EQ(names.GetEnumName(WeaponType::Sword), "Sword");
  // The table has no row for Bow, and an enum name without one is empty.
  EXPECT_EQ(names.GetEnumName(WeaponType::Bow), "");
  EXPECT_EQ(languages.envelopeLanguage, 2);
  EXPECT_EQ(settings.GetInt("LanguageType"), 1);

  // A caption that comes later is right at once.
  engine::Object& later = runtime.scene.Make("later");
  later.Add<engine::Label>().SetText("剑");
  later.Add<FollowsLanguage>();
  EXPECT_EQ(later.Find<engine::Label>()->text(), "Sword");

  // The switch after this must cope with a follower that has been destroyed in the meantime.
  later.Destroy();
  runtime.Step();
  languages.SetLanguageType(LanguageType::CN);
  EXPECT_EQ(label.text(), "剑");
  // One that code has written to stays as it is.
  label.SetText("Moonblade");
  languages.SetLanguageType(LanguageType::EN);
  EXPECT_EQ(label.text(), "Moonblade");
  languages.SetLanguageType(LanguageType::CN);
  EXPECT_EQ(names.GetEnumName(WeaponType::Sword), "剑");
}

TEST_F(LanguageTest, StartsInTheLanguageOfTheBuildUntilOneIsChosen) {
  GameManager::config().haiwai = true;
  EXPECT_EQ(LanguageManager::GetInstance().GetCurrentLanguageType(), LanguageType::EN);
  settings.SetInt("LanguageType", 2);
  // The manager has to be made anew to look at the settings again. Destroy and a step remove the
  // old one, and the next GetInstance builds another, for which the saved 2 outweighs haiwai.
  LanguageManager::GetInstance().object().Destroy();
  runtime.Step();
  EXPECT_EQ(LanguageManager::GetInstance().GetCurrentLanguageType(), LanguageType::JP);
}

TEST_F(LanguageTest, FixedMessagesHaveNoFallback) {
  const FixedMsgTemplate messages = FixedMsgTemplate::Load();
  const auto say = [&](LanguageType language) {
    LanguageManager::GetInstance().SetLanguageType(language);
    std::vector<std::string> said;
    // Messages are found by their number, not by their place in the list: -1, 0 and 5 have no row.
    // Message 2 lacks Japanese and message 4 lacks English, and neither borrows the Chinese text.
    for (const int number : {-1, 0, 2, 4, 5}) said.push_back(messages.GetMessage(number));
    return said;
  };
  EXPECT_THAT(say(LanguageType::CN), ElementsAre("", "", "满", "完", ""));
  EXPECT_THAT(say(LanguageType::EN), ElementsAre("", "", "Full", "", ""));
  EXPECT_THAT(say(LanguageType::JP), ElementsAre("", "", "", "完了", ""));
}

TEST_F(LanguageTest, FindsBannedWordsInDisguise) {
  const MinUtils& words = MinUtils::GetInstance();
  // Case and spaces are passed over in the search, so "A B C" is found as "abc"; hyphens are not,
  // so "a-b-c" is let through.
  EXPECT_FALSE(words.IsOk("x A B C y"));
  EXPECT_TRUE(words.IsOk("a-b-c"));
  EXPECT_TRUE(words.IsOk(""));
}

}  // namespace
}  // namespace game
