/*
 * Checks what the item page says about a thing and which buttons it offers. Things reach the
 * client as server messages, ItemDetailManager opens the page for the resulting snapshot, and the
 * tests read the text and the visible buttons of the one shared ItemDialog. Later messages about
 * the same thing must change or close the open page. Requests sent by the buttons are counted on
 * the client.
 */
#include <string>
#include <vector>

#include "bag.h"
#include "core/rules.h"
#include "engine/ui/input.h"
#include "proto/numbers.h"
#include "screens/items/item_detail.h"
#include "screens/items/item_dialog.h"
#include "ui/notice_dialog.h"

namespace game {
namespace {

class DetailTest : public testing::Test {
 protected:
  // Texts come in child order and from visible buttons only, so a wrong order fails a comparison
  // as much as a wrong label does.
  std::vector<std::string> Labels() const {
    std::vector<std::string> labels;
    for (const engine::Object* button : Buttons()) {
      labels.push_back(button->FindBelow<engine::Label>()->text());
    }
    return labels;
  }
  // The index counts visible buttons, as in Labels, and at() throws if there are too few.
  void Press(std::size_t button) { engine::Click(*Buttons().at(button)->Find<engine::Button>()); }

  // Declared first so that the client stands before the two instances below are asked for.
  BagClient client;
  ItemDetailManager& details = ItemDetailManager::GetInstance();
  ItemDialog& dialog = ItemDialog::GetInstance();

