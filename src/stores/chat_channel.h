#pragma once

#include <cstdint>

#include "base/singletons.h"

namespace game {

// Where a chat message goes.
struct ChatSettings {
  std::int32_t chatType = 0;      // 0 to the world, 1 to the team, 2 to one player, 3 to the guild
  std::int64_t targetRoleId = 0;  // that one player
};

// The channel that the player has chosen in the chat box, for screens that post there too.
class ChatSettingsHolder : public LazySingleton<ChatSettingsHolder> {
 public:
  ChatSettings settings;
};

}  // namespace game
