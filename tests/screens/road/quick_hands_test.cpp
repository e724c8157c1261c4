/*
 * Plays a hurried player: each road is a round of taps, walked at a fixed pace while the server's
 * answers come later and later, and a tap that clicks nothing counts as lost. Roads hold functions
 * that look up the next control at the moment of the tap, since lists and dialogs change as
 * answers arrive. Walk waits for that control to be there and uncovered, Tap presses it, and the
 * click listener tells whether the press arrived. The everyday roads share one player and run in
 * order, several of them hiding first what the one before left open.
 */
#include <gmock/gmock.h>

#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "engine/ui/box.h"
#include "net/orders.h"
#include "screens/character/attribute_panel.h"
#include "screens/character/skill_detail.h"
#include "screens/character/skill_panel.h"
#include "screens/craft/craft_dialog.h"
#include "screens/hud/in_game_panel.h"
#include "screens/items/forge_dialog.h"
#include "screens/items/inventory_panel.h"
#include "screens/items/item_dialog.h"
#include "screens/items/sell_confirm.h"
#include "screens/social/mail_dialog.h"
#include "screens/social/mail_panel.h"
#include "screens/trade/buy_dialog.h"
#include "screens/trade/shop_dialog.h"
#include "screens/trade/trading_post.h"
#include "server/hero/inventory.h"
#include "server/hero/mail.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "support/bad_line.h"
#include "support/player.h"
#include "ui/confirm_dialog.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

constexpr int kVillage = 57;  // no fight brings pieces there, between which rows move

// There and back, in seconds.
constexpr double kLines[] = {0, 0.1, 0.3, 0.5};

// What is to be tapped next; none before it is there.
using Find = std::function<const engine::Control*()>;

// The taps are gone through in order, and the whole row of them as often as times says: three taps
// with times 10 make 30. set_out runs once, before the first tap.
struct Road {
  std::string what;
  std::function<void()> set_out;
  std::vector<Find> taps;
  int times;
};

// Somebody who knows where everything opens, and taps on without waiting. The parameter says after
// how many steps he taps again.
class QuickHands : public testing::TestWithParam<int> {
 protected:
  QuickHands() {
    line.SetDelay(0);  // the server answers in between, however busy the machine is
    player.input.on_click.Add(
        [this](const engine::Control& control) { clicked = &control.object(); });
  }

  // Whether the tap counts. It lasts for a tenth of a second.
  bool Tap(const engine::Control& control, engine::Vec2 at) {
    // Forgets the click of the tap before, which would otherwise make a lost tap count.
    clicked = nullptr;
    player.input.PressAt(player.screen.ToPixels(at));
    // Five steps hold the finger down and the rest follow its release, so a tap takes GetParam()
    // steps in all and the parameter may not be below 5. At 50 steps a second, 25 leaves 20 steps,
    // or 0.4 seconds, before the next tap.
    player.Steps(5);
    player.input.Release();
    player.Steps(GetParam() - 5);
    // A click on anything else fails the test but still returns true, so Walk goes on instead of
    // trying this tap again. No click at all is no failure here; Walk notes it as lost.
    EXPECT_TRUE(!clicked || clicked == &control.object()) << clicked->name();
    return clicked != nullptr;
  }

  // Tries each tap until it counts. A control that is missing or covered costs a try and a pause
  // but isn't a lost tap; only a press without a click is. Running out of tries ends this road
  // alone, since the assertion returns from Walk and not from the test.
  void Walk(const Road& road) {
    constexpr int kMostTries = 20;
    road.set_out();
    player.Steps(50);
    for (std::size_t i = 0; i < road.taps.size() * static_cast<std::size_t>(road.times); ++i) {
      bool counts = false;
      for (int tries = 0; !counts; ++tries) {
        // Waiting and lost taps draw on the same 20 tries, which at 25 steps each make 500 steps,
        // or ten seconds.
        ASSERT_LT(tries, kMostTries) << road.what << ", tap " << i;
        // The index wraps around: with three taps, i = 4 is the second tap of the second time. The
        // control is looked up afresh on each try, as the rows may have changed meanwhile.
        const engine::Control* control = road.taps[i % road.taps.size()]();
        // The rectangle read next has to be that of the present layout.
        player.screen.LayOut();
        const engine::Rect place =
            control ? engine::Box::Of(*control).world_rect() : engine::Rect();
        const engine::Vec2 middle = {place.x + place.width / 2, place.y + place.height / 2};
        // What is found at the middle must be the control itself; a dialog still lying over it
        // would take the press.
        if (!control || player.screen.FindControl(middle) != control) {
          player.Steps(GetParam());
          continue;
        }
        counts = Tap(*control, middle);
        ++taps;
        // A road is listed once for each tap it loses, so the list shows where and how many.
        if (!counts) lost.push_back(road.what);
      }
    }
  }

