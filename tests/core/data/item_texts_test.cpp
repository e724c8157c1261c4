/*
 * Pins the forging tables and display texts of ItemTexts to worked values. The ForgeTables tests
 * call its static methods on templates built on the spot and set up no engine; they cover forge
 * steps, repair prices, hunting values and the states a piece adds. The ItemTextsTest fixture
 * supplies what the text methods lean on: a scratch file of state names, a runtime, settings, and
 * a release of the singletons after each test. The language is shared state, so tests whose
 * wording depends on it set it before they ask.
 */
#include "core/data/item_texts.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "../../engine/data/scratch_folder.h"
#include "core/data/item_template.h"
#include "core/text/language.h"
#include "engine/data/files.h"
#include "engine/data/settings.h"
#include "engine/scene/runtime.h"
#include "proto/game_data.pb.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::Pair;

// Levels outside the table are clamped: 99 gives the row of 15, and -1 gives the scale, fixed
// value and rate of level 0. A slot that is not known keeps the scale of its level but gets zero
// for the fixed value, rate, materials and power.
TEST(ForgeTables, FollowSlotAndLevel) {
  const struct {
    EquipmentSlotType slot;
    int level;
    float scale, fixed, rate;
    int materials;
    float power;
  } kCases[] = {
      {EquipmentSlotType::MainHands, 5, 1.375f, 0, 1, 3, 10},
      {EquipmentSlotType::MainHands, 6, 1.45f, 0, 0.4f, 3, 10},
      {EquipmentSlotType::SubHands, 8, 1.65f, 8, 0.1f, 3, 5},
      {EquipmentSlotType::Hat, 3, 1.225f, 3, 0.4f, 2, 1.5f},
      {EquipmentSlotType::Armor, 3, 1.225f, 3, 1, 2, 2.5f},
      {EquipmentSlotType::Ring, 0, 1, 0, 0.4f, 1, 1},
      {EquipmentSlotType::Gloves, 5, 1.375f, 5, 0.1f, 2, 1.25f},
      {EquipmentSlotType::Pet, 15, 3, 15, 0.05f, 3, 7},
      // What other players may send.
      {EquipmentSlotType::Pet, 99, 3, 15, 0.05f, 3, 7},
      {EquipmentSlotType::Pet, -1, 1, 0, 0.4f, 3, 7},
      {EquipmentSlotType::UnKnow, 3, 1.225f, 0, 0, 0, 0},
      {static_cast<EquipmentSlotType>(-1), 3, 1.225f, 0, 0, 0, 0},
  };
  for (const auto& [slot, level, scale, fixed, rate, materials, power] : kCases) {
    SCOPED_TRACE(testing::Message() << static_cast<int>(slot) << " at " << level);
    const ForgeStep step = ItemTexts::GetForgeStep(slot, level);
    EXPECT_EQ(step.forgeScale, scale);
    // Compared with a tolerance, since subtracting 1 from a rounded float such as 1.45f need not
    // give exactly the bits that the code under test holds.
    EXPECT_FLOAT_EQ(step.addForgeScale, scale - 1);
    EXPECT_EQ(step.forgeFixedValue, fixed);
    EXPECT_EQ(step.forgeRate, rate);
    EXPECT_EQ(step.forgeNumber, materials);
    EXPECT_EQ(step.powerRate, power);
  }
  // The material goes up by one item per ten levels: 69 / 10 is 6, and 5 + 6 gives item 11. Levels
  // below 1 and from 70 on give 0.
  const std::pair<int, int> kMaterials[] = {{-1, 0}, {0, 0},   {1, 5}, {9, 5},
                                            {10, 6}, {69, 11}, {70, 0}};
  for (const auto& [level, item] : kMaterials) {
    EXPECT_EQ(ItemTexts::GetForgeMaterial(level), item) << level;
  }
}

// With material the price is a quarter, cut down to a whole number: 1750 / 4 = 437.5 becomes 437.
// It does not sink below 1, as the level 1 ring shows. An unknown slot or the Gem rarity has no
// price, which is an empty optional and not 0.
TEST(ForgeTables, PriceRepairs) {
  const struct {
    EquipmentSlotType slot;
    ItemRarity rarity;
    int level;
    std::optional<int> alone, withMaterial;
  } kCases[] = {
      {EquipmentSlotType::MainHands, ItemRarity::Legend, 40, 1280, 320},
      {EquipmentSlotType::Gloves, ItemRarity::Epic, 50, 1750, 437},
      {EquipmentSlotType::Ring, ItemRarity::Normal, 1, 1, 1},
      {EquipmentSlotType::UnKnow, ItemRarity::Normal, 1, {}, {}},
      {EquipmentSlotType::Ring, ItemRarity::Gem, 1, {}, {}},
  };
  for (const auto& [slot, rarity, level, alone, withMaterial] : kCases) {
    EquipmentTemplate piece;
    piece.equipmentType = slot;
    piece.rarity = rarity;
    piece.level = level;
    EXPECT_EQ(ItemTexts::GetRepairPrice(piece, false), alone);
    EXPECT_EQ(ItemTexts::GetRepairPrice(piece, true), withMaterial);
  }
}

