#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "proto/numbers.h"
#include "screens/items/bag.h"
#include "screens/trade/buy_dialog.h"
#include "screens/trade/gem_shop.h"
#include "screens/trade/gem_trading.h"
#include "screens/trade/map_shop.h"
#include "screens/trade/shop_dialog.h"
#include "screens/trade/trading_post.h"
#include "stores/own_guild.h"
#include "support/see.h"

namespace game {
namespace {

class TradePictures : public testing::Test {
 protected:
  TradePictures() {
    proto::RoleInventoryData purse;
    purse.set_spritestones(12480);
    purse.set_gem(365);
    client.Receive(EInventoryInfo, purse);
    client.Put(ItemType::Item, 879, 27);
  }

  static const ShopTemplate& Shop(int index) {
    return *ScriptObjectManager::GetInstance().GetShopTemplate(index);
  }

  BagClient client;
};

struct Offered {
  const char* seller;
  ItemType type;
  int index;
  int count;
  int forged;
  int price;
};
constexpr Offered kOffered[] = {{"Alba", ItemType::Equipment, 15, 0, 7, 48000},
                                {"Alba", ItemType::Equipment, 2, 0, 3, 9600},
                                {"Marta", ItemType::Equipment, 16, 0, 5, 36500},
                                {"Old Bramble", ItemType::Equipment, 1, 0, 3, 1250},
                                {"Tilly", ItemType::Item, 18, 120, 0, 64000},
                                {"Pip", ItemType::Equipment, 3, 0, 1, 180},
                                {"Juniper", ItemType::Equipment, 99, 0, 0, 95}};

template <class Page, class Add>
Page MakePage(Add add) {
  Page page;
  page.set_pageindex(2);
  for (const Offered& offered : kOffered) {
    auto& offer = *add(page, offered.price);
    offer.set_rolename(offered.seller);
    offer.set_roleid(offered.seller == std::string_view("Alba") ? 10001 : 7);
    offer.set_issold(offered.index == 2);
    offer.set_expiretime(offered.index == 3 ? 1 : 4'000'000'000);
    proto::ItemData& item = *offer.mutable_itemdata();
    item.set_itemtype(static_cast<int>(offered.type));
    item.set_itemindex(offered.index);
    item.set_itemparam(offered.count);
    item.set_itemextravalue(offered.forged);
    item.set_itemextravalue2(offered.forged);
  }
  return page;
}

TEST_F(TradePictures, Markets) {
  auto page = MakePage<proto::ExGoodsData>([](auto& page, int price) {
    auto* offer = page.add_exputontheshelfdata();
    offer->set_price(price);
    return offer;
  });
  page.mutable_exputontheshelfdata(3)->set_targetroleid(10001);
  page.mutable_exputontheshelfdata(3)->set_rolename("Mooswart > Grashalm");
  ExchangePanel& post = client.views.Get("ExchangePanel").Copy<ExchangePanel>();
  See("market", post, [&] {
    post.Show();
    client.Receive(EExGetGoodsList, page);
  });
  See("market_sorts", post, [&] { post.uiSortButton->btSort->OnClick(); });
  for (const auto& [name, filter] : {std::pair("market_mine", &post.toggleMine),
                                     std::pair("market_for_me", &post.toggleTarget)}) {
    (*filter)->OnClick();
    See(name, post, [&] {
      post.Show();
      client.Receive(EExGetGoodsList, proto::ExGoodsData());
    });
  }
  post.Hide();
  post.object().Destroy();

  const auto gemPage = MakePage<proto::ExGemGoodsData>([](auto& page, int price) {
    auto* offer = page.add_exgemputontheshelfdata();
    offer->set_gem(price);
    return offer;
  });
  GemExchangePanel& market = client.views.Get("GemExchangePanel").Copy<GemExchangePanel>();
  See("gem_market", market, [&] {
    market.Show();
    client.Receive(EExGemGetGoodsList, gemPage);
  });
}

TEST_F(TradePictures, Shops) {
  MapShopDialog& village = MapShopDialog::GetInstance();
  See("shop", village, [&] { village.Show(Shop(1)); });
  See("shop_of_job", village, [&] { village.Show(Shop(2)); });
  See("shop_of_guild", village, [&] { village.Show(Shop(7)); });
  village.Hide();
  ShopDialog& shops = ShopDialog::GetInstance();
  See("shops", shops, [&] { shops.Show(); });
  shops.Hide();
  GemShopDialog& gems = GemShopDialog::GetInstance();
  See("gem_shop", gems, [&] {
    gems.Show();
    client.Receive(ECheckAccountVipLeftTimes, Number(30));
    client.Receive(EGetRoleVipLeftTimes, Numbers({2, 7}));
  });
}

TEST_F(TradePictures, Purchase) {
  BuyItemDialog& dialog = BuyItemDialog::GetInstance();
  const auto show = [&](int shop, std::size_t place) {
    return [&dialog, shop, place] { dialog.Show(shop, Shop(shop).shopItemDetails.at(place)); };
  };
  See("buy_sword", dialog, show(2, 2));
  proto::RoleGuildInfo guild;
  guild.set_guildlevel(1);
  OwnGuild::GetInstance().SetRoleGuildInfo(guild);
  See("buy_limited", dialog, [&] {
    show(7, 3)();
    client.Receive(EGetItemLeftBuyTimes, Numbers({7, 25, 2, 1, 18753}));
  });
}

}  // namespace
}  // namespace game
