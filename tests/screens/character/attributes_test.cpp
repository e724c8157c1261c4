/*
 * Tests the attribute panel, the skill list and the page of a single skill. Most tests run a
 * TestClient without a server: they set up a role by hand, click, look at what was sent, and pass
 * in the server's answers with Receive. Changes to the role reach the screens because the fixture
 * and RoleStateManager share one profile. The last test uses a Player with a local server instead,
 * since there a reward has to travel the whole way. Expected texts are Chinese, so the fixture
 * sets that language.
 */
#include <gmock/gmock.h>

#include <memory>
#include <vector>

#include "core/data/data_store.h"
#include "core/data/job_template.h"
#include "core/data/level_table.h"
#include "core/data/skill_template.h"
#include "core/text/language.h"
#include "engine/text/texts.h"
#include "engine/ui/input.h"
#include "proto/message_ids.h"
#include "screens/character/attribute_panel.h"
#include "screens/character/skill_detail.h"
#include "screens/character/skill_panel.h"
#include "screens/hud/in_game_panel.h"
#include "server/hero/rewards.h"
#include "stores/roles.h"
#include "stores/skills.h"
#include "support/player.h"
#include "support/see.h"
#include "support/test_client.h"
#include "ui/confirm_dialog.h"
#include "ui/item_pool.h"

namespace game {
namespace {

using engine::Click;
using testing::ElementsAre;

class AttributesTest : public testing::Test {
 protected:
  AttributesTest() {
    client.Steps(100);  // past the opening picture
    LanguageManager::GetInstance().SetLanguageType(LanguageType::CN);
    role->id = 10001;
    role->job = 1;
    role->level = 10;
    role->unlockLevel = 10;
    // Tests change this same object later, for instance its soul power, without setting it again.
    RoleStateManager::GetInstance().SetCurrentRole(role);
  }

  // Looks below the children of each top object of the scene and gives the first T it finds. It
  // throws when there is none, so callers get a reference they needn't check.
  template <class T>
  T& Panel() {
    for (const auto& top : client.runtime.scene.tops()) {
      for (std::size_t i = 0; i < top->child_count(); ++i) {
        if (T* found = top->child(i).Find<T>()) return *found;
      }
    }
    throw engine::MissingObject("the scene has no " + engine::ClassName<T>());
  }

