/*
 * Plays the bag as a user would: taps on items and buttons drive the client, a server in the same
 * test answers, and the checks compare the two. The fixture enters the world with a new role and
 * stocks it directly on the server; OpenBag, TapItem and TapAction are then called in that order,
 * because an action button belongs to the item dialog that a tapped item opens. Answers take some
 * steps to arrive, so the tests wait for a condition before they read the result. Server state is
 * read and changed inside Player's With.
 */
#include "support/player.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "screens/hud/in_game_panel.h"
#include "screens/items/batch_sell.h"
#include "screens/items/forge_dialog.h"
#include "screens/items/inventory_panel.h"
#include "screens/items/item_dialog.h"
#include "screens/items/offer_dialogs.h"
#include "screens/items/repair_dialog.h"
#include "screens/items/sell_confirm.h"
#include "server/hero/inventory.h"
#include "stores/inventory.h"
#include "stores/worn_equipment.h"

namespace game {
namespace {

constexpr int kSword = 1;  // every new guard has one in the bag
constexpr int kBoots = 10;
constexpr int kOre = 5;
constexpr int kBox = 24;
// Also the upper bound that the repair test compares the remaining gems with.
constexpr int kGems = 500;

// A new role with something more in its bag, played with taps alone. What the server holds must be
// what is shown.
class BagOwner : public testing::Test {
 protected:
  // The role exists on the server only after EnterWorld, and lastRoleId then names it.
  BagOwner() {
    player.EnterWorld();
    player.server.With([](server::World& world) {
      server::Role& role = world.roles.at(world.lastRoleId);
      role.state().set_level(2);  // for the box
      role.data.mutable_roleinventorydata()->set_gem(kGems);
      server::GiveItem(world, role, *world.data->itemTemplates[kOre], 200, false);
      server::GiveItem(world, role, *world.data->itemTemplates[kBox], 1, false);
    });
  }

  void OpenBag() {
    player.Tap(*player.Find<InGamePanel>().btOpenInventory);
    // An open bag may still be empty, so this waits for the first cell's data as well. The steps
    // after it let the cells on screen catch up with the data.
    player.Await([&] { return bag.object().shown() && !grid.datas.empty() && grid.datas[0]; });
    player.Steps(2);
  }

  // Finds the first entry with this item index and taps the cell at the same place. This relies on
  // the cells being children in the order of grid.datas.
  void TapItem(int index) {
    auto item = grid.datas.begin();
    player.Await([&] {  // the server may still be sending it
      item = std::ranges::find_if(grid.datas, [&](const ItemSnapshot& entry) {
        // Cells without an item hold a null entry.
        return entry && entry->ItemIndex.Value() == index;
      });
      return item != grid.datas.end();
    });
    // Kept as a number because the steps below may change the list and with it the iterator.
    const auto place = static_cast<std::size_t>(item - grid.datas.begin());
    player.Steps(2);
    player.Tap(*grid.GetRecyclerView().object().child(place).Find<engine::Button>());
  }

  // Null when no visible button has this label. Hidden buttons are passed over, as they may still
  // carry a text.
  const engine::Button* Action(std::string_view label) const {
    const engine::Object& buttons = *dialog.buttonGroup;
    for (std::size_t i = 0; i < buttons.child_count(); ++i) {
      const engine::Object& button = buttons.child(i);
      if (button.shown() && button.FindBelow<engine::Label>()->text() == label) {
        return button.Find<engine::Button>();
      }
    }
    return nullptr;
  }
  void TapAction(std::string_view label) {
    const engine::Button* action = Action(label);
    // Ends this helper only; the test that called it goes on with the failure recorded.
    ASSERT_TRUE(action) << label;
    player.Tap(*action);
  }