 private:
  std::vector<const engine::Object*> Buttons() const {
    std::vector<const engine::Object*> buttons;
    const engine::Object& all = *dialog.buttonGroup;
    for (std::size_t i = 0; i < all.child_count(); ++i) {
      if (all.child(i).shown()) buttons.push_back(&all.child(i));
    }
    return buttons;
  }
};

TEST_F(DetailTest, OffersWhatCanBeDoneWithAThing) {
  // This number turns up in the expected label "自动使用(3)".
  details.autoUseCount = 3;
  using Change = void (*)(proto::ItemData&);
  const Change asItIs = [](proto::ItemData&) {};
  const std::vector<std::string> sale = {"出售", "多选出售"};
  const std::string stones = "交易(魂石)";
  const std::string gems = "交易(宝石)";
  const struct {
    ItemType type;
    int index;
    Change change;
    std::vector<std::string> labels;
    // Rows that leave this out get the two sale labels appended to their own. The locked piece
    // sets it to false, so "强化" alone is expected there.
    bool isForSale = true;
  } cases[] = {
      {ItemType::Equipment, 15, asItIs, {"装备", "强化", stones, gems}},
      {ItemType::Equipment, 15, [](auto& piece) { piece.set_isbroken(true); }, {"装备", "修复"}},
      {ItemType::Equipment, 15, [](auto& piece) { piece.set_isbinding(true); }, {"装备", "强化"}},
      {ItemType::Equipment,
       15,
       [](auto& piece) { piece.set_itemextravalue(kHighestForgeLevel); },
       {"装备", stones, gems}},
      {ItemType::Equipment, 16, [](auto& piece) { piece.set_islocked(true); }, {"强化"}, false},
      {ItemType::Supplies, 1, asItIs, {"使用", "自动使用(3)", stones}},
      {ItemType::Supplies, 24, asItIs, {"使用", "自动使用(3)", stones}},
      {ItemType::Supplies, 25, asItIs, {"召唤准备", stones, gems}},
      {ItemType::Supplies, 577, asItIs, {"学习"}},
      {ItemType::Special, 26, asItIs, {"佩戴", stones, gems}},
      {ItemType::Item, 5, asItIs, {stones}},
  };
  for (const auto& [type, index, change, labels, isForSale] : cases) {
    SCOPED_TRACE(index);
    std::vector<std::string> expected = labels;
    if (isForSale) expected.insert(expected.end(), sale.begin(), sale.end());
    // Things pile up in the pockets from row to row; Put returns the newest entry, so the page
    // shows the one just made.
    details.ShowBagItemDetail(client.Put(type, index, change));
    EXPECT_EQ(Labels(), expected);
  }
}

TEST_F(DetailTest, TellsWhatAPieceIsWorth) {
  const auto mail = [this](bool isBroken) {
    return client.Put(ItemType::Equipment, 9, [isBroken](auto& piece) {
      piece.set_itemparam(1);  // one below the best
      piece.set_itemextravalue(3);
      piece.set_itemextravalue2(3);
      piece.set_isbinding(true);
      piece.set_isbroken(isBroken);
    });
  };
  // The coloured total is the base in the brackets plus the gain from forging: 6 + 4 = 10 and 20 +
  // 8 = 28.
  const std::string values =
      "<color=#3bf>防御: +10</color>(6<color=#3bf>+4</color>)\n"
      "<color=#3bf>最大生命值: +28</color>(20<color=#3bf>+8</color>)\n";
  const std::string whole =
      values + "- 体质: +2\n春天会发芽，别担心。\n<color=#ccc>[已绑定]</color>\n";
  // Breaking the piece leaves both totals alone; it greys the extra attribute and adds a line of
  // its own.
  const std::string broken = values +
                             "<color=#ddd>- 体质: +2</color>\n春天会发芽，别担心。\n"
                             "<color=#ccc>[已绑定]</color>\n";
  EXPECT_EQ(details.GetItemDataText(mail(false)), whole + "\n等级需求:12\n");
  EXPECT_EQ(details.GetItemDataText(mail(true)),
            broken + "<color=#ccc>[已损坏]</color>\n\n等级需求:12\n");
  // The same broken mark is red on a worn piece and grey in the bag.
  details.ShowWornEquipmentDetail(mail(true));
  EXPECT_EQ(dialog.txDesc2->text(),
            broken + "<color=#f33>[已损坏]</color>\n\n狩猎值:9\n等级需求:12");
  // The piece needs level 12, so at 11 the requirement turns red. This view also leaves out the
  // line about binding.
  client.role->level = 11;
  details.ShowEquipmentSlotDetail(mail(false));
  EXPECT_EQ(dialog.txDesc2->text(), values +
                                        "- 体质: +2\n春天会发芽，别担心。\n\n狩猎值:9\n"
                                        "<color=#f33>等级需求:12</color>");
}

TEST_F(DetailTest, SellsAndBuysByWhoseGoodsTheyAre) {
  const struct {
    std::int64_t seller;
    bool isSold;
    std::vector<std::string> labels;
    // The client's own role is 10001, so the first two rows are its own goods and the last two a
    // stranger's. The last row has no button and hence no request, and the loop leaves it before
    // pressing.
    int request;
  } cases[] = {
      {10001, true, {"完成"}, EExOffOwnGoods},
      {10001, false, {"下架"}, EExOffOwnGoods},
      {10002, false, {"购买"}, EExBuyGoods},
      {10002, true, {}, 0},
  };
  proto::ExPutOnTheShelfData goods;
  goods.set_id(7);
  goods.mutable_itemdata()->set_itemtype(1);
  goods.mutable_itemdata()->set_itemindex(5);
  for (const auto& [seller, isSold, labels, request] : cases) {
    goods.set_roleid(seller);
    goods.set_issold(isSold);
    details.ShowSoldGoodsNotice(&goods, nullptr);
    EXPECT_EQ(Labels(), labels);
    if (labels.empty()) continue;
    // Two rows send the same request, so only the growth by one shows that this press sent it.
    const std::size_t before = client.Sent(request).size();
    Press(0);
    ASSERT_EQ(client.Sent(request).size(), before + 1);
    EXPECT_EQ(client.Sent<proto::IntArrayData>(request).back().int64values(0), 7);
    client.EndOrder();
  }

  proto::ExBuyerInfo buyer;
  buyer.set_buyername("<b>Bela");
  buyer.set_buyerid(10002);
  buyer.set_goodsid(8);
  // The page is still open from the loop; hidden first, it can show whether the buyer's name
  // brings it back. The goods last shown have id 7, so news of 8 must not.
  dialog.Hide();
  client.Receive(EExGetGoodsBuyerName, buyer);
  EXPECT_FALSE(dialog.object().shown()) << "of other goods";
  buyer.set_goodsid(7);
  client.Receive(EExGetGoodsBuyerName, buyer);
  // The expected name has a word joiner after its "<", so that a name with markup in it is shown
  // as text and not read as a tag.
  EXPECT_TRUE(dialog.txDesc2->text().ends_with("购买人:<\u2060b>Bela(10002)"));
}

TEST_F(DetailTest, FollowsTheThingInTheBag) {
  const ItemSnapshot ore = client.Put(ItemType::Item, 5);
  details.ShowBagItemDetail(ore);
  const std::vector<std::string> free = Labels();
  // Sends the thing back unchanged but for its lock, as an update of the same id.
  const auto lock = [&](bool isLocked) {
    proto::ItemData changed = *ore->origin;
    changed.set_islocked(isLocked);
    client.Receive(EInventoryItemUpdate, changed);
  };
  lock(true);
  // A locked thing loses even the two sale buttons, and unlocking must bring back the same list as
  // before.
  EXPECT_EQ(Labels(), std::vector<std::string>()) << "to be sold all the same";
  lock(false);
  EXPECT_EQ(Labels(), free);
  client.Receive(EDeleteItem, LongNumbers({ore->Id.Value(), 1}));
  EXPECT_FALSE(dialog.object().shown());
}

TEST_F(DetailTest, LocksAndSharesAsOftenAsThePlayerLikes) {
  const ItemSnapshot ore = client.Put(ItemType::Item, 5);
  details.ShowBagItemDetail(ore);
  for (int i = 0; i < 2; ++i) {
    engine::Click(*dialog.tgLock);
    engine::Click(*dialog.btShare);
    EXPECT_EQ(RequestTextDialog::GetInstance().txMsg->text(), "已发到聊天");
    proto::ItemData now = *ore->origin;
    // The answer repeats what the toggle now shows, so the first round locks the ore and the
    // second unlocks it.
    now.set_islocked(dialog.tgLock->on());
    client.Receive(EInventoryItemUpdate, now);
    // Each round sent two requests, one to lock and one to share, so two orders are ended.
    client.EndOrder();
    client.EndOrder();
  }
  EXPECT_EQ(client.Sent(ELockItem).size(), 2u);
  EXPECT_EQ(client.Sent(EInventoryShowItem2Other).size(), 2u);
  EXPECT_TRUE(dialog.object().shown());
}

}  // namespace
}  // namespace game
