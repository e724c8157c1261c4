#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "engine/ui/input.h"
#include "proto/numbers.h"
#include "screens/guild/guild_dialog.h"
#include "screens/items/bag.h"
#include "screens/trade/buy_dialog.h"
#include "screens/trade/gem_trading.h"
#include "screens/trade/map_shop.h"
#include "screens/trade/trading_post.h"
#include "stores/own_guild.h"
#include "ui/confirm_dialog.h"
#include "world/guide/newbie_guide.h"
#include "world/maps/map_manager.h"

namespace game {
namespace {

using testing::ElementsAre;

class TradeTest : public testing::Test {
 protected:
  static const ShopTemplate& Shop(int index) {
    return *ScriptObjectManager::GetInstance().GetShopTemplate(index);
  }

  std::vector<std::vector<int>> Asked(int id) {
    std::vector<std::vector<int>> all;
    for (const auto& message : client.Sent<proto::Int32Array2Data>(id)) {
      all.emplace_back(message.values().begin(), message.values().end());
    }
    return all;
  }

  BagClient client;
  BuyItemDialog& dialog = BuyItemDialog::GetInstance();
};

TEST_F(TradeTest, AMarketAsksOnceForWhateverThePlayerWantsToSee) {
  ExchangePanel& market = client.views.Get("ExchangePanel").Copy<ExchangePanel>();
  market.Show();
  market.toggles[1]->OnClick();
  market.btRight->OnClick();
  EXPECT_FALSE(market.btRight->interactable());
  market.toggleMine->OnClick();
  market.toggleTarget->OnClick();
  EXPECT_FALSE(market.toggleMine->on());
  market.toggleTarget->OnClick();
  market.txPageIndex->on_submit.Fire(" 9 ");
  market.txPageIndex->on_submit.Fire("nine");
  market.txPageIndex->on_submit.Fire("-2147483648");
  EXPECT_EQ(market.txPageIndex->text(), "1");
  market.btLeft->OnClick();  // there is none before the first
  EXPECT_THAT(Asked(EExGetGoodsList),
              ElementsAre(ElementsAre(0, 0, 0, 0), ElementsAre(1, 0, 0, 0), ElementsAre(1, 1, 0, 0),
                          ElementsAre(1, 1, 1, 0), ElementsAre(1, 1, 0, 0), ElementsAre(1, 8, 0, 0),
                          ElementsAre(1, 0, 0, 0)));
  EXPECT_THAT(Asked(EExGetGoodsListTarget), ElementsAre(ElementsAre(1, 1, 0, 0)));
  client.Steps(12);
  EXPECT_TRUE(market.btRight->interactable());
}

TEST_F(TradeTest, AnEmptyMarketSaysWhatIsMissing) {
  ExchangePanel& market = client.views.Get("ExchangePanel").Copy<ExchangePanel>();
  const auto said = [&] {
    client.Receive(EExGetGoodsList, proto::ExGoodsData());
    client.Step();
    const engine::Object& empty = *market.listState->object().FindChild("empty");
    return empty.shown() ? empty.Find<engine::Label>()->text() : "";
  };
  market.Show();
  EXPECT_EQ(said(), "现在没有人卖这类东西");
  market.toggleMine->OnClick();
  EXPECT_EQ(said(), "你没有出售这类东西");
  market.toggleTarget->OnClick();
  EXPECT_EQ(said(), "没有留给你的东西");
  market.toggleTarget->OnClick();
  EXPECT_EQ(said(), "现在没有人卖这类东西");
}

TEST_F(TradeTest, OthersWhoTradeDisturbNobody) {
  ExchangePanel& market = client.views.Get("ExchangePanel").Copy<ExchangePanel>();
  market.Show();
  engine::Click(*market.uiSortButton->btSort);
  engine::Click(*market.txPageIndex);
  market.txPageIndex->OnText("7");
  client.Receive(EExRefresh);
  client.Receive(EExGetGoodsList, proto::ExGoodsData());
  EXPECT_EQ(Asked(EExGetGoodsList).size(), 2u);
  EXPECT_TRUE(market.uiSortButton->sortListContent->shown());
  EXPECT_EQ(market.txPageIndex->text(), "7");
  engine::Click(*market.toggleMine);
  EXPECT_EQ(market.txPageIndex->text(), "1");
  EXPECT_FALSE(market.uiSortButton->sortListContent->shown());
}

TEST_F(TradeTest, APageThatComesTwiceIsShownOnce) {
  ExchangePanel& market = client.views.Get("ExchangePanel").Copy<ExchangePanel>();
  market.Show();
  proto::ExGoodsData page;
  page.set_pageindex(4);
  proto::ExPutOnTheShelfData& offer = *page.add_exputontheshelfdata();
  offer.set_rolename("<size=200>Moss");
  offer.set_price(1500);
  offer.mutable_itemdata()->set_itemtype(1);
  offer.mutable_itemdata()->set_itemindex(800);
  offer.mutable_itemdata()->set_itemparam(3);
  client.Receive(EExGetGoodsList, page);
  client.Receive(EExGetGoodsList, page);
  EXPECT_EQ(market.txPageIndex->text(), "5");
  ASSERT_EQ(market.itemContainer->child_count(), 1u);
  const UiExGoodsItem& row = *market.itemContainer->child(0).Find<UiExGoodsItem>();
  EXPECT_EQ(row.txName->text(), "未知物品6834 x3");
  EXPECT_EQ(row.txPrice->text(), "4,500<size=44>(1500)</size>");
  EXPECT_EQ(row.txRoleName->text().find("<size"), std::string::npos);
  EXPECT_TRUE(row.lbExpire->shown());
  client.Receive(EExGetGoodsList, proto::ExGoodsData());
  EXPECT_FALSE(row.object().shown());
}

TEST_F(TradeTest, LimitsAreCountedDownForTheGoodsShownAlone) {
  client.Receive(EGetItemLeftBuyTimes, Numbers({5, 1, 2, 3, 60}));  // before anything is shown
  dialog.Show(5, Shop(5).shopItemDetails.at(2));
  EXPECT_THAT(Asked(EGetItemLeftBuyTimes), ElementsAre(ElementsAre(5, 1, 2)));
  EXPECT_EQ(dialog.txLimitInfo->text(), "--");
  client.Receive(EGetItemLeftBuyTimes, Numbers({5, 1, 2, 3, 61}));
  EXPECT_EQ(dialog.txLimitInfo->text(), "[剩余:3(重置:01:01)]");
  client.Receive(EGetItemLeftBuyTimes, Numbers({6, 1, 2, 9, 9000}));
  client.Receive(EGetItemLeftBuyTimes, Numbers({5, 1, 2}));
  client.Steps(102);
  EXPECT_EQ(dialog.txLimitInfo->text(), "[剩余:3(重置:59s)]");
  dialog.Hide();
  client.Steps(100);
  EXPECT_EQ(dialog.txLimitInfo->text(), "[剩余:3(重置:59s)]");

  dialog.Show(5, Shop(5).shopItemDetails.at(2));
  client.Receive(EGetItemLeftBuyTimes, Numbers({5, 1, 2, 0, 1}));
  client.Steps(52);
  EXPECT_EQ(Asked(EGetItemLeftBuyTimes).size(), 3u) << "they are counted anew by now";
  dialog.Hide();

  client.Receive(EGetItemLeftBuyTimes, Numbers({5, 1, 2, 3, 60}));  // late, of what is closed
  dialog.Show(6, Shop(5).shopItemDetails.at(2));
  client.Steps(100);
  EXPECT_EQ(dialog.txLimitInfo->text(), "--");
}

TEST_F(TradeTest, BuysWhatWasAskedAboutAndNothingElse) {
  dialog.Show(5, Shop(5).shopItemDetails.at(0));
  dialog.btBuy->OnClick();
  EXPECT_FALSE(dialog.object().shown());
  dialog.Show(5, Shop(5).shopItemDetails.at(4));
  EXPECT_TRUE(Asked(EShopBuyItem).empty());
  ConfirmDialog::GetInstance().btOk->OnClick();
  ConfirmDialog::GetInstance().btOk->OnClick();
  EXPECT_THAT(Asked(EShopBuyItem), ElementsAre(ElementsAre(5, 8, 0)));
}

TEST_F(TradeTest, ThePurchaseItselfCompletesStepsOfTheGuide) {
  NewbieGuideManager& guide = NewbieGuideManager::GetInstance();
  guide.newbieGuideModules.push_back(
      {GuideStep::BuySkillBook, client.views.Get("NewbieGuideModule").Copy<NewbieGuideModule>()});
  client.role->level = 1;
  client.role->mapId = 56;
  guide.Check();
  for (const auto& [place, step] : {std::pair(0, "NewbieGuide2"), std::pair(1, "NewbieGuide5")}) {
    dialog.Show(5, Shop(5).shopItemDetails.at(static_cast<std::size_t>(place)));
    dialog.btBuy->OnClick();
    EXPECT_EQ(client.settings.GetInt(step), 0);
    ConfirmDialog::GetInstance().btOk->OnClick();
    EXPECT_EQ(client.settings.GetInt(step), 1);
    client.EndOrder();
  }
}

TEST_F(TradeTest, GuildGoodsWantAGuildOfTheirLevel) {
  const ShopItemDetail& necklace = Shop(7).shopItemDetails.at(2);
  for (const auto& [level, allowed] : {std::pair(1, false), std::pair(2, true)}) {
    proto::RoleGuildInfo guild;
    guild.set_guildlevel(level);
    OwnGuild::GetInstance().SetRoleGuildInfo(guild);
    dialog.Show(7, necklace);
    EXPECT_EQ(dialog.btBuy->interactable(), allowed) << level;
    EXPECT_EQ(dialog.txGuildLevelRequire->object().shown(), !allowed) << level;
  }
}

TEST_F(TradeTest, VillagersAndTheGuildOpenTheirShops) {
  const MapShopDialog& shop = MapShopDialog::GetInstance();
  MapManager::GetInstance().onNpcShop.Fire(Shop(1), nullptr);
  EXPECT_TRUE(shop.object().shown());
  EXPECT_TRUE(shop.ssPanel->shown());
  EXPECT_FALSE(shop.itemPanel->shown());

  const std::vector<ShopItemDetail> some(1, Shop(2).shopItemDetails.front());
  MapManager::GetInstance().onNpcShop.Fire(Shop(2), &some);
  EXPECT_EQ(shop.uiShopAdapter->datas.size(), 1u);
  EXPECT_TRUE(shop.itemPanel->shown());  // for what else is sold there
  client.Put(ItemType::Item, 879, 30);
  EXPECT_EQ(shop.txItemNum->text(), "30");

  GuildInfoDialog::GetInstance().btGuildShop->OnClick();
  EXPECT_EQ(shop.txTitle->text(), "公会商店");
  EXPECT_FALSE(shop.ssPanel->shown());
}

}  // namespace
}  // namespace game
