/*
 * Lays out marked-up text and checks runs, line breaks and measures. Describe turns a layout back
 * into one readable line, so that a table of cases can compare text, breaks and looks at once; it
 * also checks that the runs of a line join without gaps. A second test works out sizes and places
 * by number, and a third writes single characters as ink and measures how much a heavy stroke
 * adds.
 */
#include "engine/draw/text_layout.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "engine/data/files.h"
#include "engine/draw/text_ink.h"
#include "engine/text/texts.h"

namespace engine {
namespace {

// The lines between bars; what looks different from the style stands in braces behind it.
std::string Describe(const TextLayout& layout, const TextStyle& style) {
  std::string text;
  float line = -1;
  float right = 0;
  for (const TextLayout::Run& run : layout.runs()) {
    // A run's place lies an eighth of its size below its base line, so runs of unlike size on one
    // line agree here: -30 + 16 / 8 and -32 + 32 / 8 are both -28.
    const float base = run.at.y + run.size / 8;
    // A run starts where the one before it ended, or at 0 if it opens a line. This holds for text
    // aligned to the left, as in all cases of the table.
    EXPECT_FLOAT_EQ(run.at.x, base == line ? right : 0);
    if (line != -1 && base != line) text += "|";
    line = base;
    right = run.at.x + run.width;
    for (const char32_t character : run.characters) AppendCharacter(text, character);
    std::string look;
    if (run.picture) look += run.picture.name();
    if (run.colour != style.colour) look += run.colour.ToHex();
    if (run.lower_colour != run.colour) look += ">" + run.lower_colour.ToHex();
    if (run.size != style.size) look += " " + std::to_string(static_cast<int>(run.size));
    if (run.heavy) look += " heavy";
    if (!look.empty()) text += "{" + look + "}";
  }
  return text;
}

TEST(TextLayout, ReadsMarkupAndBreaksLines) {
  const Files files(GAME_ROOT);
  // A wrap width of 0 means no wrapping. Otherwise it limits the line: 8 * 8 = 64 holds "one two"
  // with 7 x 8 = 56, but not "one two three" with 104. Tags that aren't understood stay in the
  // text as typed, and so does a tag with U+2060 behind its "<". Several cases expect a no-break
  // space that the input lacks, after a colon or next to a bracket; U+2060 at such a place
  // prevents it.
  const struct {
    const char* text;
    float wrap_width;  // half a character is 8 units wide
    const char* result;
  } kCases[] = {
      {"plain", 0, "plain"},
      {"a\nbc", 0, "a|bc"},
      {"a<color=#f00>b</color>c", 0, "ab{FF0000FF}c"},
      {"<color=#00f8>a <color=red>", 0, "<color=#00f8>a <color=red>"},
      {"Lv.<#f30><size=26>7", 0, "Lv.7{FF3300FF 26}"},
      {"<b><size=42>1</size></b>2", 0, "1{ 42 heavy}2"},
      {"<size=20000>a", 0, "a{ 64}"},  // four times the usual size
      {"<gradient=\"Blue to Purple - Vertical\">a</gradient>b", 0, "a{63AED4FF>A66BD0FF}b"},
      {"<sprite=20>3", 0, "{text_20}3"},
      {"a < b <i>c</i> <sprite=nothing>", 0, "a < b <i>c</i> <sprite=nothing>"},
      {"<\u2060b>typed", 0, "<b>typed"},
      {"one two three", 8 * 8, "one two|three"},
      {"one two", 8 * 3, "one|two"},
      {"one(two)", 8 * 6, "one|(two)"},
      {"one (2<sprite=20>)", 8 * 8, "one|(2{text_20})"},
      {"\u4e00\u4e00\u3002", 16 * 2, "\u4e00|\u4e00\u3002"},  // no line begins with a full stop
      {"endless", 8 * 4, "endl|ess"},
      {"all\u00a0tied up", 8 * 8, "all\u00a0tied|up"},
      {"one\u00a0two\u00a0three", 8 * 8, "one\u00a0two|three"},  // rather than within a word
      {"\u4e00\u4e8c\u4e09", 16 * 2, "\u4e00\u4e8c|\u4e09"},
      {"ab\u4e00\u4e8c", 8 * 5, "ab\u4e00|\u4e8c"},
      {"キラー", 16 * 2, "キ|ラー"},
      {"마을 장비", 16 * 4, "마을|장비"},
      {"장비:마을,2(장)", 0, "장비:\u00a0마을,2(장)"},
      {"Left:04:59,Cost:-2", 0, "Left:\u00a004:59,\u00a0Cost:\u00a0-2"},
      {"Trade(Gems)", 0, "Trade\u00a0(Gems)"},
      {"[Bound]x3+8(forged)", 0, "[Bound]\u00a0x3+8\u00a0(forged)"},
      {"Lv.2[Bound]28-38[0.9]", 0, "Lv.2\u00a0[Bound]28-38[0.9]"},
      {"[귀속]검 12(3)", 0, "[귀속]\u00a0검 12(3)"},
      {"hi:\u2060D\u2060(me)", 0, "hi:D(me)"},
      {"\u4e00:4(\u4e00)", 0, "\u4e00:4(\u4e00)"},
  };
  for (const auto& c : kCases) {
    TextStyle style;
    style.size = 16;
    style.wrap_width = c.wrap_width;
    EXPECT_EQ(Describe(TextLayout(c.text, style), style), c.result) << c.text;
  }
}

TEST(TextLayout, MeasuresAndAligns) {
  TextStyle style;
  style.size = 16;
  style.align = TextAlign::kRight;
  style.line_spacing = 4;
  const TextLayout layout("\u4e00\u4e00<size=32>a</size>\nb", style);
  // The first line is 2 x 16 + 32 / 2 = 48 wide. The height is 32 for the large letter, 4 of
  // spacing and 16 for the second line, 52 in all.
  EXPECT_EQ(layout.size(), (Vec2{48, 52}));
  ASSERT_EQ(layout.runs().size(), 3u);
  EXPECT_EQ(layout.runs()[0].at, (Vec2{0, -30}));  // on the line of the large letter
  EXPECT_EQ(layout.runs()[1].at, (Vec2{32, -32}));
  // The letter is 8 wide, so alignment to the right puts it at 48 - 8 = 40.
  EXPECT_EQ(layout.runs()[2].at, (Vec2{40, -52}));
}

// Of the character's ink, in pixels at the usual size.
Vec2 InkSize(const char* character, bool heavy) {
  const TextLayout layout(character, {.size = 48, .heavy = heavy});
  const Surface ink = WriteText(layout.runs(), layout.size(), 1, 0, 4);
  // Starts beyond the place where ink is expected, so that the first inked pixel sets both limits.
  // The upper limit is one past the pixel, which gives a single pixel the size 1.
  Vec2 low = {100, 100}, high;
  for (int y = 0; y < ink->h; ++y) {
    for (int x = 0; x < ink->w; ++x) {
      if (PixelRow(*ink, y)[x] == 0) continue;
      const Vec2 at = {static_cast<float>(x), static_cast<float>(y)};
      low = {std::min(low.x, at.x), std::min(low.y, at.y)};
      high = {std::max(high.x, at.x + 1), std::max(high.y, at.y + 1)};
    }
  }
  return high - low;
}

TEST(TextLayout, HeavyStrokesGrowWithoutClosingGaps) {
  // Heavy type adds two pixels each way to this character, but one to the next.
  EXPECT_EQ(InkSize("|", true) - InkSize("|", false), (Vec2{2, 2}));
  EXPECT_EQ(InkSize("\u4e00", true) - InkSize("\u4e00", false), (Vec2{1, 1}));
}

}  // namespace
}  // namespace engine
