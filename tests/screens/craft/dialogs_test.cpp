/*
 * Tests the craft dialog and the artifact page against a bag and purse filled by messages. Both
 * must follow what the client receives while they are open, without being shown again.
 */
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "screens/craft/artifact_detail.h"
#include "screens/craft/craft_dialog.h"
#include "screens/items/bag.h"
#include "ui/notice_dialog.h"

namespace game {
namespace {

TEST(CraftDialog, AsksForNothingThatFindsNoRoom) {
  constexpr int kPotions = 7;
  BagClient client;
  proto::RoleInventoryData room;
  room.set_spritestones(100);
  // A single slot for supplies: the first click finds it free, and the second finds it taken.
  room.set_supplyslot(1);
  client.Receive(EInventoryInfo, room);
  client.Put(ItemType::Item, 22, 5);
  client.Put(ItemType::Item, 23, 5);
  CraftDialog& dialog = CraftDialog::GetInstance();
  dialog.ShowCraftDetail(kPotions);
  dialog.btCraft->OnClick();
  client.Put(ItemType::Supplies, 1, 3);
  dialog.btCraft->OnClick();
  EXPECT_EQ(RequestTextDialog::GetInstance().txMsg->text(), "背包空间不足");
  client.Receive(EInventoryInfo, room);
  const auto sent = client.Sent<proto::Int32Data>(ECombineItem);
  // The second click was answered with a notice, so the one request is from the first.
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].value(), kPotions);

  dialog.Hide();
  client.Put(ItemType::Item, 5);
  EXPECT_FALSE(dialog.object().shown()) << "opened by what came into the bag";
}

TEST(CraftDialog, FollowsThePurse) {
  BagClient client;
  // The materials are there but no spirit stones, so the button stays off until the purse arrives.
  client.Put(ItemType::Item, 23, 8);
  CraftDialog& dialog = CraftDialog::GetInstance();
  dialog.ShowCraftDetail(1);
  EXPECT_FALSE(dialog.btCraft->interactable());
  proto::RoleInventoryData purse;
  purse.set_spritestones(10);
  client.Receive(EInventoryInfo, purse);
  EXPECT_TRUE(dialog.btCraft->interactable());
}

TEST(ArtifactPage, TurnsNoFurtherThanThereAreRows) {
  BagClient client;
  ArtifactInfoDialog& page = ArtifactInfoDialog::GetInstance();
  // Gives the page text and the number of visible rows, as in "1/2: 5".
  const auto shown = [&] {
    int rows = 0;
    for (std::size_t i = 0; i < page.content->object().child_count(); ++i) {
      rows += page.content->object().child(i).shown();
    }
    return page.txPage->text() + ": " + std::to_string(rows);
  };
  page.Show(*ScriptObjectManager::GetInstance().GetArtifactTemplate(1));
  // Six rows at five to a page, so the second page has one and turning on from there changes
  // nothing.
  EXPECT_EQ(shown(), "1/2: 5");
  page.btRight->OnClick();
  EXPECT_EQ(shown(), "2/2: 1");
  page.btRight->OnClick();
  EXPECT_EQ(shown(), "2/2: 1");
  // This filter leaves finished rows. None is finished yet, but an empty list still counts as one
  // page.
  page.toggleList[2]->SetOn(true);
  EXPECT_EQ(shown(), "1/1: 0");

  proto::ArtifactRowInfo done;
  done.set_artifactindex(1);
  proto::ArtifactRowValue& row = *done.add_artifactrowvalues();
  // Row 6 is now finished and must appear under the filter that is still set.
  row.set_rowindex(6);
  row.set_currentlevel(1);
  client.Receive(EAccountCompleteArtifactInfo, done);
  EXPECT_EQ(shown(), "1/1: 1");
}

}  // namespace
}  // namespace game
