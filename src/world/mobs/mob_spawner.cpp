/*
 * Turns the server's monster list into timed waves and reports the kills back. SetMapData stores a
 * copy of the list and marks a wave as pending; SpawnFixedStep counts up to the interval and calls
 * SpawnWave. OnKill and Report mark the next wave once the present one is dead and monsters are
 * left. Both set spawnTimer_ to a value above 0 to shorten the wait. The fixed step also drives
 * the reports, so both stop while spawning is switched off.
 */
#include "world/mobs/mob_spawner.h"

#include <algorithm>
#include <limits>
#include <numeric>

#include "core/data/map_node_template.h"
#include "core/game_manager.h"
#include "engine/scene/clocks.h"
#include "engine/scene/runtime.h"
#include "net/api_client.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "world/maps/map_manager.h"
#include "world/maps/map_module.h"
#include "world/mobs/mob_counter.h"

namespace game {

namespace {

// A missing node or prefab falls back to the default map. A map without a module gives an empty
// list, and SpawnWave then does nothing.
std::vector<engine::Vec3> SpawnPointsOf(const MapNodeTemplate* node) {
  const engine::Template& map = node && node->mapModulePrefab
                                    ? node->mapModulePrefab
                                    : MapManager::GetInstance().defaultMapModule;
  const BaseMapModule* module = BaseMapModule::Find(map);
  return module ? module->spawnPoints : std::vector<engine::Vec3>();
}

}  // namespace

void MobSpawnManager::Init() {
  StartSpawnTick();
}

void MobSpawnManager::StartSpawnTick() {
  GameManager::GetInstance().AddFixedUpdateEvent({this, &MobSpawnManager::SpawnFixedStep});
}

void MobSpawnManager::StopSpawnTick() {
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &MobSpawnManager::SpawnFixedStep});
}

void MobSpawnManager::SetMapData(const proto::RoleMapData& data, const MapNodeTemplate* node) {
  // Has to come before the new data: the report of the last kills is sent from the old map's list.
  ClearSpawnedMobs();
  roleMapData_ = std::make_shared<proto::RoleMapData>(data);
  if (!data.mobdamages().empty()) {
    spawnTimer_ = 0;
    spawnPending_ = true;
    spawnPoints_ = SpawnPointsOf(node);
  } else {
    spawnAction_(MobSpawnEvent::NotSpawn);
  }
  UiSpawnMobNumController::GetInstance().SetSpawnSpeed(data.spawndelay());
}

void MobSpawnManager::ClearSpawnedMobs() {
  if (roleMapData_ && report_.IsNear()) Report();  // the last kills
  // Cleared after the report, which may itself have marked another wave as pending.
  spawnPending_ = false;
  mobs_.Clear();
}

void MobSpawnManager::SetSpawningActive(bool active) {
  // Init has already added the tick while isActive_ starts as true; without this check, switching
  // on again would add it a second time.
  if (active && isActive_) return;
  isActive_ = active;
  UiSpawnMobNumController& counter = UiSpawnMobNumController::GetInstance();
  counter.SetAfkMode(active);
  if (active) {
    StartSpawnTick();
    if (IsMapOfMonsters()) counter.Show();
  } else {
    StopSpawnTick();
    counter.Hide();
  }
  onSwitched.Fire(active);
  if (!active) spawnAction_(MobSpawnEvent::NotSpawn);
}

float MobSpawnManager::SpawnInterval() const {
  // Delays below 2 seconds count as 2. Needs map data, which SpawnFixedStep checks first.
  return static_cast<float>(std::max(2, roleMapData_->spawndelay()));
}

std::int64_t MobSpawnManager::CountLeftMobs() const {
  const auto& entries = roleMapData_->mobdamages();
  // The 64-bit start value sets the type of the whole sum; a plain 0 would squeeze it back into an
  // int.
  return std::accumulate(
      entries.begin(), entries.end(), std::int64_t{0},
      [](std::int64_t sum, const proto::MobDamage& entry) { return sum + entry.mobleftnum(); });
}

void MobSpawnManager::SpawnFixedStep() {
  if (!roleMapData_) return;
  if (spawnPending_) {
    spawnTimer_ += engine::Clocks::kFixedStep;
    if (spawnTimer_ >= SpawnInterval()) {
      spawnTimer_ = 0;
      spawnPending_ = false;
      SpawnWave();
    }
  }
  if (report_.Tick()) Report();
}

void MobSpawnManager::SpawnWave() {
  if (spawnPoints_.empty()) return;
  spawnAction_(MobSpawnEvent::StartSpawn);

  constexpr float kSpread = 1.5f;
  const int chosen = engine::Chance().Whole(0, static_cast<int>(spawnPoints_.size()));
  const engine::Vec3 point = spawnPoints_[static_cast<std::size_t>(chosen)];
  const int limit = maxSpawnCount_.Value();
  // No limit becomes the largest int, so the loop needs no case of its own for it.
  int room = limit > 0 ? limit : std::numeric_limits<int>::max();
  mobs_.Clear();
  for (proto::MobDamage& entry : *roleMapData_->mutable_mobdamages()) {
    // The room is shared by the entries: with a limit of 5 and entries of 3 and 4, the wave has 3
    // of the first and 2 of the second. Counting left down doesn't change the entry.
    for (int left = entry.mobleftnum(); left > 0 && room > 0; --left, --room) {
      const engine::Vec2 offset = kSpread * engine::Chance().InDisc();
      if (!mobs_.Spawn({roleMapData_, &entry}, point + engine::Vec3{offset.x, offset.y, 0})) break;
    }
  }
}

void MobSpawnManager::OnKill() {
  report_.Hurry();
  if (!mobs_.AreDead()) return;
  if (CountLeftMobs() < 1) {
    spawnAction_(MobSpawnEvent::AllClear);
  } else {
    // A head start: with an interval of 5 seconds the next wave comes after 3.5, with the shortest
    // of 2 after 0.5.
    spawnTimer_ = 1.5f;
    spawnPending_ = true;
  }
}

void MobSpawnManager::Report() {
  report_.Restart();
  HttpApiClient::GetInstance().SendServerMessage(*roleMapData_, EMapMobKill);
  // Nothing more comes before the server's answer.
  if (IsMapOfMonsters() && CountLeftMobs() < 1) OrderManager::GetInstance().AskIfAlive();
  if (mobs_.AreDead() && CountLeftMobs() > 0) {
    // Half a second before a delay of 5 is up, the timer stands at 4.5. A delay of 1 gives 0.5,
    // which still has 1.5 seconds to go to the minimum of 2.
    spawnTimer_ = static_cast<float>(roleMapData_->spawndelay()) - 0.5f;
    spawnPending_ = true;
  }
}

}  // namespace game
