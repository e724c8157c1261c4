/*
 * Actions from other threads gather in one queue under a lock, and the fixed update of the game
 * manager runs them in order. Received bytes pass through the connection's cutter; each payload
 * that parses becomes such an action, which reports the id to the reliable requests and then calls
 * its handler.
 */
#include "net/dispatcher.h"

#include <utility>

#include "core/game_manager.h"
#include "net/reliable_requests.h"
#include "proto/parse.h"

namespace game {

void CommonDataDispatcher::Init() {
  GameManager::GetInstance().AddFixedUpdateEvent({this, &CommonDataDispatcher::DrainQueue});
}

void CommonDataDispatcher::SetHandler(std::int32_t dataType, Handler handler) {
  handlers_[dataType] = std::move(handler);
}

void CommonDataDispatcher::EnqueueCommonData(proto::CommonData envelope) {
  EnqueueAction([this, envelope = std::move(envelope)] { DispatchCommonData(envelope); });
}

void CommonDataDispatcher::EnqueueFrames(FrameCutter& cutter, std::string_view bytes) {
  cutter.Add(bytes);
  while (const auto payload = cutter.Next()) {
    if (auto envelope = Parse<proto::CommonData>(*payload)) {
      EnqueueCommonData(*std::move(envelope));
    }
  }
}

void CommonDataDispatcher::EnqueueAction(std::function<void()> action) {
  const std::lock_guard lock(mutex_);
  pendingActions_.push_back(std::move(action));
}

void CommonDataDispatcher::DrainQueue() {
  while (const std::function<void()> action = TakeNext()) action();
}

std::function<void()> CommonDataDispatcher::TakeNext() {
  // The lock is held for the swap alone, so a running action may append more, which the next swap
  // brings. taken_ moves on before the action runs, so one that throws is not repeated.
  if (taken_ == takenActions_.size()) {
    takenActions_.clear();
    taken_ = 0;
    const std::lock_guard lock(mutex_);
    takenActions_.swap(pendingActions_);
  }
  return taken_ < takenActions_.size() ? std::move(takenActions_[taken_++]) : nullptr;
}

void CommonDataDispatcher::DispatchCommonData(const proto::CommonData& envelope) {
  // Comes before the handler, so that a new request for this id made there isn't taken for
  // answered.
  ReliableRequestManager::GetInstance().OnReply(envelope.data_type());
  const auto handler = handlers_.find(envelope.data_type());
  if (handler != handlers_.end()) handler->second(envelope);
}

}  // namespace game
