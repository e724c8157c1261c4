#include "support/player.h"

#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <string>
#include <string_view>

#include "core/data/content_templates.h"
#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "proto/numbers.h"
#include "screens/hud/in_game_panel.h"
#include "screens/items/inventory_cell.h"
#include "screens/items/inventory_panel.h"
#include "screens/items/item_dialog.h"
#include "screens/items/offer_dialogs.h"
#include "screens/login/role_list.h"
#include "screens/login/title_panel.h"
#include "screens/trade/buy_dialog.h"
#include "screens/trade/gem_shop.h"
#include "screens/trade/map_shop.h"
#include "screens/trade/trading_post.h"
#include "server/inventory.h"
#include "stores/inventory.h"
#include "ui/confirm_dialog.h"
#include "world/guide/newbie_guide.h"

namespace game {
namespace {

constexpr int kSword = 1;  // every new guard has one in the bag

std::int64_t Stones() {
  return InventoryManager::GetInstance().GetSoulStones();
}
int CountPieces(int index) {
  return InventoryManager::GetInstance().GetItemCount(
      *ScriptObjectManager::GetInstance().GetItemTemplate(ItemType::Equipment, index));
}

// One of several who play in turns on one server.
class Trader : public Player {
 public:
  Trader(const std::string& name, const std::string& folder) : Player({}, folder) {
    tap_tap.player.token = {name, name};
  }

  void Return() {
    Tap(*Find<MainPenal>().btTapTapLogin);
    const RoleListPanel& roles = Find<RoleListPanel>();
    Await([&] { return roles.btJoinGame->usable() && CanTap(*roles.btJoinGame); });
    Tap(*roles.btJoinGame);
    const InGamePanel& hud = Find<InGamePanel>();
    Await([&] { return hud.object().shown() && CanTap(*hud.btOpenExchange); });
  }

  void TapAction(std::string_view label) {
    const engine::Object& buttons = *ItemDialog::GetInstance().buttonGroup;
    Steps(2);
    for (std::size_t i = 0; i < buttons.child_count(); ++i) {
      const engine::Object& button = buttons.child(i);
      if (!button.shown() || button.FindBelow<engine::Label>()->text() != label) continue;
      return Tap(*button.Find<engine::Button>());
    }
    FAIL() << label;
  }

  // Puts the sword up for sale, for so many stones.
  void OfferSword(const std::string& price, std::int64_t buyer = 0) {
    Tap(*Find<InGamePanel>().btOpenInventory);
    InventoryPanel& bag = Find<InventoryPanel>();
    const auto& grid = *bag.inventoryAdapter;
    Await([&] { return !grid.datas.empty() && grid.datas[0]; });
    Steps(2);
    Tap(*grid.GetRecyclerView().object().child(0).Find<engine::Button>());
    TapAction("交易(魂石)");
    ExchangePutDialog& offer = ExchangePutDialog::GetInstance();
    Await([&] { return !offer.inputSinglePrice->text().empty(); });
    offer.inputSinglePrice->SetText({});
    Tap(*offer.inputSinglePrice);
    Type(price);
    if (buyer > 0) {
      Tap(*offer.tgTargetRole);
      Tap(*offer.inputTargetRoleId);
      Type(std::to_string(buyer));
    }
    Await([&] { return CanTap(*offer.btPut); });
    Tap(*offer.btPut);
    Await([] { return CountPieces(kSword) == 0; });
    Tap(*bag.btClose);
  }

  ExchangePanel& OpenMarket() {
    Tap(*Find<InGamePanel>().btOpenExchange);
    return Find<ExchangePanel>();
  }

  // The rows in sight, by their titles.
  std::vector<std::string> Titles() {
    std::vector<std::string> titles;
    for (const UiExGoodsItem* row : Rows()) titles.push_back(row->txName->text());
    return titles;
  }
  std::vector<const UiExGoodsItem*> Rows() {
    std::vector<const UiExGoodsItem*> rows;
    const engine::Object& list = *Find<ExchangePanel>().itemContainer;
    for (std::size_t i = 0; i < list.child_count(); ++i) {
      if (list.child(i).shown()) rows.push_back(list.child(i).Find<UiExGoodsItem>());
    }
    return rows;
  }
  void TapRow(std::string_view title) {
    Steps(2);
    for (const UiExGoodsItem* row : Rows()) {
      if (row->txName->text() == title) return Tap(*row->btClick);
    }
    FAIL() << title;
  }
};

class Market : public testing::Test {
 protected:
  ~Market() override { std::filesystem::remove_all(folder); }

  const std::string folder = testing::TempDir() + "market_" + std::to_string(getpid());
};

TEST_F(Market, BringsTheSellerHisStonesOnceSomebodyHasFoundHisSword) {
  {
    Trader seller("Alba", folder);
    seller.EnterWorld("Alba");
    seller.OfferSword("200");
  }
  {
    Trader buyer("Bram", folder);
    buyer.EnterWorld("Bram");
    const ExchangePanel& market = buyer.OpenMarket();
    buyer.Await([&] { return buyer.Rows().size() > 1; });
    buyer.Tap(*market.uiSortButton->btSort);
    buyer.Steps(2);
    buyer.Tap(*market.uiSortButton->sortListContent->child(2).Find<engine::Button>());
    buyer.Await([&] { return buyer.Rows().size() == 1; });
    buyer.TapRow("柳木剑 ");
    buyer.TapAction("购买");
    buyer.Await([] { return CountPieces(kSword) == 2; });
    buyer.Await([&] { return buyer.Rows().empty(); });
    EXPECT_EQ(Stones(), 800);
  }
  Trader seller("Alba", folder);
  seller.Return();
  const std::int64_t before = Stones();
  const ExchangePanel& market = seller.OpenMarket();
  seller.Tap(*market.toggleMine);
  seller.Await([&] { return seller.Rows().size() == 1; });
  seller.TapRow("柳木剑 ");
  seller.TapAction("完成");
  seller.Await([&] { return seller.Rows().empty(); });
  EXPECT_EQ(Stones(), before + 190);  // the market keeps a share
}

TEST_F(Market, KeepsAReservedOfferForItsBuyer) {
  std::int64_t friendId = 0;
  {
    Trader buyer("Bram", folder);
    buyer.EnterWorld("Bram");
    friendId = buyer.server.With([](server::World& world) { return world.lastRoleId; });
  }
  {
    Trader seller("Alba", folder);
    seller.EnterWorld("Alba");
    seller.OfferSword("30", friendId);
  }
  {
    Trader stranger("Cole", folder);
    stranger.EnterWorld("Cole");
    stranger.OpenMarket();
    stranger.Await([&] { return !stranger.Rows().empty(); });
    EXPECT_THAT(stranger.Titles(), testing::Not(testing::Contains("柳木剑 ")));
  }
  Trader buyer("Bram", folder);
  buyer.Return();
  buyer.Tap(*buyer.OpenMarket().toggleTarget);
  buyer.Await([&] { return buyer.Rows().size() == 1; });
  EXPECT_TRUE(buyer.Rows()[0]->lbTarget->shown());
  buyer.TapRow("柳木剑 ");
  buyer.TapAction("购买");
  buyer.Await([] { return CountPieces(kSword) == 2; });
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
    player.Await([&] { return potions() == before + 10; });
  }
  const std::string gems = shop.txGem->text();
  Buy(row);
  player.Await([&] { return player.CanTap(*row.btClick); });
  player.Steps(20);
  EXPECT_EQ(potions(), 30);
  EXPECT_EQ(shop.txGem->text(), gems);
}

}  // namespace
}  // namespace game
