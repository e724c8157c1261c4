#pragma once

#include <google/protobuf/message_lite.h>

#include <cstdint>
#include <deque>
#include <string>

#include "base/singletons.h"

namespace game {

// What a fight has come to, of which the server must hear exactly once though it answers nothing.
// Each report is kept until a question behind it has been answered, and told again over the next
// connection. The server may have heard it over the last one: by its number it knows it again.
class ReportManager : public LazySingleton<ReportManager> {
 public:
  void Tell(const google::protobuf::MessageLite& report, std::int32_t messageId);
  // Over a connection that has just been made.
  void TellAgain();

 private:
  std::deque<std::string> kept_;  // as they were sent
  std::int64_t lastNumber_ = 0;
};

}  // namespace game
