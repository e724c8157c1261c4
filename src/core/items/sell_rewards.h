#pragma once

#include <vector>

#include "core/data/data_template.h"
#include "core/data/supplies_records.h"

namespace game {

// What a role gets for selling so many of an item that has no price: things in place of soul
// stones. The client shows it and the server gives it.
std::vector<ItemSellReward> GetSellRewards(const DataTemplate& data, const ItemTemplate& item,
                                           int count);

}  // namespace game
