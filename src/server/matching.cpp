#include "server/matching.h"

#include "core/data/content_templates.h"
#include "server/comrades.h"
#include "server/notes.h"
#include "server/team.h"

namespace game::server {

namespace {

constexpr int kPartySize = 4;
constexpr std::int64_t kBetweenMembers = 1000;
constexpr int kDungeonMatch = 2;

struct Match {
  proto::MatchData data;  // no members: nobody is looked for
  std::int64_t nextMemberAt = 0;
};

void SendMatch(World& world, Role& role) {
  const proto::MatchData& match = NoteOf<Match>(role).data;
  if (match.teammembervalues_size() == 0) return;
  const bool isFull = match.teammembervalues_size() >= kPartySize;
  world.Send(role, isFull ? EMatchSuccess : EMatchData, match);
}

bool Contains(const proto::MatchData& match, const Role& role) {
  for (const proto::TeamMemberValue& member : match.teammembervalues()) {
    if (member.statedata().id() == role.id()) return true;
  }
  return false;
}

// Roles that nobody plays join one by one.
void FindMembers(World& world) {
  for (auto& [id, role] : world.roles) {
    Match& match = NoteOf<Match>(role);
    const int members = match.data.teammembervalues_size();
    if (members == 0 || members >= kPartySize || world.Now() < match.nextMemberAt) continue;
    match.nextMemberAt = world.Now() + kBetweenMembers;
    for (const auto& [otherId, other] : world.roles) {
      if (other.accountId != 0 || Contains(match.data, other)) continue;
      *match.data.add_teammembervalues() = ComradeValue(world, other, role);
      SendMatch(world, role);
      break;
    }
  }
}

void OnStatus(Player player) {
  SendMatch(player.world, player.role);
}

void OnJoin(Player player, const proto::Int32Array2Data& kindAndIndex) {
  if (kindAndIndex.values_size() < 2 || kindAndIndex.values(0) != kDungeonMatch) return;
  const DungeonTemplate* dungeon =
      FindTemplate(player.world.data->dungeonTemplates, kindAndIndex.values(1));
  if (!dungeon) return player.client.Tell(Notice::kGone);
  if (dungeon->unlockLevel.Value() > player.role.state().unlock_level()) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  Match& match = NoteOf<Match>(player.role);
  const bool isCopy =
      match.data.teammembervalues_size() > 0 && match.data.matchindex() == kindAndIndex.values(1);
  if (!isCopy) {
    match = {};
    match.data.set_matchtype(kDungeonMatch);
    match.data.set_matchindex(kindAndIndex.values(1));
    *match.data.add_teammembervalues() = MemberValue(player.role);
    match.nextMemberAt = player.world.Now() + kBetweenMembers;
  }
  SendMatch(player.world, player.role);
}

void OnCancel(Player player) {
  NoteOf<Match>(player.role) = {};
  player.client.Send(EMatchCancelList);
}

// Parties for instant dungeons do not form: no message tells a client of one.
void OnInstantDungeonStatus(Player player) {
  player.client.Send(EInstantDungeonStatus, proto::DungeonState());
}

}  // namespace

void EndMatch(World& world, Role& role) {
  Match& match = NoteOf<Match>(role);
  if (match.data.teammembervalues_size() == 0) return;
  match = {};
  world.Send(role, EMatchCancelList);
}

Topic MatchingTopic() {
  return {.routes = {{EMatchStatus, &OnStatus},
                     {EMatchJoinList, &OnJoin},
                     {EMatchCancelList, &OnCancel},
                     {EInstantDungeonStatus, &OnInstantDungeonStatus}},
          .passTime = &FindMembers};
}

}  // namespace game::server
