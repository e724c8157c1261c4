/*
 * Runs two markets, one for soul stones and one for gems, with shared templates that take request
 * ids, fees and payment from StoneMarket or GemMarket. PutOn moves goods from the seller's bag
 * into an offer; OnBuy takes the money, marks the offer as sold and hands over the goods;
 * OnTakeBack gives the seller the money or the unsold goods and removes the offer. The offers lie
 * in a note of the world that is reached through Open, which renews the comrades' stalls on a new
 * day. Whoever changes an offer tells all clients with TellAll.
 */
#include "server/trade/markets.h"

#include <algorithm>
#include <limits>
#include <span>
#include <utility>
#include <vector>

#include "core/data/item_rules.h"
#include "core/data/item_template.h"
#include "core/rules.h"
#include "proto/numbers.h"
#include "server/base/news.h"
#include "server/base/notes.h"
#include "server/base/pages.h"
#include "server/hero/cards.h"
#include "server/hero/inventory.h"

namespace game::server {

namespace {

using Offer = proto::ExPutOnTheShelfData;  // a price in gems stands there, too

// An offer past this time isn't removed: buyers no longer see it, but it waits for its seller to
// take it back.
constexpr std::int64_t kWeek = 7 * 86'400;  // seconds, for which an offer holds

// What a comrade offers anew each day. The price is for one piece.
struct Stall {
  std::int64_t seller;
  ItemType type;
  int item;
  int count;
  int price;
};

// Each market says what is asked with which request, and what it takes for its service.
struct StoneMarket {
  static constexpr char kName[] = "market";
  static constexpr int kPage = EExGetGoodsList;
  static constexpr int kChanged = EExRefresh;
  static constexpr int kPrice = EExCheckLowestPrice;
  static constexpr int kSlots = ECheckRoleTradeSlot;
  static constexpr int kLowestPrice = kLowestStonePrice;
  // The sellers are the made-up roles from the village. The second stall holds 20 pieces at 6
  // each, so it sells for 120 as a whole.
  static constexpr Stall kStalls[] = {
      {1001, ItemType::Equipment, 10, 1, 45}, {1001, ItemType::Item, 5, 20, 6},
      {1002, ItemType::Equipment, 5, 1, 260}, {1002, ItemType::Supplies, 1, 10, 9},
      {1003, ItemType::Equipment, 9, 1, 420}, {1003, ItemType::Item, 22, 30, 2}};
  // Open restocks whenever this differs from today, and the start value makes it do so for a new
  // market.
  std::int64_t stockedOn = -1;  // day
  std::vector<Offer> offers;    // the newest first
  FIELDS(stockedOn, offers)

  static bool Takes(const ItemTemplate& item) { return !item.soulStoneTradeBand; }
  static std::int64_t ListingFee(std::int64_t total) { return GetOfferFee(total); }
  static std::int64_t SaleFee(std::int64_t total) { return GetSaleFee(total); }
  static bool Pay(World& world, Role& role, std::int64_t price) {
    return PaySoulStones(world, role, price);
  }
  static void Give(World& world, Role& role, std::int64_t money) {
    GiveSoulStones(world, role, money);
  }
};

struct GemMarket {
  static constexpr char kName[] = "gem_market";
  static constexpr int kPage = EExGemGetGoodsList;
  static constexpr int kChanged = EExGemRefresh;
  static constexpr int kPrice = EExGemCheckLowestPrice;
  static constexpr int kSlots = EExGemCheckRoleTradeSlot;
  static constexpr int kLowestPrice = kLowestGemPrice;
  static constexpr Stall kStalls[] = {{1001, ItemType::Equipment, 15, 1, 60},
                                      {1002, ItemType::Item, 8, 2, 20},
                                      {1003, ItemType::Supplies, 25, 1, 70}};
  std::int64_t stockedOn = -1;
  std::vector<Offer> offers;
  FIELDS(stockedOn, offers)

