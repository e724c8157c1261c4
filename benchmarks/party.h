/*
 * Plays the server for a client that runs without one. Receive wraps a message in an envelope and
 * puts it through the client's own dispatcher, draining the queue before it returns. Map builds
 * the description of a map, and JoinAsParty sends such a map along with a team of four.
 */
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <utility>

#include "net/dispatcher.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "proto/proto_data.pb.h"
#include "stores/roles.h"

namespace game {

constexpr int kGrassland = 56;

// Says this to the client in the server's place.
inline void Receive(std::int32_t id, const google::protobuf::MessageLite& message) {
  proto::CommonData envelope;
  envelope.set_data_type(id);
  message.SerializeToString(envelope.mutable_data());
  CommonDataDispatcher::GetInstance().EnqueueCommonData(std::move(envelope));
  CommonDataDispatcher::GetInstance().DrainQueue();
}

// With so many monsters of each kind.
inline proto::RoleMapData Map(int index, std::initializer_list<int> mobs = {}) {
  proto::RoleMapData map;
  map.set_mapindex(index);
  map.set_spawndelay(3);
  for (const int count : mobs) {
    proto::MobDamage& mob = *map.add_mobdamages();
    // The size is read after adding, so numbers start at 1. A zero keeps its place: {0, 0, 2, 1}
    // gives two monsters of kind 3 and one of kind 4.
    mob.set_mobindex(map.mobdamages_size());
    mob.set_mobleftnum(count);
  }
  return map;
}

// A party of four comes into the world, the player's role first.
inline void JoinAsParty(const proto::RoleMapData& map) {
  proto::RoleList list;
  proto::RoleJoinGameData world;
  world.mutable_teamdata()->set_version(1);
  for (int i = 1; i <= 4; ++i) {
    proto::RoleStateData& role =
        *world.mutable_teamdata()->add_teammembervalues()->mutable_statedata();
    role.set_id(i);
    role.set_name("Role " + std::to_string(i));
    role.set_jobid(1);
    role.set_level(1);
    role.set_mapindex(kGrassland);
    *list.add_roles()->mutable_statedata() = role;
  }
  RoleStateManager& roles = RoleStateManager::GetInstance();
  // The list goes in first, because the current role is taken from the profiles made of it, and
  // both precede the join message.
  roles.SetRoleList(list);
  roles.SetCurrentRole(roles.roleProfiles()[0]);
  *world.mutable_mapdata() = map;
  Receive(ERoleJoinGame, world);
}

}  // namespace game
