/*
 * Checks the text that SkillIntroDialog puts together for a skill at a given level: costs,
 * description, passive bonuses and cooldown. The skill is built by hand, so the numbers can be
 * followed.
 */
#include "screens/character/skill_intro.h"

#include <gtest/gtest.h>

#include <string>

#include "core/data/skill_template.h"
#include "core/text/language.h"
#include "engine/text/texts.h"
#include "engine/ui/input.h"
#include "support/test_client.h"

namespace game {
namespace {

class SkillIntroTest : public testing::Test {
 protected:
  SkillIntroTest() {
    LanguageManager::GetInstance().SetLanguageType(LanguageType::CN);
    skill.name = "重击";
    // The list after the tilde holds the value of a for each level, so level 2 reads 20.
    skill.description = "{a}~a:10,20,30,40";
  }

  // The text without what only colours it.
  std::string Text(int level) {
    dialog.Show(&skill, level);
    return dialog.txDesc->text();
  }

  TestClient client;
  SkillIntroDialog& dialog = SkillIntroDialog::GetInstance();
  SkillTemplate skill;
};

TEST_F(SkillIntroTest, TellsWhatALevelBringsAndTheNext) {
  // The first number holds at level 1 and the second is added for each level after it. By level 4
  // the third has been added once: 10 + 3 * 5 + 1 = 26, and 6 - 3 * 0.5 + 0.125 = 4.625 seconds.
  skill.costList = {{SkillCostType::MP, {10, 5, 1}}, {SkillCostType::HPCurrentPercent, {2}}};
  skill.coolTime = {6.0f, -0.5f, 0.125f};
  EXPECT_EQ(Text(2),
            "消耗: 魔力值 15,当前生命值 2%\n[Lv.2]\n20\n\n[下一等级 Lv.3]\n30\n\n"
            "<color=#f33>冷却时间:5.50s</color>\n");
  EXPECT_EQ(Text(4),
            "消耗: 魔力值 26,当前生命值 2%\n[Lv.4]\n40\n\n<color=#f33>冷却时间:4.62s</color>\n");
  // Not learned yet.
  EXPECT_EQ(Text(0),
            "消耗: 魔力值 10,当前生命值 2%\n[Lv.1]\n10\n\n<color=#f33>冷却时间:6.00s</color>\n");
  EXPECT_EQ(dialog.txTitle->text(), "重击");
  EXPECT_EQ(dialog.txSkillType->text(), "主动");
}

TEST_F(SkillIntroTest, ListsThePassiveBonuses) {
  skill.skillUseType = SkillUseType::Passive;
  // An empty entry must add no line.
  skill.stateTransDetails.emplace_back();
  EXPECT_EQ(Text(4), "[Lv.4]\n40\n\n\n");
  // 5 + 3 * 1 = 8 at level 4.
  skill.passives = {{StateType::Critical, {5, 1, 0}}};
  EXPECT_EQ(Text(4), "[Lv.4]\n40\n暴击 <b><size=42><color=#14CC14>+8%</color></size></b>\n\n");
  EXPECT_EQ(dialog.txSkillType->text(), "被动");
  skill.skillUseType = SkillUseType::Charge;
  Text(4);
  skill.skillUseType = SkillUseType{3};
  Text(4);
  EXPECT_EQ(dialog.txSkillType->text(), "辅助");

  // Without a skill the dialog keeps what it showed before.
  dialog.Show(nullptr, 1);
  EXPECT_EQ(dialog.txTitle->text(), "重击");
  engine::Click(*dialog.btClose);
  EXPECT_FALSE(dialog.object().shown());
}

}  // namespace
}  // namespace game
