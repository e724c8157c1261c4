#pragma once

#include <google/protobuf/message_lite.h>

#include <cstdint>
#include <functional>
#include <unordered_map>

#include "base/singletons.h"
#include "engine/scene/event.h"
#include "engine/scene/object.h"
#include "engine/text/ordered_map.h"
#include "proto/default_data.pb.h"

namespace game {

// Requests without whose answer a screen cannot go on. Each is sent again every 5 seconds until
// something with the expected message id arrives, and given up with its last resend. One without an
// end goes on, but whoever waits is told as well that nothing has come. A connection that has been
// silent, too, is then replaced. A new request for the same answer takes the place of the old one.
class ReliableRequestManager : public LazySingleton<ReliableRequestManager> {
 public:
  static constexpr int kWithoutEnd = -1;  // in place of a number of resends
  void SendReliable(const google::protobuf::MessageLite& body, std::int32_t sendDataType,
                    std::int32_t receiveDataType, int resendTimes);
  void SendReliableEmpty(std::int32_t sendDataType, std::int32_t receiveDataType, int resendTimes);
  // For what the player may have left by then: it is asked for again only while it is wanted.
  struct Asker {
    std::function<bool()> isWanted;
    engine::Action<bool> onEnd;  // whether the answer has come; it may do so after the end, too
  };
  void SendReliable(const google::protobuf::MessageLite& body, std::int32_t sendDataType,
                    std::int32_t receiveDataType, int resendTimes, Asker asker);
  // For what a page waits for: never given up while it is in sight.
  void SendForPage(const engine::Object& page, std::int32_t messageId,
                   const google::protobuf::MessageLite& body = proto::Int32Data());

  // All that are pending, over a connection that has just been made, in the order in which the
  // player has asked: where the last one leads, he stays.
  void SendAgain();
  // Something with this id has arrived.
  void OnReply(std::int32_t receiveDataType);
  // Nobody needs the answer any more. Unlike at an end, the end listeners are not called.
  void Forget(std::int32_t receiveDataType) { pendingRequests_.Remove(receiveDataType); }
  bool IsPending(std::int32_t receiveDataType) const {
    return pendingRequests_.Has(receiveDataType);
  }
  // Whoever waited does so no longer; the end listeners are called in any case.
  void EndRequest(std::int32_t receiveDataType);

  // After a resend that was not the last one, with those that are left.
  void AddRetryListener(std::int32_t receiveDataType, engine::Action<int> listener);
  void AddAnyRetryListener(engine::Action<std::int32_t, int> listener);
  // When a request was given up.
  void AddEndListener(std::int32_t receiveDataType, engine::Action<> listener);
  void AddAnyGiveUpListener(engine::Action<std::int32_t> listener);

 protected:
  void Init() override;

 private:
  struct PendingRequest {
    std::function<void()> send;
    int resendTimes;        // still allowed; from below 0 on without an end
    std::int64_t sendTime;  // the last one, in elapsed milliseconds
  };

  void Start(std::int32_t receiveDataType, int resendTimes, std::function<void()> send);
  void ResendTick();
  void Resend(std::int32_t receiveDataType);

  engine::OrderedMap<std::int32_t, PendingRequest> pendingRequests_;
  std::unordered_map<std::int32_t, Asker> askers_;  // the last one for each answer
  float checkTimer_ = 0;

  std::unordered_map<std::int32_t, engine::Event<>> endEvents_;
  std::unordered_map<std::int32_t, engine::Event<int>> retryEvents_;
  engine::Event<std::int32_t> anyGiveUpEvent_;
  engine::Event<std::int32_t, int> anyRetryEvent_;
};

}  // namespace game
