#pragma once

#include <optional>

#include "base/singletons.h"
#include "proto/game_data.pb.h"

namespace game {

// The guild of the player as the guild screen last showed it, for screens that ask for a guild
// level. It stays when the player leaves the guild.
class OwnGuild : public LazySingleton<OwnGuild> {
 public:
  // None before the guild screen was first shown.
  const proto::RoleGuildInfo* GetRoleGuildInfo() const {
    return roleGuildInfo_ ? &*roleGuildInfo_ : nullptr;
  }
  void SetRoleGuildInfo(const proto::RoleGuildInfo& info) { roleGuildInfo_ = info; }

 private:
  std::optional<proto::RoleGuildInfo> roleGuildInfo_;
};

}  // namespace game
