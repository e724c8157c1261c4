#pragma once

#include <gtest/gtest.h>

#include <cstdint>
#include <initializer_list>
#include <string>

#include "proto/message_ids.h"
#include "stores/roles.h"
#include "support/test_client.h"

namespace game {

constexpr int kGrassland = 56;
constexpr int kVillage = 57;
constexpr int kForest = 58;

// A client whose role 1 stands on the grassland and has entered nothing yet.
class WorldTest : public testing::Test {
 protected:
  WorldTest() {
    proto::RoleList list;
    *list.add_roles()->mutable_statedata() = State(1, kGrassland);
    RoleStateManager& roles = RoleStateManager::GetInstance();
    roles.SetRoleList(list);
    role = roles.roleProfiles()[0];
  }

  static proto::RoleStateData State(std::int64_t id, int map) {
    proto::RoleStateData state;
    state.set_id(id);
    // The last one has the longest name that there can be.
    state.set_name(id == 4 ? "一二三四五六七八" : "Role " + std::to_string(id));
    state.set_jobid(1);
    state.set_level(1);
    state.set_mapindex(map);
    return state;
  }

  // Monsters by how many of each kind there are, beginning with kind 1.
  static proto::RoleMapData Map(int index, std::initializer_list<int> mobs = {},
                                std::initializer_list<int> changes = {}) {
    proto::RoleMapData map;
    map.set_mapindex(index);
    map.set_spawndelay(2);
    for (const int count : mobs) {
      proto::MobDamage& mob = *map.add_mobdamages();
      mob.set_mobindex(map.mobdamages_size());
      mob.set_mobleftnum(count);
    }
    map.mutable_changemapindexes()->Assign(changes.begin(), changes.end());
    return map;
  }

  // With a party of so many.
  void Join(const proto::RoleMapData& map, int members = 1) {
    RoleStateManager::GetInstance().SetCurrentRole(role);
    proto::RoleJoinGameData world;
    *world.mutable_mapdata() = map;
    world.mutable_teamdata()->set_version(1);
    for (int i = 0; i < members; ++i) {
      *world.mutable_teamdata()->add_teammembervalues()->mutable_statedata() =
          State(i + 1, map.mapindex());
    }
    client.Receive(ERoleJoinGame, world);
  }

  TestClient client;
  RoleProfile role;
};

}  // namespace game
