#pragma once

#include <cstdint>
#include <functional>
#include <mutex>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/singletons.h"
#include "proto/frames.h"
#include "proto/proto_data.pb.h"

namespace game {

// Brings everything that the server sends to the main thread and to whoever handles it. It knows
// the handlers by message id alone; the application fills in who they are.
class CommonDataDispatcher : public LazySingleton<CommonDataDispatcher> {
 public:
  using Handler = std::function<void(const proto::CommonData& envelope)>;
  void SetHandler(std::int32_t dataType, Handler handler);

  // From any thread. Whatever was appended runs in this order at the next fixed step.
  void EnqueueCommonData(proto::CommonData envelope);
  // The next bytes of a connection, which has a cutter of its own. A frame that holds no envelope
  // is passed over.
  void EnqueueFrames(FrameCutter& cutter, std::string_view bytes);
  void EnqueueAction(std::function<void()> action);

  // Until nothing is left, new entries included. One that fails ends the work of this step; the
  // rest stays for the next.
  void DrainQueue();

 protected:
  void Init() override;

 private:
  void DispatchCommonData(const proto::CommonData& envelope);
  std::function<void()> TakeNext();

  std::unordered_map<std::int32_t, Handler> handlers_;

  std::mutex mutex_;
  std::vector<std::function<void()>> pendingActions_;
  // What the main thread has taken over, in one piece, and how much of it has run.
  std::vector<std::function<void()>> takenActions_;
  std::size_t taken_ = 0;
};

}  // namespace game
