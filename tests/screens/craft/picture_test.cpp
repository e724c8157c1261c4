/*
 * Brings the crafting and artifact screens into chosen states and hands each to See under a name
 * of its own. The fixture first fills the client with currencies by message and with items by Put,
 * so that the screens have holdings to show. Recipes are opened by number, while the artifact page
 * draws on two progress messages that have to arrive before it is shown.
 */
#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "screens/craft/artifact_detail.h"
#include "screens/craft/artifact_list.h"
#include "screens/craft/craft_dialog.h"
#include "screens/craft/craft_panel.h"
#include "screens/items/bag.h"
#include "support/see.h"

namespace game {
namespace {

class CraftPictures : public testing::Test {
 protected:
  CraftPictures() {
    proto::RoleInventoryData room;
    room.set_spritestones(12480);
    room.set_gem(365);
    client.Receive(EInventoryInfo, room);
    client.Put(ItemType::Equipment, 1);
    client.Put(ItemType::Item, 5, 34);
    client.Put(ItemType::Item, 6, 10);
    client.Put(ItemType::Item, 22, 12);
    client.Put(ItemType::Item, 23, 9);
  }

  BagClient client;
};

TEST_F(CraftPictures, Recipes) {
  CraftPanel& panel = client.views.Get("CraftPanel").Copy<CraftPanel>();
  See("recipes", panel, [&] { panel.Show(); });
  See("recipe_sorts", panel, [&] { panel.uiSortButton->btSort->OnClick(); });
  panel.uiSortButton->btSort->OnClick();
  panel.tabButtons[2]->SetOn(true);
  See("recipes_supplies", panel);
}

TEST_F(CraftPictures, Recipe) {
  CraftDialog& dialog = CraftDialog::GetInstance();
  See("recipe", dialog, [&] { dialog.ShowCraftDetail(5); });
  See("recipe_item", dialog, [&] { dialog.ShowCraftDetail(7); });
}

TEST_F(CraftPictures, Artifacts) {
  ArtifactDialog& list = ArtifactDialog::GetInstance();
  See("artifacts", list, [&] {
    list.Show();
    list.totalStatePanel->SetShown(true);
    list.helpPanel->SetShown(true);
  });
  list.Hide();

  proto::ArtifactRowInfo done;
  done.set_artifactindex(1);
  // Copied while nothing but the index is set, so the finished rows added to done below do not
  // turn up in underWay.
  proto::ArtifactRowInfo underWay = done;
  for (int row = 1; row <= 3; ++row) {
    done.add_artifactrowvalues()->set_rowindex(row);
    // Rows are numbered from 1 but the repeated field from 0: row 2 is element 1.
    done.mutable_artifactrowvalues(row - 1)->set_currentlevel(1);
  }
  proto::ArtifactRowValue& row = *underWay.add_artifactrowvalues();
  row.set_rowindex(1);
  // One above the level 1 that done gives for the same row, so row 1 is finished once and already
  // under way again, with 10 of item 6 handed in.
  row.set_currentlevel(2);
  proto::ArtifactRowItemValue& given = *row.add_artifactrowitemvalues();
  given.set_index(6);
  given.set_itemtype(1);
  given.set_value(10);
  client.Receive(EAccountCompleteArtifactInfo, done);
  client.Receive(EAccountInProgressArtifactInfo, underWay);
  ArtifactInfoDialog& page = ArtifactInfoDialog::GetInstance();
  // Artifact 1, the index that both messages carry.
  const ArtifactTemplate& lamp = *ScriptObjectManager::GetInstance().GetArtifactTemplate(1);
  const auto open = [&] { page.Show(lamp); };
  See("artifact", page, open);
  page.toggleList[2]->SetOn(true);
  See("artifact_done", page, open);
}

}  // namespace
}  // namespace game
