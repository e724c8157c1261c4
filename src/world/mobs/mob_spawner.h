#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "base/singletons.h"
#include "base/values.h"
#include "core/data/fwd.h"
#include "engine/scene/event.h"
#include "engine/text/vectors.h"
#include "proto/game_data.pb.h"
#include "world/mobs/counted_mobs.h"
#include "world/mobs/kill_report.h"

namespace game {

enum class MobSpawnEvent : std::int32_t {
  NotSpawn,    // spawning has been switched off
  StartSpawn,  // a wave comes
  AllClear,    // the last monster of the map is dead
};

// Brings the monsters of the map on which the role stands to life. The server says which and how
// many; they come in waves around one of the map's spawn points, their deaths are counted down in
// the server's own list, and the list goes back to it every 5 seconds and soon after a kill.
class MobSpawnManager : public LazySingleton<MobSpawnManager> {
 public:
  // In place of all that was there. A node without a map has the places of the default map.
  void SetMapData(const proto::RoleMapData& data, const MapNodeTemplate* node);
  void ClearSpawnedMobs();
  // Where the role stands, with what is left by now. None before the first map.
  const proto::RoleMapData* GetMapData() const { return roleMapData_.get(); }
  // Where none come, nobody fights.
  bool IsMapOfMonsters() const { return roleMapData_ && !roleMapData_->mobdamages().empty(); }

  // Fights that take over the map switch it off, with the controls of the player. It is on again
  // when the role is back.
  void SetSpawningActive(bool active);
  engine::Event<bool> onSwitched;
  // Monsters in one wave; 0: all at once.
  void SetMaxSpawnCount(int count) { maxSpawnCount_ = count; }

  // One listener; a new one takes its place.
  void SetSpawnAction(engine::Action<MobSpawnEvent> action) { spawnAction_ = std::move(action); }

 protected:
  void Init() override;

 private:
  void StartSpawnTick();
  void StopSpawnTick();
  void SpawnFixedStep();
  void SpawnWave();
  void Report();
  void OnKill();

  std::int64_t CountLeftMobs() const;
  float SpawnInterval() const;

  std::shared_ptr<proto::RoleMapData> roleMapData_;
  std::vector<engine::Vec3> spawnPoints_;
  CountedMobs mobs_{{this, &MobSpawnManager::OnKill}};
  IntValue maxSpawnCount_;
  engine::Action<MobSpawnEvent> spawnAction_;

  bool isActive_ = true;
  bool spawnPending_ = false;  // a wave comes once spawnTimer_ has reached the interval
  float spawnTimer_ = 0;       // seconds
  KillReport report_;
};

}  // namespace game
