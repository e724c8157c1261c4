/*
 * Checks what the data templates work out from their fields: texts in the player's language,
 * monster attributes and cooldowns, item descriptions, recipe lookups and the experience table.
 * Most tests build small templates by hand, link them by address and compare whole strings or
 * lists. The language, the scripted random numbers and the loaded data are shared state, so the
 * fixture releases the singletons after each test and the order of calls inside a test matters.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/level_table.h"
#include "core/data/monster_template.h"
#include "core/data/recipes.h"
#include "core/data/skill_template.h"
#include "core/text/language.h"
#include "engine/data/settings.h"
#include "engine/scene/runtime.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class TemplatesTest : public testing::Test {
 protected:
  ~TemplatesTest() override { ReleaseSingletons(); }

  static void Speak(LanguageType language) {
    LanguageManager::GetInstance().SetLanguageType(language);
  }

  engine::Runtime runtime;
  engine::Settings settings;
};

// Chinese takes the plain field and ignores the "?" entry. Elsewhere the first entry for the
// language wins, so "Strike" beats "Hit", and an empty entry counts as found, which leaves the
// Japanese name empty. Without an entry the plain field is used; the row has none, so its name is
// empty.
TEST_F(TemplatesTest, SpeakThePlayersLanguage) {
  SkillTemplate skill;
  skill.name = "重击";
  skill.globalNames = {{LanguageType::CN, "?"},
                       {LanguageType::EN, "Strike"},
                       {LanguageType::EN, "Hit"},
                       {LanguageType::JP, ""}};
  // Level 2 takes the second value of the table after the tilde. The Italian text brings no table
  // and borrows the 20 from this one. Spaces come out as non-breaking ones.
  skill.description = "造成 {a}~a:10,20";
  skill.globalDescriptions = {{LanguageType::EN, "Deals {a} damage~a:ten,twenty"},
                              {LanguageType::IT, "Infligge {a} danni"}};
  WorldBossTemplate boss;
  boss.spawnDialogue = "来了";
  boss.spawnDialogues = {{LanguageType::EN, "Here I am"}};
  ArtifactStateInfo row;
  row.globalNames = {{LanguageType::EN, "Root"}};

  const struct {
    LanguageType language;
    const char* name;
    const char* description;
    const char* boss;
    const char* row;
  } kCases[] = {
      {LanguageType::CN, "重击", "造成\u00a020", "来了", ""},
      {LanguageType::EN, "Strike", "Deals\u00a0twenty\u00a0damage", "Here I am", "Root"},
      {LanguageType::JP, "", "造成\u00a020", "来了", ""},
      {LanguageType::RU, "重击", "造成\u00a020", "来了", ""},
      {LanguageType::IT, "重击", "Infligge\u00a020\u00a0danni", "来了", ""},
  };
  for (const auto& [language, name, description, dialogue, row_name] : kCases) {
    Speak(language);
    EXPECT_EQ(skill.GetName(), name);
    EXPECT_EQ(skill.GetLevelDescription(2), description);
    EXPECT_EQ(boss.GetSpawnDialogue(), dialogue);
    EXPECT_EQ(row.GetName(), row_name);
  }
}

TEST_F(TemplatesTest, SkillsSaySomething) {
  SkillTemplate skill;
  skill.name = "重击";
  Speak(LanguageType::EN);
  // Without any dialogue the skill calls its own name with an exclamation mark.
  EXPECT_EQ(skill.GetSkillDialogue(), "重击!");
  skill.skillDialogues = {"一", "二", "三"};
  // Scripts the next whole number drawn, which serves as the index: 2 picks the third line.
  runtime.random.ScriptWhole({2});
  EXPECT_EQ(skill.GetSkillDialogue(), "三");

  // Where there is one line only, nothing is drawn.
  skill.globalSkillDialogues = {{LanguageType::EN, "Take this"}};
  runtime.random.ScriptWhole({1});
  EXPECT_EQ(skill.GetSkillDialogue(), "Take this");
  // The scripted 1 is still waiting because the single English line drew nothing; it now picks the
  // second Chinese line.
  Speak(LanguageType::CN);
  EXPECT_EQ(skill.GetSkillDialogue(), "二");
}

TEST_F(TemplatesTest, MonstersBringAttributesAndSkills) {
  SkillTemplate skill;
  skill.coolTime = {6, 1, 0.5f};
  MonsterTemplate monster;
  monster.states = {{StateType::MaxHp, 10}, {StateType::MaxHp, 20}};
  monster.mobSkillDetails = {{&skill, 3}, {&skill, 4}};

  // Of two entries for one state the later wins. The dictionary is kept after the first call, so
  // clearing the list does not change it.
  EXPECT_EQ(monster.GetStateDictionary().Find(StateType::MaxHp)->Value(), 20);
  monster.states.clear();
  EXPECT_EQ(monster.GetStateDictionary().size(), 1u);

  const std::vector<CombatSkillData> skills = monster.BuildCombatSkills();
  // The same skill listed twice is not merged: its counter stands at 8 for level 3 and at 9.5 for
  // level 4.
  ASSERT_EQ(skills.size(), 2u);
  EXPECT_EQ(skills[0].skillCoolDownCounter.Value(), 8);
  EXPECT_EQ(skills[1].skillCoolDownCounter.Value(), 9.5f);
}

// Gives the description tests a gem, a skill and an item that live as long as the test, since the
// templates point to them by address.
class ItemDescriptionTest : public TemplatesTest {
 protected:
  ItemDescriptionTest() {
    gem.name = "宝石";
    skill.name = "重击";
    skill.index = 7;
    item.itemType = ItemType::Supplies;
    Speak(LanguageType::CN);
  }
  // The hook is static and would otherwise still be set for the tests that follow.
  ~ItemDescriptionTest() override { ItemTemplate::skillLearnStatus = nullptr; }

  // The amount runs from base to base + extra, so 3 and 2 read as 3-5.
  DropInfoWeightValue Gem(int weight, int base, int extra, bool bound = false) const {
    return {&gem, weight, base, extra, bound};
  }

  ItemTemplate gem;
  SkillTemplate skill;
  ItemTemplate item;
};

// Shares are weights within the group: 1 of 32 is 3.125%, shown as 3.12%, and 31 of 32 is shown as
// 96.88%. The group's own chance of 0.5 only adds the word for random, while its single entry
// still reads 100.00%. An amount of 0 to 1 is written as x1. Thousands are separated for a lone
// sure item but not in a list, and an empty group writes nothing.
TEST_F(ItemDescriptionTest, ListsWhatABoxHolds) {
  const std::string name = "<color=#616161FF>宝石</color>";
  const struct {
    ObtainInfoValue group;
    bool rates;
    std::string text;
  } kCases[] = {
      {{1, {Gem(1, 0, 1)}}, true, "-获得 [" + name + " x1]"},
      {{1, {Gem(1, 1000, 0)}}, true, "-获得 [" + name + " x1,000]"},
      {{1, {Gem(1, 3, 2, true)}}, true, "-获得 [<color=#616161FF>宝石[绑定]</color> 3-5]"},
      {{0.5f, {Gem(1, 1, 0)}}, true, "-随机 获得1种\n [" + name + " x1] 100.00%"},
      {{1, {Gem(1, 1000, 0), Gem(31, 2, 3)}},
       true,
       "-获得1种\n [" + name + " x1000] 3.12%\n [" + name + " 2-5] 96.88%"},
      {{1, {Gem(1, 1, 0), Gem(1, 1, 0)}},
       false,
       "-获得1种\n [" + name + " x1]\n [" + name + " x1]"},
      {{1, {}}, true, ""},
  };
  for (const auto& [group, rates, text] : kCases) {
    item.suppliesDetail.dropItemValues = {group};
    item.suppliesDetail.showRate = rates;
    EXPECT_EQ(item.GetFullDescription(), text);
  }
  item.suppliesDetail.hideContent = true;
  item.description = "  一个盒子\n";
  // With the content hidden just the description is left, trimmed at both ends.
  EXPECT_EQ(item.GetFullDescription(), "一个盒子");
}

TEST_F(ItemDescriptionTest, TellsWhichSkillsItTeaches) {
  item.suppliesDetail.skillUnlockDetails = {{100, &skill, 3}, {100, &skill, 4}};
  // An item without a name of its own is called after the first skill it teaches.
  EXPECT_EQ(item.GetName(), "重击 Lv.3");
  EXPECT_EQ(item.GetFullDescription(), "使用后解锁 [重击 Lv.3]\n使用后解锁 [重击 Lv.4]");

  // The mark of a skill stands on the line after it.
  ItemTemplate::skillLearnStatus = [](int index, int level) { return index == 7 ? 5 - level : -1; };
  EXPECT_EQ(item.GetFullDescription(),
            "使用后解锁 [重击 Lv.3]\n<color=#f33>[已学习]</color>"
            "使用后解锁 [重击 Lv.4]\n<color=#59C134>[未学习]</color>");
}

TEST_F(ItemDescriptionTest, NamesTheBossItSummons) {
  WorldBossTemplate boss;
  boss.name = "石王";
  boss.level = 30;
  item.suppliesDetail.hideContent = true;
  // The entry without a boss writes no line. Hiding the content does not hide the summons, which
  // come before the description.
  item.suppliesDetail.bossSummonDetails = {{&boss, 60}, {nullptr, 60}};
  item.description = "敲响它";
  EXPECT_EQ(item.GetFullDescription(), "- 召唤[Lv.30 石王]\n- 掉率提升 30%\n敲响它");
}

TEST_F(TemplatesTest, RecipesTellWhatAnItemIsGoodFor) {
  ItemTemplate wood, shield;
  wood.itemType = ItemType::Item;
  wood.index = 5;
  EquipmentTemplate sword;
  // Shares index 5 with the wood on purpose. The lookup for 5 still names each product once and in
  // recipe order, although the first recipe lists wood twice.
  sword.index = 5;
  auto data = std::make_unique<DataTemplate>();
  data->combineTargetDetails = {
      {0, &shield, 1, 0, true, {{&wood, 1}, {&wood, 2}}},
      {1, &sword, 1, 0, false, {{&wood, 1}}},
      {2, &shield, 1, 0, false, {{&sword, 1}}},
  };
  ScriptObjectManager::GetInstance().SetDataTemplate(std::move(data));
  const CombineManager& recipes = CombineManager::GetInstance();
  EXPECT_THAT(recipes.GetCraftList(5), ElementsAre(&shield, &sword));
  EXPECT_THAT(recipes.GetCraftList(6), IsEmpty());
  EXPECT_EQ(recipes.GetCombineTargetDetail(2)->index.Value(), 2);
  for (const int index : {-1, 3}) EXPECT_EQ(recipes.GetCombineTargetDetail(index), nullptr);
}

// Level 0 is treated like level 1. Past 70 comes the largest std::int64_t, which keeps a next
// level out of reach. The value for 70 already exceeds 32 signed bits.
TEST(LevelTable, GivesTheExperienceOfEachLevel) {
  const std::pair<int, std::int64_t> kCases[] = {
      {0, 24}, {1, 24}, {12, 2385}, {40, 3325358}, {70, 2293944892}, {71, 9223372036854775807}};
  for (const auto& [level, exp] : kCases) EXPECT_EQ(GetLevelUpExp(level), exp);
}

}  // namespace
}  // namespace game
