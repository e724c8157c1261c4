/*
 * Gathers parties of four for a dungeon. OnJoin puts a role in a party that still has room or
 * starts one, and FindMembers, which runs as time passes, fills the other places with comrades at
 * intervals. The seekers' notes share one Party by shared_ptr, so a change through one is seen by
 * all, and Join and Leave then send it to the members. Once whole, a party stays in each note
 * until its role leaves or joins for another dungeon; HasParty and PartyOf answer from that note.
 */
#include "server/matching.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "core/data/content_templates.h"
#include "server/notes.h"
#include "server/team.h"

namespace game::server {

namespace {

constexpr std::size_t kPartySize = 4;
constexpr std::int64_t kBetweenMembers = kSecond;
constexpr int kDungeonMatch = 2;

// Players who look for company for the same dungeon share it. Once it is whole, each of them fights
// with it for himself.
struct Party {
  int dungeon = 0;
  std::vector<std::int64_t> members;
  std::int64_t nextMemberAt = 0;

  bool IsWhole() const { return members.size() >= kPartySize; }
};
struct Match {
  std::shared_ptr<Party> party;  // none: nobody is looked for
};

void SendMatch(World& world, Role& role) {
  const std::shared_ptr<Party> party = NoteOf<Match>(role).party;
  // Ends here for comrades too: FindMembers only lists their ids, so their own notes hold no
  // party.
  if (!party) return;
  proto::MatchData match;
  match.set_matchtype(kDungeonMatch);
  match.set_matchindex(party->dungeon);
  for (const std::int64_t id : party->members) {
    const Role* member = world.FindRole(id);
    // Values are made for the role that receives them, so each member needs a message of its own.
    if (member) *match.add_teammembervalues() = ValueFor(world, *member, role);
  }
  world.Send(role, party->IsWhole() ? EMatchSuccess : EMatchData, match);
}

void SendToParty(World& world, const Party& party) {
  for (const std::int64_t id : party.members) {
    if (Role* member = world.FindRole(id)) SendMatch(world, *member);
  }
}

void Join(World& world, Party& party, std::int64_t id) {
  party.members.push_back(id);
  // A player who joins also moves this on, so the next comrade comes a full interval after him.
  party.nextMemberAt = world.Now() + kBetweenMembers;
  SendToParty(world, party);
}

void Leave(World& world, Role& role) {
  // The note is emptied first, so the one who leaves gets no update from SendToParty. The local
  // pointer keeps the party alive if he was its last holder. A whole party keeps its list, as the
  // others still use it.
  const std::shared_ptr<Party> party = std::exchange(NoteOf<Match>(role).party, nullptr);
  if (!party || party->IsWhole()) return;
  std::erase(party->members, role.id());
  SendToParty(world, *party);
}

// Roles that nobody plays join one by one.
void FindMembers(World& world) {
  for (auto& [id, role] : world.roles) {
    const std::shared_ptr<Party> party = NoteOf<Match>(role).party;
    if (!party) continue;
    // Whoever has deleted his hero is replaced, unless the fight has begun.
    if (!role.isAway) {
      // Must come before IsWhole is asked: a party of 4 that loses one counts 3 and is filled
      // again below. The members hear of it with the next Join.
      std::erase_if(party->members, [&](std::int64_t member) { return !world.FindRole(member); });
    }
    // A party is met here once for each role that holds it. Join moves nextMemberAt on, so two
    // holders don't bring two comrades in the same pass.
    if (party->IsWhole() || world.Now() < party->nextMemberAt) continue;
    for (const auto& [otherId, other] : world.roles) {
      if (!other.IsComrade() || std::ranges::count(party->members, otherId) > 0) continue;
      Join(world, *party, otherId);
      break;
    }
  }
}

// Of somebody who looks for the same; none when nobody does.
std::shared_ptr<Party> FindParty(World& world, int dungeon) {
  for (auto& [id, role] : world.roles) {
    const std::shared_ptr<Party>& party = NoteOf<Match>(role).party;
    // A party is not found through a holder who isn't present, but another holder who is can still
    // lead to it.
    if (party && party->dungeon == dungeon && !party->IsWhole() && world.IsPresent(role)) {
      return party;
    }
  }
  return nullptr;
}

void OnStatus(Player player) {
  SendMatch(player.world, player.role);
}

void OnJoin(Player player, const proto::Int32Array2Data& kindAndIndex) {
  if (kindAndIndex.values_size() < 2 || kindAndIndex.values(0) != kDungeonMatch) return;
  const int index = kindAndIndex.values(1);
  const DungeonTemplate* dungeon = FindTemplate(player.world.data->dungeonTemplates, index);
  if (!dungeon) return player.client.Tell(Notice::kGone);
  if (dungeon->unlockLevel.Value() > player.role.state().unlock_level()) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  // A reference into the note, so Leave empties it and the lines after fill it. It must be filled
  // before Join, because SendMatch reads the party from the note.
  std::shared_ptr<Party>& party = NoteOf<Match>(player.role).party;
  // Asking again for the same dungeon only repeats the state; without this the role would leave
  // its party and lose its place.
  const bool isCopy = party && party->dungeon == index;
  if (isCopy) return SendMatch(player.world, player.role);
  Leave(player.world, player.role);
  party = FindParty(player.world, index);
  if (!party) party = std::make_shared<Party>(Party{.dungeon = index});
  Join(player.world, *party, player.role.id());
}

void OnCancel(Player player) {
  Leave(player.world, player.role);
  player.client.Send(EMatchCancelList);
}

// The client may show a party that has gone since, or miss who joined it last.
void OnReturn(Player player) {
  if (!NoteOf<Match>(player.role).party) return player.client.Send(EMatchCancelList);
  if (!player.role.isAway) SendMatch(player.world, player.role);
}

// Parties for instant dungeons do not form: no message tells a client of one.
void OnInstantDungeonStatus(Player player) {
  player.client.Send(EInstantDungeonStatus, proto::DungeonState());
}

}  // namespace

void EndMatch(World& world, Role& role) {
  // Without a party the client hears nothing, so callers need not ask first.
  if (!NoteOf<Match>(role).party) return;
  Leave(world, role);
  world.Send(role, EMatchCancelList);
}

bool HasParty(Role& role, int dungeon) {
  const std::shared_ptr<Party> party = NoteOf<Match>(role).party;
  return party && party->IsWhole() && party->dungeon == dungeon;
}

std::vector<Role*> PartyOf(World& world, Role& role) {
  std::vector<Role*> members;
  const std::shared_ptr<Party> party = NoteOf<Match>(role).party;
  // The loop runs over a copy of the ids, an empty one without a party. Ids whose role is gone are
  // left out, so the result may be shorter than the party.
  for (const std::int64_t id : party ? party->members : std::vector<std::int64_t>()) {
    if (Role* member = world.FindRole(id)) members.push_back(member);
  }
  return members;
}

Topic MatchingTopic() {
  return {.routes = {{EMatchStatus, &OnStatus},
                     {EMatchJoinList, &OnJoin},
                     {EMatchCancelList, &OnCancel},
                     {EInstantDungeonStatus, &OnInstantDungeonStatus}},
          .passTime = &FindMembers,
          .welcomeBack = &OnReturn};
}

}  // namespace game::server
