/*
 * Tests the dialog in which a role changes its skin: which rows it lists, which of them carry a
 * price, and what a click sends. An owned skin is put on at once, while another leads to a
 * question and then to a purchase. The role is made by hand, and Own plays the server's answer
 * about what it has. The dialog reads that when it is shown, so the tests call Own before Show.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "core/data/data_store.h"
#include "core/data/job_template.h"
#include "core/text/language.h"
#include "engine/ui/input.h"
#include "proto/default_data.pb.h"
#include "proto/message_ids.h"
#include "screens/character/skin_dialog.h"
#include "support/test_client.h"
#include "ui/confirm_dialog.h"

namespace game {
namespace {

using engine::Click;
using testing::ElementsAre;

class SkinsTest : public testing::Test {
 protected:
  SkinsTest() {
    LanguageManager::GetInstance().SetLanguageType(LanguageType::CN);
    role->id = 10001;
    role->job = 1;
    role->skinIndex = 1;
  }

  // Hidden rows are left out, because a shorter list may leave some behind from a longer one.
  std::vector<const ChangeSkinItem*> Rows() const {
    std::vector<const ChangeSkinItem*> rows;
    const engine::Object& list = *dialog.listContent;
    for (std::size_t i = 0; i < list.child_count(); ++i) {
      if (list.child(i).shown()) rows.push_back(list.child(i).Find<ChangeSkinItem>());
    }
    return rows;
  }
  std::vector<std::string> Names() const {
    std::vector<std::string> names;
    for (const ChangeSkinItem* row : Rows()) names.push_back(row->txName->text());
    return names;
  }
  // The job shown needn't be the role's own. 1280 is the price that the rows and the question then
  // give.
  void Show(int job = 1) {
    dialog.Show(role, *ScriptObjectManager::GetInstance().GetJobTemplate(job), 1280);
    client.Step();  // new rows are wired
  }
  void Own(std::vector<int> skins) {
    proto::Int32Array2Data owned;
    // The job comes first, then its skins.
    owned.add_values(1);
    for (const int skin : skins) owned.add_values(skin);
    client.Receive(EGetJobUnlockSkins, owned);
  }

  TestClient client;
  ChangeSkinDialog& dialog = ChangeSkinDialog::GetInstance();
  ConfirmDialog& question = ConfirmDialog::GetInstance();
  RoleProfile role = std::make_shared<RoleProfileData>();
};

TEST_F(SkinsTest, AreThoseOfTheShownJobAfterTheUsualLook) {
  Show();
  EXPECT_THAT(Names(), ElementsAre("默认皮肤", "草原跑者", "守夜人\n[力量: +2,最大生命值: +20]"));
  const auto rows = Rows();
  EXPECT_GT(rows[1]->txName->colour().g, 0.79f);  // worn
  EXPECT_LT(rows[2]->txName->colour().g, 0.36f);
  EXPECT_FALSE(rows[0]->priceArea->shown());
  // Worn but not in the owned list, so it still has its price.
  EXPECT_TRUE(rows[1]->priceArea->shown());
  EXPECT_EQ(rows[2]->txPrice->text(), "1280");

  Own({2});
  Show();
  EXPECT_FALSE(Rows()[2]->priceArea->shown());
  Show(2);
  EXPECT_THAT(Names(), ElementsAre("默认皮肤", "雪夜"));
  // Back from two rows to three, so rows that were hidden must return.
  Show();
  EXPECT_EQ(Rows().size(), 3u);
}

TEST_F(SkinsTest, AnOwnedOneIsWornAtOnce) {
  Own({1});
  // Skin 0 is the usual look, which is worn without being in the owned list.
  for (const int skin : {0, 1}) {
    Show();
    Click(*Rows()[static_cast<std::size_t>(skin)]->btClick);
    EXPECT_FALSE(dialog.object().shown());
    const auto sent = client.Sent<proto::IntArrayData>(EChangeSkin);
    // The role's id goes in the 64-bit list, the job and the skin in the other.
    EXPECT_THAT(sent.back().int64values(), ElementsAre(10001));
    EXPECT_THAT(sent.back().int32values(), ElementsAre(1, skin));
    // Ends the first order, so that the next round can send its own. Sent still holds the earlier
    // message, which is why the last one is read.
    client.EndOrder();
  }
}

TEST_F(SkinsTest, AnotherIsBoughtAfterAQuestion) {
  Show();
  Click(*Rows()[2]->btClick);
  ASSERT_TRUE(question.object().shown());
  EXPECT_EQ(question.txContent->text(),
            "即将购买 [<color=#849BE4>守夜人</color>]\n"
            "<color=#849BE4>价格:1,280<sprite=23></color>");
  // Refusing must send nothing and leave the dialog open for a second try.
  Click(*question.btCancel);
  EXPECT_TRUE(dialog.object().shown());
  EXPECT_TRUE(client.Sent(EUnlockSkin).empty());

  Click(*Rows()[2]->btClick);
  Click(*question.btOk);
  EXPECT_FALSE(dialog.object().shown());
  const auto sent = client.Sent<proto::Int32Array2Data>(EUnlockSkin);
  ASSERT_EQ(sent.size(), 1u);
  // Job 1, skin 2.
  EXPECT_THAT(sent[0].values(), ElementsAre(1, 2));
}

}  // namespace
}  // namespace game
