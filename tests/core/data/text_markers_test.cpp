/*
 * Checks the two expansions of NoticeTextFormatter: markers that name a piece of equipment, and
 * placeholders filled from a table of values per level. Both leave alone what they cannot resolve,
 * so the cases mix valid input with near misses.
 */
#include "core/data/text_markers.h"

#include <gtest/gtest.h>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/text/language.h"
#include "engine/data/settings.h"
#include "engine/scene/runtime.h"

namespace game {
namespace {

TEST(TextMarkers, NameEquipment) {
  engine::Runtime runtime;
  engine::Settings settings;
  auto data = std::make_unique<DataTemplate>();
  // Slots 0 to 12 exist and just 12 is filled. So [eq:3] meets an empty slot and [eq:13] lies past
  // the end; both markers stay as written.
  data->equipmentTemplates.resize(13);
  data->equipmentTemplates[12] = std::make_unique<EquipmentTemplate>();
  data->equipmentTemplates[12]->name = "铁剑";
  data->equipmentTemplates[12]->globalNames = {{LanguageType::EN, "Iron sword"}};
  ScriptObjectManager::GetInstance().SetDataTemplate(std::move(data));

  const std::pair<const char*, const char*> kCases[] = {
      {"", ""},
      {"got [eq:12]!", "got 铁剑!"},
      {"[eq:12][eq:12]", "铁剑铁剑"},
      {"see [hello] and [eq:12]", "see [hello] and 铁剑"},
      {"] [eq:12", "] [eq:12"},
      {"] [eq:12]", "] 铁剑"},
      {"[eq:12:3] [EQ:12] [eq:] [eq:x]", "[eq:12:3] [EQ:12] [eq:] [eq:x]"},
      {"[eq:3] [eq:13] [eq:-1]", "[eq:3] [eq:13] [eq:-1]"},
  };
  for (const auto& [text, expanded] : kCases) {
    EXPECT_EQ(NoticeTextFormatter::GetInstance().ExpandNoticeMarkers(text), expanded);
  }
  // The language is looked up at each expansion, so the change shows at once.
  LanguageManager::GetInstance().SetLanguageType(LanguageType::EN);
  EXPECT_EQ(NoticeTextFormatter::GetInstance().ExpandNoticeMarkers("got [eq:12]"),
            "got Iron sword");
  ReleaseSingletons();
}

// Levels are clamped to the table: 0 takes the first value, 7 the last of three. A placeholder
// without a table stays, blank lines and lines without a table are skipped, and a value ends at a
// second colon, so y:z gives y. A second tilde on the line means that no table is read. Text
// without a line break keeps its outer spaces.
TEST(TextMarkers, TakeTheValuesOfALevel) {
  const struct {
    const char* text;
    int level;
    const char* result;
  } kCases[] = {
      {"", 1, ""},
      {"{a} hits~a:10,15,20", 0, "10 hits"},
      {"{a} hits~a:10,15,20", 2, "15 hits"},
      {"{a} hits~a:10,15,20", 7, "20 hits"},
      {"{a}{a} {b} {c}\n~a:1,2\n\nno table\nb:x,y:z\n", 2, "22 y {c}"},
      {"two~a:1~b:2\n", 1, "two~a:1~b:2"},
      {" plain ", 1, " plain "},
      {" plain \r\n", 1, "plain"},
  };
  for (const auto& [text, level, result] : kCases) {
    EXPECT_EQ(NoticeTextFormatter::GetInstance().FormatLevelText(text, level), result) << text;
  }
  ReleaseSingletons();
}

}  // namespace
}  // namespace game