TEST(ForgeTables, GiveTheHuntingValue) {
  const struct {
    EquipmentSlotType slot;
    int level;
    ItemRarity rarity;
    int forged;
    float value;
  } kCases[] = {
      {EquipmentSlotType::Ring, 20, ItemRarity::Rare, 0, 4},
      {EquipmentSlotType::MainHands, 30, ItemRarity::Epic, 5, 460},
      {EquipmentSlotType::Armor, 45, ItemRarity::Legend, 10, 210},
      {EquipmentSlotType::Pet, 10, ItemRarity::SuperRare, 15, 100.80000305f},
      {EquipmentSlotType::MainHands, 1, ItemRarity::Normal, 0, 0},
  };
  for (const auto& [slot, level, rarity, forged, value] : kCases) {
    EquipmentTemplate piece;
    piece.equipmentType = slot;
    piece.level = level;
    piece.rarity = rarity;
    // Exact equality, so regrouping the float arithmetic can fail this by the last digit. The
    // expected 100.80000305f is simply the float nearest to 100.8.
    EXPECT_EQ(ItemTexts::GetHuntingValue(piece, forged), value);
  }
}

// Unwraps the values into plain pairs that the matchers can compare. The order of the states is
// kept, and ElementsAre checks it too.
std::vector<std::pair<StateType, int>> StatesOf(const EquipmentTemplate& piece,
                                                const EncryptionItemData& item) {
  std::vector<std::pair<StateType, int>> states;
  for (const auto& [type, value] : ItemTexts::GetEquipmentStates(piece, item)) {
    states.emplace_back(type, value.Value());
  }
  return states;
}

// At level 5 the scale is 1.375 and 5 is added, so Block becomes 4 * 1.375 + 5 = 10.5. The
// main-hand piece leaves MinAttack and MaxAttack out of the result. Dodge is rolled, not forged
// up: 5 * 1.375 alone would already exceed the expected 6.
TEST(ForgeTables, GiveWhatAPieceAdds) {
  EquipmentTemplate piece;
  piece.equipmentType = EquipmentSlotType::MainHands;
  piece.mainState = {{StateType::MinAttack, 3}, {StateType::MaxAttack, 5}, {StateType::Block, 4}};
  piece.subState = {{StateType::Dodge, 5, 3}};
  EncryptionItemData item{.ItemParam = 5, .ItemExtraValue2 = 5};
  // 10.5 goes to the even side on a weapon, up on everything else.
  EXPECT_THAT(StatesOf(piece, item),
              ElementsAre(Pair(StateType::Block, 10), Pair(StateType::Dodge, 6)));
  // The broken piece loses its rolled Dodge and keeps the forged main states: 3 * 1.375 + 5 =
  // 9.125 gives 9, and 5 * 1.375 + 5 = 11.875 gives 12.
  piece.equipmentType = EquipmentSlotType::SubHands;
  item.IsBroken = true;
  EXPECT_THAT(StatesOf(piece, item),
              ElementsAre(Pair(StateType::MinAttack, 9), Pair(StateType::MaxAttack, 12),
                          Pair(StateType::Block, 11)));
}

TEST(ForgeTables, UnpackRolledValues) {
  EquipmentTemplate piece;
  piece.subState = {{StateType::Dodge, 5, 3}, {StateType::Block, 10, 2}, {StateType::Mana, 1, 4}};
  // One number carries the rolls of a whole piece. Zero stands for the best roll, base plus range:
  // 5 + 3, 10 + 2 and 1 + 4. A negative number is read the same way.
  EXPECT_THAT(ItemTexts::DecodeSubStateValues(piece, 0), ElementsAre(8, 12, 5));
  // 15 takes the first value down to its base and leaves the others at their best; 53 lowers the
  // first two, to 6 and 11.
  EXPECT_THAT(ItemTexts::DecodeSubStateValues(piece, 15), ElementsAre(5, 12, 5));
  EXPECT_THAT(ItemTexts::DecodeSubStateValues(piece, 53), ElementsAre(6, 11, 5));
  EXPECT_THAT(ItemTexts::DecodeSubStateValues(piece, -5), ElementsAre(8, 12, 5));
  // A negative range still yields one value per state, not an empty list.
  piece.subState = {{StateType::Dodge, 5, -1}};
  EXPECT_THAT(ItemTexts::DecodeSubStateValues(piece, 53), ElementsAre(-3));
}

// Members are built in order, and the scratch folder comes first so that it outlives everything
// that reads from it. Files is optional because it is opened in the constructor body, once the
// names have been written.
class ItemTextsTest : public testing::Test {
 protected:
  ItemTextsTest() {
    folder.Write("data/enum_names.json", R"({"stateType": [
      ["HitRate", "命中"], ["Defence", "防御"], ["CriticalDamage", "暴伤"]]})");
    files.emplace(folder.Path(""));
  }
  // Runs before the members are destroyed, so the singletons go while runtime, settings and files
  // still exist.
  ~ItemTextsTest() override { ReleaseSingletons(); }

  engine::ScratchFolder folder;
  engine::Runtime runtime;
  engine::Settings settings;
  std::optional<engine::Files> files;
  // Bound before the constructor body writes the names, so fetching the instance must not depend
  // on that file.
  const ItemTexts& texts = ItemTexts::GetInstance();
};

