#pragma once

#include <optional>

#include "base/singletons.h"
#include "engine/scene/event.h"
#include "proto/default_data.pb.h"

namespace game {

// What the server says of forging right now, such as a better chance for a while. Its numbers mean
// something to the server and to the forge dialog alone.
class ForgeStatusManager : public LazySingleton<ForgeStatusManager> {
 public:
  // Also calls all of them at once when a status is held.
  void AddListener(engine::Action<const proto::IntArrayData&> listener);
  // Asks for the status; the answer comes like any other.
  void Poll();

  void OnIntArrayData(const proto::IntArrayData& status);

 private:
  std::optional<proto::IntArrayData> forgeStatus_;
  engine::Event<const proto::IntArrayData&> onForgeStatusChanged_;
};

}  // namespace game
