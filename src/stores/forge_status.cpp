/*
 * Holds the last forge status and hands it to listeners when it comes in. A poll sends back the
 * first 64-bit value of the held status, or a message with nothing set if there is none.
 */
#include "stores/forge_status.h"

#include <utility>

#include "net/api_client.h"
#include "proto/message_ids.h"

namespace game {

void ForgeStatusManager::AddListener(engine::Action<const proto::IntArrayData&> listener) {
  onForgeStatusChanged_.Add(std::move(listener));
  if (forgeStatus_) onForgeStatusChanged_.Fire(*forgeStatus_);
}

void ForgeStatusManager::Poll() {
  proto::Int64Data known;
  if (forgeStatus_ && forgeStatus_->int64values_size() > 0) {
    known.set_value(forgeStatus_->int64values(0));
  }
  HttpApiClient::GetInstance().SendServerMessage(known, EServerEventList);
}

void ForgeStatusManager::OnIntArrayData(const proto::IntArrayData& status) {
  forgeStatus_ = status;
  onForgeStatusChanged_.Fire(*forgeStatus_);
}

}  // namespace game