TEST_F(ItemTextsTest, ColourByRarityAndDifficulty) {
  const char* kRarities[] = {"616161FF", "00AAFFFF", "BB33FFFF", "FF33FFFF", "FFAA00FF",
                             "FF3333FF", "5AC234FF", "849AE3FF", "616161FF"};
  // The index is the number of the rarity; 8 gets the same grey as 0.
  for (int i = 0; i < 9; ++i) {
    EXPECT_EQ(texts.GetRarityColor(static_cast<ItemRarity>(i)).ToHex(), kRarities[i]) << i;
  }
  EXPECT_EQ(texts.ColorizeByRarity(ItemRarity::Rare, "剑"), "<color=#00AAFFFF>剑</color>");

  const struct {
    int difficulty;
    const char* colour;
    const char* english;
    const char* other;
  } kDifficulties[] = {
      {-1, "616161FF", "-1", "未知"},
      {0, "00AAFFFF", "Easy", "简单"},
      {3, "FFAA00FF", "ExtremelyHard", "极难"},
      {4, "FF3333FF", "Master", "大师"},
      {5, "616161FF", "5", "未知"},
  };
  // English falls back to the bare number for an unknown difficulty, the other language to a fixed
  // word. Japanese shows the Chinese names here.
  for (const auto& [number, colour, english, other] : kDifficulties) {
    const auto difficulty = static_cast<DifficultyLevel>(number);
    EXPECT_EQ(texts.GetDifficultyColor(difficulty).ToHex(), colour);
    LanguageManager::GetInstance().SetLanguageType(LanguageType::EN);
    EXPECT_EQ(texts.GetDifficultyName(difficulty), english);
    LanguageManager::GetInstance().SetLanguageType(LanguageType::JP);
    EXPECT_EQ(texts.GetDifficultyName(difficulty), other);
  }
}

TEST_F(ItemTextsTest, WriteAttributes) {
  LanguageManager::GetInstance().SetLanguageType(LanguageType::CN);
  // A gain gets a plus, zero gets no sign and a loss brings its own minus. The percent sign
  // depends on the state: HitRate has one, Defence does not.
  EXPECT_EQ(texts.FormatStateLine(StateType::HitRate, 5), "命中: +5%");
  EXPECT_EQ(texts.FormatStateLine(StateType::HitRate, 0), "命中: 0%");
  EXPECT_EQ(texts.FormatStateLine(StateType::Defence, -3), "防御: -3");
  // The line of a role shows a total, so it has no plus, and CriticalDamage counts from 200: 50 is
  // shown as 250%.
  EXPECT_EQ(texts.FormatRoleStateLine(StateType::CriticalDamage, 50), "暴伤: 250%");
  EXPECT_EQ(texts.FormatRoleStateLine(StateType::Defence, 7), "防御: 7");
  EXPECT_EQ(texts.FormatStateRangeLine(StateType::HitRate, 3), "命中: 3-?%");
  EXPECT_EQ(texts.FormatUnknownStateLine(StateType::Defence), "防御: +?");

  JobSkinInfo skin;
  skin.combatState = {{StateType::HitRate, 1}, {StateType::Defence, 2}};
  EXPECT_EQ(skin.GetStatesText(), "命中: +1%,防御: +2");
}

// The second number is written only where it is greater than the first: 3 and 5 give +3|5, while 5
// and 3 give +5. Two zeros give no text, except that a broken piece still shows its red +0. The
// colour wraps the first number alone.
TEST_F(ItemTextsTest, MarkForgedPieces) {
  const struct {
    int shown, valued;
    const char* plain;
    const char* broken;
  } kCases[] = {
      {0, 0, "", "<color=#f33>+0</color>"},
      {0, 2, "+0|2", "<color=#f33>+0</color>|2"},
      {3, 5, "+3|5", "<color=#f33>+3</color>|5"},
      {5, 3, "+5", "<color=#f33>+5</color>"},
  };
  for (const auto& [shown, valued, plain, broken] : kCases) {
    proto::ItemData data;
    data.set_itemextravalue(shown);
    data.set_itemextravalue2(valued);
    for (const bool isBroken : {false, true}) {
      data.set_isbroken(isBroken);
      // Taken anew for each flag, because the formatters for snapshots and for raw data must agree
      // on the same state.
      const ItemSnapshot item = RoleSnapshotBuilder::GetInstance().FromItemData(data);
      EXPECT_EQ(texts.FormatForgeLevel(*item), plain);
      EXPECT_EQ(texts.FormatDataForgeLevel(data), plain);
      EXPECT_EQ(texts.FormatForgeLevelShowBroken(*item), isBroken ? broken : plain);
      EXPECT_EQ(texts.FormatDataForgeLevelShowBroken(data), isBroken ? broken : plain);
    }
  }
}

}  // namespace
}  // namespace game
