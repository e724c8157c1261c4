#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "base/singletons.h"
#include "combat/fwd.h"
#include "engine/scene/action.h"
#include "engine/text/ordered_map.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "world/duels/fighter_loading.h"
#include "world/fights/borrowed_map.h"

namespace game {

// A dungeon for players whom the server has brought together. Each client fights for its own hero;
// of the others, and of the monsters, the server tells where they stand and how they are.
class InstantDungeonManager : public LazySingleton<InstantDungeonManager> {
 public:
  // --- Before it.
  void RequestInstantDungeonState();
  // Not while players are being looked for.
  void StartInstantMatching(int dungeon);
  void CancelInstantMatching();
  void OnDungeonState(const proto::DungeonState& state) { dungeonStateListener(state); }

  engine::Action<const proto::DungeonState&> dungeonStateListener;
  std::function<bool()> isMatching;  // answered by the screen that shows the search

  // --- The fight. The first state gathers the fighters, each later one moves them.
  void ApplyInstantDungeonData(const proto::InstantDungeonData& data);
  void AddInstantMember(const proto::TeamMemberValue& member) { loading_.Add(member); }
  // Only with the state that is known here.
  void EnterInstantBattle(std::int64_t version);
  void LeaveInstantBattle();

 private:
  void StartInstantBattle();
  void SyncFromData();

  BorrowedMap map_{{}, "InstantDungeon"};
  FighterLoading loading_{
      EMapBattleLoadRoleData, {}, {this, &InstantDungeonManager::LeaveInstantBattle}};
  std::optional<proto::InstantDungeonData> data_;     // none without a fight
  engine::OrderedMap<std::int64_t, UnitRef> heroes_;  // by role
  engine::OrderedMap<std::int64_t, UnitRef> mobs_;    // by the server's id
};

}  // namespace game
