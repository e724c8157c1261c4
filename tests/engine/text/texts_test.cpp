/*
 * Tests the text helpers on UTF-8 strings: lengths and cuts, decoding and encoding, trimming,
 * lower case, replacing, splitting, and making typed markup harmless. The samples mix characters
 * of one to four bytes, since a helper that took bytes for characters would pass on plain ASCII.
 */
#include "engine/text/texts.h"

#include <gmock/gmock.h>

#include "engine/text/markup.h"

namespace engine {
namespace {

using testing::ElementsAre;

TEST(Texts, CountAndCutInUtf16Units) {
  const std::string text = "aé魂😀b";
  // The emoji lies beyond U+FFFF and takes two units, the other four characters one each.
  EXPECT_EQ(Utf16Length(text), 6u);
  EXPECT_EQ(Utf16Prefix(text, 3), "aé魂");
  EXPECT_EQ(Utf16Prefix(text, 4), "aé魂");  // half of the next character would fit
  EXPECT_EQ(Utf16Prefix(text, 5), "aé魂😀");
  EXPECT_EQ(Utf16Prefix(text, 99), text);
}

TEST(Texts, AreShortenedToTheirRoom) {
  // The ideographs count 2, the letter and the ellipsis 1. The full text needs 5. With room for 3,
  // "a魂…" would need 4, so the first ideograph goes too.
  EXPECT_EQ(Shorten("a魂力", 5), "a魂力");
  EXPECT_EQ(Shorten("a魂力", 4), "a魂…");
  EXPECT_EQ(Shorten("a魂力", 3), "a…");
}

TEST(Texts, CharactersSurviveTheWayThereAndBack) {
  // The first and last characters of the encoded lengths, from one byte to four.
  const std::u32string characters = U"\x01\x7F\x80\x7FF\x800\xFFFF\x10000\x10FFFF";
  std::string text;
  for (const char32_t character : characters) AppendCharacter(text, character);
  EXPECT_EQ(Characters(text), characters);
}

TEST(Texts, BytesThatAreNoUtf8AreReplacedOneByOne) {
  // A replacement stands for a single bad byte, and reading resumes at the next one, so the z
  // after a broken sequence survives.
  const struct {
    std::string text;
    std::u32string characters;
  } cases[] = {
      {"a\x80z", U"a\xFFFDz"},                            // no first byte
      {"\xC0\xAF", U"\xFFFD\xFFFD"},                      // longer than it need be
      {"\xE9\xAD", U"\xFFFD\xFFFD"},                      // cut off
      {"\xE9z", U"\xFFFDz"},                              // broken off
      {"\xED\xA0\x80", U"\xFFFD\xFFFD\xFFFD"},            // a surrogate
      {"\xF4\x90\x80\x80", U"\xFFFD\xFFFD\xFFFD\xFFFD"},  // beyond the last character
  };
  for (const auto& [text, characters] : cases) {
    EXPECT_EQ(Characters(text), characters) << text;
  }
}

TEST(Texts, TrimTakesSpacesOfEveryKind) {
  EXPECT_EQ(Trim("\u00A0\u3000 \r\n魂 石\u2003\u0085\t"), "魂 石");
  EXPECT_EQ(Trim("\u200Ba\u2060"), "\u200Ba\u2060");  // no width, no space
  EXPECT_EQ(Trim(" \n"), "");
  // Takes out inner spaces too, which Trim() keeps.
  EXPECT_EQ(WithoutSpaces("\u3000Dark Lord\u00A0 \n"), "DarkLord");
}

TEST(Texts, LowerCaseCoversTheScriptsOfPlayers) {
  // The sign × sits among the Latin capitals but is no letter, so it must stay as it is.
  EXPECT_EQ(ToLower("ABC xyz ÀÑß×Ž ŁŸ ΑΩΆ ЁЖЯ ＡＺ 魂"), "abc xyz àñß×ž łÿ αωά ёжя ａｚ 魂");
  EXPECT_EQ(ToLower("I"), "i");
}

TEST(Texts, ReplaceAndSplit) {
  EXPECT_EQ(Replace("a  b c", " ", "\u00A0"), "a\u00A0\u00A0b\u00A0c");
  // The first two letters become one and the third is kept. The result is not searched again, or
  // "a" would remain.
  EXPECT_EQ(Replace("aaa", "aa", "a"), "aa");
  EXPECT_EQ(Replace("abc", "", "x"), "abc");
  // Four separators make five parts, empty ones included, and an empty text is one empty part.
  EXPECT_THAT(Split(":eq::5:", ':'), ElementsAre("", "eq", "", "5", ""));
  EXPECT_THAT(Split("", ':'), ElementsAre(""));
}

TEST(Texts, TypedMarkupIsInert) {
  // An invisible word joiner after "<" breaks the tag without changing what is seen. Below, it
  // encloses the bracketed part, and both characters of the line break turn into spaces.
  EXPECT_EQ(Inert("1<2 <b>x</b>"), "1<\u20602 <\u2060b>x<\u2060/b>");
  EXPECT_EQ(Inert("hi\r\n[系统]"), "hi  \u2060[系统]\u2060");
}

}  // namespace
}  // namespace engine
