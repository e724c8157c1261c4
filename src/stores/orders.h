#pragma once

#include <google/protobuf/message_lite.h>

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "base/singletons.h"
#include "core/data/fwd.h"
#include "core/items/role_snapshots.h"

namespace game {

// Requests that cost the player something. Where an answer takes long he asks again, and must not
// pay twice: the same request does not go out while its answer is due. One that never comes is
// waited for only so long.
class OrderManager : public LazySingleton<OrderManager> {
 public:
  // Nothing answers such a request by name; what it changes does.
  using IsAnswered = std::function<bool()>;

  void Send(const google::protobuf::MessageLite& request, std::int32_t messageId,
            IsAnswered isAnswered);
  // The server has told the player something instead.
  void OnNotice() { due_.clear(); }

  // From now on, the role gets more or fewer of the item, or something happens to one entry.
  static IsAnswered CountChanges(const ItemTemplate& item);
  static IsAnswered EntryChanges(const ItemSnapshot& entry);

 private:
  struct Order {
    std::int32_t messageId;
    std::string body;
    double sent;  // by the real clock
    IsAnswered isAnswered;
  };

  std::vector<Order> due_;
};

}  // namespace game
