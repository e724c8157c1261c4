/*
 * Drives the bag and the dialogs for forging, repairing, summoning, opening boxes, selling and
 * offering goods through a client without a real server. A test puts things in the bag by message,
 * works the controls, plays the server's answers itself and then reads texts and sent requests.
 * The dialogs are shared instances, so several tests open one twice to see what it keeps. Time
 * passes only in the steps a test takes, which is how pauses between requests are measured.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "bag.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/rules.h"
#include "engine/ui/box.h"
#include "engine/ui/input.h"
#include "engine/ui/scroll_view.h"
#include "proto/numbers.h"
#include "screens/items/batch_sell.h"
#include "screens/items/boss_summon.h"
#include "screens/items/box_opening.h"
#include "screens/items/forge_dialog.h"
#include "screens/items/inventory_panel.h"
#include "screens/items/item_detail.h"
#include "screens/items/item_dialog.h"
#include "screens/items/offer_dialogs.h"
#include "screens/items/repair_dialog.h"
#include "screens/items/sell_confirm.h"
#include "ui/reward_row.h"

namespace game {
namespace {

TEST(Bag, ShowsLockedThingsFirstAndEmptyPlacesLast) {
  BagClient client;
  InventoryPanel& bag = client.Bag();
  proto::RoleInventoryData room;
  // Six places for five pieces leave one empty, which the list holds as a null entry and the loop
  // below writes as 0.
  room.set_equipmentslot(6);
  client.Receive(EInventoryInfo, room);
  bag.Show();
  for (const int index : {4, 1, 15, 8}) client.Put(ItemType::Equipment, index);
  client.Put(ItemType::Equipment, 13, [](auto& piece) { piece.set_islocked(true); });
  client.Steps(1);

  std::vector<int> shown;
  for (const ItemSnapshot& entry : bag.inventoryAdapter->datas) {
    shown.push_back(entry ? entry->ItemIndex.Value() : 0);
  }
  // The locked 13 leads although it came last, and the free pieces follow in the bag's own order,
  // which is not that of their indices: 15 stands before 1.
  EXPECT_EQ(shown, std::vector({13, 15, 1, 4, 8, 0}));
  EXPECT_EQ(bag.txSlotNum->text(), "5<#c5c8d0>/6");
  room.set_equipmentslot(9);
  client.Receive(EInventoryInfo, room);
  EXPECT_EQ(bag.inventoryAdapter->datas.size(), 9u) << "with another bag";

  bag.Hide();
  client.Put(ItemType::Equipment, 2);
  client.Steps(1);
  EXPECT_EQ(bag.inventoryAdapter->datas.size(), 9u) << "rebuilt while hidden";
}

TEST(Bag, KeepsPiecesOfOneKindInTheirPlaces) {
  // Sorts that are not stable often leave short lists in order by chance, so a handful of pieces
  // would prove little.
  constexpr int kPieces = 40;
  BagClient client;
  InventoryPanel& bag = client.Bag();
  bag.Show();
  // The kinds alternate while ids rise from 1 to 40, so kind 1 has the odd ids and kind 2 the even
  // ones.
  for (int i = 0; i < kPieces; ++i) client.Put(ItemType::Equipment, i % 2 + 1);
  client.Steps(1);
  std::vector<std::int64_t> shown;
  for (const ItemSnapshot& piece : bag.inventoryAdapter->datas) shown.push_back(piece->Id.Value());
  ASSERT_EQ(shown.size(), kPieces);
  // Each half holds the 20 pieces of one kind, and its ids must still rise. Which kind comes first
  // does not matter here.
  EXPECT_TRUE(std::ranges::is_sorted(shown.begin(), shown.begin() + kPieces / 2));
  EXPECT_TRUE(std::ranges::is_sorted(shown.begin() + kPieces / 2, shown.end()));
}

TEST(Bag, IsReadFromTheTopOfEachPocket) {
  BagClient client;
  InventoryPanel& bag = client.Bag();
  proto::RoleInventoryData room;
  // With 200 places in each of two pockets the grid is far longer than its view and can be
  // scrolled.
  room.set_equipmentslot(200);
  room.set_itemslot(200);
  client.Receive(EInventoryInfo, room);
  bag.Show();
  client.Put(ItemType::Equipment, 2);
  client.Steps(1);
  auto& grid = *bag.inventoryAdapter->GetRecyclerView().object().FindAbove<engine::ScrollView>();
  // Position 1 is the top, so this is halfway down. A new piece must leave it about there, while a
  // change of pocket goes back to the top.
  grid.SetPosition(0.5f);
  client.Put(ItemType::Equipment, 1);
  EXPECT_LT(grid.position(), 0.6f) << "what comes moves nothing";
  bag.tabButtons[1]->OnClick();
  EXPECT_EQ(grid.position(), 1);
}

TEST(Bag, LetsAWornBagGoWhoseRoomIsNotNeeded) {
  BagClient client;
  InventoryPanel& bag = client.Bag();
  bag.Show();
  bag.tabButtons[3]->SetOn(true);
  client.Put(ItemType::Equipment, 1);
  proto::BagData worn;
  // Every place for a bag is taken, so the last one is worn and can show a lock.
  for (int i = 0; i < kMostBags; ++i) worn.add_bagvalue()->set_bagindex(26);
  client.Receive(EInventoryBagList, worn);
  const engine::Object& lock = *bag.btBags.at(kMostBags - 1)->object().FindChild("lock");
  EXPECT_TRUE(lock.shown());
  proto::RoleInventoryData room;  // the server tells of it later
  room.set_equipmentslot(11);
  room.set_itemslot(10);
  room.set_supplyslot(5);
  // The bags have not changed since the lock was shown; the message about room alone must be
  // enough to renew it.
  client.Receive(EInventoryInfo, room);
  EXPECT_FALSE(lock.shown());
}

// Walks one piece through repeated forging. The chance with the scroll is 70% at level 0 and 55%
// at level 1, and the prompt shows both when it comes back after an update.
TEST(ForgeDialog, TellsTheChanceAndForgetsWhoAskedBefore) {
  BagClient client;
  client.Put(ItemType::Item, 13, 2);
  const ItemSnapshot chain = client.Put(ItemType::Equipment, 11);
  ForgeConfirmDialog& dialog = ForgeConfirmDialog::GetInstance();
  ForgeAgainPrompt::Open(chain);
  EXPECT_EQ(dialog.txForgeRate->text(), "成功率: <color=#FFBB33>40.00%</color>");
  // The scroll lifts the chance from 40% to 70%, and the request further down carries type 2 for
  // it.
  engine::Click(*dialog.tgEnchantScroll);
  EXPECT_EQ(dialog.txForgeRate->text(), "成功率: <color=#FFBB33>70.00%</color>");

  ForgeAgainPrompt::Open(chain);  // remembers the scroll
  engine::Click(*dialog.btOk);
  ASSERT_EQ(client.Sent(EForgeEquipmentV2).size(), 1u);
  EXPECT_EQ(client.Sent<proto::ForgeV2>(EForgeEquipmentV2)[0].forgetype(), 2);

  // The server's answer to a forging is the same piece with a higher level, and this update makes
  // the dialog tell the new chance.
  proto::ItemData better = *chain->origin;
  better.set_itemextravalue(1);
  client.Receive(EInventoryItemUpdate, better);
  client.Receive(ECheckGems);
  EXPECT_EQ(dialog.txForgeRate->text(), "成功率: <color=#f33>70.00% → 55.00%</color>");
  // A tap 45 steps after the update sends nothing and one 10 steps later does, so a player tapping
  // steadily does not forge again before reading the new chance.
  client.Steps(45);
  engine::Click(*dialog.btOk);
  EXPECT_EQ(client.Sent(EForgeEquipmentV2).size(), 1u) << "who taps once a second";
  client.Steps(10);
  engine::Click(*dialog.btOk);
  EXPECT_EQ(client.Sent(EForgeEquipmentV2).size(), 2u);
  ItemDialog& page = ItemDialog::GetInstance();
  page.Show();
  better.set_itemextravalue(2);
  // The piece has risen again, which would bring the prompt back, but the open item page keeps it
  // away.
  client.Receive(EInventoryItemUpdate, better);
  EXPECT_FALSE(dialog.object().shown()) << "over what is read meanwhile";
  page.Hide();
  // The page is hidden now, so it is level 15 itself that keeps the prompt from coming back.
  better.set_itemextravalue(15);
  client.Receive(EInventoryItemUpdate, better);
  EXPECT_FALSE(dialog.object().shown());
}

TEST(ForgeDialog, TellsWhatARepairedPieceGains) {
  BagClient client;
  const auto detail = [&](int level) {
    ForgeAgainPrompt::Open(client.Put(ItemType::Equipment, 1, [&](proto::ItemData& sword) {
      sword.set_itemextravalue(level);
      sword.set_itemextravalue2(2);  // it keeps the values of its best level
    }));
    return ForgeConfirmDialog::GetInstance().txForgeDetail->text();
  };
  // The first line, what the piece has now, is 4-8 in both cases because its best level is 2 in
  // both.
  const std::string now = "攻击力: 4-8\n<color=#3bf>攻击力: ";
  // From level 0 forging leads to 1, still below the best level, so nothing is gained. From level
  // 2 it leads to 3, past the best, and the attack becomes 5-9.
  EXPECT_EQ(detail(0), now + "4-8(强化后)</color>\n");
  EXPECT_EQ(detail(2), now + "5-9(强化后)</color>\n");
}

TEST(ForgeDialog, ComparesWithTheChanceThatWasShown) {
  BagClient client;
  const ItemSnapshot scroll = client.Put(ItemType::Item, 13);
  const ItemSnapshot chain = client.Put(ItemType::Equipment, 11);
  const ForgeConfirmDialog& dialog = ForgeConfirmDialog::GetInstance();
  ForgeAgainPrompt::Open(chain);
  engine::Click(*dialog.tgEnchantScroll);
  engine::Click(*dialog.btOk);
  // The only scroll is gone before the piece rises, so the new chance is the one without it, 30%.
  // The old one must stay the 70% the player saw, not be worked out anew without the scroll.
  client.Receive(EDeleteItem, LongNumbers({scroll->Id.Value(), 1}));
  proto::ItemData better = *chain->origin;
  better.set_itemextravalue(1);
  client.Receive(EInventoryItemUpdate, better);
  EXPECT_EQ(dialog.txForgeRate->text(), "成功率: <color=#f33>70.00% → 30.00%</color>");
  EXPECT_FALSE(dialog.btOk->usable());
}

TEST(RepairDialog, ForgetsTheMaterialOfTheLastPiece) {
  BagClient client;
  proto::RoleInventoryData purse;
  purse.set_gem(1000);
  client.Receive(EInventoryInfo, purse);
  const ItemSnapshot broken =
      client.Put(ItemType::Equipment, 9, [](auto& piece) { piece.set_isbroken(true); });
  const ItemSnapshot twin = client.Put(ItemType::Equipment, 9);
  // Three pieces of one kind: the broken one, a free twin and a locked one. Only the twin may be
  // offered as material.
  client.Put(ItemType::Equipment, 9, [](auto& piece) { piece.set_islocked(true); });
  RepairEquipmentDialog& dialog = RepairEquipmentDialog::GetInstance();
  const auto lastRequest = [&] {
    const auto message = client.Sent<proto::Int64Array2Data>(ERepairEquipment).back();
    return std::vector<std::int64_t>(message.values().begin(), message.values().end());
  };

  dialog.Show(broken);
  client.Step();
  ASSERT_EQ(dialog.costListContent->child_count(), 1u) << "locked things are no material";
  engine::Click(*dialog.costListContent->child(0).Find<engine::Button>());
  // Showing the same piece again must drop the twin that was just chosen; otherwise the next tap
  // would use it up unasked.
  dialog.Show(broken);
  engine::Click(*dialog.btRepair);
  // The request holds the id of the piece and then that of the material, with 0 for none.
  EXPECT_EQ(lastRequest(), std::vector<std::int64_t>({broken->Id.Value(), 0}));
  client.EndOrder();

  dialog.Show(broken);
  engine::Click(*dialog.costListContent->child(0).Find<engine::Button>());
  // Boxes are measured right below, so the layout has to be brought up to date first.
  client.screen.LayOut();
  const engine::Button& close = *ItemDialog::GetInstance().btClose;
  const engine::Rect place = engine::Box::Of(close).world_rect();
  EXPECT_EQ(client.screen.FindControl({place.x + 9, place.y + 9}), &close)
      << "what is told about the material lies under the repair";
  engine::Click(*dialog.btRepair);
  // The same steps without a second Show now send the twin's id, which proves that the 0 above
  // came from showing the dialog again.
  EXPECT_EQ(lastRequest(), std::vector<std::int64_t>({broken->Id.Value(), twin->Id.Value()}));
}

TEST(BossSummon, AsksTheTeamAndGuildJoinedMeanwhile) {
  BagClient client;
  proto::TeamData team;
  // The role is in a team whose id is its own, and in no guild. The dialog has to read this when
  // it is shown, as the news came after the client had started.
  proto::RoleStateData& own = *team.add_teammembervalues()->mutable_statedata();
  own.set_id(10001);
  own.set_teamid(10001);
  client.Receive(ERefreshTeamAllMember, team);
  SummonBossInfoDialog& dialog = SummonBossInfoDialog::GetInstance();
  const ItemTemplate& horn = *ScriptObjectManager::GetInstance().GetItemTemplate(25);
  dialog.Show(horn.suppliesDetail.bossSummonDetails.front());
  EXPECT_TRUE(dialog.tgTeam->interactable());
  EXPECT_TRUE(dialog.tgTeam->on()) << "nobody can be asked afterwards";
  EXPECT_FALSE(dialog.tgGuild->interactable());
}

TEST(BoxOpening, StopsWithTheDialog) {
  BagClient client;
  client.Put(ItemType::Supplies, 24, 3);
  AutoOpenBoxDialog& dialog = AutoOpenBoxDialog::GetInstance();
  // The first box is asked for at once, the second within the next 63 steps. A third is left in
  // the stack, so only hiding the dialog explains why 200 more steps send nothing.
  dialog.AutoUse(24);
  client.Steps(1);
  EXPECT_EQ(client.Sent(EUseItem).size(), 1u);
  client.Steps(63);
  EXPECT_EQ(client.Sent(EUseItem).size(), 2u);
  dialog.Hide();
  client.Steps(200);
  EXPECT_EQ(client.Sent(EUseItem).size(), 2u);
}

TEST(BatchSale, SellsOneEntryASecondUntilTheServerKeepsOne) {
  BagClient client;
  DeleteListDialog& sale = DeleteListDialog::GetInstance();
  // Three entries with indices 5, 6 and 7, so that one is still waiting after the second request.
  for (int i = 0; i < 3; ++i) sale.AddItem(client.Put(ItemType::Item, 5 + i));
  engine::Click(*sale.btSellAll);
  client.Steps(1);
  EXPECT_EQ(client.Sent(EDeleteItem).size(), 1u);
  client.Steps(100);
  EXPECT_EQ(client.Sent(EDeleteItem).size(), 1u) << "while the answer is due";
  // The client's own request is played back as the server's answer, which takes the first entry
  // out of the bag.
  client.Receive(EDeleteItem, client.Sent<proto::Int64Array2Data>(EDeleteItem).front());
  client.EndOrder();
  client.Steps(1);
  EXPECT_EQ(client.Sent(EDeleteItem).size(), 2u);
  // This order ends without a deletion: the server has kept the entry. The sale must stop there,
  // with the third entry unsent, its button back to the plain label and the dialog still open.
  client.EndOrder();
  client.Steps(51);
  EXPECT_EQ(client.Sent(EDeleteItem).size(), 2u);
  EXPECT_EQ(sale.txSell->text(), "出售");
  EXPECT_TRUE(sale.object().shown());
}

TEST(BatchSale, LeavesLockedThingsToBeTapped) {
  BagClient client;
  InventoryPanel& bag = client.Bag();
  bag.Show();
  const ItemSnapshot ore = client.Put(ItemType::Item, 5);
  // The ore lies in another pocket, so the locked sword is the first child of the equipment list
  // shown.
  client.Put(ItemType::Equipment, 1, [](auto& piece) { piece.set_islocked(true); });
  DeleteListDialog& sale = DeleteListDialog::GetInstance();
  sale.AddItem(ore);
  client.Step();
  const engine::Object& sword = bag.inventoryAdapter->GetRecyclerView().object().child(0);
  // While things are being gathered for sale a locked one cannot be tapped. When the last gathered
  // entry is sold the sale is over, and it can be tapped again.
  EXPECT_FALSE(sword.Find<UiInventoryItem>()->button->interactable());
  engine::Click(*sale.btSellAll);
  client.Step();
  client.Receive(EDeleteItem, LongNumbers({ore->Id.Value(), 1}));
  EXPECT_TRUE(sword.Find<UiInventoryItem>()->button->interactable());
}

// The server sells whole stacks, and the hero finds more at any time.
TEST(Sale, TellsOfAllThatIsSold) {
  BagClient client;
  const ItemSnapshot ore = client.Put(ItemType::Item, 5, 3);
  // Sends the stack anew with another count. The snapshot in ore still tells of 3, so a dialog
  // that shows the right number must have looked it up.
  const auto find = [&](int count) {
    proto::ItemData more = *ore->origin;
    more.set_itemparam(count);
    client.Receive(EInventoryItemUpdate, more);
  };
  find(43);
  DeleteListDialog& several = DeleteListDialog::GetInstance();
  several.AddItem(ore);  // from the page that tells of three
  client.Step();
  const engine::Label& listed = *several.uiDeleteItemAdapter->GetRecyclerView()
                                     .object()
                                     .child(0)
                                     .Find<UiDeleteItem>()
                                     ->txNumber;
  EXPECT_THAT(listed.text(), testing::EndsWith(" x43"));
  find(50);
  // The row is the same label as before and must follow the stack while the list is open.
  EXPECT_THAT(listed.text(), testing::EndsWith(" x50"));

  SellConfirmDialog& sale = SellConfirmDialog::GetInstance();
  sale.Show(ore);
  const engine::Label& gain =
      *sale.rewardsContent->object().child(0).Find<UiBossRewardsItem>()->txName;
  // The sale brings two for each piece: 50 make 100 here, and 60 make 120 below.
  EXPECT_THAT(gain.text(), testing::HasSubstr(" x100<"));
  client.Steps(30);
  client.screen.LayOut();
  const engine::Rect sell = engine::Box::Of(*sale.btConfirm).world_rect();
  // The finger stays down while the stack grows. Writing the new gain must not lose the press, so
  // that letting go still sends the one request.
  client.input.PressAt(client.screen.ToPixels({sell.x + 9, sell.y + 9}));
  client.Step();
  find(60);
  EXPECT_THAT(gain.text(), testing::HasSubstr(" x120<"));
  client.input.Release();
  client.Step();
  EXPECT_EQ(client.Sent(EDeleteItem).size(), 1u) << "the finger lay on the button";

  client.Receive(EDeleteItem, LongNumbers({ore->Id.Value(), 1}));
  // The ore was also the only entry in the list for selling several, so that list has to close as
  // well.
  EXPECT_FALSE(several.IsOpened());
  EXPECT_FALSE(several.object().shown());
}

// Types as a player would: the tap moves the focus, which lets the field left behind correct its
// text, and the old text is cleared so that the new one is not added to it.
void Type(engine::TextInput& field, std::string_view text) {
  engine::Click(field);
  field.SetText({});
  field.OnText(text);
}

TEST(Offer, KeepsThePriceThatThePlayerTyped) {
  BagClient client;
  ExchangePutDialog& offer = ExchangePutDialog::GetInstance();
  offer.Show(client.Put(ItemType::Item, 5, 10));
  EXPECT_FALSE(offer.btPut->interactable());
  // The first number is the index of the item and the last its lowest price. The offer is for item
  // 5, so a price for 6 must not fill the field.
  client.Receive(EExCheckLowestPrice, Numbers({6, 1, 40}));
  EXPECT_EQ(offer.inputSinglePrice->text(), "") << "of another item";

  Type(*offer.inputSinglePrice, "100");
  // The total follows each change of the price, not only the end of typing: 100 for each of 10
  // pieces.
  EXPECT_EQ(offer.txTotalPrice->text(), "总价: 1,000") << "while he types";
  // This time the price is for the right item, but the player has already typed one, and it stays.
  client.Receive(EExCheckLowestPrice, Numbers({5, 1, 40}));
  EXPECT_EQ(offer.txTotalPrice->text(), "总价: 1,000");
  EXPECT_EQ(offer.txFee->text(), engine::Format("- 上架手续费:{0}\n- 成交手续费:{1}",
                                                GetOfferFee(1000), GetSaleFee(1000)));

  engine::Click(*offer.tgTargetRole);
  // No role has the id 0, so the offer is held back. The second id is too large for 32 bits and
  // must arrive whole.
  offer.inputTargetRoleId->SetText("0");
  engine::Click(*offer.btPut);
  EXPECT_TRUE(client.Sent(EExPutOnTheShelfV2).empty());
  offer.inputTargetRoleId->SetText("5000000000");
  engine::Click(*offer.btPut);
  const auto sent = client.Sent<proto::ExPutOnTheShelfData>(EExPutOnTheShelfV2);
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].targetroleid(), 5000000000);
  EXPECT_EQ(sent[0].itemdata().itemparam(), 10);
}

TEST(Offer, SellsForNoPriceThatThePlayerHasNotSeen) {
  BagClient client;
  ExchangePutDialog& offer = ExchangePutDialog::GetInstance();
  offer.Show(client.Put(ItemType::Item, 5, 10));
  engine::Click(*offer.inputSinglePrice);
  engine::Click(*offer.inputNumber);
  EXPECT_FALSE(offer.btPut->interactable()) << "for a price that was only tapped";
  engine::Click(*offer.inputSinglePrice);
  // Tapping the field is not typing, so the lowest price may still fill it.
  client.Receive(EExCheckLowestPrice, Numbers({5, 1, 40}));
  EXPECT_EQ(offer.inputSinglePrice->text(), "40");
  const engine::Vec3 put = offer.btPut->object().world_position();
  // The button does not answer right after the price appeared, or a tap already on its way would
  // sell for it.
  EXPECT_FALSE(client.input.Answers(offer.btPut.get(), {put.x, put.y}))
      << "before he could see the price";

  offer.inputSinglePrice->OnKey(engine::Key::kErase);
  // This tap turns the erased price into 1, and a price changed by the tap itself must not be sent
  // with it.
  engine::Click(*offer.btPut);
  EXPECT_EQ(offer.inputSinglePrice->text(), "1");
  EXPECT_TRUE(client.Sent(EExPutOnTheShelf).empty()) << "less than he has seen";
  // Twenty digits exceed even an unsigned 64-bit number, yet the field must end at its highest
  // price of nine digits.
  Type(*offer.inputSinglePrice, "99999999999999999999");
  EXPECT_EQ(offer.inputSinglePrice->text(), "999999999");
  Type(*offer.inputSinglePrice, "250");
  Type(*offer.inputNumber, "50");
  // Only 10 pieces exist, so the first tap corrects 50 to 10 and sends nothing. The second finds
  // nothing to correct and sends.
  engine::Click(*offer.btPut);
  EXPECT_EQ(offer.inputNumber->text(), "10");
  EXPECT_TRUE(client.Sent(EExPutOnTheShelf).empty()) << "more than there are";
  engine::Click(*offer.btPut);
  const auto sent = client.Sent<proto::ExPutOnTheShelfData>(EExPutOnTheShelf);
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].price(), 250);

  client.Receive(ECheckGems);
  offer.Show(client.Put(ItemType::Item, 5, 10));
  Type(*offer.inputNumber, "50");
  Type(*offer.inputSinglePrice, "300");  // the tap on it made 10 of them
  // One tap is enough this time, because the number was corrected when the price field took the
  // focus and the player could see it.
  engine::Click(*offer.btPut);
  ASSERT_EQ(client.Sent(EExPutOnTheShelf).size(), 2u);
  EXPECT_EQ(client.Sent<proto::ExPutOnTheShelfData>(EExPutOnTheShelf)[1].price(), 300);
}

TEST(Offer, StaysWithItsPriceWhenItIsRefused) {
  BagClient client;
  ExchangePutDialog& offer = ExchangePutDialog::GetInstance();
  const ItemSnapshot ore = client.Put(ItemType::Item, 5, 10);
  offer.Show(ore);
  Type(*offer.inputSinglePrice, "250");
  offer.btPut->OnClick();
  // The offer ends without any change to the stack, so it was refused and the dialog keeps what
  // was typed.
  client.Receive(ECheckGems);
  EXPECT_TRUE(offer.object().shown());
  EXPECT_EQ(offer.inputSinglePrice->text(), "250");

  Type(*offer.inputNumber, "4");
  offer.btPut->OnClick();
  proto::ItemData less = *ore->origin;
  // Offering 4 of 10 leaves 6. An update to that count means the offer was taken, and the dialog
  // closes.
  less.set_itemparam(6);
  client.Receive(EInventoryItemUpdate, less);
  EXPECT_FALSE(offer.object().shown());
}

TEST(Offer, FollowsTheStack) {
  BagClient client;
  ExchangePutDialog& offer = ExchangePutDialog::GetInstance();
  const ItemSnapshot ore = client.Put(ItemType::Item, 5, 10);
  offer.Show(ore);
  proto::ItemData less = *ore->origin;
  // Nothing was offered here, so a smaller stack only lowers the number from 10 to 4 and the
  // dialog stays. It closes when the stack is gone.
  less.set_itemparam(4);
  client.Receive(EInventoryItemUpdate, less);
  EXPECT_EQ(offer.inputNumber->text(), "4");
  client.Receive(EDeleteItem, LongNumbers({ore->Id.Value(), 1}));
  EXPECT_FALSE(offer.object().shown());
}

TEST(Offer, CountsWhatAllPiecesCost) {
  BagClient client;
  GemExchangePutDialog& offer = GemExchangePutDialog::GetInstance();
  offer.Show(client.Put(ItemType::Item, 5, 10));
  client.Receive(EExGemCheckLowestPrice, Numbers({5, 1, 25}));
  // The price is for one piece and the total for all of them: 25 x 10 = 250, and 25 x 3 = 75 after
  // the number changes.
  EXPECT_EQ(offer.txTotalPrice->text(), "总价:<sprite=23> x250");
  Type(*offer.inputNumber, "3");
  EXPECT_EQ(offer.txTotalPrice->text(), "总价:<sprite=23> x75");

  // The buyer reads the same.
  proto::ExGemPutOnTheShelfData goods;
  goods.set_roleid(99);
  goods.set_gem(25);
  goods.mutable_itemdata()->set_itemtype(1);
  goods.mutable_itemdata()->set_itemindex(5);
  goods.mutable_itemdata()->set_itemparam(3);
  // These goods carry the price of one piece, 25, and a count of 3, so the page has to multiply
  // them to show the 75 that the seller saw.
  ItemDetailManager::GetInstance().ShowGemGoodsDetail(&goods);
  EXPECT_THAT(ItemDialog::GetInstance().txDesc2->text(),
              testing::HasSubstr("<color=#f33>价格:75<sprite=23></color>"));
}

}  // namespace
}  // namespace game
