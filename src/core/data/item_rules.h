#pragma once

#include <cstdint>
#include <vector>

#include "core/data/data_template.h"
#include "core/data/supplies_records.h"

namespace proto {
class ItemData;
}

namespace game {

// What can be done with a thing that a role owns, for the client that offers it and for the server
// that does it.

// Whether it can be offered on a market, if that market takes its kind.
bool MayTrade(const ItemTemplate& item, const proto::ItemData& owned);

// Whether the other piece can be used up to repair the broken one.
bool IsSpareFor(const proto::ItemData& broken, const proto::ItemData& other);

// What selling so many of an item brings: soul stones or, for what has no price, things.
std::int64_t GetSellPrice(const ItemTemplate& item, int count);
std::vector<ItemSellReward> GetSellRewards(const DataTemplate& data, const ItemTemplate& item,
                                           int count);

}  // namespace game
