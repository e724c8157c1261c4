/*
 * Plays crafting and artifacts through by taps, with a server behind the client. Crafter enters
 * the world, has the server give the role its items and waits until the client's inventory shows
 * them. The tests then tap their way from the main panel to a recipe or an artifact, and compare
 * what the client counts, and in one case the server's role state, with what should have been used
 * up or gained.
 */
#include "support/player.h"

#include <algorithm>
#include <initializer_list>
#include <utility>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "screens/craft/artifact_detail.h"
#include "screens/craft/artifact_list.h"
#include "screens/craft/craft_dialog.h"
#include "screens/craft/craft_panel.h"
#include "screens/hud/in_game_panel.h"
#include "screens/items/item_pick.h"
#include "server/hero/inventory.h"
#include "stores/inventory.h"
#include "ui/confirm_dialog.h"

namespace game {
namespace {

constexpr int kBook = 2;
constexpr int kPage = 21;
constexpr int kMoss = 23;
constexpr int kBellToken = 879;

// A role in the world with these items.
struct Crafter : Player {
  // EnterWorld runs in the initializer, because the role must exist before the body can give it
  // anything.
  explicit Crafter(std::initializer_list<std::pair<int, int>> items) : hud(EnterWorld()) {
    server.With([&](server::World& world) {
      for (const auto& [index, count] : items) {
        const ItemTemplate& item = *world.data->itemTemplates.at(static_cast<std::size_t>(index));
        server::GiveItem(world, MyRole(world), item, count, false);
      }
    });
    // The first pair alone is waited for, so the list must not be empty. The count has to match
    // exactly, so the role should hold none of that item beforehand.
    Await([&] { return Count(items.begin()->first) == items.begin()->second; });
  }

  static server::Role& MyRole(server::World& world) { return world.roles.at(world.lastRoleId); }
  // Reads the client's inventory, not the server's, so waiting on it also waits for the server's
  // news to arrive.
  static int Count(int index) {
    const InventoryManager& inventory = InventoryManager::GetInstance();
    return inventory.GetItemCount(*ScriptObjectManager::GetInstance().GetItemTemplate(index));
  }

  InGamePanel& hud;
};

TEST(Crafting, MakesABookWhileThereAreMaterialsForIt) {
  // Seven pages are enough for one book: five are used and two remain, too few for a second. That
  // is why the button is expected to be dead at the end.
  Crafter player({{kPage, 7}, {kMoss, 20}});
  player.Tap(*player.hud.btOpenCraft);
  const CraftPanel& panel = player.Find<CraftPanel>();
  player.Tap(*panel.tabButtons[2]);
  player.Tap(*panel.uiSortButton->btSort);
  player.Steps(2);
  player.Tap(*panel.uiSortButton->sortListContent->child(3).Find<engine::Button>());
  player.Steps(2);
  // Stops the test here if the sort has not narrowed the list to one recipe, since the next tap
  // reaches for its first row.
  ASSERT_EQ(panel.uiCraftAdapter->datas.size(), 1u);
  player.Tap(
      *panel.uiCraftAdapter->GetRecyclerView().object().child(0).Find<UiCraftBoxItem>()->button);

  const CraftDialog& recipe = CraftDialog::GetInstance();
  player.Steps(2);
  // Read right before the tap, so that as few finds as possible blur the comparison with the
  // price.
  const std::int64_t stones = InventoryManager::GetInstance().GetSoulStones();
  player.Tap(*recipe.btCraft);
  player.Await([] { return Crafter::Count(kBook) == 1; });
  player.Steps(2);
  EXPECT_EQ(Crafter::Count(kPage), 2);
  // It costs 40; the hero finds some meanwhile.
  EXPECT_NEAR(static_cast<double>(InventoryManager::GetInstance().GetSoulStones()),
              static_cast<double>(stones - 40), 15);
  EXPECT_FALSE(recipe.btCraft->interactable());
}

TEST(Artifacts, GiveATitleOnceAllIsHandedIn) {
  Crafter player({{kBellToken, 12}});
  player.Tap(*player.hud.btOpenArtifact);
  player.Steps(2);
  player.Tap(
      *ArtifactDialog::GetInstance().rectTransform->child(1).Find<UiArtifactItem>()->btClick);
  const ArtifactInfoDialog& page = ArtifactInfoDialog::GetInstance();
  // Looked up afresh at each use, so no reference is kept while the page changes its content.
  const auto row = [&]() -> const UiArtifactRow& {
    return *page.content->object().child(0).Find<UiArtifactRow>();
  };
  player.Steps(10);
  player.Tap(*row().content->child(0).Find<UIArtifactMaterialItem>()->btClick);
  player.Steps(2);
  const auto& offered = *InventoryItemPickDialog::GetInstance().uiInventoryPickAdapter;
  player.Tap(*offered.GetRecyclerView().object().child(0).Find<UiInventoryPickItem>()->btClick);
  // Ten of the twelve tokens are handed in, which leaves two.
  player.Await([] { return Crafter::Count(kBellToken) == 2; });

  player.Tap(*page.toggleList[2]);
  player.Await([&] { return row().object().active(); });
  player.Steps(2);
  player.Tap(*row().btSetTitle);
  player.Steps(2);
  player.Tap(*ConfirmDialog::GetInstance().btOk);
  // Asks the server's role state, not the page: the second entry of the list is artifact 2, and
  // its first row gives the title.
  player.Await([&] {
    return player.server.With([](server::World& world) {
      const proto::RoleStateData& state = Crafter::MyRole(world).state();
      return state.artifactindex() == 2 && state.artifactrowindex() == 1;
    });
  });

  player.Tap(*page.btClose);
  // The list behind the page has to show the new bonuses, defence +1 and maximum health +10, each
  // on its own line with a line break after it.
  EXPECT_EQ(ArtifactDialog::GetInstance().txTotalState->text(), "- 防御: +1\n- 最大生命值: +10\n");
}

}  // namespace
}  // namespace game
