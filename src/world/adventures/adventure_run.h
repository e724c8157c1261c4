#pragma once

#include <memory>
#include <vector>

#include "base/singletons.h"
#include "base/values.h"
#include "engine/text/vectors.h"
#include "proto/default_data.pb.h"
#include "proto/game_data.pb.h"
#include "world/fights/borrowed_map.h"
#include "world/mobs/counted_mobs.h"
#include "world/mobs/kill_report.h"

namespace game {

// An adventure: rooms full of monsters, and between them doors of which the player chooses one. The
// server leads from room to room. Here a room's monsters come in waves, their deaths are counted in
// the server's own status, and that goes back to it every 5 seconds and soon after a kill. All
// rooms are fought on the same map.
class AdventureRunManager : public LazySingleton<AdventureRunManager> {
 public:
  // None outside; set already while the curtain closes.
  const proto::AdventureStatus* GetAdventureStatus() const { return status_.get(); }

  void EndAdventureRun(bool travelBack);
  // Monsters in one wave; 0: all at once.
  void SetSpawnLimit(int count) { spawnLimit_ = count; }

  // --- Messages.
  // The beginning, doors to choose from, or the next room.
  void ApplyAdventureStatus(const proto::AdventureStatus& status);
  // Somebody else has killed a monster that is the same for everybody.
  void OnMobCleared(const proto::Int32Data& monster);
  // Won, or broken off.
  void OnAdventureOver();

 protected:
  void Init() override;

 private:
  void StartRunScene();
  void EnterNextRoom();
  void ShowRoom();
  void RunTick();
  void SpawnWave();
  // Whether it has come.
  bool SpawnAdventureMob(proto::MobDamage& kind, const engine::Vec3& position);
  void OnKill();
  int CountRoom() const;

  BorrowedMap map_{BattleMode::kAdventure, "AdventureRun"};
  std::shared_ptr<proto::AdventureStatus> status_;
  CountedMobs mobs_{{this, &AdventureRunManager::OnKill}};
  std::vector<engine::Vec3> spawnPoints_;
  IntValue spawnLimit_;
  bool spawnPending_ = false;
  float spawnTimer_ = 0;  // seconds towards the next wave
  KillReport report_;
};

}  // namespace game
