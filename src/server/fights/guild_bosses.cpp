/*
 * Lets guild members fight bosses alone for a limited number of tries a day, or together against
 * one whose health the guild shares. Each fighter has his own Fight note, and in a shared fight
 * TakeDamage also keeps the SharedBoss of his guild in step. A client's report names the version
 * of its fight, so late ones do not touch the next. PayFighter empties the note and pays, whether
 * the boss dies, time runs out or the player leaves. Days change lazily, when HuntsOf or
 * SharedBossOf is next called, so the notes should not be read around them.
 */
#include "server/fights/guild_bosses.h"

#include <algorithm>

#include "core/data/boss_templates.h"
#include "core/rules.h"
#include "proto/numbers.h"
#include "server/base/notes.h"
#include "server/base/places.h"
#include "server/hero/rewards.h"
#include "server/people/guilds.h"

namespace game::server {

namespace {

constexpr int kTriesADay = 3;

struct Hunts {
  static constexpr char kName[] = "guildHunts";
  std::int64_t day = 0;
  int tries = 0;  // used on that day
  FIELDS(day, tries)
};

// A boss that a whole guild fights. It is whole again the next day, once nobody fights it.
struct SharedBoss {
  std::int64_t day = 0;
  std::int64_t currentHp = 0;
  // Gathers over all fights of a role until the boss is renewed, while Fight::damage covers one
  // fight.
  std::map<std::int64_t, std::int64_t> damage;  // by role
  FIELDS(day, currentHp, damage)
};

struct SharedBosses {
  static constexpr char kName[] = "guildSharedBosses";
  std::map<std::int64_t, std::map<int, SharedBoss>> byGuild;
  FIELDS(byGuild)
};

// The shared bosses that the player's page lists.
struct SharedPage {
  // An empty list means that no page is kept up to date.
  proto::Int32Array2Data indexes;
};

struct Fight {
  static constexpr char kName[] = "guildBossFight";
  proto::GuildBossValue boss;  // of boss 0 without a fight
  bool isShared = false;
  std::int64_t damage = 0;
  FIELDS(boss, isShared, damage)
};

const GuildHunterBossTemplate* FindGuildBoss(const World& world, int index) {
  return FindTemplate(world.data->guildHunterBossTemplates, index);
}

// At least 1, because health below 1 counts as dead everywhere here.
std::int64_t MaxHpOf(const GuildHunterBossTemplate& boss) {
  return std::max(KeyValueLookup(boss.states, StateType::MaxHp).Value(), 1);
}

// Both kinds of fight take their bosses from the same templates, so the index alone would mix them
// up.
bool IsFighting(Role& role, int boss, bool isShared) {
  const Fight& fight = NoteOf<Fight>(role);
  return fight.boss.index() == boss && fight.isShared == isShared;
}

// Gives the boss as it stands for the role's guild. A new entry has day 0 and is filled at once.
// If a fight lasts past midnight, the old health and damage stay until the first call after the
// last member has stopped. Fighters of other guilds do not hold the renewal back.
SharedBoss& SharedBossOf(World& world, const Role& role, const GuildHunterBossTemplate& boss) {
  const std::int64_t guild = GuildIdOf(world, role);
  const int index = boss.index.Value();
  SharedBoss& shared = NoteOf<SharedBosses>(world).byGuild[guild][index];
  const auto fights = [&](auto& entry) {
    return IsFighting(entry.second, index, /*isShared=*/true) &&
           GuildIdOf(world, entry.second) == guild;
  };
  if (shared.day != world.Today() && std::ranges::none_of(world.roles, fights)) {
    shared = {world.Today(), MaxHpOf(boss), {}};
  }
  return shared;
}

// The tries start again at 0 with the first call on a new day.
Hunts& HuntsOf(const World& world, Role& role) {
  Hunts& hunts = NoteOf<Hunts>(role);
  if (hunts.day != world.Today()) hunts = {world.Today(), 0};
  return hunts;
}

void SendBoss(World& world, Role& role) {
  Fight& fight = NoteOf<Fight>(role);
  // Worked out anew at each sending, since the client gets the time left and not just the end.
  fight.boss.set_lefttime(std::max<std::int64_t>(fight.boss.endtime() - world.Now() / kSecond, 0));
  world.Send(role, fight.isShared ? EGuildHunterBossDamage : EGuildBossDamage, fight.boss);
}

// However the fight ends. Everybody gets as much experience and as many coins as he has earned;
// only the dead boss drops anything.
void PayFighter(World& world, Role& role) {
  // Taking the fight out of the note first means that a second call finds boss 0 and pays nothing.
  const Fight ended = std::exchange(NoteOf<Fight>(role), {});
  const GuildHunterBossTemplate* boss = FindGuildBoss(world, ended.boss.index());
  if (!boss) return;
  // At least 1, as it divides below.
  const std::int64_t whole = std::max(boss->dropDetail.calculateHP.Value(), 1);
  Reward reward;
  // Pays by share, rounded down and capped at the full amount. With 1000 experience and a whole of
  // 5000, damage of 2000 gives 1000 * 2000 / 5000 = 400, and damage of 6000 gives 1000.
  reward.exp = boss->dropDetail.exp.Value() * std::min(ended.damage, whole) / whole;
  const auto coins = static_cast<int>(boss->dropDetail.guildCoinsNumber.Value() *
                                      std::min(ended.damage, whole) / whole);
  const ItemTemplate* coin = FindTemplate(world.data->itemTemplates, kShopToken);
  if (coin && coins > 0) reward.items.push_back({coin, coins, false});
  // This is the fighter's own copy of the health. In a shared fight it reaches 0 for whoever lands
  // the last hit, and also for members who are still fighting and report after that.
  if (ended.boss.currenthp() < 1) {
    reward.Roll(boss->dropDetail.allDropValues, world.random);
    reward.Roll(boss->dropDetail.randomDropValues, world.random);
  }
  GiveReward(world, role, reward);
}

void EndFight(World& world, Role& role) {
  // Read before PayFighter resets the note, or the message would always be the one for a hunt.
  const bool isShared = NoteOf<Fight>(role).isShared;
  PayFighter(world, role);
  world.Send(role, isShared ? EGuildHunterBossDead : EGuildBossDead);
}

void EndLateFight(World& world, Role& role) {
  proto::GuildBossValue& boss = NoteOf<Fight>(role).boss;
  if (const GuildHunterBossTemplate* kind = FindGuildBoss(world, boss.index())) {
    const std::int64_t latest = world.Now() / kSecond + kind->challengeTime.Value();
    // With 300 seconds for the challenge, an end that lies 1000 seconds ahead is pulled in to 300.
    // An end that is nearer stays.
    boss.set_endtime(std::min(boss.endtime(), latest));  // the clock may have run ahead
  }
  if (boss.index() != 0 && world.Now() >= boss.endtime() * kSecond) EndFight(world, role);
}

// Expects the empty note that PayFighter leaves, since damage is not set here. The new version is
// what TakeDamage compares reports with.
void StartFight(World& world, Role& role, const GuildHunterBossTemplate& boss, bool isShared) {
  Fight& fight = NoteOf<Fight>(role);
  fight.isShared = isShared;
  fight.boss.set_index(boss.index.Value());
  fight.boss.set_version(world.NextNumber());
  fight.boss.set_maxhp(MaxHpOf(boss));
  // By now the role itself counts as fighting this boss, so SharedBossOf does not renew it here.
  // OnSharedFight has called it before, when a renewal was still possible.
  fight.boss.set_currenthp(isShared ? SharedBossOf(world, role, boss).currentHp : MaxHpOf(boss));
  fight.boss.set_endtime(world.Now() / kSecond + boss.challengeTime.Value());
}

bool ShowFight(World& world, Role& role) {
  if (NoteOf<Fight>(role).boss.index() == 0) return false;
  SendBoss(world, role);
  return true;
}

// Leaving pays what has been earned so far, but without the message that EndFight sends.
constexpr Place kGuildBoss = {.name = Fight::kName, .show = &ShowFight, .leave = &PayFighter};

void OnTries(Player player) {
  const int left = std::max(kTriesADay - HuntsOf(player.world, player.role).tries, 0);
  player.client.Send(EGuildBossChallengeLeftTimes, Number(left));
}

void OnHunt(Player player, const proto::Int32Data& index) {
  World& world = player.world;
  Role& role = player.role;
  const GuildHunterBossTemplate* boss = FindGuildBoss(world, index.value());
  if (!boss) return player.client.Tell(Notice::kGone);
  if (role.state().guildname().empty()) return player.client.Tell(WhyOutOfGuild(role));
  // Going back to the same hunt costs nothing.
  if (IsFighting(role, index.value(), /*isShared=*/false)) return Lead(world, role, kGuildBoss);
  const int cost = boss->challengeCost.Value();
  // One hunt may cost several tries: with 2 used and a cost of 2, 4 > 3 refuses it although one is
  // left.
  if (HuntsOf(world, role).tries + cost > kTriesADay) return player.client.Tell(Notice::kNoTries);
  Lead(world, role, kGuildBoss, [&world, &role, boss, cost] {
    // Charged together with the start, so a hunt that does not begin takes no tries.
    HuntsOf(world, role).tries += cost;
    StartFight(world, role, *boss, /*isShared=*/false);
  });
}

void OnSharedFight(Player player, const proto::Int32Data& index) {
  World& world = player.world;
  Role& role = player.role;
  const GuildHunterBossTemplate* boss = FindGuildBoss(world, index.value());
  // Asked before SharedBossOf, which would otherwise make an entry for a role without a guild.
  // Shared fights use no tries.
  if (role.state().guildname().empty()) return player.client.Tell(WhyOutOfGuild(role));
  if (!boss || SharedBossOf(world, role, *boss).currentHp < 1) {
    return player.client.Tell(Notice::kGone);
  }
  if (IsFighting(role, index.value(), /*isShared=*/true)) return Lead(world, role, kGuildBoss);
  Lead(world, role, kGuildBoss,
       [&world, &role, boss] { StartFight(world, role, *boss, /*isShared=*/true); });
}

// To whoever has asked for them: his page may still be open.
void SendSharedStates(World& world, Role& role) {
  proto::GuildShareBossInfo info;
  for (const int index : NoteOf<SharedPage>(role).indexes.values()) {
    const GuildHunterBossTemplate* boss = FindGuildBoss(world, index);
    // The indexes come from the client, and those without a template are passed over.
    if (!boss) continue;
    const SharedBoss& shared = SharedBossOf(world, role, *boss);
    proto::GuildBossValue& value = *info.add_guildbossvalues();
    value.set_index(index);
    value.set_maxhp(MaxHpOf(*boss));
    value.set_currenthp(shared.currentHp);
    value.set_isdead(shared.currentHp < 1);
  }
  world.Send(role, EGuildHunterBossInfo, info);
}

// The report holds the version of the fight and the damage of this hit. If it does not fit the
// fight in the note, the client is told that its boss is dead, so that it stops. Otherwise the hit
// is booked for the fight and, if shared, for the guild.
void TakeDamage(Player player, const proto::Int64Array2Data& report, bool isShared) {
  World& world = player.world;
  Role& role = player.role;
  if (report.values_size() < 2) return;
  Fight& fight = NoteOf<Fight>(role);
  const GuildHunterBossTemplate* boss = FindGuildBoss(world, fight.boss.index());
  if (!boss || fight.isShared != isShared || fight.boss.version() != report.values(0)) {
    return player.client.Send(isShared ? EGuildHunterBossDead : EGuildBossDead);
  }
  Hear(world, role, kGuildBoss);
  if (isShared && role.state().guildname().empty()) {
    // He is still paid for what he did before he left the guild.
    EndFight(world, role);
    return player.client.Tell(WhyOutOfGuild(role));  // or he reads that his time is up
  }
  // Others may have hit the shared one since.
  SharedBoss* shared = isShared ? &SharedBossOf(world, role, *boss) : nullptr;
  const std::int64_t before = shared ? shared->currentHp : fight.boss.currenthp();
  // Damage is neither negative nor more than what is left. If others have brought the boss down to
  // 300 and he reports 500, then 300 count. If it is already dead, 0 count and his fight ends
  // below.
  const std::int64_t damage = std::clamp<std::int64_t>(report.values(1), 0, before);
  fight.damage += damage;
  fight.boss.set_currenthp(before - damage);
  fight.boss.set_totaldamage(fight.damage);
  if (shared) {
    shared->currentHp = before - damage;
    shared->damage[role.id()] += damage;
    for (Role* member : GuildOf(world, role)) {
      // Members who have asked for the list see the new health at once; the others get nothing.
      if (!NoteOf<SharedPage>(*member).indexes.values().empty()) SendSharedStates(world, *member);
    }
  }
  fight.boss.set_isdead(fight.boss.currenthp() < 1);
  // Sent before EndFight, which empties the note that SendBoss reads.
  SendBoss(world, role);
  if (fight.boss.isdead()) EndFight(world, role);
}

void OnHuntDamage(Player player, const proto::Int64Array2Data& report) {
  TakeDamage(player, report, /*isShared=*/false);
}

void OnSharedDamage(Player player, const proto::Int64Array2Data& report) {
  TakeDamage(player, report, /*isShared=*/true);
}

// Replaces the earlier list, so sending an empty one stops the updates.
void OnSharedStates(Player player, const proto::Int32Array2Data& indexes) {
  NoteOf<SharedPage>(player.role).indexes = indexes;
  SendSharedStates(player.world, player.role);
}

void OnSharedRanking(Player player, const proto::Int32Data& index) {
  const GuildHunterBossTemplate* boss = FindGuildBoss(player.world, index.value());
  if (!boss) return;
  proto::GuildShareBossDamageData ranking;
  ranking.set_bossindex(index.value());
  for (const auto& [id, damage] : SharedBossOf(player.world, player.role, *boss).damage) {
    const Role* role = player.world.FindRole(id);
    // Damage is kept by id, and a role that can no longer be found is left out of the list.
    if (!role) continue;
    proto::GuildShareBossDamageValue& entry = *ranking.add_guildsharebossdamagevalues();
    entry.set_rolename(role->state().name());
    entry.set_damage(damage);
    entry.set_jobindex(role->state().jobid());
    entry.set_skinindex(role->state().skinindex());
    entry.set_rolelevel(role->state().level());
  }
  // Sorted at the end, because the map gives its entries in the order of ids.
  std::ranges::sort(*ranking.mutable_guildsharebossdamagevalues(), std::ranges::greater(),
                    [](const auto& entry) { return entry.damage(); });
  player.client.Send(EGuildHunterBossDamageRankInfo, ranking);
}

}  // namespace

// OnTries also runs at the beginning of a day, when HuntsOf resets the count, so the client is
// sent all three tries.
Topic GuildBossTopic() {
  return {.routes = {{EGuildBossChallengeLeftTimes, &OnTries},
                     {EGuildBossChallenge, &OnHunt, When::kInPeace},
                     {EGuildBossDamage, &OnHuntDamage},
                     {EGuildHunterBossInfo, &OnSharedStates},
                     {EGuildHunterBossChallenge, &OnSharedFight, When::kInPeace},
                     {EGuildHunterBossDamage, &OnSharedDamage},
                     {EGuildHunterBossDamageRankInfo, &OnSharedRanking}},
          .places = {&kGuildBoss},
          .passTimeFor = &EndLateFight,
          .beginDay = &OnTries};
}

}  // namespace game::server
