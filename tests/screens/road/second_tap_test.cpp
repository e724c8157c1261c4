/*
 * Taps a button and then the same place again a moment later, and checks that the second tap
 * neither reaches what lies beneath a closed page nor undoes what the first one did. The fixture
 * brings a well-supplied role into the world and notes the clicked objects. These tests open
 * something, tap, call TapAgain straight after, compare, and clear the screen with CloseAll so
 * that the next case starts afresh. One further test draws the map with a held finger instead and
 * checks that letting go picks no place.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <cstddef>
#include <functional>
#include <string>
#include <vector>

#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/map_node_template.h"
#include "engine/ui/scroll_view.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "screens/character/skill_detail.h"
#include "screens/character/skill_panel.h"
#include "screens/craft/artifact_list.h"
#include "screens/hud/in_game_panel.h"
#include "screens/items/batch_sell.h"
#include "screens/items/inventory_panel.h"
#include "screens/items/item_detail.h"
#include "screens/items/item_dialog.h"
#include "screens/trade/buy_dialog.h"
#include "screens/trade/shop_dialog.h"
#include "screens/trade/trading_post.h"
#include "screens/worldmap/map_input.h"
#include "screens/worldmap/map_node_dialog.h"
#include "server/hero/inventory.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "support/bad_line.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"
#include "world/mobs/mob_counter.h"

namespace game {
namespace {

// Places in itemTemplates and in equipmentTemplates.
constexpr int kPotion = 1;
constexpr int kBoots = 10;

// A page with buttons that close it, over another one that has its own at the same places.
struct Page {
  std::string name;
  // Only referred to, so entries may share a dialog: a piece, a potion and an offer all show the
  // item dialog.
  const engine::Object& page;
  // Called again before each button, since the tap before may have closed the page.
  std::function<void()> open;
};

class SecondTap : public testing::Test {
 protected:
  SecondTap() {
    line.SetDelay(0.02);  // each answer comes in time, however busy the machine is
    player.EnterWorld();
    player.server.With([](server::World& world) {
      server::Role& role = world.roles.at(world.lastRoleId);
      role.state().set_unlock_level(30);
      server::GiveSoulStones(world, role, 1'000'000);
      server::GiveItem(world, role, *world.data->itemTemplates[kPotion], 50, false);
      for (int i = 0; i < 15; ++i) {
        server::GiveItem(world, role, *world.data->equipmentTemplates[kBoots], 1, false);
      }
    });
    // Waits until the gifts have reached the player's own store. Fifteen boots alone wouldn't end
    // it, so he has to own something beforehand; with one piece of his own it ends at 16, when all
    // the boots are there.
    player.Await([] { return InventoryManager::GetInstance().GetEquipments().size() > 15; });
    player.input.on_click.Add([this](const engine::Control& control) {
      const engine::Object& object = control.object();
      // A list that takes a click itself is no button and would spoil the comparison.
      if (!object.Find<engine::ScrollView>()) clicked.push_back(&object);
    });
  }

  // The bag is opened first, so that its buttons lie beneath the item's page for a second tap to
  // hit.
  void ShowItem(const ItemSnapshot& item) {
    player.Find<InventoryPanel>().Show();
    ItemDetailManager::GetInstance().ShowBagItemDetail(item);
  }

  // Lists the buttons that could be tapped now, a parent before its children and those in their
  // order. The test picks the i-th of them after opening the page anew, so it relies on the order
  // staying the same.
  std::vector<const engine::Button*> ButtonsOn(const engine::Object& page) {
    std::vector<const engine::Button*> buttons;
    // A lambda has no name to call itself by, so it is handed to itself as self.
    const auto collect = [&](const engine::Object& object, const auto& self) -> void {
      // Nothing below an inactive object is looked at either.
      if (!object.active()) return;
      const auto* button = object.Find<engine::Button>();
      if (button && player.CanTap(*button)) buttons.push_back(button);
      for (std::size_t i = 0; i < object.child_count(); ++i) self(object.child(i), self);
    };
    collect(page, collect);
    return buttons;
  }

  // A quarter of a second after the first, at the same place.
  void TapAgain() {
    player.Steps(10);
    // The place is where the finger was last, so this has to follow the first tap directly. It is
    // pressed even if the button has gone.
    player.input.PressAt(player.input.position());
    player.Steps(1);
    player.input.Release();
    player.Steps(1);
  }

  // Clears up whatever the taps have left open. It may also be called when nothing is, as the
  // confirm dialog and the map are closed only if shown.
  void CloseAll() {
    while (ConfirmDialog::GetInstance().object().shown()) ConfirmDialog::GetInstance().Hide();
    if (MapNodeInfoDialog::GetInstance().object().shown())
      MapNodeInfoDialog::GetInstance().CloseMap();
    const engine::Object& dialogs = *ItemDialog::GetInstance().object().parent();
    for (std::size_t i = 0; i < dialogs.child_count(); ++i) {
      // Children of the same parent that have no Box are left as they are.
      if (dialogs.child(i).Find<engine::Box>()) dialogs.child(i).SetShown(false);
    }
    OpenPanelRegistry::GetInstance().Uncover(player.Find<InGamePanel>());
    player.Steps(30);
  }

  BadLine line;
  Player player{[this] { line.StepBetween(GameManager::config()); }};
  std::vector<const engine::Object*> clicked;
};

// Each button of each page gets a round of its own: open, list, tap the i-th, tap again, clear up.
// With four buttons, the rounds 0 to 3 tap them and round 4 finds none left and ends the page.
TEST_F(SecondTap, MeansNothingBeneathThePageThatHasClosed) {
  const InventoryManager& bag = InventoryManager::GetInstance();
  const engine::Object& item = ItemDialog::GetInstance().object();
  const auto& market = player.Find<ExchangePanel>();
  const std::vector<Page> pages = {
      {"a piece", item, [&] { ShowItem(bag.GetEquipments().back()); }},
      {"a potion", item, [&] { ShowItem(bag.GetSupplies().front()); }},
      {"an invitation", ConfirmDialog::GetInstance().object(),
       [&] {
         // The item's page comes first, so that the question lies over other buttons too.
         ShowItem(bag.GetEquipments().back());
         player.server.Push(RoleStateManager::GetInstance().CurrentRole()->id.Value(),
                            ETeamInviteMember, proto::TeamInviteData());
         player.Await([] { return ConfirmDialog::GetInstance().object().shown(); });
       }},
      {"a skill", SkillDetailDialog::GetInstance().object(),
       [&] {
         auto& skills = player.Find<RoleSkillPanel>();
         skills.Show();
         SkillDetailDialog::GetInstance().Show(skills.uiSkillAdapter->datas.front());
       }},
      {"goods", BuyItemDialog::GetInstance().object(),
       [&] {
         ShopDialog::GetInstance().Show();
         BuyItemDialog::GetInstance().Show(
             1, ScriptObjectManager::GetInstance().GetShopTemplate(1)->shopItemDetails.front());
       }},
      {"an offer", item,
       [&] {
         player.Find<ExchangePanel>().Show();
         // The list may still be empty at first, and front() needs a button.
         player.Await([&] { return !ButtonsOn(*market.itemContainer).empty(); });
         player.Tap(*ButtonsOn(*market.itemContainer).front());
       }},
      {"the map", MapNodeInfoDialog::GetInstance().object(),
       [&] { player.Tap(*player.Find<InGamePanel>().btOpenMap); }},
  };
  int closed = 0;
  for (const Page& page : pages) {
    for (std::size_t i = 0;; ++i) {
      page.open();
      player.Steps(30);
      const std::vector<const engine::Button*> buttons = ButtonsOn(page.page);
      // The page has been opened once more to find this out, hence the CloseAll after the loop.
      if (i >= buttons.size()) break;
      const engine::Object* tapped = &buttons[i]->object();
      SCOPED_TRACE(page.name + ": " + tapped->name());
      // Opening an offer or the map takes a tap of its own, so the list is emptied just before the
      // tap that matters.
      clicked.clear();
      player.Tap(*buttons[i]);
      TapAgain();
      // This also holds if nothing was clicked, or if the same button was clicked twice because
      // its page stayed open. A click on any other object fails.
      EXPECT_THAT(clicked, testing::Each(tapped));
      closed += page.page.shown() ? 0 : 1;
      CloseAll();
    }
    CloseAll();
  }
  // Keeps the test from passing for nothing: if few buttons closed their page, little would have
  // been uncovered for the second tap.
  EXPECT_GT(closed, 15);
}

// The finger that draws the map as soon as it opens comes to rest on a place.
TEST_F(SecondTap, PicksNoPlaceWhereItHasDrawnTheMap) {
  player.Tap(*player.Find<InGamePanel>().btOpenMap);
  constexpr float kBelowTheCard = 75;  // and within a fingertip
  const engine::Vec2 at = player.screen.FromPixels(player.input.position());
  // y grows upwards, so taking 75 away goes below the first tap.
  player.input.PressAt(player.screen.ToPixels({at.x, at.y - kBelowTheCard}));
  player.Steps(1);
  const int here = RoleStateManager::GetInstance().CurrentRole()->mapId.Value();
  // The finger goes to the place where the role is now, turned from the map's position into one on
  // the screen.
  player.input.MoveTo(InputModule::GetInstance().worldMapCamera->ToScreen(
      ScriptObjectManager::GetInstance().GetMapNodeTemplate(here)->mapNodePosition));
  player.Steps(50);
  // The finger has to rest on the map and not on a button, or the last check would hold for the
  // wrong reason.
  EXPECT_FALSE(player.input.on_interface());
  player.input.Release();
  player.Steps(1);
  EXPECT_FALSE(MapNodeInfoDialog::GetInstance().IsPicked());
}

// What it closes again, or stops.
TEST_F(SecondTap, TurnsNothingBack) {
  const InGamePanel& hud = player.Find<InGamePanel>();
  const UiSpawnMobNumController& counter = UiSpawnMobNumController::GetInstance();
  ArtifactDialog& relics = ArtifactDialog::GetInstance();
  DeleteListDialog& sale = DeleteListDialog::GetInstance();
  const ExchangePanel& market = player.Find<ExchangePanel>();
  struct Case {
    const engine::Handle<engine::Button>& button;
    // What has to be true after the first tap and still after the second.
    std::function<bool()> isOn;
    std::function<void()> open = [] {};
  };
  const Case cases[] = {
      {hud.btOpenChatType, [&] { return hud.chatTypeTransform->shown(); }},
      {hud.btShowDamage, [&] { return !hud.UiTeamMemberDamageTransform->shown(); },
       [&] {
         // After these two clicks UiTeamMemberDamageTransform is shown, and the tap under test
         // hides it, which is why isOn asks for the opposite here.
         for (int i = 0; i < 2; ++i) Click(*hud.btShowDamage);  // what it goes through first
       }},
      {counter.btHelp, [&] { return counter.helpPanel->shown(); }},
      {relics.btHelp, [&] { return relics.helpPanel->shown(); }, [&] { relics.Show(); }},
      {market.uiSortButton->btSort, [&] { return market.uiSortButton->sortListContent->shown(); },
       [&] { player.Find<ExchangePanel>().Show(); }},
      {sale.btSellAll, [&] { return sale.txSell->text() == "停止"; },
       [&] {
         player.Find<InventoryPanel>().Show();
         // Takes four pieces, the second to the fifth from the end. 停止 means stop: the button
         // reads so while the sale runs, and a second tap that counted would end it.
         for (int i = 1; i < 5; ++i) {
           sale.AddItem(InventoryManager::GetInstance().GetEquipments().rbegin()[i]);
         }
       }},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.button->object().name());
    each.open();
    player.Steps(30);
    // It must be off beforehand, or a tap that did nothing would pass.
    EXPECT_FALSE(each.isOn());
    player.Tap(*each.button);
    TapAgain();
    // A second tap that took effect would have turned it back.
    EXPECT_TRUE(each.isOn());
    CloseAll();
  }
}

}  // namespace
}  // namespace game
