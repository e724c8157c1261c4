/*
 * Reads JSON texts into records declared with FIELDS and checks both the values and the wording of
 * faults. ReadText is the way in: it wraps the text in a Document, lets Read fill a value that
 * starts with its defaults, and hands along a Registry if there is one. The last part adds a Read
 * of its own for a record that points into such a registry.
 */
#include "engine/data/read.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/data/fields.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::Pair;

// Names are matched exactly, so "Rare" is read and "rare" is a fault.
ENUMERATION(Rarity, Common, Rare)

struct Drop {
  std::string item;
  float chance = 0.5f;

  FIELDS(item, chance)
};

// Has a field for each kind of value the reader is tested with. The defaults matter, since a field
// that the text leaves out or sets to null keeps its own.
struct Monster {
  std::string name;
  int level = 1;
  std::uint8_t stars = 0;
  std::int64_t experience = 0;
  bool boss = false;
  Rarity rarity = Rarity::Common;
  Vec2 size;
  Vec3 home;
  Colour colour;
  std::vector<Drop> drops;
  std::vector<std::pair<int, std::string>> titles;

  FIELDS(name, level, stars, experience, boss, rarity, size, home, colour, drops, titles)
};

template <class T>
T ReadText(std::string_view text, const Registry* registry = nullptr) {
  // The name given here opens the message of each fault, which the test of faults relies on.
  const Document document("monsters.json", text);
  T value;
  Read(document.source(registry), value);
  return value;
}

TEST(Read, FillsRecords) {
  // 9007199254740993 is 2^53 + 1, which a double cannot hold, so it arrives intact only if whole
  // numbers are not read by way of one. 255 is the most that stars can take, and the null leaves
  // level at 1.
  const Monster slime = ReadText<Monster>(R"({
    "name": "史莱姆", "stars": 255, "experience": 9007199254740993, "boss": true, "rarity": "Rare",
    "size": [1.5, 2], "home": [1, 2, 3], "colour": "#ff000080", "level": null,
    "drops": [{"item": "jelly"}, {"item": "crown", "chance": 0.25}],
    "titles": [[2, "first"], [1, "second"]]
  })");
  EXPECT_EQ(slime.name, "史莱姆");
  EXPECT_EQ(slime.level, 1);
  EXPECT_EQ(slime.stars, 255);
  EXPECT_EQ(slime.experience, 9007199254740993);
  EXPECT_TRUE(slime.boss);
  EXPECT_EQ(slime.rarity, Rarity::Rare);
  EXPECT_EQ(slime.size, (Vec2{1.5f, 2}));
  EXPECT_EQ(slime.home, (Vec3{1, 2, 3}));
  EXPECT_EQ(slime.colour, *Colour::FromHex("ff000080"));
  ASSERT_EQ(slime.drops.size(), 2u);
  EXPECT_EQ(slime.drops[0].chance, 0.5f);
  EXPECT_EQ(slime.drops[1].chance, 0.25f);
  EXPECT_THAT(slime.titles, ElementsAre(Pair(2, "first"), Pair(1, "second")));
}

TEST(Read, TellsFilePlaceAndFieldOfAFault) {
  // The numbers lie just outside their types: 2147483648 is one more than an int holds,
  // 9223372036854775808 one more than 64 bits with a sign, and 1e39 exceeds the largest float,
  // about 3.4e38. Places count from 0, so drops[1] is the second drop.
  const std::pair<const char*, const char*> kFaults[] = {
      {R"({"nmae": "slime"})", "nmae: unknown field"},
      {R"({"drops": [{}, {"item": "a", "chanse": 1}]})", "drops[1].chanse: unknown field"},
      {R"({"name": 1})", "name: a text is wanted"},
      {R"({"level": "1"})", "level: a whole number is wanted"},
      {R"({"level": 1.5})", "level: a whole number is wanted"},
      {R"({"level": 2147483648})", "level: the number is out of range"},
      {R"({"stars": -1})", "stars: the number is out of range"},
      {R"({"experience": 9223372036854775808})", "experience: the number is out of range"},
      {R"({"boss": 1})", "boss: true or false is wanted"},
      {R"({"rarity": "rare"})", "rarity: unknown name \"rare\""},
      {R"({"size": [1]})", "size: a list of two numbers is wanted"},
      {R"({"home": [1, "2"]})", "home[1]: a number is wanted"},
      {R"({"home": [1, 1e39]})", "home[1]: the number is out of range"},
      {R"({"colour": "red"})", "colour: a colour like \"#rrggbb\" is wanted"},
      {R"({"drops": {"item": "a"}})", "drops: a list is wanted"},
      {R"({"drops": ["a"]})", "drops[0]: a record is wanted"},
      {R"({"titles": [[1, "a", 2]]})", "titles[0]: a list of two is wanted"},
      {"[]", "a record is wanted"},
      {R"({"name": "a)",
       "parse error at line 1, column 12: syntax error while parsing value - invalid string: "
       "missing closing quote; last read: '\"a'"},
  };
  for (const auto& [text, message] : kFaults) {
    try {
      ReadText<Monster>(text);
      ADD_FAILURE() << text << " was read";
    } catch (const DataError& fault) {
      EXPECT_EQ(fault.what(), "monsters.json: " + std::string(message));
    }
  }
}

// Records that refer to others, as the game's own data does.
struct Items : Registry {
  std::vector<std::string> names;
};
struct ItemReference {
  // Points into Items::names, so it holds only while that list lives and is not changed in size.
  const std::string* item = nullptr;
};
// Stands in the namespace of ItemReference, where argument-dependent lookup finds it when a list
// of references is read.
void Read(const Source& source, ItemReference& value) {
  const Items& items = source.Lookup<Items>();
  const auto found = std::find(items.names.begin(), items.names.end(), source.Text());
  // Fail throws, so the end of the list is never dereferenced below.
  if (found == items.names.end()) source.Fail("there is no such item");
  value.item = &*found;
}

TEST(Read, LooksUpWhatTheCallerHandsAlong) {
  Items items;
  items.names = {"jelly", "crown"};
  using References = std::vector<ItemReference>;
  // Compares addresses: the record must refer to the entry in items itself, not to a copy with the
  // same text.
  EXPECT_EQ(ReadText<References>(R"(["crown"])", &items)[0].item, &items.names[1]);
  EXPECT_THROW(ReadText<References>(R"(["sword"])", &items), DataError);
  // Without a registry the lookup is a fault of the data like any other, not a null pointer
  // followed.
  EXPECT_THROW(ReadText<References>(R"(["crown"])"), DataError);
}

}  // namespace
}  // namespace engine
