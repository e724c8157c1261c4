/*
 * Trades in the shops and on the market as Ann and Ben, and checks that goods and stones change
 * hands once and in the right amount. Requests go through the devices, while purses and bags are
 * read straight from the world, so no message has to be heard first. Ann is the one who offers and
 * Ben mostly the one who buys. Moving the clock lets offers run out and daily limits begin anew.
 */
#include "core/data/item_template.h"
#include "core/rules.h"
#include "server/hero/inventory.h"
#include "server_test.h"

namespace game {
namespace {

using testing::Contains;
using testing::Not;

class TradeTest : public ServerTest {
 protected:
  void SetUp() override {
    ServerTest::SetUp();
    ann = Join("Ann");
    ben = Join("Ben");
  }

  // Read from the role itself, so it holds even if a request was refused without a word.
  std::int64_t Stones(const Device& device) {
    return WithRole(device, [](server::World&, server::Role& role) {
      return role.data.roleinventorydata().spritestones();
    });
  }
  int Count(const Device& device, int item) {
    return WithRole(device, [&](server::World& world, server::Role& role) {
      return server::CountItem(role, *world.data->itemTemplates[item]);
    });
  }

  void GiveTwigs(const Device& device, int count) {
    WithRole(device, [count](server::World& world, server::Role& role) {
      server::GiveItem(world, role, *world.data->itemTemplates[kTwig], count, false);
    });
  }
  // Ann's, for everybody or for one buyer alone.
  void OfferTwigs(int count, int price, std::int64_t buyer = 0) {
    // The offer carries a copy of the first twig entry in Ann's bag, so she must have been given
    // some before. The count takes the place of the entry's own, and the price is for one piece:
    // 15 twigs at 20 cost 300. A buyer of 0 means everybody.
    proto::ExPutOnTheShelfData offer;
    *offer.mutable_itemdata() = WithRole(*ann, [](server::World&, server::Role& role) {
      // Returned by value, so nothing points into the world once WithRole is over.
      return *std::ranges::find(role.data.inventoryitemdata().itemdata(), kTwig,
                                [](const auto& entry) { return entry.itemindex(); });
    });
    offer.mutable_itemdata()->set_itemparam(count);
    offer.set_price(price);
    offer.set_targetroleid(buyer);
    ann->Ask(EExPutOnTheShelf, offer);
  }

  // As Ben hears it.
  int LowestPrice(int item, ItemType type = ItemType::Item) {
    // The type goes along because items and equipment are numbered separately. The price is the
    // third number of the answer.
    ben->Ask(EExCheckLowestPrice, Numbers({item, static_cast<int>(type)}));
    return ben->Last<proto::Int32Array2Data>(EExCheckLowestPrice).values(2);
  }

