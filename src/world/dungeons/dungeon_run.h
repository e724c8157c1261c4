#pragma once

#include <memory>

#include "base/singletons.h"
#include "core/data/fwd.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "world/fights/borrowed_map.h"
#include "world/mobs/counted_mobs.h"
#include "world/mobs/kill_report.h"

namespace game {

// The dungeon in which the role is. The server says which, and which monsters are left; here they
// come to life, their deaths are counted in the server's own state, and that goes back to it every
// 5 seconds and soon after a kill. A new state brings all of them anew.
class DungeonRunManager : public LazySingleton<DungeonRunManager> {
 public:
  // None outside; set already while the curtain closes.
  const proto::DungeonState* GetDungeonState() const { return state_.get(); }

  void LeaveDungeon(bool travelBack);

  // --- Messages.
  // The next wave, another dungeon, or, with number 0, the end.
  void OnDungeonState(const proto::DungeonState& state);
  // Won, or broken off.
  void OnLeaveDungeon(const proto::Int32Data&);

 protected:
  void Init() override;

 private:
  void EnterDungeonMap();
  void BringParty(const DungeonTemplate& dungeon) const;
  void DungeonTick();
  void SpawnMonsters();
  // Whether it has come.
  bool SpawnDungeonMob(proto::MobDamage& kind, const engine::Vec3& position);
  void ApplyState();

  BorrowedMap map_{BattleMode::kDungeon, "DungeonRun"};
  std::shared_ptr<proto::DungeonState> state_;
  KillReport report_;
  CountedMobs mobs_{{&report_, &KillReport::Hurry}};
  bool respawnPending_ = false;
  float respawnTimer_ = 0;  // seconds since the state came
};

}  // namespace game
