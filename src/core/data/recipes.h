#pragma once

#include <vector>

#include "base/singletons.h"
#include "core/data/fwd.h"

namespace game {

// The crafting recipes of the static data.
class CombineManager : public SingletonComponent<CombineManager> {
 public:
  const std::vector<CombineTargetDetail>& GetAllCombineTargetDetail() const;
  // None for a number that no recipe has.
  const CombineTargetDetail* GetCombineTargetDetail(int index) const;

  // What can be made with an item, in the order of the recipes; a product of two recipes stands
  // twice.
  std::vector<const ItemTemplate*> GetCraftList(int itemIndex) const;
};

}  // namespace game
