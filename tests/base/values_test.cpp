/*
 * Pins down how the number holders calculate, turn into text, grow with a level, are looked up by
 * key and are read from JSON. Edge cases stand as rows of tables or entries of short lists, so a
 * new one is a single line more. The last test joins the parts: a record is read through its
 * FIELDS list and then asked through the growth and lookup calls that are tested alone before.
 */
#include "base/values.h"

#include <gtest/gtest.h>

#include <cstring>
#include <limits>
#include <string>
#include <vector>

#include "base/read_values.h"
#include "engine/data/fields.h"

namespace game {
namespace {

constexpr int kHighest = std::numeric_limits<int>::max();
constexpr int kLowest = std::numeric_limits<int>::min();

TEST(Values, IntegersWrapAndDivideWithoutFault) {
  // Overflow keeps the low 32 bits: 0x10001 * 0x10001 is 0x100020001 and leaves 0x20001. Division
  // cuts towards zero, gives 0 for a divisor of 0, and returns the lowest int for lowest / -1,
  // whose true result does not fit.
  const struct {
    IntValue result;
    int expected;
  } kCases[] = {
      {IntValue(kHighest) + 1, kLowest},
      {IntValue(kLowest) - IntValue::One, kHighest},
      {5 - IntValue(8), -3},
      {IntValue(8) - 5, 3},
      {IntValue(0x10001) * 0x10001, 0x20001},
      {IntValue(-7) / 2, -3},
      {IntValue(10) / 0, 0},
      {IntValue(kLowest) / -1, kLowest},
      {IntValue(), 0},
  };
  for (const auto& row : kCases) EXPECT_EQ(row.result.Value(), row.expected);
  EXPECT_FALSE(IntValue(5) < 5 || IntValue(5) > 5);
  EXPECT_TRUE(4 < IntValue(5) && 6 > IntValue(5));
  // NaN is neither below nor above zero, so neither comparison may be made by negating another
  // one.
  const FloatValue nan = std::numeric_limits<float>::quiet_NaN();
  EXPECT_FALSE(nan < FloatValue::Zero || nan > FloatValue::Zero);
}

TEST(Values, StandInTextsAsTheirNumbers) {
  EXPECT_EQ(IntValue(-12).ToString(), "-12");
  EXPECT_EQ(LongValue(-9'000'000'000).ToString(), "-9000000000");
  EXPECT_EQ((FloatValue(1.5f) - 0.5f).ToString(), "1");
  EXPECT_EQ(engine::Format("{0:N0}/{1:P0}", IntValue(1234), FloatValue(0.5f)), "1,234/50%");
}

TEST(Values, AreNotInMemoryAsTheyStandOnTheScreen) {
  // Compares the leading bytes of the holder with those of the plain number; equal bytes would
  // mean it is stored as it is.
  const auto shows = [](const auto& holder) {
    const auto number = holder.Value();
    return std::memcmp(&holder, &number, sizeof number) == 0;
  };
  EXPECT_FALSE(shows(IntValue(100)) || shows(LongValue(100)) || shows(FloatValue(100)));
}

TEST(Values, GrowWithTheLevel) {
  // Base, growth per level, and an extra that counts at level 4 but not at 5: 10 + 3 * 5 + 20 =
  // 45, then 10 + 4 * 5 = 30. At level 0 the whole number is 0, while the real one goes on down to
  // 1.5 - 0.25 = 1.25.
  const GrowIntValue whole{10, 5, 20};
  const GrowFloatValue real{1.5f, 0.25f, 1.0f};
  const struct {
    int level;
    int whole;
    float real;
  } kCases[] = {{0, 0, 1.25f}, {1, 10, 1.5f}, {3, 20, 2}, {4, 45, 3.25f}, {5, 30, 2.5f}};
  for (const auto& row : kCases) {
    EXPECT_EQ(whole.ValueAtLevel(row.level), row.whole) << row.level;
    EXPECT_EQ(real.ValueAtLevel(row.level), row.real) << row.level;
  }
}

TEST(KeyValues, TheFirstEntryOfAKeyWins) {
  enum class Rarity { kLow, kHigh, kTop };
  const std::vector<KeyValue<Rarity, int>> list = {
      {Rarity::kLow, 1}, {Rarity::kHigh, 2}, {Rarity::kLow, 3}};
  EXPECT_EQ(KeyValueLookup(list, Rarity::kLow), 1);
  EXPECT_EQ(KeyValueLookup(list, Rarity::kTop), 0);
  // The last argument is the index of the entry to fall back on, here {kHigh, 2}. Index 3 is past
  // the end and gives 0.
  EXPECT_EQ(KeyValueLookup(list, Rarity::kTop, 1), 2);
  EXPECT_EQ(KeyValueLookup(list, Rarity::kTop, 3), 0);
  EXPECT_EQ(KeyValueLookup(decltype(list){}, Rarity::kLow, 0), 0);
  const std::vector<KeyValue<Rarity, engine::Colour>> colours = {{Rarity::kLow, {}}};
  EXPECT_EQ(KeyValueLookup(colours, Rarity::kTop), (engine::Colour{0, 0, 0, 0}));
}

TEST(KeyValues, TablesByRoleId) {
  using Table = LongKeyValueListExtensions;
  Table::List<int> list = {{7, 1}, {8, 2}, {7, 3}};
  // Changes the first 7 alone. The 9 below is not there yet and is added, which makes four
  // entries.
  Table::SetValue(list, 7, 10);
  Table::SetValue(list, 9, 4);
  int value = -1;
  EXPECT_TRUE(Table::TryGetValue(list, 9, value));
  EXPECT_EQ(value, 4);
  EXPECT_EQ(Table::GetValue(list, 7), 10);
  Table::Remove(list, 7);
  EXPECT_EQ(Table::GetValue(list, 7), 3);  // the other one has stayed
  Table::Remove(list, 7);
  Table::Remove(list, 7);
  EXPECT_EQ(list.size(), 2u);
  EXPECT_FALSE(Table::TryGetValue(list, 7, value));
  // A failed lookup overwrites the 4 from before.
  EXPECT_EQ(value, 0);
}

struct Record {
  LongValue id;
  GrowIntValue cost;
  GrowFloatValue area;
  std::vector<KeyValue<std::string, IntValue>> states;

  FIELDS(id, cost, area, states)
};

Record Parse(const char* json) {
  const engine::Document document("skills.json", json);
  Record record;
  Read(document.source(), record);
  return record;
}

TEST(Values, ComeFromDataFiles) {
  // A lone number, as for area, is a base without growth or extra, so level 4 still gives 1.5.
  const Record record =
      Parse(R"({"id": 9000000000, "cost": [10, 5, 20], "area": 1.5, "states": [["MaxHp", 7]]})");
  EXPECT_EQ(record.id.Value(), 9'000'000'000);
  EXPECT_EQ(record.cost.ValueAtLevel(4), 45);
  EXPECT_EQ(record.area.ValueAtLevel(4), 1.5f);
  EXPECT_EQ(KeyValueLookup(record.states, "MaxHp").Value(), 7);

  // In turn: a list one short, a number beyond int, a pair without its value, and a bare text in
  // place of a pair.
  for (const char* faulty : {R"({"cost": [10, 5]})", R"({"cost": [10, 5, 3000000000]})",
                             R"({"states": [["MaxHp"]]})", R"({"states": ["MaxHp"]})"}) {
    EXPECT_THROW(Parse(faulty), engine::DataError) << faulty;
  }
}

}  // namespace
}  // namespace game
