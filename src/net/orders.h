#pragma once

#include <google/protobuf/message_lite.h>

#include <cstdint>
#include <deque>
#include <optional>
#include <utility>

#include "base/singletons.h"
#include "engine/scene/action.h"

namespace game {

// Requests that cost the player something. Where an answer takes long he asks again, and must not
// pay twice: none goes out while another with its id is under way.
//
// Most have no answer of their own. So right behind each goes a question that is always answered;
// since the server handles what a connection brings in order, the answer says that the order is
// done, whatever has come of it.
class OrderManager : public LazySingleton<OrderManager> {
 public:
  // `done` is called once the server has handled it.
  void Send(const google::protobuf::MessageLite& order, std::int32_t messageId,
            engine::Action<> done = {});
  bool IsDue(std::int32_t messageId) const;

  // The question alone. `answered` is called once the connection has proved to be alive.
  void Ask(engine::Action<> answered = {}) { Ask(Question{.done = std::move(answered)}); }
  // Something else is late: a dead connection must not keep it waiting.
  void AskIfAlive();
  void OnAnswer();
  // When the answer that is due next was asked for, in elapsed milliseconds; none while none is.
  std::optional<std::int64_t> AskedAt() const;
  // Over a connection that has just been made. What was under way has been handled or is lost.
  void AskAgain();

 private:
  struct Question {
    std::int32_t behind = 0;  // the order that it follows
    engine::Action<> done;
    std::int64_t askedAt = 0;
  };

  void Ask(Question question);

  std::deque<Question> questions_;  // the answers come in this order
};

}  // namespace game
