/*
 * Draws opponents, hands both sides to the client and, for ranked duels, books the points that
 * follow from its report. A ranked duel lives in the role's RankedDuel note from StartRankedDuel
 * until Decide, which settles it once: by a report, by the deadline, on entering the game or at
 * the start of the next one. Attempts are not a counter but a point in time that moves forward.
 * The names in Rating wait there until their player can be told. Friendly duels keep just the ids
 * of both sides and touch neither points nor attempts; OnLoadFighter gives out a fighter's values
 * by id.
 */
#include "server/fights/duels.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <string>
#include <utility>

#include "core/rules.h"
#include "engine/text/format.h"
#include "engine/text/markup.h"
#include "proto/meanings.h"
#include "server/base/members.h"
#include "server/base/notes.h"
#include "server/base/places.h"

namespace game::server {

namespace {

// What one side gains the other loses, except where a score would fall below 0.
constexpr int kStake = 25;  // points for one duel
constexpr std::size_t kRanked = 50;
constexpr std::size_t kLikelyOpponents = 3;

// Measured on the clock of world.Now(), while attempts go by world.DeviceTime(); the two must not
// be mixed.
constexpr std::int64_t kLongestDuel = 600 * kSecond;

struct Rating {
  static constexpr char kName[] = "rating";
  int score = 1000;
  // The default of 0 lies so far back that a new role starts with kMostDuelTries attempts.
  std::int64_t attemptsFrom = 0;  // Unix seconds from which they add up
  // Of whom its player has not heard yet.
  std::string opponent;  // whom the role has fought
  // One name each: of several duels before the player is told, the last one is announced.
  std::string rival;     // who has fought its double
  FIELDS(score, attemptsFrom, opponent, rival)
};

// The duel whose result is awaited.
struct RankedDuel {
  static constexpr char kName[] = "rankedDuel";
  proto::PkData data;  // its id is 0 without one
  std::int64_t endsAt = 0;
  FIELDS(data, endsAt)
};

struct FriendDuel {
  static constexpr char kName[] = "friendDuel";
  proto::FriendPkData data;  // nobody is in it without one
  FIELDS(data)
};

using Side = std::vector<Role*>;

int TierOf(const Role& role) {
  return GetDuelTier(role.state().unlock_level());
}

// Roles that nobody plays have a place in each.
bool IsInTier(const Role& role, int tier) {
  return role.IsComrade() || TierOf(role) == tier;
}

// Never in the future, where a clock that ran ahead may have left it.
std::int64_t& AttemptsFrom(const World& world, Role& role) {
  // A reference into the note, so that SpendAttempt can write through it.
  std::int64_t& from = NoteOf<Rating>(role).attemptsFrom;
  return from = std::min(from, world.DeviceTime() / kSecond);
}

// Gives the whole attempts that have gathered, up to kMostDuelTries. Were kDuelTryTime 600 and the
// most 5, then 1300 seconds would make 1300 / 600 = 2 attempts, and 9000 seconds would make 5
// instead of 15.
std::int64_t CountAttempts(const World& world, Role& role) {
  const std::int64_t passed = world.DeviceTime() / kSecond - AttemptsFrom(world, role);
  return std::min<std::int64_t>(passed / kDuelTryTime, kMostDuelTries);
}

// Needs at least one attempt. It first pulls the start up to where a full stock begins, or a long
// absence would leave more than the maximum to spend. With 600 and 5 as above and 9000 seconds
// passed, the start moves to 3000 seconds ago and then to 2400, which leaves 4. The part of an
// attempt that has already gathered is kept.
void SpendAttempt(const World& world, Role& role) {
  std::int64_t& from = AttemptsFrom(world, role);
  from =
      std::max(from, world.DeviceTime() / kSecond - kMostDuelTries * kDuelTryTime) + kDuelTryTime;
}

// --- For points.

void OnRanking(Player player, const proto::Int32Data& wanted) {
  World& world = player.world;
  // Keeps tier - 1 a valid index below: 0 or less asks for the first tier, too high a number for
  // the last.
  const int tier = std::clamp<int>(wanted.value(), 1, std::size(kDuelTiers));
  std::vector<Role*> ranked;
  for (auto& [id, role] : world.roles) {
    if (IsInTier(role, tier)) ranked.push_back(&role);
  }
  // Equal scores stay in the order of world.roles.
  std::ranges::stable_sort(ranked, std::greater(),
                           [](Role* role) { return NoteOf<Rating>(*role).score; });
  ranked.resize(std::min(ranked.size(), kRanked));
  proto::PkRankData ranking;
  for (Role* role : ranked) {
    const int level = kDuelTiers[tier - 1].from;
    ranking.add_name(role->state().name());
    // A comrade belongs to every tier, so it is shown with the level at which this one begins.
    ranking.add_soulpower(role->IsComrade() ? level : role->state().unlock_level());
    ranking.add_score(NoteOf<Rating>(*role).score);
  }
  proto::PkRoleStatus& own = *ranking.mutable_pkrolestatus();
  own.set_roleid(player.role.id());
  own.set_tier(TierOf(player.role));
  own.set_score(NoteOf<Rating>(player.role).score);
  own.set_challengetime(AttemptsFrom(world, player.role));
  player.client.Send(EPkStatus, ranking);
}

// One of those with about as many points, those whom somebody plays first, and others to make the
// sides even.
Side FindOpponents(World& world, Role& role, const Side& own) {
  Side found;
  for (auto& [id, other] : world.roles) {
    // The role itself is kept out through own, which therefore has to contain it.
    if (std::ranges::count(own, &other) == 0 && IsInTier(other, TierOf(role))) {
      found.push_back(&other);
    }
  }
  const int score = NoteOf<Rating>(role).score;
  std::ranges::stable_sort(found, {}, [score](Role* other) {
    // The distance in points counts first, and at equal distance false sorts before true. For a
    // role with 1000 points, a played role at 990 comes before a comrade at 1010.
    return std::pair(std::abs(NoteOf<Rating>(*other).score - score), other->IsComrade());
  });
  if (found.empty()) return found;
  const std::size_t likely = std::min(found.size(), kLikelyOpponents);
  std::swap(found[0],
            found[static_cast<std::size_t>(world.random.Whole(0, static_cast<int>(likely)))]);
  // This may leave fewer than own has; StartRankedDuel fills the gaps with strangers.
  found.resize(std::min(found.size(), own.size()));
  return found;
}

// Where nobody else is left, somebody comes who is like the one that he meets and has no points to
// lose.
void MakeStranger(proto::RoleStateData& role, std::size_t place) {
  constexpr std::int64_t kFirstId = 2001;
  constexpr const char* kNames[] = {"Rook", "Fern", "Sorrel", "Burr"};
  role.set_id(kFirstId + static_cast<std::int64_t>(place));
  role.set_name(kNames[place % std::size(kNames)]);
  role.clear_guildname();
}

// Without an awaited duel this returns at once, so callers need not check and a second call
// changes nothing. Each score stops at 0: when a role with 1000 points beats one with 10, they end
// at 1025 and 0.
void Decide(World& world, Role& role, bool isWon) {
  RankedDuel& duel = NoteOf<RankedDuel>(role);
  if (duel.data.pkid() == 0) return;
  const int gain = isWon ? kStake : -kStake;
  const auto add = [](Role& role, int points) {
    int& score = NoteOf<Rating>(role).score;
    score = std::max(score + points, 0);
  };
  add(role, gain);
  NoteOf<Rating>(role).opponent = duel.data.enemyteammembervalues(0).statedata().name();
  if (Role* opponent = world.FindRole(duel.data.targetroleid())) {
    add(*opponent, -gain);
    NoteOf<Rating>(*opponent).rival = role.state().name();
  }
  // This comes last, since the lines above still read the name and the id from it. It sets pkid
  // back to 0.
  duel = {};
}

// The last duel is settled first, because its note is overwritten here and because FindOpponents
// has to compare up-to-date scores. That also empties the lists in the note, so the members added
// below start at place 0. own must not be empty, as the first enemy becomes the target.
void StartRankedDuel(World& world, Role& role, const Side& own) {
  Decide(world, role, false);  // one that he has left
  const Side opponents = FindOpponents(world, role, own);
  SpendAttempt(world, role);
  RankedDuel& ranked = NoteOf<RankedDuel>(role);
  ranked.endsAt = world.Now() + kLongestDuel;
  proto::PkData& duel = ranked.data;
  duel.set_pkid(world.NextNumber());
  for (std::size_t i = 0; i < own.size(); ++i) {
    *duel.add_ownteammembervalues() = ValueFor(world, *own[i], role);
    // With three in own and one opponent found, place 0 gets that opponent. Places 1 and 2 get
    // copies of own[1] and own[2], which MakeStranger turns into Fern with id 2002 and Sorrel with
    // id 2003.
    const bool isStranger = i >= opponents.size();
    proto::TeamMemberValue& enemy = *duel.add_enemyteammembervalues();
    enemy = ValueFor(world, isStranger ? *own[i] : *opponents[i], role);
    if (isStranger) MakeStranger(*enemy.mutable_statedata(), i);
  }
  duel.set_targetroleid(duel.enemyteammembervalues(0).statedata().id());
  duel.set_targetrolescore(NoteOf<Rating>(opponents.empty() ? role : *opponents[0]).score);
}

// Sends the duel as it was drawn, so coming back to it brings the same opponents.
bool ShowRankedDuel(World& world, Role& role) {
  const proto::PkData& duel = NoteOf<RankedDuel>(role).data;
  if (duel.pkid() == 0) return false;
  SendState(world, role, EPk, duel);
  return true;
}

// Whoever leaves it may still tell how it has ended.
constexpr Place kRankedDuel = {.name = RankedDuel::kName, .show = &ShowRankedDuel};

// Meant for a role with less than one attempt: the time left then lies between 1 and kDuelTryTime
// seconds. 125 seconds read as 2:05.
void TellNextAttempt(Player player) {
  const std::int64_t next = AttemptsFrom(player.world, player.role) + kDuelTryTime;
  const std::int64_t left = next - player.world.DeviceTime() / kSecond;
  player.client.Tell(engine::Format(player.client.Word("次数已用完，{0}后恢复一次"),
                                    engine::Format("{0}:{1:00}", left / 60, left % 60)));
}

void OnPk(Player player, const proto::Int32Data& way) {
  World& world = player.world;
  Role& role = player.role;
  const bool isUnderWay = IsAt(role, kRankedDuel) && NoteOf<RankedDuel>(role).data.pkid() != 0;
  // Going back to a duel costs no attempt, so this comes before the checks that a new one has to
  // pass.
  if (isUnderWay) return Lead(world, role, kRankedDuel);
  if (TierOf(role) == 0) return player.client.Tell(Notice::kConditionUnmet);
  if (CountAttempts(world, role) < 1) return TellNextAttempt(player);
  // The attempt is spent in StartRankedDuel, so not before this callback runs. The team is looked
  // up then, too.
  Lead(world, role, kRankedDuel, [&world, &role, isWithTeam = way.value() == kTeamDuel] {
    StartRankedDuel(world, role, isWithTeam ? world.TeamOf(role) : Side{&role});
  });
}

void OnPkResult(Player player, const proto::Int64Array2Data& idAndWon) {
  if (idAndWon.values_size() < 2) return;
  // A late report of an earlier duel carries another number and counts for nothing. Without a duel
  // a reported 0 matches, but Decide turns it away.
  const bool isAwaited = idAndWon.values(0) == NoteOf<RankedDuel>(player.role).data.pkid();
  if (isAwaited) Decide(player.world, player.role, idAndWon.values(1) == 1);
}

// The names stay in the note until the client is heard, and each is cleared once announced. The
// points shown are those of this moment, not those right after the duel.
void TellOfDuels(World& world, Role& role) {
  if (!world.IsHeard(role)) return;
  Client* client = world.ClientOf(role);
  Rating& rating = NoteOf<Rating>(role);
  const auto tell = [&](std::string& name, std::string_view text) {
    if (name.empty()) return;
    client->Announce(engine::Format(client->Word(text), engine::Inert(name), rating.score));
    name.clear();
  };
  tell(rating.opponent, "你与{0}决斗。竞技场积分：{1}");
  tell(rating.rival, "{0}与你的分身决斗。竞技场积分：{1}");
}

void EndLateDuel(World& world, Role& role) {
  // Without a duel endsAt is 0 and this is due on every call; Decide then does nothing.
  if (world.Now() >= NoteOf<RankedDuel>(role).endsAt) Decide(world, role, false);
}

// --- With friends.

bool ShowFriendDuel(World& world, Role& role) {
  const proto::FriendPkData& duel = NoteOf<FriendDuel>(role).data;
  if (duel.ownteam().empty()) return false;
  SendState(world, role, EFriendPk, duel);
  return true;
}

constexpr Place kFriendDuel = {
    .name = FriendDuel::kName, .show = &ShowFriendDuel, .isForTheIdle = true};

void StartDuel(Player player, const Side& own, const Side& friends) {
  proto::FriendPkData duel;
  for (const Role* member : own) duel.add_ownteam(member->id());
  for (const Role* member : friends) duel.add_friendteam(member->id());
  // The callback holds its own copy of duel, and the note changes only when it runs.
  Lead(player.world, player.role, kFriendDuel,
       [&role = player.role, duel] { NoteOf<FriendDuel>(role).data = duel; });
}

void OnDuel(Player player, const proto::Int64Data& target) {
  Role* other = player.world.FindRole(target.value());
  if (!other || other == &player.role) return player.client.Tell(Notice::kGone);
  StartDuel(player, {&player.role}, {other});
}

void OnTeamDuel(Player player, const proto::Int64Data& target) {
  Role* other = player.world.FindRole(target.value());
  if (!other) return player.client.Tell(Notice::kGone);
  const Side own = player.world.TeamOf(player.role);
  // Otherwise the same roles would stand on both sides.
  if (std::ranges::count(own, other) > 0) return player.client.Tell(Notice::kConditionUnmet);
  StartDuel(player, own, player.world.TeamOf(*other));
}

// Its beginning may have crossed with a request for the way home, which the client has forgotten
// since.
void OnLoadFighter(Player player, const proto::Int64Data& id) {
  if (IsOnOwnMap(player.role)) Lead(player.world, player.role, kFriendDuel);
  Hear(player.world, player.role, kFriendDuel);
  const Role* fighter = player.world.FindRole(id.value());
  if (!fighter) return player.client.Tell(Notice::kGone);
  player.client.Send(ELoadRoleBattleData, ValueFor(player.world, *fighter, player.role));
}

}  // namespace

Topic DuelTopic() {
  return {.routes = {{EPk, &OnPk, When::kInPeace},
                     {EPkResult, &OnPkResult},
                     {EPkStatus, &OnRanking},
                     {EFriendPk, &OnDuel, When::kInPeace},
                     {EFriendTeamPk, &OnTeamDuel, When::kInPeace},
                     {ELoadRoleBattleData, &OnLoadFighter}},
          .places = {&kRankedDuel, &kFriendDuel},
          .passTimeFor =
              [](World& world, Role& role) {
                // Before TellOfDuels, so that a duel lost by time is announced in the same pass.
                EndLateDuel(world, role);
                TellOfDuels(world, role);
              },
          // Whoever ends the game in the middle of one has lost it.
          .enter = [](World& world, Role& role) { Decide(world, role, false); }};
}

}  // namespace game::server