  // Relies on the sword being the first piece in the bag. It is looked up anew at each call, so a
  // loop sees the levels change.
  const EncryptionItemData& Sword() const {
    return *InventoryManager::GetInstance().GetEquipments().front();
  }
  // Returns a copy, so that it can be read after With has ended. Like Sword, it takes the first
  // piece.
  proto::ItemData ServersSword() {
    return player.server.With([](server::World& world) {
      return world.roles.at(world.lastRoleId).data.inventoryequipmentdata().itemdata(0);
    });
  }
  static int Attack() {
    return LocalHeroManager::GetInstance().GetLocalHero()->GetCombat()->GetState(
        StateType::MeleeMaxAttack);
  }

  // Must stay the first member, since the references below are found through it.
  Player player;
  InventoryPanel& bag = player.Find<InventoryPanel>();
  UiInventoryAdapter& grid = *bag.inventoryAdapter;
  ItemDialog& dialog = ItemDialog::GetInstance();
};

TEST_F(BagOwner, HitsHarderWithTheWeaponThatHeWears) {
  // Taken before anything is worn; taking the weapon off has to lead back to exactly this value.
  const int unarmed = Attack();
  OpenBag();
  TapItem(kSword);
  TapAction("装备");
  player.Await([&] { return Attack() > unarmed; });
  const auto worn = player.server.With([](server::World& world) {
    return world.roles.at(world.lastRoleId).data.roleequipmentdata().equipmentvalue(0);
  });
  EXPECT_EQ(EquipmentManager::GetInstance().wornEquipments().front()->Id.Value(),
            worn.equipmentdata().id());

  player.Tap(*bag.btEquipments[0]->object().Find<engine::Button>());
  TapAction("卸载");
  player.Await([&] { return Attack() == unarmed; });
}

// The boots in the bag, as the server holds them; the hero finds other things meanwhile.
std::string Boots(Player& player) {
  return player.server.With([](server::World& world) {
    for (const proto::ItemData& piece :
         world.roles.at(world.lastRoleId).data.inventoryequipmentdata().itemdata()) {
      // The whole piece as bytes, so a new level or another changed field shows up in a plain
      // comparison. If the boots are gone the result is empty, which differs from the earlier
      // bytes too.
      if (piece.itemindex() == kBoots) return piece.SerializeAsString();
    }
    return std::string();
  });
}

// The first tap opens a dialog and the second may land on it. That must not be enough to forge,
// offer or sell the boots.
TEST_F(BagOwner, GivesNothingAwayWithADoubleTap) {
  player.server.With([](server::World& world) {
    server::GiveItem(world, world.roles.at(world.lastRoleId),
                     *world.data->equipmentTemplates[kBoots], 1, false);
  });
  OpenBag();
  const std::string before = Boots(player);
  for (const char* action : {"强化", "交易(魂石)", "出售"}) {
    TapItem(kBoots);
    ASSERT_TRUE(Action(action)) << action;
    player.TapTwice(*Action(action));
    // Time for a request to reach the server, if the second tap had sent one.
    player.Steps(30);
    EXPECT_EQ(Boots(player), before) << action;
    // Whichever of the three was opened has to go before the next item can be tapped.
    ForgeConfirmDialog::GetInstance().Hide();
    ExchangePutDialog::GetInstance().Hide();
    SellConfirmDialog::GetInstance().Hide();
  }
}

TEST_F(BagOwner, CanTapWhatIsFilledAnewAtEveryStep) {
  OpenBag();
  // Feeds the sword to the store again at each drawing, so the bag is refilled between the press
  // and the release of a tap.
  player.runtime.on_drawing.Add([this] {
    // A copy, because the store may replace the piece while it handles the message.
    const proto::ItemData same = *Sword().origin;
    InventoryManager::GetInstance().OnItemData60005(same);
  });
  TapItem(kSword);
  EXPECT_TRUE(dialog.object().shown());
}

TEST_F(BagOwner, ForgesUntilThePieceBreaksAndRepairsIt) {
  const ForgeConfirmDialog& forge = ForgeConfirmDialog::GetInstance();
  OpenBag();
  TapItem(kSword);
  TapAction("强化");
  int level = 0;
  // HasFailure ends the loop when a wait has failed; otherwise a piece that never breaks would
  // keep it running.
  while (!Sword().IsBroken && !HasFailure()) {
    player.Await([&] { return player.CanTap(*forge.btOk); });
    player.Tap(*forge.btOk);
    // An attempt ends in one of two ways: the piece breaks or its level rises above the last one
    // seen.
    player.Await([&] { return Sword().IsBroken || Sword().ItemExtraValue > level; });
    level = Sword().ItemExtraValue.Value();
    ASSERT_EQ(ServersSword().itemextravalue(), level);
    ASSERT_EQ(ServersSword().isbroken(), Sword().IsBroken);
  }
  // The level was last read after the break, so a broken piece still shows what it had reached,
  // here at least 4. Only the repair sets it back to 0.
  EXPECT_GT(level, 3);
  EXPECT_FALSE(forge.object().shown());

  TapItem(kSword);
  TapAction("修复");
  player.Tap(*RepairEquipmentDialog::GetInstance().btRepair);
  player.Await([&] { return !Sword().IsBroken; });
  EXPECT_EQ(Sword().ItemExtraValue.Value(), 0);
  EXPECT_FALSE(ServersSword().isbroken());
  EXPECT_LT(InventoryManager::GetInstance().roleInventoryData().gem(), kGems);
}

TEST_F(BagOwner, OpensABox) {
  const auto countOre = [] {
    return InventoryManager::GetInstance().GetItemCount(
        *ScriptObjectManager::GetInstance().GetItemTemplate(kOre));
  };
  OpenBag();
  // The box is looked for in the cells of the third tab, so the tab has to be changed before
  // TapItem.
  player.Tap(*bag.tabButtons[2]);
  const int before = countOre();
  TapItem(kBox);
  TapAction("使用");
  player.Await([&] { return countOre() > before; });
  EXPECT_FALSE(dialog.object().shown());
  const int servers = player.server.With([](server::World& world) {
    return server::CountItem(world.roles.at(world.lastRoleId), *world.data->itemTemplates[kOre]);
  });
  player.Await([&] { return countOre() == servers; });  // one message for each thing in it
}

TEST_F(BagOwner, SellsTenThingsInOneGo) {
  player.server.With([](server::World& world) {
    server::Role& role = world.roles.at(world.lastRoleId);
    for (int index = 2; index <= 10; ++index) {
      server::GiveItem(world, role, *world.data->equipmentTemplates[index], 1, false);
    }
  });
  OpenBag();
  const InventoryManager& inventory = InventoryManager::GetInstance();
  // The nine new pieces and the sword.
  player.Await([&] { return inventory.GetEquipments().size() == 10; });
  // A copy of the list, since the store's own loses these pieces as they are sold. Their ids are
  // needed afterwards.
  const std::vector<ItemSnapshot> sold = inventory.GetEquipments();
  const std::int64_t stones = inventory.GetSoulStones();
  // The sword is chosen through its own dialog, which starts the selection; the taps that follow
  // add indexes 2 to 10.
  TapItem(kSword);
  TapAction("多选出售");
  for (int index = 2; index <= 10; ++index) TapItem(index);
  player.Tap(*DeleteListDialog::GetInstance().btSellAll);

  // Asks the server by id, so a piece that has merely vanished from the screen does not count as
  // sold.
  const auto isGone = [&](const ItemSnapshot& piece) {
    return player.server.With([&](server::World& world) {
      server::Role& role = world.roles.at(world.lastRoleId);
      return !server::FindItem(role, static_cast<int>(ItemType::Equipment), piece->Id.Value());
    });
  };
  player.AwaitLong([&] { return std::ranges::all_of(sold, isGone); });
  player.Await([&] { return !DeleteListDialog::GetInstance().object().shown(); });
  EXPECT_GT(inventory.GetSoulStones(), stones);
}

}  // namespace
}  // namespace game
