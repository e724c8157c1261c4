/*
 * Sells the goods of the shop templates to a role and counts those that are limited. A request
 * names its goods by three numbers, which FindGoods looks up; FindLimit then finds the count in a
 * note of the role or of the account. OnBuyItem makes its other checks before Pay takes anything,
 * and counts and hands over the item only after that. OnTimesLeft reports from the same count.
 */
#include "server/trade/shops.h"

#include <algorithm>
#include <map>
#include <optional>
#include <string>

#include "core/data/content_templates.h"
#include "core/data/item_template.h"
#include "proto/numbers.h"
#include "server/base/notes.h"
#include "server/hero/inventory.h"
#include "server/people/guilds.h"

namespace game::server {

namespace {

// What an account or a role has bought of goods that are limited.
struct Bought {
  static constexpr char kName[] = "bought";
  struct Count {
    std::int64_t period = 0;
    int times = 0;
    FIELDS(period, times)
  };
  // By shop, item type and item index, such as "3/1/205".
  std::map<std::string, Count> goods;
  FIELDS(goods)
};

struct Limit {
  // Refers into the map of the note, so raising it changes what is kept. Entries of a std::map
  // stay in place when others are added.
  Bought::Count& count;
  int most;
  std::int64_t secondsLeft;  // until it begins anew; 0: never
};

// None for goods that can be bought as often as one likes.
std::optional<Limit> FindLimit(Player player, const ShopTemplate& shop,
                               const ShopItemDetail& goods) {
  // A limit of the account, for good or by day, outranks that of the role, which counts only when
  // neither is set.
  const bool isOfRole = goods.AccountLimit.Value() < 1 && goods.AccountDailyLimit.Value() < 1;
  const int most = std::max({goods.AccountLimit.Value(), goods.AccountDailyLimit.Value(),
                             isOfRole ? goods.RoleLimit.Value() : 0});
  if (most < 1) return std::nullopt;
  // 0 days means that the count never begins anew. A limit for good goes before the daily one.
  const int days = isOfRole ? goods.RoleLimitDays.Value() : goods.AccountLimit.Value() > 0 ? 0 : 1;

  const ItemTemplate& item = *goods.itemTemplate;
  const std::string name = std::to_string(shop.index.Value()) + "/" +
                           std::to_string(static_cast<int>(TypeOf(item))) + "/" +
                           std::to_string(item.index.Value());
  Bought& bought = isOfRole ? NoteOf<Bought>(player.role) : NoteOf<Bought>(player.account);
  Bought::Count& count = bought.goods[name];
  // Days fall into blocks counted from day 0. With 7 days, day 20 lies in period 2, which covers
  // days 14 to 20 and ends where day 21 begins.
  const std::int64_t period = days > 0 ? player.world.Today() / days : 0;
  // No timer clears the counts: an old one is set to zero when it is next looked up.
  if (count.period != period) count = {period, 0};
  constexpr std::int64_t kDay = 86'400;  // seconds
  const std::int64_t end = days > 0 ? (period + 1) * days * kDay : 0;
  return Limit{count, most, days > 0 ? end - player.world.Now() / kSecond : 0};
}

struct Wanted {
  const ShopTemplate* shop = nullptr;
  const ShopItemDetail* goods = nullptr;  // none when the shop has no such thing
};

// From the numbers of the shop and the item, and the item's type.
Wanted FindGoods(const World& world, const proto::Int32Array2Data& named) {
  if (named.values_size() != 3) return {};
  const ShopTemplate* shop = FindTemplate(world.data->shopTemplates, named.values(0));
  if (!shop) return {};
  const auto goods = std::ranges::find_if(shop->shopItemDetails, [&](const ShopItemDetail& detail) {
    // The index alone does not settle it; the same index under another type is no match.
    return detail.itemTemplate->index.Value() == named.values(1) &&
           static_cast<int>(TypeOf(*detail.itemTemplate)) == named.values(2);
  });
  return {shop, goods != shop->shopItemDetails.end() ? &*goods : nullptr};
}

void OnTimesLeft(Player player, const proto::Int32Array2Data& named) {
  const Wanted wanted = FindGoods(player.world, named);
  if (!wanted.goods) return;
  const auto limit = FindLimit(player, *wanted.shop, *wanted.goods);
  if (!limit) return;
  // The request's three numbers go back with the answer. Should the data now allow 3 where 5 were
  // bought, 0 is sent and not -2.
  player.client.Send(EGetItemLeftBuyTimes,
                     Numbers({named.values(0), named.values(1), named.values(2),
                              std::max(limit->most - limit->count.times, 0),
                              static_cast<int>(limit->secondsLeft)}));
}

// Takes one price only, the first that is set: soul stones, then gems, then the cost item. Goods
// with none of them are free.
bool Pay(Player player, const ShopItemDetail& goods) {
  World& world = player.world;
  Role& role = player.role;
  if (goods.price.Value() > 0) return PaySoulStones(world, role, goods.price.Value());
  if (goods.gem.Value() > 0) return PayGems(world, role, goods.gem.Value());
  return !goods.costItem || TakeItems(world, role, *goods.costItem, goods.costItemNum.Value());
}

void OnBuyItem(Player player, const proto::Int32Array2Data& named) {
  const Wanted wanted = FindGoods(player.world, named);
  if (!wanted.goods) return player.client.Tell(Notice::kGone);
  const ShopItemDetail& goods = *wanted.goods;
  const auto limit = FindLimit(player, *wanted.shop, goods);
  if (limit && limit->count.times >= limit->most) return player.client.Tell(Notice::kSoldOut);
  if (GuildLevelOf(player.world, player.role) < goods.GuildLevelRequire.Value()) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  const ItemTemplate& item = *goods.itemTemplate;
  // Must come before Pay, since nothing is paid back further down.
  if (!HasRoom(player.role, item, goods.num.Value(), goods.isBinding)) {
    return player.client.Tell(Notice::kBagFull);
  }
  if (!Pay(player, goods)) return;
  if (limit) ++limit->count.times;
  GiveItem(player.world, player.role, item, goods.num.Value(), goods.isBinding);
}

// A card that nobody sells here.
void OnAccountCard(Player player) {
  player.client.Send(ECheckAccountVipLeftTimes, Number(0));
}

}  // namespace

Topic ShopTopic() {
  return {.routes = {{EShopBuyItem, &OnBuyItem},
                     {EGetItemLeftBuyTimes, &OnTimesLeft},
                     {ECheckAccountVipLeftTimes, &OnAccountCard}}};
}

}  // namespace game::server