  static bool Takes(const ItemTemplate& item) { return !item.gemTradeBand; }
  // The same whatever the total is. PutOn takes it in soul stones here, too; only Pay and Give
  // deal in gems.
  static std::int64_t ListingFee(std::int64_t) { return kGemOfferFee; }
  static std::int64_t SaleFee(std::int64_t total) { return GetGemSaleFee(total); }
  static bool Pay(World& world, Role& role, std::int64_t price) {
    return PayGems(world, role, price);
  }
  static void Give(World& world, Role& role, std::int64_t money) { GiveGems(world, role, money); }
};

int PiecesOf(const Offer& offer) {
  // Only for things other than equipment does itemparam hold the number of pieces.
  const bool isPiece = offer.itemdata().itemtype() == static_cast<int>(ItemType::Equipment);
  return isPiece ? 1 : offer.itemdata().itemparam();
}

std::int64_t TotalOf(const Offer& offer) {
  // The price is for one piece: 30 pieces at 2 make 60. An offer is sold as a whole.
  return offer.price() * PiecesOf(offer);
}

bool IsOpen(const World& world, const Offer& offer) {
  // The expiry is kept in seconds and the device time is finer, hence the factor. A sold offer is
  // closed at once, though it stays in the list.
  return !offer.issold() && offer.expiretime() * kSecond > world.DeviceTime();
}

bool MayBuy(const World& world, const Role& role, const Offer& offer) {
  // A target of 0 means that anybody may buy.
  const bool isForRole = offer.targetroleid() == 0 || offer.targetroleid() == role.id();
  return IsOpen(world, offer) && offer.roleid() != role.id() && isForRole;
}

bool IsKeptFor(const World& world, const Role& role, const Offer& offer) {
  return offer.targetroleid() == role.id() && IsOpen(world, offer);
}

// The page's sort button: the newest first, the cheapest first, or the cheapest of one kind.
enum SortType { kNewest, kCheapest, kFirstKind };

// For equipment the kind is the value of its type. For other things it is a place in one of the
// two lists below, so kind 1 means Forge among items but Special among supplies.
bool IsOfKind(const ItemTemplate& item, int kind) {
  using enum ItemSortType;
  if (const auto* piece = dynamic_cast<const EquipmentTemplate*>(&item)) {
    return static_cast<int>(piece->equipmentType) == kind;
  }
  static const std::vector<ItemSortType> kItems = {NormalMaterial, Forge, Rarity, Special};
  static const std::vector<ItemSortType> kSupplies = {Rarity, Special, Food};
  const auto& kinds = item.itemType == ItemType::Supplies ? kSupplies : kItems;
  // A negative kind becomes a huge number in this cast, so the one comparison covers both ends.
  return static_cast<std::size_t>(kind) < kinds.size() &&
         item.itemSortType == kinds[static_cast<std::size_t>(kind)];
}

template <class Market>
Market& Open(World& world) {
  Market& market = NoteOf<Market>(world);
  if (market.stockedOn == world.Today()) return market;
  market.stockedOn = world.Today();
  // Comrades' offers go whether sold or not, since new ones follow below; offers of roles that no
  // longer exist go with them. What players have put on stays, even when it has expired. Pointers
  // and iterators into the offers don't outlast this.
  std::erase_if(market.offers, [&](const Offer& offer) {
    const Role* seller = world.FindRole(offer.roleid());
    return !seller || seller->IsComrade();
  });
  for (const Stall& stall : Market::kStalls) {
    const Role* seller = world.FindRole(stall.seller);
    if (!seller) continue;
    // Stalls go to the back, while PutOn inserts at the front.
    Offer& offer = market.offers.emplace_back();
    offer.set_id(world.NextNumber());
    offer.set_roleid(seller->id());
    offer.set_rolename(seller->state().name());
    offer.set_price(stall.price);
    offer.set_expiretime(world.DeviceTime() / kSecond + kWeek);
    proto::ItemData& item = *offer.mutable_itemdata();
    item.set_id(world.NextNumber());
    item.set_itemtype(static_cast<int>(stall.type));
    item.set_itemindex(stall.item);
    item.set_itemparam(stall.type == ItemType::Equipment ? 0 : stall.count);
  }
  return market;
}

template <class Market>
void TellAll(const World& world) {
  // The message carries no offers; a client that wants to see the change asks for its page again.
  world.SendToAll(Market::kChanged, proto::Int32Data());
}

// The market is passed only to choose between the two overloads, because each market answers with
// a message class of its own.
void SendPage(Client& client, const StoneMarket&, int page, std::span<const Offer* const> offers) {
  proto::ExGoodsData answer;
  answer.set_pageindex(page);
  for (const Offer* offer : offers) *answer.add_exputontheshelfdata() = *offer;
  client.Send(StoneMarket::kPage, answer);
}

void SendPage(Client& client, const GemMarket&, int page, std::span<const Offer* const> offers) {
  proto::ExGemGoodsData answer;
  answer.set_pageindex(page);
  for (const Offer* offer : offers) {
    // Here the price goes into the gem field. The target is left out, as OnPutOnForGems never sets
    // one.
    proto::ExGemPutOnTheShelfData& shown = *answer.add_exgemputontheshelfdata();
    shown.set_id(offer->id());
    *shown.mutable_itemdata() = offer->itemdata();
    shown.set_gem(offer->price());
    shown.set_expiretime(offer->expiretime());
    shown.set_issold(offer->issold());
    shown.set_roleid(offer->roleid());
    shown.set_rolename(offer->rolename());
  }
  client.Send(GemMarket::kPage, answer);
}

// The request names the type of the items, the page, whether only the player's own offers count,
// and the sort type. Of what is the player's own or meant for him he sees all: other things come
// behind those that he asks for.
template <class Market, class IsListed>
void AnswerPage(Player player, const proto::Int32Array2Data& asked, bool isPrivate,
                IsListed isListed) {
  if (asked.values_size() != 4) return;
  const int sortType = asked.values(3);
  // Sort types from kFirstKind on ask for a kind: 2 is kind 0, and 5 is kind 3. The template is
  // used without a check, so this may only be called for offers whose template is known.
  const auto isAsked = [&](const Offer* offer) {
    return offer->itemdata().itemtype() == asked.values(0) &&
           (sortType < kFirstKind ||
            IsOfKind(*TemplateOf(player.world, offer->itemdata()), sortType - kFirstKind));
  };
  const Market& market = Open<Market>(player.world);
  // Pointers into the market's own list, so nothing may add or remove offers before the page is
  // sent.
  std::vector<const Offer*> found;
  for (const Offer& offer : market.offers) {
    const bool isKnown = TemplateOf(player.world, offer.itemdata()) != nullptr;
    // The order matters: isKnown has to hold before isAsked looks at the template. On a private
    // page an offer gets in even if it isn't what was asked for.
    if (isKnown && isListed(offer) && (isPrivate || isAsked(&offer))) found.push_back(&offer);
  }
  // Offers of equal price keep the order of the list, the newer first.
  if (sortType != kNewest) std::ranges::stable_sort(found, {}, &Offer::price);
  // Brings what was asked for to the front of a private page and keeps the order within both
  // parts. On other pages everything matches already, so nothing moves.
  std::ranges::stable_partition(found, isAsked);

  const Page page = FindPage(found.size(), asked.values(1));
  SendPage(player.client, market, page.number,
           std::span(found).subspan(page.first, page.end - page.first));
}

template <class Market>
void OnPage(Player player, const proto::Int32Array2Data& asked) {
  // The size is checked here as well, because AnswerPage turns down a wrong one only later.
  const bool ownOnly = asked.values_size() == 4 && asked.values(2) == 1;
  AnswerPage<Market>(player, asked, ownOnly, [&](const Offer& offer) {
    // The player's own offers are listed even when sold or expired, so that he can take them back;
    // those of others only while he may buy them.
    return offer.roleid() == player.role.id() ||
           (!ownOnly && MayBuy(player.world, player.role, offer));
  });
}

void OnReservedPage(Player player, const proto::Int32Array2Data& asked) {
  AnswerPage<StoneMarket>(player, asked, /*isPrivate=*/true, [&](const Offer& offer) {
    return IsKeptFor(player.world, player.role, offer);
  });
}

template <class Market>
void OnLowestPrice(Player player, const proto::Int32Array2Data& asked) {
  if (asked.values_size() != 2) return;
  proto::ItemData wanted;
  wanted.set_itemindex(asked.values(0));
  wanted.set_itemtype(asked.values(1));
  const ItemTemplate* item = TemplateOf(player.world, wanted);
  if (!item) return;
  // The largest int stands for no offer found. As the value can only fall from there, the cast to
  // int below loses nothing.
  std::int64_t lowest = std::numeric_limits<int>::max();
  for (const Offer& offer : Open<Market>(player.world).offers) {
    const bool isSame = offer.itemdata().itemindex() == wanted.itemindex() &&
                        offer.itemdata().itemtype() == wanted.itemtype();
    const bool isForAll = offer.targetroleid() == 0;  // a gift says nothing about the price
    if (isSame && isForAll && IsOpen(player.world, offer)) lowest = std::min(lowest, offer.price());
  }
  // Without an open offer the item's own price is the answer, raised to the market's lowest price
  // if it is below that.
  if (lowest == std::numeric_limits<int>::max()) lowest = item->price.Value();
  player.client.Send(Market::kPrice,
                     Numbers({wanted.itemindex(), wanted.itemtype(),
                              std::max(static_cast<int>(lowest), Market::kLowestPrice)}));
}

template <class Market>
std::pair<int, int> CountSlots(Player player) {
  // Sold and expired offers count too, so a slot stays taken until the seller takes the offer
  // back.
  const auto used = std::ranges::count(Open<Market>(player.world).offers, player.role.id(),
                                       [](const Offer& offer) { return offer.roleid(); });
  const bool hasCard = CountCardDays(player.world, player.role, Card::kShop) > 0;
  return {static_cast<int>(used), hasCard ? 20 : 10};
}

template <class Market>
void OnSlots(Player player) {
  const auto [used, all] = CountSlots<Market>(player);
  player.client.Send(Market::kSlots, Numbers({used, all}));
}

template <class Market>
void PutOn(Player player, const proto::ItemData& wanted, std::int64_t price, std::int64_t buyer) {
  World& world = player.world;
  // Only the type, id and count come from the request. The goods themselves are read from the
  // player's bag, so he can't offer what he doesn't have.
  const proto::ItemData* entry = FindItem(player.role, wanted.itemtype(), wanted.id());
  const ItemTemplate* item = entry ? TemplateOf(world, *entry) : nullptr;
  if (!item) return player.client.Tell(Notice::kGone);
  Role* target = world.FindRole(buyer);
  // A buyer of 0 means anybody. Nobody can keep an offer for himself.
  if (buyer != 0 && (!target || target == &player.role)) {
    return player.client.Tell(Notice::kNoSuchPlayer);
  }
  const bool isPiece = entry->itemtype() == static_cast<int>(ItemType::Equipment);
  const int count = isPiece ? 1 : wanted.itemparam();
  const auto [used, all] = CountSlots<Market>(player);
  const bool isFree = MayTrade(*item, *entry) && Market::Takes(*item);
  if (used >= all) return player.client.Tell(Notice::kNoRoom);
  if (!isFree || price < Market::kLowestPrice || price > kHighestPrice || count < 1 ||
      (!isPiece && count > entry->itemparam())) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  // The last thing that can fail, after all other checks, so nobody pays for an offer that is then
  // turned down. The limits on price and count have been checked before they are multiplied.
  if (!PaySoulStones(world, player.role, Market::ListingFee(price * count))) return;

  Offer offer;
  offer.set_id(world.NextNumber());
  *offer.mutable_itemdata() = *entry;
  // A stack may be split, and what remains in the bag keeps the old id, so the part on offer gets
  // one of its own. A piece of equipment moves as it is, with its id.
  if (!isPiece) {
    offer.mutable_itemdata()->set_id(world.NextNumber());
    offer.mutable_itemdata()->set_itemparam(count);
  }
  offer.set_price(price);
  offer.set_expiretime(world.DeviceTime() / kSecond + kWeek);
  offer.set_roleid(player.role.id());
  offer.set_rolename(player.role.state().name());
  if (target) {  // one wrong digit, and it would be a stranger's
    offer.mutable_rolename()->append(" > ").append(target->state().name());
    offer.set_targetroleid(buyer);
  }
  // Passes a copy, because entry points into the bag that is being changed. The offer has taken
  // its own copy of the goods above, and entry isn't used after this.
  TakeFrom(world, player.role, proto::ItemData(*entry), count);
  auto& offers = Open<Market>(world).offers;
  // At the front, which is what the newest-first order of the pages rests on.
  offers.insert(offers.begin(), std::move(offer));
  TellAll<Market>(world);
  if (target) SendNews(world, *target, Notice::kKeptForYou);
}

void OnPutOn(Player player, const Offer& offer) {
  PutOn<StoneMarket>(player, offer.itemdata(), offer.price(), offer.targetroleid());
}

void OnPutOnForGems(Player player, const proto::ExGemPutOnTheShelfData& offer) {
  // The 0 means that gem offers are open to everybody.
  PutOn<GemMarket>(player, offer.itemdata(), offer.gem(), 0);
}

bool HasRoomFor(Player player, const Offer& offer) {
  const ItemTemplate* item = TemplateOf(player.world, offer.itemdata());
  // Goods without a template count as having no room, so GiveGoods, which needs the template,
  // isn't reached for them.
  return item && HasRoom(player.role, *item, PiecesOf(offer), /*isBound=*/false);
}

void GiveGoods(Player player, const Offer& offer) {
  const proto::ItemData& goods = offer.itemdata();
  const ItemTemplate& item = *TemplateOf(player.world, goods);
  // Equipment is handed over as the entry itself, with all that it carries; of other things only
  // the number matters.
  if (TypeOf(item) == ItemType::Equipment) {
    GiveEntry(player.world, player.role, goods);
  } else {
    GiveItem(player.world, player.role, item, goods.itemparam(), /*isBound=*/false);
  }
}

template <class Market>
auto FindOffer(World& world, const proto::IntArrayData& named) {
  auto& offers = Open<Market>(world).offers;
  const std::int64_t id = named.int64values_size() > 0 ? named.int64values(0) : 0;
  return std::ranges::find(offers, id, [](const Offer& offer) { return offer.id(); });
}

template <class Market>
void OnBuy(Player player, const proto::IntArrayData& named) {
  World& world = player.world;
  const auto offer = FindOffer<Market>(world, named);
  if (offer == Open<Market>(world).offers.end() || !MayBuy(world, player.role, *offer)) {
    return player.client.Tell(Notice::kGone);
  }
  // Room is checked before the payment, or the buyer could lose his money for goods that don't
  // fit.
  if (!HasRoomFor(player, *offer)) return player.client.Tell(Notice::kBagFull);
  if (!Market::Pay(world, player.role, TotalOf(*offer))) return;
  // The offer remains as the record of what the seller is owed, and MayBuy turns down the next
  // buyer. The seller gets only news now, and his money when he takes the offer back.
  offer->set_issold(true);
  GiveGoods(player, *offer);
  if (Role* seller = world.FindRole(offer->roleid())) {
    SendNews(world, *seller, Notice::kSold);
  }
  TellAll<Market>(world);
}

// Gives back what nobody has bought, or what was paid for it.
template <class Market>
void OnTakeBack(Player player, const proto::IntArrayData& named) {
  World& world = player.world;
  const auto offer = FindOffer<Market>(world, named);
  auto& offers = Open<Market>(world).offers;
  if (offer == offers.end() || offer->roleid() != player.role.id()) {
    return player.client.Tell(Notice::kGone);
  }
  if (offer->issold()) {
    const std::int64_t total = TotalOf(*offer);
    // The sale fee is taken here, out of the full total, and so only from offers that were sold.
    Market::Give(world, player.role, total - Market::SaleFee(total));
  } else if (HasRoomFor(player, *offer)) {
    GiveGoods(player, *offer);
  } else {
    // Returns before the offer is erased, so the goods stay on the market until there is room.
    return player.client.Tell(Notice::kBagFull);
  }
  // Comes last, because the steps above still read the offer.
  offers.erase(offer);
  TellAll<Market>(world);
}

template <class Market>
bool HasSold(World& world, const Role& role) {
  return std::ranges::any_of(Open<Market>(world).offers, [&](const Offer& offer) {
    // Sold offers stay until they are taken back, so the news is repeated at each greeting until
    // then.
    return offer.issold() && offer.roleid() == role.id();
  });
}

// Whether somebody has put something on the market for this role alone.
bool HasGift(World& world, Role& role) {
  return std::ranges::any_of(Open<StoneMarket>(world).offers,
                             [&](const Offer& offer) { return IsKeptFor(world, role, offer); });
}

// What has happened while he was away.
void OnGreet(Player player) {
  World& world = player.world;
  if (HasSold<StoneMarket>(world, player.role) || HasSold<GemMarket>(world, player.role)) {
    SendNews(world, player.role, Notice::kSold);
  }
  if (HasGift(world, player.role)) SendNews(world, player.role, Notice::kKeptForYou);
}

}  // namespace

Topic MarketTopic() {
  // Both requests for putting on lead to the same handler. Only the stone market has a page of
  // reserved offers.
  return {.routes = {{EExGetGoodsList, &OnPage<StoneMarket>},
                     {EExGetGoodsListTarget, &OnReservedPage},
                     {EExCheckLowestPrice, &OnLowestPrice<StoneMarket>},
                     {ECheckRoleTradeSlot, &OnSlots<StoneMarket>},
                     {EExPutOnTheShelf, &OnPutOn},
                     {EExPutOnTheShelfV2, &OnPutOn},
                     {EExBuyGoods, &OnBuy<StoneMarket>},
                     {EExOffOwnGoods, &OnTakeBack<StoneMarket>},
                     {EExGemGetGoodsList, &OnPage<GemMarket>},
                     {EExGemCheckLowestPrice, &OnLowestPrice<GemMarket>},
                     {EExGemCheckRoleTradeSlot, &OnSlots<GemMarket>},
                     {EExGemPutOnTheShelf, &OnPutOnForGems},
                     {EExGemBuyGoods, &OnBuy<GemMarket>},
                     {EExGemOffOwnGoods, &OnTakeBack<GemMarket>}},
          .news = {{Notice::kKeptForYou, &HasGift}},
          .beginDay =
              [](Player player) {
                // The stalls are renewed with the day, so the pages that a client still shows are
                // out of date.
                player.client.Send(StoneMarket::kChanged, proto::Int32Data());
                player.client.Send(GemMarket::kChanged, proto::Int32Data());
              },
          .greet = &OnGreet};
}

}  // namespace game::server
