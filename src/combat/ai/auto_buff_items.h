#pragma once

#include <cstdint>
#include <deque>

#include "base/singletons.h"
#include "combat/unit_records.h"
#include "core/data/fwd.h"
#include "core/data/role_snapshots.h"
#include "engine/text/ordered_map.h"

namespace game {

// A buff that the player wants to keep, and the item that gives it.
struct BuffItemChoiceMatcher {
  int buffIndex = 0;
  const ItemTemplate* item = nullptr;

  bool IsOtherBuff(const CombatBuffData& buff) const;
  bool IsChosenItem(const EncryptionItemData& supply) const;
};

// Uses an item again as soon as the chosen buff that it gives is gone, one item a second.
//
// The server drinks potions by itself, so nothing in the client brings this to life.
class AutoBuffItemManager : public LazySingleton<AutoBuffItemManager> {
 public:
  engine::OrderedMap<int, const ItemTemplate*> buffItemChoices;  // by the number of the buff

  void QueueMissingBuffItems();

 protected:
  void Init() override;

 private:
  void OnBuffStatesChanged(const StateArray& states);
  void UseTick();

  std::deque<std::int64_t> useQueue_;  // ids of items
  float useTimer_ = 0;                 // seconds towards the next request
};

}  // namespace game
