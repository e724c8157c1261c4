/*
 * Keeps one dungeon run per role and counts its tries, resets and fastest times. OnEnter takes the
 * payment and starts the first wave. Each OnDungeonReport then books kills, gives rewards and
 * moves on to the next wave until FinishRun notes the time. All ways out lead through EndRun,
 * which clears the run and its party. A run goes on by the clock while its player is elsewhere,
 * and EndLateDungeon closes it when its time is over. Tries belong to a day and have to be reached
 * through TriesOf, which throws away those of another day.
 */
#include "server/fights/dungeons.h"

#include <algorithm>

#include "core/data/content_templates.h"
#include "core/rules.h"
#include "proto/numbers.h"
#include "server/base/notes.h"
#include "server/base/places.h"
#include "server/fights/waves.h"
#include "server/hero/inventory.h"
#include "server/people/matching.h"

namespace game::server {

namespace {

struct Tries {
  int used = 0;
  int resets = 0;
  FIELDS(used, resets)
};

struct Dungeons {
  static constexpr char kName[] = "dungeons";
  std::int64_t day = 0;
  std::map<int, Tries> tries;  // of that day, by dungeon
  // A missing entry or 0 means that there is no record, so FinishRun stores at least 1.
  std::map<int, int> records;  // seconds of the fastest run
  proto::DungeonState run;     // of dungeon 0 without one
  FIELDS(day, tries, records, run)

