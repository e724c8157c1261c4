#include "support/player.h"

#include <algorithm>
#include <string>

#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "screens/hud/in_game_panel.h"
#include "screens/items/item_dialog.h"
#include "screens/trade/buy_dialog.h"
#include "screens/trade/gem_shop.h"
#include "screens/trade/map_shop.h"
#include "screens/trade/shop_dialog.h"
#include "screens/trade/trading_post.h"
#include "server/hero/inventory.h"
#include "stores/inventory.h"
#include "ui/confirm_dialog.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/travel/map_entry.h"

namespace game {
namespace {

std::int64_t Stones() {
  return InventoryManager::GetInstance().GetSoulStones();
}

class Shops : public testing::Test {
 protected:
  void Buy(const GoodsRow& row) {
    player.Steps(2);
    player.Tap(*row.btClick);
    player.Steps(2);
    player.Tap(*dialog.btBuy);
    player.Tap(*ConfirmDialog::GetInstance().btOk);
  }

  Player player;
  BuyItemDialog& dialog = BuyItemDialog::GetInstance();
};

TEST_F(Shops, SellLimitedGoodsUntilTheyAreSoldOut) {
  constexpr int kPotion = 1;
  const InGamePanel& hud = player.EnterWorld();
  const auto potions = [] {
    return InventoryManager::GetInstance().GetItemCount(
        *ScriptObjectManager::GetInstance().GetItemTemplate(kPotion));
  };
  player.Tap(*hud.btGemShop);
  const GemShopDialog& shop = GemShopDialog::GetInstance();
  player.Steps(2);
  const GoodsRow& row =
      *shop.uiGemShopAdapter->GetRecyclerView().object().child(2).Find<UiGemShopItem>();
  for (int left = 3; left > 0; --left) {
    player.Tap(*row.btClick);
    player.Await([&] { return dialog.txLimitInfo->text() != "--"; });
    EXPECT_TRUE(dialog.txLimitInfo->text().starts_with("[剩余:" + std::to_string(left) + "(重置:"));
    const std::string then = dialog.txLimitInfo->text();
    player.Steps(52);
    EXPECT_NE(dialog.txLimitInfo->text(), then);
    const int before = potions();
    player.Tap(*dialog.btBuy);
    player.Tap(*ConfirmDialog::GetInstance().btOk);
    player.Await([&] { return potions() >= before + 10; });  // the hero may find some meanwhile
  }
  const std::string gems = shop.txGem->text();  // nothing is paid for the fourth
  const int before = potions();
  Buy(row);
  player.Await([&] { return player.CanTap(*row.btClick); });
  player.Steps(20);
  EXPECT_LT(potions(), before + 10);
  EXPECT_EQ(shop.txGem->text(), gems);
}

TEST_F(Shops, SellNothingToADoubleTap) {
  const InGamePanel& hud = player.EnterWorld();
  player.server.With([](server::World& world) {
    server::GiveSoulStones(world, world.roles.at(world.lastRoleId), 1'000'000);
  });
  player.Await([] { return Stones() > 900'000; });
  const std::int64_t before = Stones();
  player.Tap(*hud.btOpenExchange);
  const ExchangePanel& market = player.Find<ExchangePanel>();
  player.Await([&] { return market.itemContainer->child_count() > 0; });
  player.Steps(2);
  player.TapTwice(*market.itemContainer->child(0).Find<UiExGoodsItem>()->btClick);
  player.Steps(30);
  EXPECT_GE(Stones(), before);  // the hero finds some meanwhile
  player.Tap(*ItemDialog::GetInstance().btClose);
  player.Tap(*market.btClose);

  player.Tap(*hud.btGemShop);
  player.TapTwice(
      *GemShopDialog::GetInstance().object().FindChild("stone_shops")->Find<engine::Button>());
  player.Steps(2);
  const ShopDialog& shops = ShopDialog::GetInstance();
  player.TapTwice(
      *shops.uiShopAdapter->GetRecyclerView().object().child(0).Find<UiShopItem>()->btClick);
  player.TapTwice(*dialog.btBuy);
  player.Steps(30);
  EXPECT_TRUE(ConfirmDialog::GetInstance().object().shown());
  EXPECT_GE(Stones(), before);
}

// The line stands still between the two.
TEST_F(Shops, SellOnceWhileTheirAnswerIsDue) {
  player.EnterWorld();
  const ShopItemDetail& goods =
      ScriptObjectManager::GetInstance().GetShopTemplate(1)->shopItemDetails.front();
  const auto bought = [&,
                       before = InventoryManager::GetInstance().GetItemCount(*goods.itemTemplate)] {
    return (InventoryManager::GetInstance().GetItemCount(*goods.itemTemplate) - before) /
           goods.num.Value();
  };
  const auto buy = [&] {
    dialog.Show(1, goods);
    engine::Click(*dialog.btBuy);
    engine::Click(*ConfirmDialog::GetInstance().btOk);
  };
  buy();
  buy();
  player.Await([&] { return bought() > 0; });
  player.Steps(30);
  EXPECT_EQ(bought(), 1);
  buy();
  player.Await([&] { return bought() == 2; });
}

TEST_F(Shops, ForSoulStonesLieBehindThoseForGems) {
  const InGamePanel& hud = player.EnterWorld();
  player.Tap(*hud.btGemShop);
  const engine::Object& gemShop = *GemShopDialog::GetInstance().object().FindChild("frame");
  player.Tap(*gemShop.FindChild("stone_shops")->Find<engine::Button>());
  const ShopDialog& shops = ShopDialog::GetInstance();
  player.Tap(*shops.buttons[1]);
  player.Steps(2);
  const GoodsRow& row =
      *shops.uiShopAdapter->GetRecyclerView().object().child(0).Find<UiShopItem>();
  std::int64_t paid = 0;
  InventoryManager::GetInstance().AddInventoryDataListener([&, last = Stones()]() mutable {
    paid = std::max(paid, last - Stones());  // the hero finds some meanwhile
    last = Stones();
  });
  Buy(row);
  player.Await([&] { return paid > 0; });
  EXPECT_EQ(row.txPrice->object().FindBelow<engine::Label>()->text(), std::to_string(paid));
}

TEST_F(Shops, OpenWhenTheHeroComesToAVillager) {
  player.EnterWorld();
  MapEntryManager::GetInstance().RequestMapChange(57);
  player.Await(
      [] { return MapManager::GetInstance().GetCurrentMap()->object().name() == "map_village"; });
  player.Steps(100);  // until the curtain is open
  player.TapGround({-4.5f, 3.4f});
  const MapShopDialog& shop = MapShopDialog::GetInstance();
  player.Await([&] { return shop.object().shown(); });
  player.Steps(2);
  const std::int64_t before = Stones();
  Buy(*shop.uiShopAdapter->GetRecyclerView().object().child(0).Find<UiShopItem>());
  player.Await([&] { return Stones() == before - 10; });
  player.Tap(*shop.btClose);
  player.Steps(20);
  EXPECT_FALSE(shop.object().shown());
}

}  // namespace
}  // namespace game
