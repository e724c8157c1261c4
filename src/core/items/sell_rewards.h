#pragma once

#include <vector>

#include "core/data/data_template.h"
#include "core/data/supplies_records.h"

namespace game {

// What a role gets for selling so many of an item, which the client shows and the server gives:
// soul stones or, for what has no price, things.
std::int64_t GetSellPrice(const ItemTemplate& item, int count);
std::vector<ItemSellReward> GetSellRewards(const DataTemplate& data, const ItemTemplate& item,
                                           int count);

}  // namespace game
