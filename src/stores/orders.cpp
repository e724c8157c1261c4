/*
 * Remembers each request until its check reports a change or ten seconds of real time pass, and
 * turns away an identical one meanwhile. The checks compare with the inventory as it was when they
 * were made.
 */
#include "stores/orders.h"

#include <algorithm>
#include <utility>

#include "core/data/item_template.h"
#include "core/text/language.h"
#include "engine/scene/clocks.h"
#include "net/api_client.h"
#include "stores/inventory.h"
#include "ui/notice_dialog.h"

namespace game {

void OrderManager::Send(const google::protobuf::MessageLite& request, std::int32_t messageId,
                        IsAnswered isAnswered) {
  constexpr double kLongest = 10;
  const double now = engine::Clocks::Get().RealTime();
  // No timer is needed: answered and expired orders are dropped when the next request comes.
  std::erase_if(due_, [now](const Order& order) {
    return now - order.sent > kLongest || order.isAnswered();
  });
  std::string body = request.SerializeAsString();
  const bool isDue = std::ranges::any_of(
      due_, [&](const Order& order) { return order.messageId == messageId && order.body == body; });
  if (isDue) return Notify(Word("请稍候..."), 1000);
  HttpApiClient::GetInstance().SendServerMessage(request, messageId);
  due_.push_back({messageId, std::move(body), now, std::move(isAnswered)});
}

OrderManager::IsAnswered OrderManager::CountChanges(const ItemTemplate& item) {
  // The item is held by reference and must outlive the order.
  const auto count = [&item] { return InventoryManager::GetInstance().GetItemCount(item); };
  return [count, before = count()] { return count() != before; };
}

OrderManager::IsAnswered OrderManager::EntryChanges(const ItemSnapshot& entry) {
  return [entry] {
    const auto type = static_cast<ItemType>(entry->ItemType.Value());
    // Looks for this very snapshot, not its id, so a replaced entry counts as changed.
    return std::ranges::count(InventoryManager::GetInstance().GetEntries(type), entry) == 0;
  };
}

}  // namespace game
