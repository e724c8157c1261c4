#pragma once

#include <google/protobuf/message_lite.h>

#include <cstdint>
#include <deque>
#include <optional>
#include <utility>

#include "base/singletons.h"
#include "engine/scene/action.h"
#include "engine/scene/handle.h"
#include "engine/ui/control.h"

namespace game {

// Requests that cost the player something, or that he would miss. Where an answer takes long he
// asks again, and must not pay twice: none goes out while another with its id is under way, nor
// without a connection, which would lose it.
//
// Most have no answer of their own. So right behind each goes a question that is always answered;
// since the server handles what a connection brings in order, the answer says that the order is
// done, whatever has come of it.
class OrderManager : public LazySingleton<OrderManager> {
 public:
  // Whether it went out; if not, the player is told why. `done` is called once the server has
  // handled it. The control whose click gives the order answers no second tap, nor one that comes
  // together with the answer while the player taps on for want of it.
  bool Send(const google::protobuf::MessageLite& order, std::int32_t messageId,
            engine::Action<> done = {});
  // Whether none can go out now, which the player is told. What is to open for such an order asks
  // first: it would show how things were before the last one.
  bool MustWait(std::int32_t messageId) const;
  bool IsDue(std::int32_t messageId) const;

  // The question alone. `answered` is called once the connection has proved to be alive.
  void Ask(engine::Action<> answered = {}) { Ask(Question{.done = std::move(answered)}); }
  // Something else is late: a dead connection must not keep it waiting.
  void AskIfAlive();
  void OnAnswer();
  // When the answer that is due next was asked for, in elapsed milliseconds; none while none is.
  std::optional<std::int64_t> AskedAt() const;
  // Over a connection that has just been made. What was under way has been handled or is lost. Also
  // without any order, the server tells how the role is now.
  void AskAgain();

 private:
  struct Question {
    std::int32_t behind = 0;  // the order that it follows
    engine::Action<> done;
    engine::Handle<engine::Control> control;  // that gave the order
    bool isAskedAgain = false;                // the order may be lost
    std::int64_t askedAt = 0;
  };

  void Ask(Question question);

  std::deque<Question> questions_;  // the answers come in this order
};

// The player taps on, though the answer is still due.
void TellToWait();

}  // namespace game
