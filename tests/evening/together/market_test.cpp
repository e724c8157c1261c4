/*
 * Sells two pairs of boots through the trading post, one to anybody and one to a chosen buyer, and
 * follows them to the payment. Alba offers both, Cleo buys the open one, Bruno the one meant for
 * him, and Alba then collects the stones. Offers reads the visible rows and TapAction presses a
 * button of the item dialog by its label; both are used by sellers and buyers alike. The steps
 * build on each other, so their order is fixed.
 */
#include <gtest/gtest.h>

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "evening/together/taps.h"
#include "screens/items/inventory_cell.h"
#include "screens/items/inventory_panel.h"
#include "screens/items/item_dialog.h"
#include "screens/items/offer_dialogs.h"
#include "screens/trade/trading_post.h"
#include "server/hero/inventory.h"
#include "stores/inventory.h"
#include "stores/roles.h"
#include "support/together.h"

namespace game {
namespace {

constexpr int kBoots = 10;

int CountBoots() {
  return InventoryManager::GetInstance().GetItemCount(
      *ScriptObjectManager::GetInstance().GetItemTemplate(ItemType::Equipment, kBoots));
}

void TapAction(Guest& guest, std::string_view label) {
  const engine::Object& buttons = *ItemDialog::GetInstance().buttonGroup;
  guest.Steps(2);
  for (std::size_t i = 0; i < buttons.child_count(); ++i) {
    const engine::Object& button = buttons.child(i);
    // Hidden buttons do not count, and the label must match exactly.
    if (!button.shown() || button.FindBelow<engine::Label>()->text() != label) continue;
    return guest.Tap(*button.Find<engine::Button>());
  }
  // Reached only if no visible button has this label; the message names the one that was wanted.
  FAIL() << label;
}

// A pair of boots from the bag; for everybody, or for one buyer alone.
void OfferBoots(Guest& seller, std::string_view price, std::string_view buyer = {}) {
  seller.Tap(*seller.Find<InGamePanel>().btOpenInventory);
  const InventoryPanel& bag = seller.Find<InventoryPanel>();
  const std::vector<ItemSnapshot>& places = bag.inventoryAdapter->datas;
  const auto find = [&] {
    // A place in the bag may be empty, so it is checked before its item is read.
    return std::ranges::find_if(
        places, [](const ItemSnapshot& item) { return item && item->ItemIndex.Value() == kBoots; });
  };
  seller.Await([&] { return find() != places.end(); });
  seller.Steps(100);  // a bag that is opened again is filled again
  // The position in the data is used as the position among the cells, so it is worked out only
  // after the bag has been filled again.
  const auto place = static_cast<std::size_t>(find() - places.begin());
  seller.Tap(*bag.inventoryAdapter->GetRecyclerView().object().child(place).Find<engine::Button>());
  TapAction(seller, "交易(魂石)");

  const ExchangePutDialog& offer = ExchangePutDialog::GetInstance();
  // The field may still hold the price of the piece before.
  seller.Await([&] {
    return seller.CanTap(*offer.inputSinglePrice) && !offer.inputSinglePrice->text().empty();
  });
  // Typing adds to what is there, so the field is emptied, but only once it has been filled: a
  // price that came later would mix with the new one.
  offer.inputSinglePrice->SetText({});
  seller.Tap(*offer.inputSinglePrice);
  seller.Type(price);
  // Without a buyer the offer is for everybody; otherwise his role number is typed in as text.
  if (!buyer.empty()) {
    seller.Tap(*offer.tgTargetRole);
    seller.Tap(*offer.inputTargetRoleId);
    seller.Type(buyer);
  }
  const int before = CountBoots();
  seller.Tap(*offer.btPut);
  // The boots leave the bag when they are offered, not when they are sold: from 2 to 1, then from
  // 1 to 0.
  seller.Await([&] { return CountBoots() == before - 1; });
  seller.Tap(*bag.btClose);
}

// The pointers lead to rows of the list, so the tests call this anew after each change instead of
// keeping the result.
std::vector<const UiExGoodsItem*> Offers(Guest& guest) {
  std::vector<const UiExGoodsItem*> rows;
  const engine::Object& list = *guest.Find<ExchangePanel>().itemContainer;
  for (std::size_t i = 0; i < list.child_count(); ++i) {
    if (list.child(i).shown()) rows.push_back(list.child(i).Find<UiExGoodsItem>());
  }
  return rows;
}

void Buy(Guest& buyer, const UiExGoodsItem& offer) {
  buyer.Steps(2);
  buyer.Tap(*offer.btClick);
  TapAction(buyer, "购买");
  // Holds only for a buyer who had no such boots before.
  buyer.Await([] { return CountBoots() == 1; });
}

TEST(Market, BringsStonesForWhatOthersHaveFound) {
  Together together({"Alba", "Bruno", "Cleo"});
  together.All(&EnterWorld);
  together.Serve([](GameServer& server) {
    server.With([](server::World& world) {
      for (auto& [id, role] : world.roles) {
        if (role.state().name() != "Alba") continue;
        // Two pairs, one for each offer.
        server::GiveItem(world, role, *world.data->equipmentTemplates[kBoots], 2, false);
      }
    });
  });
  // Asked as text, since it is typed into the field for the buyer.
  const std::string bruno = together.Tell("Bruno", [](Guest&) {
    return std::to_string(RoleStateManager::GetInstance().CurrentRole()->id.Value());
  });
  together.Do("Alba", [&](Guest& alba) {
    OfferBoots(alba, "40");
    OfferBoots(alba, "30", bruno);
  });

  // By kind, the cheapest first; what is meant for Bruno is not there.
  together.Do("Cleo", [](Guest& cleo) {
    cleo.Tap(*cleo.Find<InGamePanel>().btOpenExchange);
    const UiSortButton& sort = *cleo.Find<ExchangePanel>().uiSortButton;
    cleo.Tap(*sort.btSort);
    cleo.Steps(2);
    cleo.Tap(*sort.sortListContent->child(6).Find<engine::Button>());
    cleo.Await([&] { return Offers(cleo).size() == 2; });
    // Bruno's pair costs 30 and would stand before the one for 40 if Cleo could see it.
    EXPECT_EQ(Offers(cleo)[0]->txPrice->text(), "40");
    Buy(cleo, *Offers(cleo)[0]);
    cleo.Await([&] { return Offers(cleo).size() == 1; });
  });
  together.Do("Bruno", [](Guest& guest) {
    guest.Tap(*guest.Find<InGamePanel>().btOpenExchange);
    // Switches to the offers that are meant for this player; there must be exactly one.
    guest.Tap(*guest.Find<ExchangePanel>().toggleTarget);
    guest.Await([&] { return Offers(guest).size() == 1; });
    EXPECT_TRUE(Offers(guest)[0]->lbTarget->shown());
    Buy(guest, *Offers(guest)[0]);
  });

  together.Do("Alba", [](Guest& alba) {
    alba.Tap(*alba.Find<InGamePanel>().btOpenExchange);
    alba.Tap(*alba.Find<ExchangePanel>().toggleMine);
    // Two rounds, from 2 offers to 1 and from 1 to 0. Either may come first, which is why the
    // price is read from the row.
    for (const std::size_t left : {1u, 0u}) {
      alba.Await([&] { return Offers(alba).size() == left + 1; });
      const std::int64_t before = InventoryManager::GetInstance().GetSoulStones();
      // The seller gets less than the price: 38 of 40, or 29 of 30.
      const std::int64_t gain = Offers(alba)[0]->txPrice->text() == "40" ? 38 : 29;
      alba.Steps(2);
      alba.Tap(*Offers(alba)[0]->btClick);
      TapAction(alba, "完成");
      alba.Await([&] { return Offers(alba).size() == left; });
      // The gain must come once and not twice. For the pair at 40 that means at least 38 more and
      // fewer than 76, which leaves room for stones that come in from elsewhere.
      EXPECT_GE(InventoryManager::GetInstance().GetSoulStones(), before + gain);
      EXPECT_LT(InventoryManager::GetInstance().GetSoulStones(), before + 2 * gain);
    }
  });
}

}  // namespace
}  // namespace game