  TestClient client;
  RoleProfile role = std::make_shared<RoleProfileData>();
};

TEST_F(AttributesTest, PointsAreGatheredAndSentInOneGo) {
  RoleStatePanel& panel = Panel<RoleStatePanel>();
  panel.Show();
  client.Step();
  // Eleven points in all, two of them free for any attribute.
  EXPECT_EQ(panel.txAbility->text(), "11(<color=#F9D832>+2</color>)");
  EXPECT_FALSE(panel.btOk->object().shown());

  // Nine of their own, then two that any of the five could have had.
  for (int i = 0; i < 11; ++i) Click(*panel.btAddStr);
  EXPECT_EQ(panel.txAbility->text(), "0");
  EXPECT_FALSE(panel.btAddStr->usable());
  EXPECT_FALSE(panel.btAddMana->usable());
  // One point goes back from strength and into constitution, which leaves 10 and 1. Nothing is
  // sent before OK.
  Click(*panel.btSubStr);
  Click(*panel.btAddCons);
  EXPECT_THAT(panel.txStr->text(), testing::EndsWith("+10</color>)"));
  Click(*panel.btOk);
  const auto sent = client.Sent<proto::Int32Array2Data>(ERoleAddAbility);
  ASSERT_EQ(sent.size(), 1u);
  // Strength comes first and constitution fifth, all in one message.
  EXPECT_THAT(sent[0].values(), ElementsAre(10, 0, 0, 0, 1));
  for (const auto& button : {panel.btOk, panel.btCancel, panel.btSubStr}) {
    EXPECT_FALSE(button->usable());  // until the server has taken them
  }
  // This answer ends the wait. It brings no new attributes, so the role still has its points to
  // give.
  client.Receive(ECheckGems);
  EXPECT_FALSE(panel.btOk->object().shown());
  EXPECT_TRUE(panel.btAddStr->usable());
}

TEST_F(AttributesTest, SoulPowerHasItsCeilingsAndItsPrice) {
  RoleStatePanel& panel = Panel<RoleStatePanel>();
  panel.Show();
  client.Step();
  const ConfirmDialog& question = ConfirmDialog::GetInstance();
  // At level 10 a soul power of 17 can't be raised further, while 16 still can.
  role->unlockLevel = 17;
  Click(*panel.btUnlockLevel);
  EXPECT_FALSE(question.object().shown());
  role->unlockLevel = 16;
  Click(*panel.btUnlockLevel);
  ASSERT_TRUE(question.object().shown());
  EXPECT_THAT(question.txContent->text(), testing::HasSubstr("<sprite=20>"));  // soul stones help
  Click(*question.btOk);
  EXPECT_EQ(client.Sent(ERoleUnlockLevel).size(), 1u);
}

// The levels learned and opened, the role's soul power, and what the page makes of them.
struct LearnCase {
  int learned, unlocked, power;
  const char* tag;
  bool canLearn;
};

TEST_F(AttributesTest, ASkillSaysWhyItCantBeLearned) {
  SkillDetailDialog& dialog = SkillDetailDialog::GetInstance();
  SkillTemplate skill;
  // The entry at the learned level is the soul power the next level asks for. With one level
  // learned that is 5, so a power of 4 falls short in the third case though all four levels are
  // open.
  skill.learnLevels = {1, 5, 15, 30};
  const LearnCase cases[] = {{0, 0, 10, "Lv.1 未学习", false},
                             {0, 1, 1, "可以升级", true},
                             {1, 4, 4, "魂力不足", false},
                             {2, 2, 30, "Lv.3 未学习", false},
                             {4, 4, 30, "已满级", false}};
  for (const LearnCase& c : cases) {
    SCOPED_TRACE(c.tag);
    role->unlockLevel = c.power;
    RoleSkillSlot slot;
    slot.skillTemplate = &skill;
    slot.SkillLearnLevel = c.learned;
    slot.SkillUnlockLevel = c.unlocked;
    dialog.Show(slot);
    EXPECT_EQ(dialog.txTag->text(), c.tag);
    EXPECT_EQ(dialog.btUpgrade->usable(), c.canLearn);
  }
}

TEST_F(AttributesTest, AClosedLevelNamesWhatOpensIt) {
  RoleSkillSlot slot;
  // A real skill from the game's data, since the text names the book and the shelf that open a
  // level.
  slot.skillTemplate = ScriptObjectManager::GetInstance().GetSkillTemplate(1);
  const struct {
    int learned, unlocked;
    std::string opener;
  } kCases[] = {{1, 1, "需要书籍: 重击 Lv.2 (剑卫的书架)"},
                {2, 2, "需要书籍: 重击 Lv.4 (剑卫的书架)"},
                {1, 2, ""},
                {2, 4, "魂力需求: " + std::to_string(slot.skillTemplate->learnLevels[2].Value())},
                {4, 4, ""}};
  SkillDetailDialog& dialog = SkillDetailDialog::GetInstance();
  for (const auto& [learned, unlocked, opener] : kCases) {
    slot.SkillLearnLevel = learned;
    slot.SkillUnlockLevel = unlocked;
    dialog.Show(slot);
    EXPECT_EQ(dialog.txOpener->text(), opener);
  }
}

TEST_F(AttributesTest, ASkillIsSwitchedOffOnceASecond) {
  SkillDetailDialog& dialog = SkillDetailDialog::GetInstance();
  SkillTemplate skill;
  RoleSkillSlot slot;
  slot.skillTemplate = &skill;
  slot.SkillIndex = 7;
  slot.Disable = 1;
  dialog.Show(slot);
  EXPECT_EQ(dialog.txDisable->text(), "已禁用");
  // Showing a disabled skill sets the toggle without sending anything.
  EXPECT_TRUE(client.Sent(ERoleDisableSkill).empty());
  // The second click comes too soon and is ignored. Had it counted, the text would be back at the
  // disabled one.
  for (int i = 0; i < 2; ++i) Click(*dialog.tgDisable);
  EXPECT_EQ(dialog.txDisable->text(), "禁用");
  proto::RoleSkillValue now;
  now.set_skillindex(7);
  client.Receive(ERoleDisableSkill, now);
  client.EndOrder();
  // After the answer and these steps a click counts again and makes the second message.
  client.Steps(51);
  Click(*dialog.tgDisable);
  const auto sent = client.Sent<proto::Int32Data>(ERoleDisableSkill);
  ASSERT_EQ(sent.size(), 2u);
  EXPECT_EQ(sent[0].value(), 7);
}

// A text without room would be written too small to read.
TEST_F(AttributesTest, EachSkillHasRoomInItsRow) {
  RoleSkillPanel& skills = Panel<RoleSkillPanel>();
  skills.Show();
  // One pooled row is filled again for each skill and language, in place of scrolling through the
  // list.
  auto& row = UiItemPool::GetInstance().Get<UiSkillItem>(skills.uiSkillAdapter->uiSkillItemTemplate,
                                                         &skills.object());
  for (const auto& [word, language] : Members(LanguageType())) {
    LanguageManager::GetInstance().SetLanguageType(language);
    for (int index = 1; index <= 14; ++index) {
      RoleSkillSlot slot;
      slot.skillTemplate = ScriptObjectManager::GetInstance().GetSkillTemplate(index);
      row.SetData(slot);
      client.Step();
      // 48 is the size of a text that wasn't shrunk to fit.
      EXPECT_EQ(row.txDesc->layout().runs().front().size, 48) << word << ", skill " << index;
    }
  }
}

TEST_F(AttributesTest, Pictures) {
  RoleStatePanel& attributes = Panel<RoleStatePanel>();
  See("attributes", attributes, [&] { attributes.Show(); });
  Click(*attributes.btAddStr);
  See("attributes_pending", attributes);
  // Takes the pending point back, so that it isn't seen in the help picture.
  Click(*attributes.btCancel);
  See("attributes_help", attributes, [&] { Click(*attributes.btOpenStateHelp); });
  attributes.Hide();

  proto::RoleSkillData learned;
  for (int skill = 1; skill <= 3; ++skill) {
    proto::RoleSkillValue& value = *learned.add_roleskillvalues();
    value.set_skillindex(skill);
    // Gives the levels 1, 2 and 2. Each skill is open up to level 3, and the second is switched
    // off.
    value.set_skilllearnlevel(skill == 3 ? 2 : skill % 3);
    value.set_skillunlocklevel(3);
    value.set_skilldisable(skill == 2);
  }
  client.Receive(ERoleSkillList, learned);
  RoleSkillPanel& skills = Panel<RoleSkillPanel>();
  See("skill_list", skills, [&] { skills.Show(); });
  See("skill_detail", SkillDetailDialog::GetInstance(),
      [&] { SkillDetailDialog::GetInstance().Show(skills.uiSkillAdapter->datas.front()); });
  See("skill_closed", SkillDetailDialog::GetInstance(),
      [&] { SkillDetailDialog::GetInstance().Show(skills.uiSkillAdapter->datas.at(1)); });
}

// Whoever has just begun rises while he reads.
TEST(Skills, CanBeRaisedAsSoonAsThereAreNewPoints) {
  Player player;
  const InGamePanel& hud = player.EnterWorld();
  player.server.With([](server::World& world) {
    server::Role& role = world.roles.at(world.lastRoleId);
    proto::RoleSkillData& skills = *role.data.mutable_skilldata();
    skills.clear_roleskillvalues();
    for (const int learned : {0, 2}) {
      proto::RoleSkillValue& skill = *skills.add_roleskillvalues();
      // The new entry is already counted, so the indices are 1 and 2.
      skill.set_skillindex(skills.roleskillvalues_size());
      skill.set_skillunlocklevel(2);
      skill.set_skilllearnlevel(learned);
    }
    world.Send(role, ERoleSkillList, skills);
  });
  const RoleSkillPanel& skills = player.Find<RoleSkillPanel>();
  const SkillDetailDialog& page = SkillDetailDialog::GetInstance();
  player.Tap(*hud.btOpenRoleSkill);
  player.Steps(20);
  EXPECT_EQ(skills.txSkillPoint->text(), "剩余技能点:0");
  // The first row is the skill with nothing learned. Its next level is open, so the missing points
  // are all that holds it back.
  player.Tap(
      *skills.uiSkillAdapter->GetRecyclerView().object().child(0).Find<UiSkillItem>()->button);
  EXPECT_EQ(page.txTag->text(), "技能点不足");
  player.server.With([](server::World& world) {
    server::Reward reward;
    // Just enough experience to leave level 1.
    reward.exp = GetLevelUpExp(1);
    server::GiveReward(world, world.roles.at(world.lastRoleId), reward);
  });
  // The page stays open meanwhile and has to refresh by itself.
  player.Await([&] { return page.btUpgrade->usable(); });
  EXPECT_EQ(page.txTag->text(), "可以升级");
  EXPECT_EQ(skills.txSkillPoint->text(), "剩余技能点:2");
}

}  // namespace
}  // namespace game
