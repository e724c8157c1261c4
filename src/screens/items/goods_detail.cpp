/*
 * Shows goods of the trading post and of the gem market in the item dialog. Both entry points turn
 * their message into an Offer, and ShowOffer derives the price or buyer line and the button from
 * who sells and whether the goods are sold. The goods of the trading post last shown are kept as a
 * copy, so that news of a buyer arriving later can bring them up again.
 */
#include <string>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/items/item_detail.h"
#include "screens/items/item_dialog.h"
#include "screens/items/item_lines.h"
#include "stores/inventory.h"
#include "stores/roles.h"

// What is offered on the trading post and on the gem market.

namespace game {

namespace {

std::string BuyerLine(const proto::ExBuyerInfo& buyer) {
  // The name is made inert because the text around it may hold markup, and a name must not be read
  // as such.
  return engine::Format("{0}:{1}({2})", Word("购买人"), engine::Inert(buyer.buyername()),
                        buyer.buyerid());
}

}  // namespace

// Gives both markets one shape. It only refers to the item inside the message, so it must not
// outlive that message.
struct ItemDetailManager::Offer {
  const proto::ItemData& item;
  std::int64_t id;
  std::int64_t seller;
  std::int64_t price;  // of a single one
  bool isForGems;
  bool isSold;
  int takeBack;  // the request for one's own goods, or for what they were sold for
  int buy;       // the one for those of others
};

// What the tap on "buy" costs.
std::string ItemDetailManager::PriceLine(const Offer& offer) {
  const bool isPiece = offer.item.itemtype() == static_cast<int>(ItemType::Equipment);
  // A piece of equipment is priced as a whole, since its parameter is no amount to multiply by.
  // Other goods are priced by the amount: 5 of them at 20 each cost 100.
  const std::int64_t price = isPiece ? offer.price : offer.price * offer.item.itemparam();
  const proto::RoleInventoryData& purse = InventoryManager::GetInstance().roleInventoryData();
  const bool isPayable = (offer.isForGems ? purse.gem() : purse.spritestones()) >= price;
  // A price beyond the purse turns red, whichever the currency. This changes the colour alone;
  // ShowOffer adds the buy button all the same.
  const char* colour = !isPayable ? "#f33" : offer.isForGems ? "#849BE4" : "#59C134";
  return engine::Format("<color={0}>{1}:{2:N0}<sprite={3}></color>", colour, Word("价格"), price,
                        offer.isForGems ? 23 : 20);
}

void ItemDetailManager::ShowOffer(const Offer& offer, const std::string& buyer) const {
  const ItemTemplate* known = ScriptObjectManager::GetInstance().GetItemTemplate(
      static_cast<ItemType>(offer.item.itemtype()), offer.item.itemindex());
  if (!known) return;
  const bool isOwn = RoleStateManager::GetInstance().CurrentRole()->id.Value() == offer.seller;
  const bool isForSale = !isOwn && !offer.isSold;
  const std::string end = isForSale ? PriceLine(offer) : buyer;
  ItemDialog& dialog = Begin(*known, ItemTexts::GetInstance().FormatDataForgeLevel(offer.item));
  if (const auto* piece = dynamic_cast<const EquipmentTemplate*>(known)) {
    dialog.SetWeaponScale(*piece).SetContent(
        OwnedPieceText(*piece, offer.item, piece->GetFullDescription()) + end);
  } else {
    // The line break belongs to the last line and is left out with it, as for one's own unsold
    // goods.
    dialog.SetContent(GetItemTemplateText(known) + (end.empty() ? "" : "\n" + end));
  }

  const auto addButton = [&](std::string_view label, ItemAction meaning, int request) {
    // The handler holds copies of the ids and the request, because the offer is gone by the time
    // of the tap.
    const auto goods = IdsAndNumbers({offer.id}, {offer.item.itemtype()});
    dialog.AddButton(Word(label), meaning, [goods, request] {
      if (OrderManager::GetInstance().Send(goods, request)) ItemDialog::GetInstance().Hide();
    });
  };
  // The three conditions exclude one another, so there is one button at most. Goods of others that
  // are already sold get none.
  if (isOwn && offer.isSold) addButton("完成", ItemAction::Main, offer.takeBack);
  if (isOwn && !offer.isSold) addButton("下架", ItemAction::Risky, offer.takeBack);
  if (isForSale) addButton("购买", ItemAction::Main, offer.buy);
  dialog.Show();
}

void ItemDetailManager::ShowSoldGoodsNotice(const proto::ExPutOnTheShelfData* goods,
                                            const proto::ExBuyerInfo* buyer) {
  // Goods replace the copy kept from before. A buyer alone only counts if the ids match: news
  // about goods 7 is dropped while goods 9 were the last shown, or if none were shown yet.
  if (goods) {
    lastShownGoods_ = std::make_unique<proto::ExPutOnTheShelfData>(*goods);
  } else if (!buyer || !lastShownGoods_ || lastShownGoods_->id() != buyer->goodsid()) {
    return;
  }
  // Read from the copy, as the argument is null when only a buyer has come.
  const proto::ExPutOnTheShelfData& shown = *lastShownGoods_;
  ShowOffer({shown.itemdata(), shown.id(), shown.roleid(), shown.price(), /*isForGems=*/false,
             shown.issold(), EExOffOwnGoods, EExBuyGoods},
            buyer && shown.issold() ? BuyerLine(*buyer) : "");
}

void ItemDetailManager::ShowGemGoodsDetail(const proto::ExGemPutOnTheShelfData* goods) const {
  if (!goods) return;
  // The price is in gems here, and no buyer is passed, so sold goods show their description
  // without a closing line.
  ShowOffer({goods->itemdata(), goods->id(), goods->roleid(), goods->gem(), /*isForGems=*/true,
             goods->issold(), EExGemOffOwnGoods, EExGemBuyGoods},
            {});
}

}  // namespace game
