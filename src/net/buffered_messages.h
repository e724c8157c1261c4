#pragma once

#include <google/protobuf/message_lite.h>

#include <cstdint>
#include <memory>
#include <unordered_map>

#include "base/singletons.h"
#include "engine/scene/event.h"
#include "proto/proto_data.pb.h"

namespace game {

// Keeps the newest login result, role list and answer to a role creation, because they may arrive
// before the screen that needs them.
class BufferedMessageManager : public LazySingleton<BufferedMessageManager> {
 public:
  // Older envelopes than the one held are passed over; its own version is taken again.
  void OnBufferedMessage(const proto::CommonData& envelope);

  // Called each time a message of this id was stored.
  void AddMessageListener(std::int32_t id, engine::Action<> listener);

  // Lends it until the next one comes. None before the first, and for another class than it has.
  template <class T>
  const T* GetBufferedMessage(std::int32_t id) const {
    const auto found = buffered_.find(id);
    return found == buffered_.end() ? nullptr : dynamic_cast<const T*>(found->second.message.get());
  }
  // 0 before the first.
  std::int64_t GetVersion(std::int32_t id) const;

 private:
  struct Buffered {
    std::int64_t version = 0;
    std::unique_ptr<google::protobuf::MessageLite> message;
    engine::Event<> stored;
  };

  std::unordered_map<std::int32_t, Buffered> buffered_;
};

}  // namespace game
