/*
 * Lets players on certain maps challenge each other, with the server keeping the one result that
 * counts. OnChallenge puts a Battle into the world's Battles note, and OnBattleReport merges what
 * the clients tell into its status until one side has fallen. Every end, whether by report, giving
 * up, leaving or running out of time, goes through Decide, which removes the battle and moves
 * challenges between the two roles. Those counts lie in a note on each role.
 */
#include "server/fights/map_battles.h"

#include <algorithm>

#include "core/data/map_node_template.h"
#include "core/rules.h"
#include "engine/text/markup.h"
#include "proto/meanings.h"
#include "proto/numbers.h"
#include "server/base/members.h"
#include "server/base/news.h"
#include "server/base/notes.h"
#include "server/base/pages.h"
#include "server/base/places.h"
#include "server/people/team.h"

namespace game::server {

namespace {

constexpr std::int64_t kLongestBattle = 300'000;

struct Challenges {
  static constexpr char kName[] = "challenges";
  std::int64_t day = 0;
  int made = 0;  // on that day; one that has been won brings one more
  int won = 0;
  FIELDS(day, made, won)
};

struct Battle {
  proto::MapBattleStatus status;
  std::int64_t endsAt = 0;
};

struct Battles {
  std::vector<Battle> running;
};

using Fighters = google::protobuf::RepeatedPtrField<proto::MapBattleTeamMemberValue>;

// The counts are reset at the first look on a new day, so that no step at midnight has to visit
// the roles. Reading the note directly could give yesterday's numbers.
Challenges& ChallengesOf(const World& world, Role& role) {
  Challenges& challenges = NoteOf<Challenges>(role);
  if (challenges.day != world.Today()) challenges = {world.Today(), 0, 0};
  return challenges;
}

void SendChallenges(World& world, Role& role) {
  world.Send(role, EMapBattleGetChallengeValue, Number(CountChallenges(world, role)));
}

void OnGetChallengeValue(Player player) {
  SendChallenges(player.world, player.role);
}

// --- Who can be challenged.

bool IsBattleMap(const World& world, int index) {
  const MapNodeTemplate* map = FindTemplate(world.data->mapNodeTemplates, index);
  return map && map->mapPvpType != MapPvpType::Normal;
}

// Roles that nobody plays are wherever somebody looks for them, or else with those who have taken
// them along.
bool IsOnMap(World& world, Role& role, int map) {
  if (!role.IsComrade()) return role.state().mapindex() == map && world.IsPresent(role);
  const auto isPlayerHere = [&](Role* mate) {
    // The recursion ends after one step, because only mates who aren't comrades are asked about,
    // and for them the first line answers.
    return !mate->IsComrade() && IsOnMap(world, *mate, map);
  };
  return role.state().teamid() == 0 || std::ranges::any_of(world.TeamOf(role), isPlayerHere);
}

// Looks only for the two who lead a side; a team mate who fights along isn't found. The pointer
// leads into the running vector, so it is void as soon as a battle is added or taken out.
Battle* FindBattle(World& world, const Role& role) {
  std::vector<Battle>& running = NoteOf<Battles>(world).running;
  const auto found = std::ranges::find_if(running, [&role](const Battle& battle) {
    return battle.status.challengerroleid() == role.id() ||
           battle.status.targetroleid() == role.id();
  });
  return found != running.end() ? &*found : nullptr;
}

bool IsBusy(World& world, Role& role) {
  return !IsOnOwnMap(role) || FindBattle(world, role);
}

// Having no challenge left comes first: a role that has won today but spent its last one is marked
// poor, not robber.
NameMark MarkOf(const World& world, Role& role) {
  if (CountChallenges(world, role) < 1) return kPoorMark;
  return ChallengesOf(world, role).won > 0 ? kRobberMark : kNoMark;
}

void OnList(Player player, const proto::Int32Data& wanted) {
  World& world = player.world;
  const int map = player.role.state().mapindex();
  std::vector<Role*> here = world.AwakeRoles();
  // Done for all before the filter, so that the filter and the busy flags see the roles as
  // LeaveDeserted left them.
  for (Role* role : here) LeaveDeserted(world, *role);
  std::erase_if(here, [&](Role* role) { return !IsOnMap(world, *role, map); });
  const Page page = FindPage(here.size(), wanted.value());
  proto::MapBattleRoleInfo info;
  info.set_pageindex(page.number);
  info.set_mapindex(map);
  for (std::size_t i = page.first; i < page.end; ++i) {
    Role& role = *here[i];
    proto::MapBattleRoleValue& value = *info.add_mapbattlerolevalues();
    value.set_roleid(role.id());
    value.set_unlocklevel(role.MeasureFor(player.role).state().unlock_level());
    value.set_jobindex(role.state().jobid());
    value.set_skinindex(role.state().skinindex());
    value.set_attackpower(role.state().attackpower());
    value.set_rolename(role.state().name());
    value.set_pkstatus(IsBusy(world, role) ? 1 : 0);
    value.set_pkpoint(CountChallenges(world, role));
    value.set_pktype(MarkOf(world, role));
    value.set_guildname(role.state().guildname());
  }
  player.client.Send(EMapBattleGetMapRoleList, info);
}

// --- The battle.

bool AreDead(const Fighters& side) {
  // A fighter at -1 hasn't been reported yet and counts as alive. A side without fighters would
  // count as dead.
  return std::ranges::all_of(side, [](const auto& fighter) { return fighter.currenthp() == 0; });
}

// Of the team, those who are on the spot.
void AddFighters(World& world, Role& leader, Fighters& side) {
  for (Role* member : world.TeamOf(leader)) {
    const bool isHere =
        IsOnMap(world, *member, leader.state().mapindex()) && !IsBusy(world, *member);
    if (member != &leader && !isHere) continue;
    proto::MapBattleTeamMemberValue& fighter = *side.Add();
    fighter.set_roleid(member->id());
    // An unset number would read as 0, and 0 means fallen here, so the first report would end the
    // battle.
    fighter.set_currenthp(-1);
  }
}

// Each player knows best how the own side is; of that only who has fallen is told.
void SendStatus(World& world, const Battle& battle, const Role& to) {
  // A copy, so that the changes for one player don't spoil the shared status. Own fighters at 500
  // and 0 go out as -1 and 0, the other side's numbers as they are.
  proto::MapBattleStatus status = battle.status;
  Fighters& own = status.challengerroleid() == to.id() ? *status.mutable_challengerteammembers()
                                                       : *status.mutable_enemiesteammembers();
  for (proto::MapBattleTeamMemberValue& fighter : own) {
    if (fighter.currenthp() > 0) fighter.set_currenthp(-1);
  }
  world.Send(to, EMapBattleStatus, status);
}

// Only now does the challenger pay for it. The winner takes a challenge from the loser, if there is
// one left.
void Decide(World& world, Battle& battle, bool challengerWon) {
  battle.status.set_status(kBattleOver);
  battle.status.set_result(challengerWon);
  // The argument is an element of the vector that is cut down next, so all later steps must work
  // on this copy.
  const Battle over = battle;
  std::erase_if(NoteOf<Battles>(world).running, [&over](const Battle& running) {
    return running.status.version() == over.status.version();
  });
  Role* challenger = world.FindRole(over.status.challengerroleid());
  Role* target = world.FindRole(over.status.targetroleid());
  // Comes before the loser's count is checked: a challenger who loses with his last challenge has
  // none left by then, and the winner gets nothing.
  if (challenger) ++ChallengesOf(world, *challenger).made;
  Role* winner = challengerWon ? challenger : target;
  Role* loser = challengerWon ? target : challenger;
  if (winner && loser && CountChallenges(world, *loser) > 0) {
    ++ChallengesOf(world, *loser).made;
    // For a challenger who wins, this undoes the payment above: made goes from 2 to 3 and back to
    // 2. A target who wins at 0 goes to -1.
    --ChallengesOf(world, *winner).made;
    ++ChallengesOf(world, *winner).won;
    KeepNews(world, *winner, Notice::kPointWon, engine::Inert(loser->state().name()));
    KeepNews(world, *loser, Notice::kPointLost, engine::Inert(winner->state().name()));
  }
  for (Role* role : {winner, loser}) {
    if (!role) continue;
    SendStatus(world, over, *role);
    SendChallenges(world, *role);
  }
}

// The other side wins, whichever side the role leads. Without a battle nothing happens, so the
// steps for leaving and for entering the world can call this for anyone.
void Lose(World& world, Role& role) {
  Battle* battle = FindBattle(world, role);
  if (battle) Decide(world, *battle, battle->status.challengerroleid() != role.id());
}

bool ShowBattle(World& world, Role& role) {
  const Battle* running = FindBattle(world, role);
  if (running) SendStatus(world, *running, role);
  return running;
}

constexpr Place kMapBattle = {.name = "mapBattle", .show = &ShowBattle, .leave = &Lose};

void OnChallenge(Player player, const proto::Int64Data& id) {
  World& world = player.world;
  Role& role = player.role;
  Role* target = world.FindRole(id.value());
  const int map = role.state().mapindex();
  if (!target || !IsOnMap(world, *target, map)) return player.client.Tell(Notice::kGone);
  const std::vector<Role*> own = world.TeamOf(role);
  if (!IsBattleMap(world, map) || std::ranges::count(own, target) > 0 || IsBusy(world, role)) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  if (IsBusy(world, *target)) return player.client.Tell(Notice::kInDuel);
  if (CountChallenges(world, role) < 1) return player.client.Tell(Notice::kNoTries);
  Battle battle;
  battle.endsAt = world.Now() + kLongestBattle;
  battle.status.set_version(world.NextNumber());
  battle.status.set_battlestarttime(world.Now());
  battle.status.set_challengerroleid(role.id());
  battle.status.set_targetroleid(target->id());
  AddFighters(world, role, *battle.status.mutable_challengerteammembers());
  AddFighters(world, *target, *battle.status.mutable_enemiesteammembers());
  // Has to be in the list before Lead, as ShowBattle looks for the battle there.
  NoteOf<Battles>(world).running.push_back(battle);
  SendNews(world, *target, Notice::kChallenged, engine::Inert(role.state().name()));
  for (Role* side : {&role, target}) {
    if (!side->IsComrade()) Lead(world, *side, kMapBattle);
  }
}

// Both sides have the same strength for both players.
void OnLoadBattleFighter(Player player, const proto::Int64Data& id) {
  World& world = player.world;
  const Battle* battle = FindBattle(world, player.role);
  if (!battle) return player.client.Send(EMapBattleOver);
  const Role* fighter = world.FindRole(id.value());
  const Role* challenger = world.FindRole(battle->status.challengerroleid());
  if (!fighter || !challenger) return player.client.Tell(Notice::kGone);
  Hear(world, player.role, kMapBattle);
  player.client.Send(EMapBattleLoadRoleData, ValueFor(world, *fighter, *challenger));
}

// Whoever has fallen in one client's eyes has fallen for all, so that they come to the same end.
void TakeReport(Fighters& known, const Fighters& reported, bool isOwnSide) {
  for (int i = 0; i < std::min(known.size(), reported.size()); ++i) {
    proto::MapBattleTeamMemberValue& fighter = known[i];
    if (fighter.currenthp() == 0 || fighter.roleid() != reported[i].roleid()) continue;
    // Of the own side the whole entry is taken, of the other only a death. With an enemy known at
    // 300, a report of 120 changes nothing, while a report of 0 makes him fall. Once at 0, a
    // fighter stays there.
    if (isOwnSide || reported[i].currenthp() == 0) fighter = reported[i];
  }
}

void OnBattleReport(Player player, const proto::MapBattleStatus& report) {
  World& world = player.world;
  Battle* battle = FindBattle(world, player.role);
  // The version keeps a late report on an earlier battle from counting in the present one.
  if (!battle || battle->status.version() != report.version()) {
    return player.client.Send(EMapBattleOver);
  }
  Hear(world, player.role, kMapBattle);
  proto::MapBattleStatus& status = battle->status;
  const bool isChallenger = status.challengerroleid() == player.role.id();
  Role* other = world.FindRole(isChallenger ? status.targetroleid() : status.challengerroleid());
  // Nobody plays the other side, so this client's word counts for both teams.
  const bool isAlone = !other || other->IsComrade();
  TakeReport(*status.mutable_challengerteammembers(), report.challengerteammembers(),
             isChallenger || isAlone);
  TakeReport(*status.mutable_enemiesteammembers(), report.enemiesteammembers(),
             !isChallenger || isAlone);
  // If both sides have fallen after one report, the challenger wins, as the enemies are looked at
  // first. Decide removes the battle, so status mustn't be touched after it.
  if (AreDead(status.enemiesteammembers())) return Decide(world, *battle, true);
  if (AreDead(status.challengerteammembers())) return Decide(world, *battle, false);
  if (!isAlone) SendStatus(world, *battle, *other);
}

void OnGiveUpBattle(Player player) {
  Lose(player.world, player.role);
}

// Who has come to rob and can't, goes.
void EndLateBattles(World& world) {
  std::vector<Battle>& running = NoteOf<Battles>(world).running;
  const auto late = std::ranges::find_if(
      running, [&world](const Battle& battle) { return world.Now() >= battle.endsAt; });
  // Ends one battle a call at most, because Decide changes the vector that was just searched; the
  // next call finds the next. The target wins, whatever health is left.
  if (late != running.end()) Decide(world, *late, false);
}

}  // namespace

// The role isn't const because asking may start its new day. The result can exceed
// kChallengesADay, since wins can push made below zero.
int CountChallenges(const World& world, Role& role) {
  return kChallengesADay - ChallengesOf(world, role).made;
}

bool IsInMapBattle(World& world, const Role& role) {
  return FindBattle(world, role) != nullptr;
}

// With Lose as the enter step, a battle still running when its role comes into the world is lost.
// The new day only needs the number sent, as the counts reset themselves when read.
Topic MapBattleTopic() {
  return {.routes = {{EMapBattleChallenge, &OnChallenge},
                     {EMapBattleStatusUpdate, &OnBattleReport},
                     {EMapBattleLoadRoleData, &OnLoadBattleFighter},
                     {EMapBattleGetMapRoleList, &OnList},
                     {EMapBattleGetChallengeValue, &OnGetChallengeValue},
                     {EMapBattleGiveUp, &OnGiveUpBattle}},
          .places = {&kMapBattle},
          .news = {{Notice::kChallenged,
                    [](World& world, Role& role) { return IsInMapBattle(world, role); }}},
          .passTime = &EndLateBattles,
          .beginDay = &OnGetChallengeValue,
          .enter = &Lose};
}

}  // namespace game::server