  int shown = 0;  // whose tries the player has asked for
};

const DungeonTemplate* FindDungeon(const World& world, int index) {
  return FindTemplate(world.data->dungeonTemplates, index);
}

// The first call on a new day clears the tries of all dungeons, not just this one. A dungeon
// without an entry gets one with zeros. The reference points into the map, so it must not be kept
// beyond the day.
Tries& TriesOf(const World& world, Role& role, int dungeon) {
  Dungeons& dungeons = NoteOf<Dungeons>(role);
  if (dungeons.day != world.Today()) {
    dungeons.day = world.Today();
    dungeons.tries.clear();
  }
  return dungeons.tries[dungeon];
}

// Each reset adds a full set of tries. With 2 a day, one reset and 3 used, 2 * (1 + 1) - 3 = 1 is
// left. The result does not go below 0.
int CountLeft(const DungeonTemplate& dungeon, const Tries& tries) {
  return std::max(dungeon.defaultTimes.Value() * (1 + tries.resets) - tries.used, 0);
}

// How the run stands, or what another one takes.
void SendTries(World& world, Role& role, const DungeonTemplate& dungeon) {
  const Tries& tries = TriesOf(world, role, dungeon.index.Value());
  const proto::DungeonState& run = NoteOf<Dungeons>(role).run;
  if (run.dungeonindex() == dungeon.index.Value()) {
    // The client tells the cases apart by their shape: one id is the end time of the run under
    // way, two numbers are the tries left and used, and -1 twice means that tries are not limited.
    world.Send(role, EDungeonTimesCheck, IdsAndNumbers({run.dungeonendtime()}, {}));
  } else if (dungeon.defaultTimes.Value() > 0) {
    const int left = CountLeft(dungeon, tries);
    world.Send(role, EDungeonTimesCheck, IdsAndNumbers({}, {left, tries.used}));
  } else {
    world.Send(role, EDungeonTimesCheck, IdsAndNumbers({}, {-1, -1}));
  }
}

// The higher turncounter makes OnDungeonReport pass over reports that still belong to the wave
// before. The turn index is left to the caller, who sets it first; a cleared run already stands at
// 0. The mobs' damage starts afresh from the new wave.
void StartWave(const World& world, proto::DungeonState& run, const TurnValue& wave) {
  constexpr int kSpawnDelay = 2;  // seconds
  run.set_turncounter(run.turncounter() + 1);
  run.set_startspawntime(world.DeviceTime() / kSecond + kSpawnDelay);
  *run.mutable_mobdamages() = CountMobs(wave.mobInfoValues);
}

bool ShowDungeon(World& world, Role& role) {
  const proto::DungeonState& run = NoteOf<Dungeons>(role).run;
  if (run.dungeonindex() == 0) return false;
  SendState(world, role, EDungeonRefreshState, run);
  return true;
}

// The client takes along whom it knows of, and a new one knows of nobody.
bool LeadInside(World& world, Role& role) {
  if (!ShowDungeon(world, role)) return false;
  SendMatch(world, role);
  return true;
}

constexpr Place kDungeon = {.name = "dungeon", .show = &LeadInside, .isKept = true};

// The index is copied out first, since Clear sets it to 0 while the party still has to be looked
// up by it. Without a run this changes no record and gives nothing back.
void EndRun(World& world, Role& role) {
  Dungeons& dungeons = NoteOf<Dungeons>(role);
  const int dungeon = dungeons.run.dungeonindex();
  if (IsAt(role, kDungeon)) world.Send(role, EDungeonOver, Number(dungeon));
  dungeons.run.Clear();
  if (HasParty(role, dungeon)) EndMatch(world, role);
}

// Set back, the clock gives a run no more than its usual time from now.
void FollowClock(World& world, Role& role) {
  Dungeons& dungeons = NoteOf<Dungeons>(role);
  proto::DungeonState& run = dungeons.run;
  // For a run from 1000 to 1600 and a clock set back to 400, ahead is 600 and the run becomes 400
  // to 1000. Without a run the start is 0, so ahead is not positive.
  const std::int64_t ahead = run.dungeonstarttime() - world.DeviceTime() / kSecond;
  if (ahead <= 0) return;
  run.set_dungeonstarttime(run.dungeonstarttime() - ahead);
  run.set_dungeonendtime(run.dungeonendtime() - ahead);
  if (IsAt(role, kDungeon)) ShowDungeon(world, role);
}

void EndLateDungeon(World& world, Role& role) {
  // This must come before the deadline is checked, or a clock set back would stretch the run.
  FollowClock(world, role);
  const proto::DungeonState& run = NoteOf<Dungeons>(role).run;
  if (run.dungeonindex() == 0 || world.DeviceTime() < run.dungeonendtime() * kSecond) return;
  if (IsAt(role, kDungeon)) world.Tell(role, Notice::kTimeUp);
  EndRun(world, role);
}

// A dungeon costs either soul stones or gems; the gem price counts only where no soul stones are
// asked. The try is used up once the payment has succeeded. It is also counted where tries are
// unlimited, though nothing is refused there.
bool Pay(Player player, const DungeonTemplate& dungeon) {
  Tries& tries = TriesOf(player.world, player.role, dungeon.index.Value());
  if (dungeon.defaultTimes.Value() > 0 && CountLeft(dungeon, tries) < 1) {
    player.client.Tell(Notice::kNoTries);
    return false;
  }
  const bool isPaid = dungeon.soulStoneCost.Value() > 0
                          ? PaySoulStones(player.world, player.role, dungeon.soulStoneCost.Value())
                          : PayGems(player.world, player.role, dungeon.gemCost.Value());
  if (isPaid) ++tries.used;
  return isPaid;
}

void OnEnter(Player player, const proto::Int32Data& index) {
  World& world = player.world;
  Role& role = player.role;
  const DungeonTemplate* dungeon = FindDungeon(world, index.value());
  // The first wave is read with front() below, which needs at least one.
  if (!dungeon || dungeon->spawnDetail.turnValues.empty()) {
    return player.client.Tell(Notice::kGone);
  }
  if (dungeon->unlockLevel.Value() > role.state().unlock_level()) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  Dungeons& dungeons = NoteOf<Dungeons>(role);
  // Going back into the same dungeon skips payment and leaves the run as it stands.
  if (dungeons.run.dungeonindex() != index.value()) {
    if (dungeons.run.dungeonindex() != 0) return player.client.Tell(Notice::kOtherDungeon);
    // The last check, because it is the one that takes something from the player.
    if (!Pay(player, *dungeon)) return;
    dungeons.run.Clear();
    dungeons.run.set_dungeonindex(index.value());
    dungeons.run.set_dungeonstarttime(world.DeviceTime() / kSecond);
    dungeons.run.set_dungeonendtime(world.DeviceTime() / kSecond + dungeon->during.Value());
    StartWave(world, dungeons.run, dungeon->spawnDetail.turnValues.front());
  }
  Lead(world, role, kDungeon, [&world, &role, dungeon = index.value()] {
    if (!HasParty(role, dungeon)) EndMatch(world, role);  // the client takes along whom it has
  });
}

// Time and index are read before EndRun clears them. A run of 0 seconds is stored as 1. Equal or
// slower times leave the record alone.
void FinishRun(Player player) {
  Dungeons& dungeons = NoteOf<Dungeons>(player.role);
  const proto::DungeonState& run = dungeons.run;
  const auto seconds =
      static_cast<int>(player.world.DeviceTime() / kSecond - run.dungeonstarttime());
  int& record = dungeons.records[run.dungeonindex()];
  if (record == 0 || seconds < record) record = std::max(seconds, 1);
  EndRun(player.world, player.role);
}

void OnDungeonReport(Player player, const proto::DungeonState& report) {
  World& world = player.world;
  Role& role = player.role;
  Dungeons& dungeons = NoteOf<Dungeons>(role);
  proto::DungeonState& run = dungeons.run;
  const DungeonTemplate* dungeon = FindDungeon(world, report.dungeonindex());
  if (!dungeon || report.dungeonindex() != run.dungeonindex()) {
    // The client still fights in a run that has ended or been replaced here, so it is told that
    // this one is over.
    return player.client.Send(EDungeonOver, Number(report.dungeonindex()));
  }
  const bool isInside = Hear(world, role, kDungeon);  // or it is the last that he has done there
  // The report is about another wave than the current one, so nothing in it is counted. The state
  // goes out again only to a client that has missed it.
  if (report.turncounter() != run.turncounter()) {
    if (isInside && HasMissedState(world, role)) ShowDungeon(world, role);
    return;
  }
  const std::vector<TurnValue>& waves = dungeon->spawnDetail.turnValues;
  const auto turn = static_cast<std::size_t>(run.turnindex());
  // Guards the index into waves: a run that stands beyond the last one is ended.
  if (turn >= waves.size()) return EndRun(world, role);
  // This updates the damage kept in the run, so AreAllDead has to be asked afterwards. Kills are
  // rewarded with each report, and the drop of the wave is added when it is cleared.
  Reward reward =
      CountKills(world, *run.mutable_mobdamages(), report.mobdamages(), waves[turn].mobInfoValues);
  const bool isCleared = AreAllDead(run.mobdamages());
  if (isCleared) reward.Roll(waves[turn].dropDetail, world.random);
  GiveReward(world, role, reward);
  if (!isCleared) return;
  // turn still holds the index from before the step. With three waves, clearing turn 2 gives 3 ==
  // 3 and finishes the run; clearing turn 1 starts waves[2].
  if (turn + 1 == waves.size()) return FinishRun(player);
  run.set_turnindex(run.turnindex() + 1);
  StartWave(world, run, waves[turn + 1]);
  if (isInside) ShowDungeon(world, role);
}

// Also runs at the beginning of a day: TriesOf then starts from zero, and the player sees the new
// numbers for the dungeon that he last asked about.
void ShowTries(Player player) {
  const DungeonTemplate* dungeon = FindDungeon(player.world, NoteOf<Dungeons>(player.role).shown);
  if (dungeon) SendTries(player.world, player.role, *dungeon);
}

void OnCheckTries(Player player, const proto::Int32Data& index) {
  NoteOf<Dungeons>(player.role).shown = index.value();
  ShowTries(player);
}

// Once a day, when all tries are used.
void OnResetTries(Player player, const proto::Int32Data& index) {
  const DungeonTemplate* dungeon = FindDungeon(player.world, index.value());
  if (!dungeon) return player.client.Tell(Notice::kGone);
  Tries& tries = TriesOf(player.world, player.role, index.value());
  const bool isAllowed =
      MayResetTries(dungeon->defaultTimes.Value(), CountLeft(*dungeon, tries), tries.used);
  if (isAllowed && PayGems(player.world, player.role, dungeon->resetGem.Value())) ++tries.resets;
  // Sent whether or not the reset went through, so that the client shows what holds here.
  SendTries(player.world, player.role, *dungeon);
}

void OnGiveUpDungeon(Player player) {
  // Looked up before EndRun sets the index to 0. SendTries comes after it, or it would still send
  // the end time of the run. The try stays used.
  const DungeonTemplate* dungeon =
      FindDungeon(player.world, NoteOf<Dungeons>(player.role).run.dungeonindex());
  if (!dungeon) return;
  EndRun(player.world, player.role);
  SendTries(player.world, player.role, *dungeon);
}

// Seconds; 0 without one. Roles that nobody plays have been everywhere.
int RecordOf(Role& role, const DungeonTemplate& dungeon) {
  if (role.IsComrade()) {
    // Between 50 and 80 percent of the time allowed, fixed by the id. With 600 seconds and id 7, 7
    // % 4 = 3 gives 600 * 8 / 10 = 480.
    return dungeon.during.Value() * static_cast<int>(5 + role.id() % 4) / 10;
  }
  const std::map<int, int>& records = NoteOf<Dungeons>(role).records;
  const auto found = records.find(dungeon.index.Value());
  return found != records.end() ? found->second : 0;
}

void OnCheckRecord(Player player, const proto::Int32Data& index) {
  const DungeonTemplate* dungeon = FindDungeon(player.world, index.value());
  if (!dungeon) return;
  const int seconds = RecordOf(player.role, *dungeon);
  player.client.Send(EDungeonCostTime, Numbers({index.value(), seconds}));
}

void OnBestTimes(Player player, const proto::Int32Data& index) {
  constexpr std::size_t kRanked = 20;
  const DungeonTemplate* dungeon = FindDungeon(player.world, index.value());
  if (!dungeon) return;
  std::vector<std::pair<int, const Role*>> ranked;
  for (auto& [id, role] : player.world.roles) {
    const int seconds = RecordOf(role, *dungeon);
    // Roles without a record would otherwise lead the list with 0 seconds.
    if (seconds > 0) ranked.emplace_back(seconds, &role);
  }
  // Compares the seconds alone, so equal times keep the order of world.roles.
  std::ranges::stable_sort(ranked, {}, &std::pair<int, const Role*>::first);
  ranked.resize(std::min(ranked.size(), kRanked));
  proto::DungeonRankData ranking;
  for (const auto& [seconds, role] : ranked) {
    proto::DungeonRankValue& entry = *ranking.add_dungeonrankvalues();
    entry.set_roleid(role->id());
    entry.set_roleunlocklevel(role->MeasureFor(player.role).state().unlock_level());
    entry.set_rolename(role->state().name());
    entry.set_costtime(seconds);
    entry.set_jobindex(role->state().jobid());
    entry.set_skinindex(role->state().skinindex());
  }
  player.client.Send(EDungeonCostTimeRank, ranking);
}

}  // namespace

Topic DungeonTopic() {
  return {.routes = {{EDungeonRefreshState, &OnEnter, When::kInPeace},
                     {EDungeonMobKill, &OnDungeonReport},
                     {EDungeonTimesCheck, &OnCheckTries},
                     {EDungeonTimesReset, &OnResetTries},
                     {EDungeonGiveUp, &OnGiveUpDungeon},
                     {EDungeonCostTime, &OnCheckRecord},
                     {EDungeonCostTimeRank, &OnBestTimes}},
          .places = {&kDungeon},
          .passTimeFor = &EndLateDungeon,
          .beginDay = &ShowTries};
}

}  // namespace game::server
