#pragma once

#include "core/data/reward_records.h"
#include "proto/game_data.pb.h"
#include "server/hero/rewards.h"

namespace game::server {

// Monsters that the client fights and counts down: an entry for each kind, in the order of the
// records they come from.
using MobsLeft = google::protobuf::RepeatedPtrField<proto::MobDamage>;

MobsLeft CountMobs(const std::vector<MobInfoValue>& mobs);

// Lowers the counts to those that a client reports, which never rise again, and collects what the
// kills bring.
Reward CountKills(World& world, MobsLeft& left, const MobsLeft& reported,
                  const std::vector<MobInfoValue>& mobs);

bool AreAllDead(const MobsLeft& left);

}  // namespace game::server
