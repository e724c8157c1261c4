/*
 * Keeps the health of bosses that many roles hit together, and pays those roles when a boss dies,
 * when its time runs out or when they leave it. A damage report goes through TakeBlows, which
 * books it on the role's BossFight; then the shared health is lowered and FightersOf finds who
 * hears of it. At zero, PayFighters pays those in the fight and notes the fall, so that
 * PayLatecomer can still pay reports that come shortly after. BossLife is the key in all these
 * notes. Rebirth and expiry happen in passTime.
 */
#include "server/fights/world_bosses.h"

#include <algorithm>
#include <set>

#include "core/data/boss_templates.h"
#include "core/data/item_template.h"
#include "core/data/map_node_template.h"
#include "core/rules.h"
#include "proto/meanings.h"
#include "proto/numbers.h"
#include "server/base/news.h"
#include "server/base/notes.h"
#include "server/base/places.h"
#include "server/hero/inventory.h"
#include "server/hero/rewards.h"

namespace game::server {

namespace {

// A client tells of its first blows two seconds after they began, on a slow line later still.
constexpr std::int64_t kFirstBlows = 10 * kSecond;

struct Wanderer {
  proto::WorldBossValue boss;
  std::int64_t rebornAt = 0;  // 0 while it lives
  FIELDS(boss, rebornAt)
};

// Wanderers stay in their map even while dead, one for each template, whereas a summoned boss is
// erased when it dies or its time ends. A pointer into summoned is therefore good only until a
// boss is added or erased.
struct Bosses {
  static constexpr char kName[] = "worldBosses";
  std::map<int, Wanderer> wanderers;  // by template
  std::vector<proto::SummonWorldBossValue> summoned;
  FIELDS(wanderers, summoned)
};

// One life of a boss: its template, and its version or, if it was summoned, its id.
using BossLife = std::pair<int, std::int64_t>;

// The version rises with each rebirth, so template 7 in its third life is {7, 3}, and damage noted
// for {7, 2} no longer matches.
BossLife LifeOf(const proto::WorldBossValue& boss) {
  return {boss.index(), boss.version()};
}
BossLife LifeOf(const proto::SummonWorldBossValue& boss) {
  return {boss.index(), boss.id()};
}

// The boss that a role has hit since it last travelled.
struct BossFight {
  static constexpr char kName[] = "bossFight";
  BossLife boss;
  std::int64_t damage = 0;
  FIELDS(boss, damage)
};

// The summoned bosses that were open to the role when its client last asked for them, as it does
// when its party sets out for one.
struct Admissions {
  std::set<std::int64_t> bosses;  // ids
};

// The damage for which a role has been paid when it left a boss.
struct PaidDamage {
  static constexpr char kName[] = "paidBossDamage";
  std::map<BossLife, std::int64_t> bosses;
  FIELDS(bosses)
};

// Bosses that have just fallen, and who may have hit them without being heard in time.
struct FallenBosses {
  struct Fall {
    std::int64_t at = 0;
    std::set<std::int64_t> unheard;  // roles
  };
  std::map<BossLife, Fall> falls;
};

const WorldBossTemplate* FindWorldBoss(const World& world, int index) {
  return FindTemplate(world.data->worldBossTemplates, index);
}

// The summoner always is.
bool IsInvited(const World& world, const proto::SummonWorldBossValue& boss, const Role& role) {
  // With the summoner's role gone there is no team or guild to compare, so only a boss that is
  // open to all still lets guests in.
  const auto owner = world.roles.find(boss.summonowner());
  if (owner == world.roles.end()) return (boss.challengetype() & kAllGuests) != 0;
  const proto::RoleStateData& summoner = owner->second.state();
  const proto::RoleStateData& state = role.state();
  // The flags in challengetype can be combined, and one that fits is enough. Without the checks
  // for team 0 and an empty guild name, two roles that belong nowhere would count as companions.
  return state.id() == summoner.id() || (boss.challengetype() & kAllGuests) != 0 ||
         ((boss.challengetype() & kTeamGuests) != 0 && state.teamid() != 0 &&
          state.teamid() == summoner.teamid()) ||
         ((boss.challengetype() & kGuildGuests) != 0 && !state.guildname().empty() &&
          state.guildname() == summoner.guildname());
}

// Who has begun may go on, whoever leaves the team or guild for which the boss was called.
bool IsOpenTo(const World& world, const proto::SummonWorldBossValue& boss, Role& role) {
  return NoteOf<BossFight>(role).boss == LifeOf(boss) || IsInvited(world, boss, role);
}

bool MayFight(const World&, const proto::WorldBossValue&, const Role&) {
  return true;
}
// Nor is anybody sent back who is on his way.
bool MayFight(const World& world, const proto::SummonWorldBossValue& boss, Role& role) {
  return IsOpenTo(world, boss, role) || NoteOf<Admissions>(role).bosses.contains(boss.id());
}

// Whoever is silent has gone.
std::vector<Role*> FightersOf(World& world, const BossLife& boss) {
  // No list of fighters is kept with the boss. They are found by comparing the notes of the awake
  // roles, so emptying a role's BossFight is enough to take it out of the fight.
  std::vector<Role*> fighters;
  for (Role* role : world.AwakeRoles()) {
    if (NoteOf<BossFight>(*role).boss == boss && !world.IsSilent(*role)) fighters.push_back(role);
  }
  return fighters;
}

// As much experience and as many soul stones as that damage earns.
Reward ShareOf(const WorldBossTemplate& boss, std::int64_t damage) {
  // At least 1, so that a template without health doesn't lead to a division by zero. The products
  // come before the division, which rounds down: 333 damage out of 1000, with 500 experience at
  // stake, gives 166500 / 1000 = 166.
  const std::int64_t whole = std::max<std::int64_t>(boss.maxHp.Value(), 1);
  Reward share;
  share.exp = boss.dropDetail.exp.Value() * damage / whole;
  share.soulStones = boss.dropDetail.spriteStone.Value() * damage / whole;
  return share;
}

// Whoever leaves a boss alive gets what he has earned.
void PayShare(World& world, Role& role) {
  // The note is emptied before anything is paid, so a second call finds no damage left to pay for.
  const BossFight left = std::exchange(NoteOf<BossFight>(role), {});
  const WorldBossTemplate* boss = FindWorldBoss(world, left.boss.first);
  if (!boss) return;
  GiveReward(world, role, ShareOf(*boss, left.damage));
  NoteOf<PaidDamage>(role).bosses[left.boss] += left.damage;
}

// Clients go there by themselves.
constexpr Place kWorldBoss = {.name = BossFight::kName, .leave = &PayShare};

BossFight& JoinFight(World& world, Role& role, const BossLife& boss) {
  BossFight& fight = NoteOf<BossFight>(role);
  if (fight.boss != boss) {
    // The old fight has to be paid first, since the next line overwrites its damage. A role is
    // thus in one boss fight at a time.
    PayShare(world, role);
    fight = {boss};
  }
  return fight;
}

// Whoever isn't there any more is paid at once.
void TakeBlows(World& world, Role& role, const BossLife& boss, std::int64_t damage) {
  // Blows count even if the role isn't there. PayShare then settles them and empties the note, so
  // that FightersOf doesn't list the role.
  const bool isThere = Hear(world, role, kWorldBoss);
  JoinFight(world, role, boss).damage += damage;
  if (!isThere) PayShare(world, role);
}

// Who had left the dead boss before has some of its gifts already.
void GiveRewards(World& world, const WorldBossTemplate& boss, const BossLife& dead, Role& fighter,
                 bool isLuckiest) {
  BossFight& fight = NoteOf<BossFight>(fighter);
  // Otherwise PayShare would pay for the same damage again when the role leaves.
  if (fight.boss == dead) fight = {};
  const auto paid = NoteOf<PaidDamage>(fighter).bosses.extract(dead);
  const float luck = boss.summonLifeTime.Value() > 0 ? 1 + kSummonedDropBonus / 100.0f : 1;
  const ItemTemplate* rare = FindTemplate(world.data->itemTemplates, kSeldomBossReward);
  // The share is that of the whole boss, however little this fighter did, less what PayShare gave
  // earlier: with 1000 health and 300 already paid for, it is worked out for 700.
  Reward reward = ShareOf(boss, boss.maxHp.Value() - (paid ? paid.mapped() : 0));
  reward.Roll(boss.dropDetail.allDropValues, world.random, luck);
  if (isLuckiest) reward.Roll(boss.dropDetail.randomDropValues, world.random, luck);
  if (rare && boss.rebornTime.Value() > kSeldomBossTime) reward.items.push_back({rare, 1, false});
  GiveReward(world, fighter, reward);
}

// Every fighter gets the gifts, one of them the rare ones too.
template <class Boss>
void PayFighters(World& world, const Boss& dead, const std::vector<Role*>& fighters) {
  const WorldBossTemplate* boss = FindWorldBoss(world, dead.index());
  if (!boss || fighters.empty()) return;
  auto& falls = NoteOf<FallenBosses>(world).falls;
  std::erase_if(falls,
                [&](const auto& fall) { return world.Now() - fall.second.at >= kFirstBlows; });
  FallenBosses::Fall& fall = falls[LifeOf(dead)] = {world.Now(), {}};
  // This must run before the rewards, because GiveRewards clears the BossFight by which MayFight
  // may know a role. The fighters are in the set at first too, and the loop below strikes them
  // off.
  for (Role* role : world.AwakeRoles()) {
    if (MayFight(world, dead, *role)) fall.unheard.insert(role->id());
  }
  const Role* luckiest = fighters[world.random.Whole(0, static_cast<int>(fighters.size()))];
  for (Role* fighter : fighters) {
    fall.unheard.erase(fighter->id());
    GiveRewards(world, *boss, LifeOf(dead), *fighter, fighter == luckiest);
    KeepNews(world, *fighter, Notice::kBossFell);
  }
}

// Others were so quick that the boss had fallen before the first blows of this role were heard.
void PayLatecomer(World& world, Role& role, const BossLife& dead, std::int64_t damage) {
  auto& falls = NoteOf<FallenBosses>(world).falls;
  const auto fall = falls.find(dead);
  const WorldBossTemplate* boss = FindWorldBoss(world, dead.first);
  // A fall 9 seconds ago still counts, one 10 seconds ago doesn't. Old falls are dropped only when
  // another boss dies, so the age has to be checked here too.
  const bool isInTime = fall != falls.end() && world.Now() - fall->second.at < kFirstBlows;
  // The erase stands last, so the role loses its place in the set only if it is paid, and a second
  // report finds it gone. The gifts don't depend on the size of the damage, which merely has to be
  // positive.
  if (!boss || !isInTime || damage < 1 || fall->second.unheard.erase(role.id()) == 0) return;
  GiveRewards(world, *boss, dead, role, /*isLuckiest=*/false);
}

void EndFights(World& world, const std::vector<Role*>& fighters, std::int32_t id, int boss) {
  for (const Role* fighter : fighters) world.Send(*fighter, id, Number(boss));
}

// --- Those that wander.

void Appear(Wanderer& wanderer, const WorldBossTemplate& boss) {
  proto::WorldBossValue& value = wanderer.boss;
  wanderer.rebornAt = 0;
  value.set_index(boss.index.Value());
  // A new wanderer starts from 0, so its first life has version 1. The value is used again for
  // each life, which is what lets the version go on counting.
  value.set_version(value.version() + 1);
  value.set_maxhp(boss.maxHp.Value());
  value.set_currenthp(boss.maxHp.Value());
  if (!boss.spawnPositions.empty()) {
    value.set_positionx(boss.spawnPositions.front().x);
    value.set_positiony(boss.spawnPositions.front().y);
  }
  // The value still holds the nodes of the last life, which would be listed twice without this.
  value.clear_challengemapindex();
  for (const MapNodeTemplate* node : boss.mapNodeTemplates) {
    if (node) value.add_challengemapindex(node->index.Value());
  }
}

void MoveWanderers(World& world) {
  std::map<int, Wanderer>& wanderers = NoteOf<Bosses>(world).wanderers;
  for (const auto& boss : world.data->worldBossTemplates) {
    if (!boss || boss->summonLifeTime.Value() > 0) continue;
    const auto [entry, isFirst] = wanderers.try_emplace(boss->index.Value());
    Wanderer& wanderer = entry->second;
    const bool isReborn = wanderer.rebornAt != 0 &&
                          world.IsDue(wanderer.rebornAt, boss->rebornTime.Value() * kSecond);
    if (isFirst || isReborn) Appear(wanderer, *boss);
    if (isReborn) world.SendToAll(ENotifyWorldBossSpawn, Number(entry->first));
  }
}

void OnWorldBossList(Player player) {
  proto::WorldBossData list;
  for (const auto& [index, wanderer] : NoteOf<Bosses>(player.world).wanderers) {
    if (wanderer.rebornAt == 0) *list.add_worldbossvalues() = wanderer.boss;
  }
  player.client.Send(EWorldBossList, list);
}

void OnWorldBossDamage(Player player, const proto::IntArrayData& report) {
  if (report.int32values_size() < 2 || report.int64values_size() < 1) return;
  World& world = player.world;
  std::map<int, Wanderer>& wanderers = NoteOf<Bosses>(world).wanderers;
  const auto found = wanderers.find(report.int32values(0));
  const WorldBossTemplate* boss = FindWorldBoss(world, report.int32values(0));
  // A report can come too late, for a boss that is dead or already reborn. It may still earn the
  // gifts of that life, but it doesn't touch the health of the present one.
  if (!boss || found == wanderers.end() || found->second.rebornAt != 0 ||
      found->second.boss.version() != report.int32values(1)) {
    PayLatecomer(world, player.role, {report.int32values(0), report.int32values(1)},
                 report.int64values(0));
    return player.client.Send(EWorldBossDead, Number(report.int32values(0)));
  }
  proto::WorldBossValue& value = found->second.boss;
  // Limited to the health that is left: with 50 left, a report of 80 counts as 50, and a negative
  // one as 0. So the health can't fall below 0.
  const std::int64_t damage = std::clamp<std::int64_t>(report.int64values(0), 0, value.currenthp());
  TakeBlows(world, player.role, LifeOf(value), damage);
  value.set_currenthp(value.currenthp() - damage);
  // Searched after TakeBlows, so that this role can be among them, and before PayFighters, which
  // clears the notes that the search goes by.
  const std::vector<Role*> fighters = FightersOf(world, LifeOf(value));
  if (value.currenthp() > 0) {
    for (const Role* fighter : fighters) world.Send(*fighter, EWorldBossUpdate, value);
    return;
  }
  // From here on the boss counts as dead, and further reports go to PayLatecomer. The wait is at
  // least one second, even if the template has 0.
  found->second.rebornAt = world.Now() + std::max(boss->rebornTime.Value(), 1) * kSecond;
  PayFighters(world, value, fighters);
  EndFights(world, fighters, EWorldBossDead, value.index());
  world.SendToAll(ENotifyWorldBossDead, Number(value.index()));
}

// --- Those that are summoned.

std::int64_t EndOf(const proto::SummonWorldBossValue& boss) {
  // createtime and totallifetime are in whole seconds, the result in the unit of world.Now(): a
  // boss created at 1000 with 600 to live ends at 1600 * kSecond.
  return (boss.createtime() + boss.totallifetime()) * kSecond;
}

// With the time that is left by now: nothing only when it is over.
proto::SummonWorldBossValue ValueOf(const World& world, proto::SummonWorldBossValue boss) {
  // Rounded up: 1.2 seconds are sent as 2, and the last fraction of a second as 1. The boss was
  // passed as a copy, so the stored one stays as it is.
  boss.set_lifetime(std::max<std::int64_t>((EndOf(boss) - world.Now() + kSecond - 1) / kSecond, 0));
  return boss;
}

proto::SummonWorldBossData SummonedFor(World& world, Role& role) {
  proto::SummonWorldBossData list;
  for (const proto::SummonWorldBossValue& boss : NoteOf<Bosses>(world).summoned) {
    if (MayFight(world, boss, role)) *list.add_summonworldbossvalues() = ValueOf(world, boss);
  }
  return list;
}

void SendSummoned(World& world, Role& role) {
  world.Send(role, ESummonWorldBossList, SummonedFor(world, role));
}

void OnSummonedList(Player player) {
  std::set<std::int64_t>& admitted = NoteOf<Admissions>(player.role).bosses;
  // Old admissions go first, and IsOpenTo, which doesn't look at them, decides anew. Using
  // MayFight to decide would let an admission renew itself if it were still there.
  admitted.clear();
  for (const proto::SummonWorldBossValue& boss : NoteOf<Bosses>(player.world).summoned) {
    if (IsOpenTo(player.world, boss, player.role)) admitted.insert(boss.id());
  }
  SendSummoned(player.world, player.role);
}

void SendSummonedAway(World& world) {
  std::vector<proto::SummonWorldBossValue>& summoned = NoteOf<Bosses>(world).summoned;
  for (proto::SummonWorldBossValue& boss : summoned) {  // the clock may have run ahead
    // A createtime ahead of the clock would let the boss stay longer than its life time, so it is
    // pulled back to now.
    boss.set_createtime(std::min(boss.createtime(), world.Now() / kSecond));
  }
  const auto gone = std::ranges::stable_partition(
      summoned, [&](const auto& boss) { return world.Now() < EndOf(boss); });
  if (gone.empty()) return;
  // Copied, because gone points into the vector and is invalid after the erase. The erase comes
  // before the messages, so that SendSummoned no longer lists these bosses.
  const std::vector<proto::SummonWorldBossValue> ended(gone.begin(), gone.end());
  summoned.erase(gone.begin(), gone.end());
  for (const proto::SummonWorldBossValue& boss : ended) {
    // Without time, so that it isn't taken for dead; also to whoever has only just begun.
    const std::vector<Role*> present = world.AwakeRoles();
    for (Role* role : present) {
      if (MayFight(world, boss, *role)) {
        world.Send(*role, ESummonWorldBossUpdate, ValueOf(world, boss));
      }
    }
    // Collected before PayShare empties the notes, as EndFights needs the same roles afterwards.
    // The boss wasn't beaten, so each of them gets only the share for his own damage.
    const std::vector<Role*> fighters = FightersOf(world, LifeOf(boss));
    for (Role* fighter : fighters) PayShare(world, *fighter);
    EndFights(world, fighters, ESummonWorldBossDead, boss.index());
    for (Role* role : present) {
      if (MayFight(world, boss, *role)) SendSummoned(world, *role);
    }
  }
}

proto::SummonWorldBossValue* FindSummoned(World& world, std::int64_t id) {
  std::vector<proto::SummonWorldBossValue>& summoned = NoteOf<Bosses>(world).summoned;
  const auto found = std::ranges::find(summoned, id, [](const auto& boss) { return boss.id(); });
  return found != summoned.end() ? &*found : nullptr;
}

void OnSummonedDamage(Player player, const proto::IntArrayData& report) {
  if (report.int32values_size() < 2 || report.int64values_size() < 2) return;
  World& world = player.world;
  proto::SummonWorldBossValue* boss = FindSummoned(world, report.int64values(0));
  if (!boss || !MayFight(world, *boss, player.role)) {
    PayLatecomer(world, player.role, {report.int32values(0), report.int64values(0)},
                 report.int64values(1));
    return player.client.Send(ESummonWorldBossDead, Number(report.int32values(0)));
  }
  const std::int64_t damage = std::clamp<std::int64_t>(report.int64values(1), 0, boss->currenthp());
  TakeBlows(world, player.role, LifeOf(*boss), damage);
  boss->set_currenthp(boss->currenthp() - damage);
  std::vector<Role*> fighters = FightersOf(world, LifeOf(*boss));
  if (boss->currenthp() > 0) {
    for (const Role* fighter : fighters) {
      world.Send(*fighter, ESummonWorldBossUpdate, ValueOf(world, *boss));
    }
    return;
  }
  // A copy, since the erase makes the pointer invalid while the rewards and messages below still
  // need the values.
  const proto::SummonWorldBossValue dead = *boss;
  std::erase_if(NoteOf<Bosses>(world).summoned,
                [&](const auto& other) { return other.id() == dead.id(); });
  // Sent before the summoner is added, so that he isn't told of the end of a fight he wasn't in.
  EndFights(world, fighters, ESummonWorldBossDead, dead.index());
  // He has given the horn for it, even if others were quicker.
  Role* summoner = world.FindRole(dead.summonowner());
  if (summoner && std::ranges::count(fighters, summoner) == 0) fighters.push_back(summoner);
  PayFighters(world, dead, fighters);
  world.SendToAll(ENotifySummonWorldBossDead, Number(dead.index()));
}

// The item that calls this boss, and how long it lets him stay.
struct Summoner {
  const ItemTemplate* item = nullptr;
  int lifeTime = 0;
};
Summoner FindSummoner(Player player, const WorldBossTemplate& boss) {
  for (const proto::ItemData& entry : player.role.data.inventorysuppliesdata().itemdata()) {
    const ItemTemplate* item = TemplateOf(player.world, entry);
    if (!item) continue;
    for (const BossSummonDetail& summon : item->suppliesDetail.bossSummonDetails) {
      if (summon.worldBossTemplate != &boss) continue;
      // The item's own time goes first: 300 there means 300 whatever the boss has, and 0 means
      // that the boss's time applies.
      const int own = summon.lifeTime.Value();
      return {item, own > 0 ? own : boss.summonLifeTime.Value()};
    }
  }
  return {};
}

void TellPlaceOf(Client& client, const WorldBossTemplate& boss) {
  for (const MapNodeTemplate* place : boss.mapNodeTemplates) {
    if (place) return client.TellPlace(*place);
  }
  client.Tell(Notice::kNotHere);
}

void OnSummon(Player player, const proto::Int32Array2Data& wanted) {
  if (wanted.values_size() < 2) return;
  World& world = player.world;
  Role& role = player.role;
  const WorldBossTemplate* boss = FindWorldBoss(world, wanted.values(0));
  // An unknown boss gives an empty Summoner, so the next check covers both cases and boss can't be
  // null after it.
  const Summoner summoner = boss ? FindSummoner(player, *boss) : Summoner();
  if (!summoner.item) return player.client.Tell(Notice::kGone);
  if (role.state().unlock_level() < boss->level.Value()) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  // Each land has its own map, on which its bosses stand.
  const MapNodeTemplate* here = FindTemplate(world.data->mapNodeTemplates, role.state().mapindex());
  if (!here || here->mapType != boss->mapType) return TellPlaceOf(player.client, *boss);
  // This comes after the other checks, so that a refused summoning doesn't cost the item.
  if (!TakeItems(world, role, *summoner.item, 1)) return;

  proto::SummonWorldBossValue called;
  called.set_id(world.NextNumber());
  called.set_version(1);
  called.set_index(boss->index.Value());
  called.set_maxhp(boss->maxHp.Value());
  called.set_currenthp(boss->maxHp.Value());
  called.set_createtime(world.Now() / kSecond);
  called.set_totallifetime(summoner.lifeTime);
  called.set_challengetype(wanted.values(1));
  called.set_summonowner(role.id());
  // SendSummoned reads this list, so the boss must be in it before anybody is told.
  NoteOf<Bosses>(world).summoned.push_back(called);

  proto::SummonNotice notice;
  notice.set_rolename(role.state().name());
  notice.set_bossindex(called.index());
  for (Role* other : world.AwakeRoles()) {
    if (!MayFight(world, called, *other)) continue;
    SendSummoned(world, *other);
    world.Send(*other, EServerSummonNoticeMsg, notice);
    world.Send(*other, ENotifySummonWorldBossSpawn, Number(called.index()));
  }
}

void OnExtendTime(Player player, const proto::Int64Data& id) {
  World& world = player.world;
  proto::SummonWorldBossValue* boss = FindSummoned(world, id.value());
  const WorldBossTemplate* kind = boss ? FindWorldBoss(world, boss->index()) : nullptr;
  if (!kind || !MayFight(world, *boss, player.role)) return player.client.Tell(Notice::kGone);
  if (!PaySoulStones(world, player.role, kind->extendTimeCost.Value())) return;
  boss->set_totallifetime(boss->totallifetime() + kBossExtension);
  // Joining comes before the search, so that this role can be among the fighters who are sent the
  // new time. With 0 damage it earns nothing by it.
  TakeBlows(world, player.role, LifeOf(*boss), 0);  // who asks is in the fight
  for (const Role* fighter : FightersOf(world, LifeOf(*boss))) {
    world.Send(*fighter, ESummonWorldBossUpdate, ValueOf(world, *boss));
  }
}

}  // namespace

// A wanderer that is missing from the map is created by MoveWanderers, so it needs no set-up of
// its own.
Topic WorldBossTopic() {
  return {.routes = {{EMapWorldBossDamage, &OnWorldBossDamage},
                     {EWorldBossList, &OnWorldBossList},
                     {ESummonWorldBossDamage, &OnSummonedDamage},
                     {ESummonWorldBossList, &OnSummonedList},
                     {ERoleSummonWorldBoss, &OnSummon},
                     {ESummonWorldBossExtendTime, &OnExtendTime}},
          .places = {&kWorldBoss},
          .passTime = [](World& world) {
            MoveWanderers(world);
            SendSummonedAway(world);
          }};
}

}  // namespace game::server
