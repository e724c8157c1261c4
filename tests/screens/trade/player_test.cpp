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
#include "screens/trade/shop_dialog.h"
#include "screens/trade/trading_post.h"
#include "server/inventory.h"
#include "stores/inventory.h"
#include "ui/confirm_dialog.h"
#include "world/guide/newbie_guide.h"

namespace game {
namespace {

constexpr int kBoots = 10;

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
    const MainPenal& title = Find<MainPenal>();
    if (!title.tgUserAgreement->on()) Tap(*title.tgUserAgreement);
    Tap(*title.btTapTapLogin);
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

  // Puts boots up for sale, for so many stones.
  void OfferBoots(const std::string& price, std::int64_t buyer = 0) {
    server.With([](server::World& world) {
      server::GiveItem(world, world.roles.at(world.lastRoleId),
                       *world.data->equipmentTemplates[kBoots], 1, false);
    });
    Await([] { return CountPieces(kBoots) == 1; });
    Tap(*Find<InGamePanel>().btOpenInventory);
    InventoryPanel& bag = Find<InventoryPanel>();
    const auto& grid = *bag.inventoryAdapter;
    Await([&] { return grid.datas.size() > 1 && grid.datas[1]; });
    Steps(2);
    const bool isFirst = grid.datas[0]->ItemIndex.Value() == kBoots;
    Tap(*grid.GetRecyclerView().object().child(isFirst ? 0 : 1).Find<engine::Button>());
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
    Await([] { return CountPieces(kBoots) == 0; });
    Tap(*bag.btClose);
  }

  ExchangePanel& OpenMarket() {
    Tap(*Find<InGamePanel>().btOpenExchange);
    return Find<ExchangePanel>();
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

TEST_F(Market, BringsTheSellerHisStonesOnceSomebodyHasFoundHisBoots) {
  {
    Trader seller("Alba", folder);
    seller.EnterWorld("Alba");
    seller.OfferBoots("40");
  }
  {
    Trader buyer("Bram", folder);
    buyer.EnterWorld("Bram");
    const ExchangePanel& market = buyer.OpenMarket();
    buyer.Await([&] { return buyer.Rows().size() > 1; });
    buyer.Tap(*market.uiSortButton->btSort);
    buyer.Steps(2);
    buyer.Tap(*market.uiSortButton->sortListContent->child(6).Find<engine::Button>());
    buyer.Await([&] { return buyer.Rows().size() == 2; });  // somebody else wants more
    buyer.Tap(*buyer.Rows()[0]->btClick);
    buyer.TapAction("购买");
    buyer.Await([] { return CountPieces(kBoots) == 1; });
    buyer.Await([&] { return buyer.Rows().size() == 1; });
  }
  Trader seller("Alba", folder);
  seller.Return();
  const std::int64_t before = Stones();
  const ExchangePanel& market = seller.OpenMarket();
  seller.Tap(*market.toggleMine);
  seller.Await([&] { return seller.Rows().size() == 1; });
  seller.TapRow("水洼靴 ");
  seller.TapAction("完成");
  seller.Await([&] { return seller.Rows().empty(); });
  EXPECT_EQ(Stones(), before + 38);  // the market keeps a share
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
    seller.OfferBoots("30", friendId);
  }
  {
    Trader stranger("Cole", folder);
    stranger.EnterWorld("Cole");
    stranger.OpenMarket();
    stranger.Await([&] { return !stranger.Rows().empty(); });
    for (const UiExGoodsItem* row : stranger.Rows()) EXPECT_NE(row->txRoleName->text(), "Alba");
  }
  Trader buyer("Bram", folder);
  buyer.Return();
  buyer.Tap(*buyer.OpenMarket().toggleTarget);
  buyer.Await([&] { return buyer.Rows().size() == 1; });
  EXPECT_TRUE(buyer.Rows()[0]->lbTarget->shown());
  buyer.TapRow("水洼靴 ");
  buyer.TapAction("购买");
  buyer.Await([] { return CountPieces(kBoots) == 1; });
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
  const std::string gems = shop.txGem->text();  // nothing is paid for the fourth
  Buy(row);
  player.Await([&] { return player.CanTap(*row.btClick); });
  player.Steps(20);
  EXPECT_EQ(potions(), 30);
  EXPECT_EQ(shop.txGem->text(), gems);
}

TEST_F(Shops, ForSoulStonesLieBehindThoseForGems) {
  const InGamePanel& hud = player.EnterWorld();
  player.Tap(*hud.btGemShop);
  const engine::Object& gemShop = *GemShopDialog::GetInstance().object().FindChild("frame");
  player.Tap(*gemShop.FindChild("stone_shops")->Find<engine::Button>());
  const ShopDialog& shops = ShopDialog::GetInstance();
  player.Tap(*shops.buttons[1]);
  player.Steps(2);
  const std::int64_t before = Stones();
  Buy(*shops.uiShopAdapter->GetRecyclerView().object().child(0).Find<UiShopItem>());
  player.Await([&] { return Stones() == before - 300; });
}

}  // namespace
}  // namespace game
