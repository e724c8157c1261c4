/*
 * Fills a bag with fixed contents and hands the bag screen, and the dialogs reached from its
 * items, to See under one picture name after another. The fixture plays the server: it feeds
 * messages and items into a BagClient and keeps the snapshots that come back, which the tests then
 * pass to the dialogs. The dialogs are shared instances, so SeeDialog hides each one again once
 * its picture is done.
 */
#include "bag.h"
#include "combat/fighters/local_hero.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/texts.h"
#include "screens/items/batch_sell.h"
#include "screens/items/boss_summon.h"
#include "screens/items/box_opening.h"
#include "screens/items/forge_dialog.h"
#include "screens/items/inventory_panel.h"
#include "screens/items/item_detail.h"
#include "screens/items/item_dialog.h"
#include "screens/items/item_pick.h"
#include "screens/items/offer_dialogs.h"
#include "screens/items/repair_dialog.h"
#include "screens/items/sell_confirm.h"
#include "support/see.h"

namespace game {
namespace {

class ItemPictures : public testing::Test {
 protected:
  ItemPictures() {
    proto::RoleInventoryData room;
    room.set_spritestones(12480);
    room.set_gem(365);
    room.set_equipmentslot(40);
    room.set_specialslot(20);
    client.Receive(EInventoryInfo, room);
    // pieces[i - 1] has item index i, and the tests choose a state by that place: pieces[2] is
    // locked, pieces[8] is broken, pieces[14] is bound (15 % 5 == 0) and pieces[15] has an extra
    // value of 16 % 4 = 0.
    for (int i = 1; i <= 16; ++i) {
      pieces.push_back(client.Put(ItemType::Equipment, i, [i](proto::ItemData& piece) {
        piece.set_itemextravalue(i % 4);
        piece.set_itemextravalue2(i % 4);
        piece.set_islocked(i == 3);
        piece.set_isbroken(i == 9);
        piece.set_isbinding(i % 5 == 0);
      }));
    }
    // A second piece of index 9, given no broken mark here. The pick dialog asks for this index.
    client.Put(ItemType::Equipment, 9);
    for (int i = 5; i <= 18; ++i) client.Put(ItemType::Item, i, i * i);
    box = client.Put(ItemType::Supplies, 24, 12);
    // Held by a shared instance, so it is set for each test and does not depend on which one ran
    // before.
    ItemDetailManager::GetInstance().autoUseCount = 3;
  }

  // Replaces nothing in the bag: the worn pieces come in a message of their own, with ids from 100
  // up. Piece 14 gets id 114 and extra value 14 % 3 = 2.
  void Wear(std::initializer_list<int> indexes) {
    proto::RoleEquipmentData worn;
    for (const int index : indexes) {
      proto::ItemData& piece = *worn.add_equipmentvalue()->mutable_equipmentdata();
      piece.set_id(100 + index);
      piece.set_itemindex(index);
      piece.set_itemextravalue(index % 3);
    }
    client.Receive(EEquipmentList, worn);
  }

  // Dialog has to be named at the call, since it cannot be deduced from a lambda that has yet to
  // become a std::function.
  template <class Dialog>
  static void SeeDialog(const std::string& name, const std::function<void(Dialog&)>& open) {
    Dialog& dialog = Dialog::GetInstance();
    See(name, dialog, [&] { open(dialog); });
    dialog.Hide();
  }

  BagClient client;
  std::vector<ItemSnapshot> pieces;
  ItemSnapshot box;
};

TEST_F(ItemPictures, Bag) {
  InventoryPanel& bag = client.Bag();
  Wear({1, 4, 8, 9, 14, 11, 5, 6});
  See("bag", bag, [&] {
    bag.Show();
    client.Receive(EInventoryEquipmentList, client.pockets[0]);
    // Written after Show and the list, so that the picture has these figures whatever the worn
    // pieces add up to.
    bag.txLevel->SetText(engine::Format("{0}:{1}\n{2}", Word("等级"), 66,
                                        LocalHeroManager::GetInstance().FormatSoulPower(66)));
    bag.txMaxHp->SetText("12400");
    bag.txMaxMana->SetText("3200");
    bag.txAttack->SetText("148-266");
    bag.txDefence->SetText("570");
    bag.txCritical->SetText("12%");
  });
  proto::BagData bags;
  bags.add_bagvalue()->set_bagindex(26);
  client.Receive(EInventoryBagList, bags);
  bag.tabButtons[3]->SetOn(true);
  See("bag_worn_bags", bag);
}

TEST_F(ItemPictures, Details) {
  const ItemDetailManager& details = ItemDetailManager::GetInstance();
  SeeDialog<ItemDialog>("item_piece", [&](ItemDialog&) { details.ShowBagItemDetail(pieces[15]); });
  SeeDialog<ItemDialog>("item_box", [&](ItemDialog&) { details.ShowBagItemDetail(box); });
}

TEST_F(ItemPictures, Dialogs) {
  const ItemSnapshot boots = client.Put(
      ItemType::Equipment, 10, [](proto::ItemData& piece) { piece.set_itemextravalue(3); });
  SeeDialog<ForgeConfirmDialog>("forge", [&](auto& dialog) {  // after the last step that was sure
    // Hidden first, so that it is the event that has to bring the dialog up.
    dialog.Hide();
    InventoryManager::GetInstance().onForgeLevelRaised.Fire(boots);
  });
  SeeDialog<RepairEquipmentDialog>("repair", [&](auto& dialog) { dialog.Show(pieces[8]); });
  SeeDialog<InventoryItemPickDialog>(
      "pick", [](auto& dialog) { dialog.PickItemByItemIndex(9, ItemType::Equipment, 0, {}); });
  SeeDialog<AutoOpenBoxDialog>("boxes", [](auto& dialog) { dialog.AutoUse(24); });
  SeeDialog<SellConfirmDialog>("sell", [&](auto& dialog) { dialog.Show(pieces[5]); });
  SeeDialog<DeleteListDialog>("sell_several", [&](auto& dialog) {
    // Item indexes 1 to 4, so the locked piece is among them.
    for (int i = 0; i < 4; ++i) dialog.AddItem(pieces[static_cast<std::size_t>(i)]);
  });
  SeeDialog<ExchangePutDialog>("offer", [&](auto& dialog) {
    dialog.Show(box);
    dialog.tgTargetRole->SetOn(true);
  });
  SeeDialog<GemExchangePutDialog>("offer_for_gems", [&](auto& dialog) { dialog.Show(pieces[14]); });
  SeeDialog<SummonBossInfoDialog>("summon", [](auto& dialog) {
    // Needs item 25 in the data, with at least one summon.
    const ItemTemplate& horn = *ScriptObjectManager::GetInstance().GetItemTemplate(25);
    dialog.Show(horn.suppliesDetail.bossSummonDetails.front());
  });
}

}  // namespace
}  // namespace game