  static constexpr int kTwig = 22;
  std::unique_ptr<Device> ann;
  std::unique_ptr<Device> ben;
};

TEST_F(TradeTest, AnOfferIsSoldAndPaidOnce) {
  GiveTwigs(*ann, 20);
  OfferTwigs(15, 20);
  EXPECT_EQ(Count(*ann, kTwig), 5);
  // The fee for offering is reckoned from the whole price, 15 times 20, and is paid at once.
  EXPECT_EQ(Stones(*ann), 1000 - GetOfferFee(300));

  ben->Ask(EExGetGoodsList, Numbers({1, 0, 0, 0}));
  const auto page = ben->Last<proto::ExGoodsData>(EExGetGoodsList);
  // Ann's offer is the first on the page, and there are goods on the market that she has not put
  // there.
  ASSERT_GT(page.exputontheshelfdata_size(), 1);
  const auto named = IdsAndNumbers({page.exputontheshelfdata(0).id()}, {1});
  ben->Ask(EExOffOwnGoods, named);  // it is not his
  // The second purchase finds the offer sold and must neither cost nor bring anything, so Ben ends
  // with 15 twigs and 700 stones.
  for (int i = 0; i < 2; ++i) ben->Ask(EExBuyGoods, named);
  EXPECT_EQ(Count(*ben, kTwig), 15);
  EXPECT_EQ(Stones(*ben), 1000 - 300);
  // For goods that are sold, taking them back means fetching the money, less the fee for the sale.
  // The second time brings nothing, and the twigs do not return.
  for (int i = 0; i < 2; ++i) ann->Ask(EExOffOwnGoods, named);
  EXPECT_EQ(Stones(*ann), 1000 - GetOfferFee(300) + 300 - GetSaleFee(300));
  EXPECT_EQ(Count(*ann, kTwig), 5);
}

TEST_F(TradeTest, AGiftSetsNoPriceAndNeedsSomebodyWhoTakesIt) {
  GiveTwigs(*ann, 300);
  const int before = LowestPrice(kTwig);
  // The gift costs 1, so this makes sure that it would show if it did count.
  ASSERT_GT(before, 1);
  OfferTwigs(100, 1, ben->roleId);
  EXPECT_EQ(LowestPrice(kTwig), before);
  EXPECT_EQ(Count(*ann, kTwig), 200);
  const std::int64_t stones = Stones(*ann);
  // Nobody has this id. Of 300 twigs the gift to Ben took 100, and this offer must take neither
  // twigs nor a fee.
  OfferTwigs(100, 1, 4711);
  EXPECT_EQ(Count(*ann, kTwig), 200);
  EXPECT_EQ(Stones(*ann), stones);
  EXPECT_EQ(Notice{ann->Last<proto::Int32Data>(EServerTargetMsg).value()}, Notice::kNoSuchPlayer);
}

TEST_F(TradeTest, OnlyWhatIsOfferedNowSetsThePriceOfItsKind) {
  // The same number with two types must give two prices, or the types have been mixed up.
  constexpr int kNumber = 5;  // of a stone, and of a ring
  EXPECT_GT(LowestPrice(kNumber), LowestPrice(kTwig));
  EXPECT_GT(LowestPrice(kNumber, ItemType::Equipment), LowestPrice(kNumber));

  const int before = LowestPrice(kTwig);
  for (const bool isSold : {true, false}) {
    GiveTwigs(*ann, 10);
    OfferTwigs(10, 1);
    EXPECT_EQ(LowestPrice(kTwig), 1);
    if (isSold) {
      ben->Ask(EExGetGoodsList, Numbers({1, 0, 0, 0}));
      const auto page = ben->Last<proto::ExGoodsData>(EExGetGoodsList);
      ben->Ask(EExBuyGoods, IdsAndNumbers({page.exputontheshelfdata(0).id()}, {1}));
    } else {
      // After seven days the offer has run out, which must free the price just as a sale does.
      now += 7 * 86'400'000;
    }
    EXPECT_EQ(LowestPrice(kTwig), before);
  }
}

TEST_F(TradeTest, NobodyMissesAGiftOrASale) {
  const auto enter = [this](Device& device) {
    Cut(device);
    return device.Ask(ERoleJoinGame, Number(kStart));
  };
  // Whatever kind of goods he looks at.
  const auto listed = [](Device& device, int request, int ownOnly) {
    // The third number asks for the player's own goods. The answer to either request comes as
    // EExGetGoodsList.
    device.Ask(request, Numbers({0, 0, ownOnly, 2}));
    return device.Last<proto::ExGoodsData>(EExGetGoodsList).exputontheshelfdata();
  };
  GiveTwigs(*ann, 20);
  OfferTwigs(15, 20, ben->roleId);
  EXPECT_THAT(ben->Hear(), Contains(EServerNoticeMsg));
  // Ben was told at once, but the gift still waits for him, so he is told again as he enters.
  // After he has taken it there is no more notice.
  EXPECT_THAT(enter(*ben), Contains(EServerNoticeMsg));
  const auto gifts = listed(*ben, EExGetGoodsListTarget, 0);
  ASSERT_EQ(gifts.size(), 1);
  EXPECT_EQ(gifts[0].rolename(), "Ann > Ben");

  Cut(*ann);
  ben->Ask(EExBuyGoods, IdsAndNumbers({gifts[0].id()}, {1}));
  EXPECT_THAT(enter(*ben), Not(Contains(EServerNoticeMsg)));
  EXPECT_THAT(enter(*ann), Contains(EServerNoticeMsg));
  // The sold offer stays on Ann's own list, as she has yet to fetch the money.
  EXPECT_EQ(listed(*ann, EExGetGoodsList, 1).size(), 1);
}

// Over a new line as in a new game, but no gift that was taken back meanwhile.
TEST_F(TradeTest, WhatHappensWhileSomebodyIsAwayIsToldOnce) {
  for (const int firstWord : {ECheckTeamData, ERoleJoinGame}) {
    for (const bool isTakenBack : {false, true}) {
      GiveTwigs(*ann, 20);
      Cut(*ben);
      // Ben has been cut off before the offer is made, so he can hear of it only when he is back.
      OfferTwigs(5, 20, ben->roleId);
      ann->Ask(EExGetGoodsList, Numbers({1, 0, 1, 0}));
      const auto gift = ann->Last<proto::ExGoodsData>(EExGetGoodsList).exputontheshelfdata(0);
      const auto takeBack = [&] { ann->Ask(EExOffOwnGoods, IdsAndNumbers({gift.id()}, {1})); };
      if (isTakenBack) takeBack();
      const std::vector<int> heard = ben->Ask(firstWord, Number(kStart));
      EXPECT_EQ(std::ranges::count(heard, EServerNoticeMsg), isTakenBack ? 0 : 1);
      // Clears the shelf for the next round, where entry 0 has to be the new gift and no old one
      // may cause a notice.
      takeBack();
    }
  }
}

TEST_F(TradeTest, LimitsBeginAnewOnTheNextDay) {
  constexpr int kPotion = 1;
  const auto goods = Numbers({5, kPotion, 2});
  const auto left = [&] {
    ann->Ask(EGetItemLeftBuyTimes, goods);
    return ann->Last<proto::Int32Array2Data>(EGetItemLeftBuyTimes).values(3);
  };
  // Three purchases of ten potions go through and the fourth is refused, hence 30.
  for (int i = 0; i < 4; ++i) ann->Ask(EShopBuyItem, goods);
  EXPECT_EQ(Count(*ann, kPotion), 30);
  EXPECT_EQ(left(), 0);
  // The answer to left, just above, also holds the seconds until the limit is renewed; the clock
  // counts milliseconds. Exactly then all three are there again.
  now += ann->Last<proto::Int32Array2Data>(EGetItemLeftBuyTimes).values(4) * 1000;
  EXPECT_EQ(left(), 3);
}

TEST_F(TradeTest, AFullBagTakesWhatItsStacksHold) {
  constexpr int kPotion = 1;
  constexpr int kBox = 24;
  const auto buy = [&](int item) { ann->Ask(EShopBuyItem, Numbers({5, item, 2})); };
  buy(kPotion);
  WithRole(*ann, [](server::World&, server::Role& role) {
    // As many slots as there are stacks, so nothing new fits in. The ten further potions go onto
    // the stack that is there, but a box would need a slot of its own.
    role.data.mutable_roleinventorydata()->set_supplyslot(
        role.data.inventorysuppliesdata().itemdata_size());
  });
  buy(kPotion);
  buy(kBox);
  EXPECT_EQ(Count(*ann, kPotion), 20);
  EXPECT_EQ(Count(*ann, kBox), 0);

  // So does the market, for who buys and for who takes back.
  GiveTwigs(*ann, 30);
  // One twig gives Ben a stack that can grow when his bag is full.
  GiveTwigs(*ben, 1);
  for (int i = 0; i < 2; ++i) OfferTwigs(10, 1);
  // The slots are counted after the gifts and offers, as those change the stacks.
  for (const Device* device : {ann.get(), ben.get()}) {
    WithRole(*device, [](server::World&, server::Role& role) {
      role.data.mutable_roleinventorydata()->set_itemslot(
          role.data.inventoryitemdata().itemdata_size());
    });
  }
  ben->Ask(EExGetGoodsList, Numbers({1, 0, 0, 0}));
  const auto page = ben->Last<proto::ExGoodsData>(EExGetGoodsList);
  ben->Ask(EExBuyGoods, IdsAndNumbers({page.exputontheshelfdata(0).id()}, {1}));
  // His one twig and the ten he bought. Ann kept 10 of her 30 and gets 10 back below, which makes
  // 20.
  EXPECT_EQ(Count(*ben, kTwig), 11);
  ann->Ask(EExOffOwnGoods, IdsAndNumbers({page.exputontheshelfdata(1).id()}, {1}));
  EXPECT_EQ(Count(*ann, kTwig), 20);
}

TEST_F(TradeTest, WhatCannotBeSoldHereCostsNothing) {
  for (const auto& goods : {Numbers({7, 11, 0}),  // for guilds of level 2
                            Numbers({6, 16, 0}),  // too dear
                            Numbers({1, 577, 2}), Numbers({99, 1, 2}), Numbers({1})}) {
    // The last request has one number where the others have three, and it too must pass without
    // any cost.
    ann->Ask(EShopBuyItem, goods);
  }
  EXPECT_EQ(Stones(*ann), 1000);
  // Gems belong to the account and not to the role, so they are looked up there.
  EXPECT_EQ(server->With([](server::World& world) { return world.accounts.begin()->second.gems; }),
            100);
}

}  // namespace
}  // namespace game