  template <class F>
  void Give(F&& gift) {
    // The role has to exist already, because at() throws for an unknown id.
    player.server.With(
        [&](server::World& world) { gift(world, world.roles.at(world.lastRoleId)); });
  }
  void GivePieces(const std::vector<std::size_t>& pieces) {
    Give([&](server::World& world, server::Role& role) {
      for (const std::size_t piece : pieces) {
        server::GiveItem(world, role, *world.data->equipmentTemplates[piece], 1, false);
      }
    });
  }

  template <class T>
  static Find Button(const engine::Handle<T>& control) {
    // Keeps a reference to the handle and asks it only when the tap is due, so the handle must
    // outlive the road.
    return [&control] { return control.get(); };
  }
  // What he has sold or put on still lies there until the answer comes.
  template <class T>
  static Find Row(const engine::Handle<T>& list, std::size_t place = 0) {
    return [&list, place]() -> const engine::Control* {
      const engine::Object& rows = list->GetRecyclerView().object();
      // While an order is still open the row counts as missing, so Walk waits rather than tapping
      // a piece that is about to go. Place 0 then means whatever is the top row by that time.
      const bool isThere = place < rows.child_count() && rows.child(place).shown() &&
                           !OrderManager::GetInstance().AskedAt();
      return isThere ? rows.child(place).template FindBelow<engine::Button>() : nullptr;
    };
  }
  static Find OnItem(std::string_view label) {
    // The text behind the view isn't copied, so it has to outlive the road, as the literals passed
    // here do.
    return [label]() -> const engine::Control* {
      const engine::Object& buttons = *ItemDialog::GetInstance().buttonGroup;
      for (std::size_t i = 0; i < buttons.child_count(); ++i) {
        const engine::Object& button = buttons.child(i);
        // A shown button must have a label below it; hidden ones are passed over before theirs is
        // read.
        if (button.shown() && button.FindBelow<engine::Label>()->text() == label) {
          return button.Find<engine::Button>();
        }
      }
      return nullptr;
    };
  }

  Road Guide();
  std::vector<Road> Everyday();

  // line comes before player, whose callback uses it, and hud and bag come after player, since
  // they are found in it. Members are built in this order and destroyed in the reverse.
  BadLine line;
  Player player{[this] { line.StepBetween(GameManager::config()); }};
  InGamePanel& hud = player.Find<InGamePanel>();
  InventoryPanel& bag = player.Find<InventoryPanel>();
  const Find ok = Button(ConfirmDialog::GetInstance().btOk);
  const engine::Object* clicked = nullptr;
  int taps = 0;
  std::vector<std::string> lost;
};

// What a newcomer is asked for.
Road QuickHands::Guide() {
  const RoleSkillPanel& skills = player.Find<RoleSkillPanel>();
  const RoleStatePanel& state = player.Find<RoleStatePanel>();
  // In the bag he puts on the first row (装备, equip) and learns the first row of the third tab (学习,
  // learn). Then he upgrades the second skill, and last he goes through the state panel, where ok
  // answers what btUnlockLevel asks.
  return {"the guide",
          [this] {
            player.TapGround({-2, 1});
          },
          {Button(hud.btOpenInventory), Row(bag.inventoryAdapter), OnItem("装备"),
           Button(bag.tabButtons[2]), Row(bag.inventoryAdapter), OnItem("学习"),
           Button(bag.btClose), Button(hud.btOpenRoleSkill), Row(skills.uiSkillAdapter, 1),
           Button(SkillDetailDialog::GetInstance().btUpgrade), Button(skills.btClose),
           Button(hud.btOpenRoleState), Button(state.btAddCons), Button(state.btOk),
           Button(state.btUnlockLevel), ok, Button(state.btClose)},
          1};
}

