/*
 * Rolls what a drop table yields and hands the result to a role. Rolling only adds to a Reward, so
 * several drops can be gathered before GiveReward pays them out. Experience may raise the level,
 * which in turn brings soul points; items that do not fit go on to the mailbox.
 */
#include "server/hero/rewards.h"

#include "core/data/level_table.h"
#include "core/data/reward_records.h"
#include "proto/numbers.h"
#include "server/base/members.h"
#include "server/hero/inventory.h"
#include "server/hero/mail.h"

namespace game::server {

namespace {

// A product of chance and luck above 1 needs no clamping: it simply succeeds.
bool Happens(float chance, engine::Random& random) {
  return random.Between(0, 1) < chance;
}

void GainExp(World& world, Role& role, std::int64_t gain) {
  proto::RoleStateData& state = role.state();
  const int formerLevel = state.level();
  std::int64_t exp = state.exp() + gain;
  std::int64_t soulPoints = 0;  // as many as raising the soul power to the new level takes
  // `exp` counts within the current level and the rest carries over. If a level takes 100, a role
  // with 80 that gains 50 starts the next with 30. One gain may pass several levels, and the soul
  // points add up over them.
  while (exp >= GetLevelUpExp(state.level())) {
    exp -= GetLevelUpExp(state.level());
    soulPoints += GetSoulPowerPrice(state.level());
    state.set_level(state.level() + 1);
  }
  state.set_exp(exp);

  const bool isHigher = state.level() > formerLevel;
  if (isHigher) {
    for (proto::RoleJobValue& job : *role.data.mutable_skilldata()->mutable_rolejobvalues()) {
      job.set_joblevel(state.level());
    }
    world.Send(role, ERoleLevelUp, IdsAndNumbers({role.id()}, {state.level()}));
  }
  world.Send(role, ERoleGainExp, LongNumbers({role.id(), exp, gain}));
  if (!isHigher) return;
  GainSoulPoints(world, role, soulPoints);
  SendMember(world, role);
}

}  // namespace

void GainSoulPoints(World& world, Role& role, std::int64_t gain) {
  if (gain == 0) return;
  role.state().set_soulexp(role.state().soulexp() + gain);
  world.Send(role, ERoleGainSoulExp, LongNumbers({role.id(), role.state().soulexp(), gain}));
}

void Reward::Roll(const DropDetail& drop, engine::Random& random) {
  exp += drop.exp.Value();
  soulStones += drop.baseSpriteStone.Value();
  if (Happens(drop.spriteStoneRate.Value(), random)) {
    // Whole is used with an exclusive upper bound, hence the + 1: an extra of 3 gives 1 to 3.
    soulStones += random.Whole(1, drop.extraSpriteStone.Value() + 1);
  }
  Roll(drop.dropInfoValues, random);
}

void Reward::Roll(const std::vector<DropInfoValue>& groups, engine::Random& random, float luck) {
  // Groups are rolled independently, so one call may bring several items or none. With luck 2, a
  // chance of 0.3 becomes 0.6.
  for (const DropInfoValue& group : groups) {
    if (!Happens(group.dropValue.Value() * luck, random)) continue;
    const DropInfoWeightValue* drawn = Draw(group.dropInfoWeightValues, random);
    // An entry without a template is a blank that can be drawn like the others and brings nothing.
    if (!drawn || !drawn->itemTemplate) continue;
    const int count = drawn->baseNum + random.Whole(0, drawn->extraNum + 1);
    items.push_back({drawn->itemTemplate, count, drawn->isBound});
  }
}

void GiveReward(World& world, Role& role, const Reward& reward) {
  if (reward.exp > 0) GainExp(world, role, reward.exp);
  GiveSoulStones(world, role, reward.soulStones);
  for (const Reward::Item& item : reward.items) {
    const int left = GiveItem(world, role, *item.item, item.count, item.isBound);
    if (left > 0) KeepByMail(world, role, {item.item, left, item.isBound});
  }
}

}  // namespace game::server
