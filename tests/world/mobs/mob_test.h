/*
 * Common ground for the monster tests: a client, the spawner, the counter and the map they work
 * on. A test builds a list with Map, gives it to Open, lets Seconds pass and finds the wave
 * through Mobs.
 */
#pragma once

#include <gtest/gtest.h>

#include <string>
#include <utility>
#include <vector>

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "proto/message_ids.h"
#include "support/test_client.h"
#include "world/mobs/mob_counter.h"
#include "world/mobs/mob_spawner.h"

namespace game {

constexpr int kRat = 1;
constexpr int kBall = 2;

// A client whose role stands on the grassland, without heroes.
class MobTest : public testing::Test {
 protected:
  static proto::RoleMapData Map(int delay, const std::vector<std::pair<int, int>>& mobs) {
    proto::RoleMapData map;
    map.set_spawndelay(delay);
    for (const auto& [index, left] : mobs) {
      proto::MobDamage& entry = *map.add_mobdamages();
      entry.set_mobindex(index);
      entry.set_mobleftnum(left);
    }
    return map;
  }

  void Open(const proto::RoleMapData& map) { spawner.SetMapData(map, &grassland); }

  // The game runs 50 steps a second. Adding 0.5 rounds to the nearest step, since a product just
  // under a whole number would otherwise lose one.
  void Seconds(double seconds) { client.Steps(static_cast<int>(seconds * 50 + 0.5)); }

  // Monsters that live.
  static std::vector<UnitRef> Mobs() {
    constexpr CombatTag kMob[] = {CombatTag::Mob};
    return CombatTargetManager::GetInstance().GetUnitsOfTags(kMob);
  }

  // Members are built in the order they are declared, so the client is up before the lines below
  // fetch managers and data.
  TestClient client;
  MobSpawnManager& spawner = MobSpawnManager::GetInstance();
  UiSpawnMobNumController& counter = UiSpawnMobNumController::GetInstance();
  const MapNodeTemplate& grassland = *ScriptObjectManager::GetInstance().GetMapNodeTemplate(56);
};

}  // namespace game