// The functions capture local references, which stay good after the return because they refer to
// panels of player and to single dialogs. A local object captured in the same way would be gone by
// the time Walk calls them.
std::vector<Road> QuickHands::Everyday() {
  constexpr std::size_t kOre = 5;  // forges pieces up to level 9
  constexpr std::size_t kMoss = 23;
  MailPanel& mails = player.Find<MailPanel>();
  ShopDialog& shop = ShopDialog::GetInstance();
  ExchangePanel& market = player.Find<ExchangePanel>();
  CraftDialog& recipe = CraftDialog::GetInstance();
  const Find close = Button(ItemDialog::GetInstance().btClose);
  // Gives the first row shown, or null while the market has none, which makes Walk wait.
  const Find offer = [&market]() -> const engine::Control* {
    const engine::Object& rows = *market.itemContainer;
    for (std::size_t i = 0; i < rows.child_count(); ++i) {
      if (rows.child(i).shown()) return rows.child(i).Find<UiExGoodsItem>()->btClick.get();
    }
    return nullptr;
  };
  return {
      {"selling",
       [this] {
         bag.Show();
         bag.tabButtons[0]->SetOn(true);
         // Ten pieces for ten rounds of selling.
         GivePieces({4, 8, 10, 13, 14, 17, 18, 19, 20, 21});
       },
       {Row(bag.inventoryAdapter), OnItem("出售"),
        Button(SellConfirmDialog::GetInstance().btConfirm)},
       10},
      {"wearing",
       [this] {
         // Seven pieces for seven rounds; the bag is still open on the tab that selling picked.
         GivePieces({4, 5, 6, 8, 10, 13, 14});
       },
       {Row(bag.inventoryAdapter), OnItem("装备")},
       7},
      {"claiming",
       [this, &mails] {
         bag.Hide();
         Give([](server::World& world, server::Role& role) {
           // One mail for each of the ten rounds.
           for (int i = 0; i < 10; ++i) {
             proto::RoleMailValue mail;
             mail.set_spritestones(5);
             server::SendMail(world, role, mail);
           }
         });
         mails.Show();
       },
       {Row(mails.uiMailAdapter), Button(MailDialog::GetInstance().btClick)},
       10},
      {"buying",
       [&mails, &shop] {
         mails.Hide();
         shop.Show();
       },
       {Row(shop.uiShopAdapter), Button(BuyItemDialog::GetInstance().btBuy), ok},
       10},
      {"browsing",
       [&shop, &market] {
         shop.Hide();
         market.Show();
       },
       {Button(market.toggles[1]), offer, close, Button(market.toggles[0]), offer, close},
       4},
      {"crafting",
       [this, &market, &recipe] {
         market.Hide();
         Give([](server::World& world, server::Role& role) {
           server::GiveItem(world, role, *world.data->itemTemplates[kMoss], 90, false);
         });
         recipe.ShowCraftDetail(1);
         player.Steps(20);
       },
       {Button(recipe.btCraft)},
       10},
      {"forging",
       [this, &recipe] {
         recipe.Hide();
         GivePieces({4});
         Give([](server::World& world, server::Role& role) {
           server::GiveItem(world, role, *world.data->itemTemplates[kOre], 50, false);
         });
         // Gives the gifts a second to arrive before the last piece in the store is picked.
         player.Steps(50);
         ForgeAgainPrompt::Open(InventoryManager::GetInstance().GetEquipments().back());
       },
       {Button(ForgeConfirmDialog::GetInstance().btOk)},
       3},  // the next step is less sure
      {"looking",
       [this] {
         player.Steps(50);  // until it asks once more
         ForgeConfirmDialog::GetInstance().Hide();
         bag.Show();
       },
       {Row(bag.inventoryAdapter), close},
       10},
  };
}

// The guide is walked once without delay, then the everyday roads for each of the four delays. If
// each tap counts at the first try, that makes 17 and four times 151, or 621 taps. Lost taps are
// gathered through the whole run and judged at the end, so one report names all the roads that
// lost some.
TEST_P(QuickHands, LoseNoTap) {
  player.Begin("Alba");
  player.Steps(200);
  Walk(Guide());
  player.PassOverGuide();
  Give([](server::World& world, server::Role& role) {
    role.state().set_level(30);
    server::GiveSoulStones(world, role, 1'000'000);
    // The level was set on the server's side alone; this sends the new state to the player.
    world.Send(role, ERoleAddAbility, role.state());
  });
  MapEntryManager::GetInstance().RequestMapChange(kVillage);
  player.AwaitLong(
      [] { return RoleStateManager::GetInstance().CurrentRole()->mapId.Value() == kVillage; });
  player.Steps(200);  // until the curtain is open
  for (const double seconds : kLines) {
    // The delay is for one way, so 0.5 there and back becomes 0.25 each way.
    line.SetDelay(seconds / 2);
    for (const Road& road : Everyday()) Walk(road);
    player.Find<InventoryPanel>().Hide();
  }
  // Who taps faster than he can see an answer doesn't pay with each tap.
  constexpr int kTwiceASecond = 25;
  // Only the run with 15 steps is let off, and crafting still has to get through within Walk's
  // tries.
  if (GetParam() < kTwiceASecond) std::erase(lost, "crafting");
  EXPECT_THAT(lost, testing::IsEmpty()) << "of " << taps;
}

// Half a second and three tenths of a second from tap to tap.
INSTANTIATE_TEST_SUITE_P(Steps, QuickHands, testing::Values(25, 15));

}  // namespace
}  // namespace game
