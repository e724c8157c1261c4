/*
 * Pending requests are keyed by the id of the awaited answer and hold a function that sends them.
 * Start enters and sends one, ResendTick looks for those that have waited too long, and Resend
 * repeats them, counts down and tells the listeners. OnReply, fed by the dispatcher, removes a
 * request as soon as its id arrives; SendAgain repeats all of them over a new connection.
 */
#include "net/reliable_requests.h"

#include <memory>
#include <utility>
#include <vector>

#include "base/debug_log.h"
#include "base/time_helper.h"
#include "core/game_manager.h"
#include "engine/text/format.h"
#include "net/api_client.h"
#include "net/connection.h"
#include "net/orders.h"

namespace game {

namespace {

constexpr float kCheckPeriod = 0.5f;          // seconds
constexpr std::int64_t kResendAfter = 5'000;  // milliseconds
constexpr int kMostInVain = 5;                // of what is never given up, until that is told

}  // namespace

void ReliableRequestManager::Init() {
  GameManager::GetInstance().AddFixedUpdateEvent({this, &ReliableRequestManager::ResendTick});
}

void ReliableRequestManager::SendReliable(const google::protobuf::MessageLite& body,
                                          std::int32_t sendDataType, std::int32_t receiveDataType,
                                          int resendTimes) {
  // The caller's message may be gone by the time of a resend, so a copy is kept. It is shared
  // because std::function needs a copyable callable.
  const std::shared_ptr<google::protobuf::MessageLite> kept(body.New());
  kept->CheckTypeAndMergeFrom(body);
  Start(receiveDataType, resendTimes, [kept, sendDataType] { Send(*kept, sendDataType); });
}

void ReliableRequestManager::SendReliableEmpty(std::int32_t sendDataType,
                                               std::int32_t receiveDataType, int resendTimes) {
  SendReliable(proto::Int32Data(), sendDataType, receiveDataType, resendTimes);
}

void ReliableRequestManager::SendReliable(const google::protobuf::MessageLite& body,
                                          std::int32_t sendDataType, std::int32_t receiveDataType,
                                          int resendTimes, Asker asker) {
  // Stays after the request has ended, until another asker for the same answer replaces it.
  askers_[receiveDataType] = std::move(asker);
  SendReliable(body, sendDataType, receiveDataType, resendTimes);
}

void ReliableRequestManager::SendForPage(const engine::Object& page, std::int32_t messageId,
                                         const google::protobuf::MessageLite& body) {
  const auto isSeen = [page = engine::Handle<const engine::Object>(page)] {
    return page && page->active();
  };
  SendReliable(body, messageId, messageId, kWithoutEnd, {isSeen, {}});
}

void ReliableRequestManager::Start(std::int32_t receiveDataType, int resendTimes,
                                   std::function<void()> send) {
  // Removed first, so that a repeated request moves to the end of the order that SendAgain
  // follows.
  pendingRequests_.Remove(receiveDataType);
  const PendingRequest& request = pendingRequests_[receiveDataType] = {
      std::move(send), resendTimes, TimeHelper::GetInstance().ElapsedMillis()};
  DebugLog::Log(engine::Format("自动重连队列:{0}", pendingRequests_.size()));
  request.send();
}

void ReliableRequestManager::SendAgain() {
  for (auto& [id, request] : pendingRequests_) {
    // The wait for the next resend starts anew here, but the number of resends left stays as it
    // was.
    request.sendTime = TimeHelper::GetInstance().ElapsedMillis();
    request.send();
  }
}

void ReliableRequestManager::OnReply(std::int32_t receiveDataType) {
  pendingRequests_.Remove(receiveDataType);
  const auto asker = askers_.find(receiveDataType);
  // Called for whatever arrives with this id, even if no request is pending any more.
  if (asker != askers_.end()) asker->second.onEnd(true);
}

void ReliableRequestManager::EndRequest(std::int32_t receiveDataType) {
  pendingRequests_.Remove(receiveDataType);
  endEvents_[receiveDataType].Fire();
}

void ReliableRequestManager::ResendTick() {
  if (pendingRequests_.empty()) return;
  if (checkTimer_ <= kCheckPeriod) {
    checkTimer_ += engine::Clocks::kFixedStep;
    return;
  }
  // Subtracting the period instead of setting 0 carries the excess over to the next check.
  checkTimer_ -= kCheckPeriod;

  // Listeners may end and start requests.
  const std::int64_t now = TimeHelper::GetInstance().ElapsedMillis();
  // The ids are collected first because Resend may change the map that this loop walks through.
  // Resend looks each one up again, since a listener of an earlier one may have removed it.
  std::vector<std::int32_t> due;
  for (const auto& [id, request] : pendingRequests_) {
    if (now - request.sendTime > kResendAfter) due.push_back(id);
  }
  for (const std::int32_t id : due) Resend(id);
}

void ReliableRequestManager::Resend(std::int32_t receiveDataType) {
  PendingRequest* found = pendingRequests_.Find(receiveDataType);
  if (!found) return;
  const auto asker = askers_.find(receiveDataType);
  // An unwanted request goes quietly: neither onEnd nor the end listeners are called.
  if (asker != askers_.end() && !asker->second.isWanted()) return Forget(receiveDataType);
  PendingRequest& request = *found;
  request.send();
  // Asks for something that is answered in any case, so that a silent connection can be told from
  // a request that alone gets no answer.
  OrderManager::GetInstance().AskIfAlive();
  request.sendTime = TimeHelper::GetInstance().ElapsedMillis();
  const int left = --request.resendTimes;
  DebugLog::Log(engine::Format("重连剩余次数:{0}", left));
  // With 3 resends, left runs 2, 1, 0, and only 0 gets past this test. Without an end it starts
  // from -1: the first resends give -2, -3 and -4, the fourth reaches -5 and gets past, and so do
  // -10, -15 and so on. Those rounds tell the waiting side that nothing has come, but keep the
  // request.
  if (left > 0 || left % kMostInVain != 0) {
    anyRetryEvent_.Fire(receiveDataType, left);
    retryEvents_[receiveDataType].Fire(left);
    return;
  }
  // Done before anybody is told, so that a listener may start a new request for the same answer
  // without losing it here.
  if (left == 0) pendingRequests_.Remove(receiveDataType);
  TcpSocketClient& connection = TcpSocketClient::GetInstance();
  // A request without an end leaves the connection alone unless it counts as connected; one that
  // is given up calls Renew in either case.
  if (left == 0 || connection.IsConnected()) connection.Renew();
  if (asker != askers_.end()) asker->second.onEnd(false);
  anyGiveUpEvent_.Fire(receiveDataType);
  endEvents_[receiveDataType].Fire();
}

void ReliableRequestManager::AddRetryListener(std::int32_t receiveDataType,
                                              engine::Action<int> listener) {
  retryEvents_[receiveDataType].Add(std::move(listener));
}

void ReliableRequestManager::AddAnyRetryListener(engine::Action<std::int32_t, int> listener) {
  anyRetryEvent_.Add(std::move(listener));
}

void ReliableRequestManager::AddEndListener(std::int32_t receiveDataType,
                                            engine::Action<> listener) {
  endEvents_[receiveDataType].Add(std::move(listener));
}

void ReliableRequestManager::AddAnyGiveUpListener(engine::Action<std::int32_t> listener) {
  anyGiveUpEvent_.Add(std::move(listener));
}

}  // namespace game
