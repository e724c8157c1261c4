/*
 * Keeps count of the mobs in a wave: CountMobs sets up the numbers, CountKills lowers them to what
 * is reported and rolls the drops, and AreAllDead tells when none are left.
 */
#include "server/fights/waves.h"

#include <algorithm>

#include "core/data/monster_template.h"

namespace game::server {

MobsLeft CountMobs(const std::vector<MobInfoValue>& mobs) {
  MobsLeft counted;
  for (const MobInfoValue& mob : mobs) {
    // Added even without a template, because CountKills pairs these entries with mobs by position.
    proto::MobDamage& left = *counted.Add();
    if (!mob.monsterTemplate) continue;
    left.set_mobindex(mob.monsterTemplate->index.Value());
    left.set_moblevel(mob.monsterTemplate->level.Value());
    left.set_mobleftnum(mob.spawnNum.Value());
  }
  return counted;
}

Reward CountKills(World& world, MobsLeft& left, const MobsLeft& reported,
                  const std::vector<MobInfoValue>& mobs) {
  Reward reward;
  const int kinds = std::min({left.size(), reported.size(), static_cast<int>(mobs.size())});
  for (int i = 0; i < kinds; ++i) {
    proto::MobDamage& mob = left[i];
    if (reported[i].mobindex() != mob.mobindex()) continue;
    const int alive = std::max(reported[i].mobleftnum(), 0);
    // The number can only fall: from 5 left, a report of 3 gives two rolls, a report of 7 none,
    // and a negative one counts as 0 and gives five.
    for (; mob.mobleftnum() > alive; mob.set_mobleftnum(mob.mobleftnum() - 1)) {
      reward.Roll(mobs[i].dropDetail, world.random);
    }
  }
  return reward;
}

bool AreAllDead(const MobsLeft& left) {
  return std::ranges::all_of(left,
                             [](const proto::MobDamage& mob) { return mob.mobleftnum() < 1; });
}

}  // namespace game::server
