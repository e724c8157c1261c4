/*
 * Ties a list to a reliable request without an end, whose outcome drives the list's asking state.
 */
#include "net/list_request.h"

#include "engine/scene/handle.h"
#include "net/reliable_requests.h"
#include "ui/list_state.h"

namespace game {

void AskForList(ListState& list, std::int32_t sendDataType,
                const google::protobuf::MessageLite& body,
                std::optional<std::int32_t> receiveDataType) {
  // Runs at later resends, when the list may be gone, so the handle is tested before the list is
  // used.
  const auto isSeen = [list = engine::Handle<ListState>(list)] {
    return list && list->object().active();
  };
  // False means a series of resends in vain; the request itself goes on.
  const auto end = [&list](bool isAnswered) { isAnswered ? list.SetAsking(false) : list.GiveUp(); };
  list.SetAsking(true);
  ReliableRequestManager::GetInstance().SendReliable(
      body, sendDataType, receiveDataType.value_or(sendDataType),
      ReliableRequestManager::kWithoutEnd, {isSeen, {&list, end}});
}

}  // namespace game
