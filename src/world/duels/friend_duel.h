#pragma once

#include <optional>

#include "base/singletons.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "world/duels/duel.h"
#include "world/duels/fighter_loading.h"

namespace game {

// A duel with another player for its own sake: nobody is told how it ends. The server names the
// fighters, who are then gathered one by one.
class FriendPkManager : public LazySingleton<FriendPkManager> {
 public:
  // None without a duel.
  const proto::FriendPkData* GetFriendPkData() const { return data_ ? &*data_ : nullptr; }

  // Not while the role fights elsewhere.
  void OnFriendPkData(const proto::FriendPkData& data);
  void OnTeamMemberValue(const proto::TeamMemberValue& fighter) { loading_.Add(fighter); }

  void EndDuel(bool travelBack);

 protected:
  void Init() override;

 private:
  void StartDuel();
  void SpawnDuel();

  std::optional<proto::FriendPkData> data_;
  FighterLoading loading_{
      ELoadRoleBattleData, {this, &FriendPkManager::StartDuel}, [this] { EndDuel(true); }};
  Duel duel_{BattleMode::kFriendDuel, "FriendPkManager", {}, [this] { EndDuel(true); }};
};

}  // namespace game
