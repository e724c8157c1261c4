#include "server/people/matching.h"

#include <algorithm>
#include <iterator>
#include <memory>
#include <utility>

#include "core/data/content_templates.h"
#include "core/rules.h"
#include "proto/meanings.h"
#include "server/base/members.h"
#include "server/base/notes.h"
#include "server/base/places.h"

namespace game::server {

namespace {

constexpr std::int64_t kBetweenMembers = kSecond;

// Players who look for company for the same dungeon share it. Once it is whole, each of them fights
// with it for himself. Mates of theirs come along as into any fight, wherever their players are.
struct Party {
  int dungeon = 0;
  std::vector<std::int64_t> members;
  std::int64_t nextMemberAt = 0;

  bool IsWhole() const { return members.size() >= kTeamSize; }
  bool Has(const Role* role) const { return std::ranges::count(members, role->id()) > 0; }
  bool HasAll(const std::vector<Role*>& roles) const {
    return std::ranges::all_of(roles, [this](const Role* role) { return Has(role); });
  }
  FIELDS(dungeon, members)
};
struct Match {
  static constexpr char kName[] = "match";
  std::shared_ptr<Party> party;  // none: nobody is looked for
  bool mustRepeat = false;       // his line was lost: he is told again, but not in a fight

  Match() = default;
  // To be saved: the party may go on meanwhile.
  Match(const Match& other)
      : party(other.party ? std::make_shared<Party>(*other.party) : nullptr),
        mustRepeat(other.mustRepeat) {}
  Match(Match&&) = default;

  // Only a whole party outlasts the server: it may be in the dungeon.
  template <class F>
  void Fields(F&& visit) {
    Party whole = party && party->IsWhole() ? *party : Party();
    visit("party", whole);
    if (!party && whole.IsWhole()) party = std::make_shared<Party>(whole);
  }
};

// To those who look for it themselves.
void SendToParty(World& world, const Party& party) {
  for (const std::int64_t id : party.members) {
    Role* member = world.FindRole(id);
    if (member && NoteOf<Match>(*member).party.get() == &party) SendMatch(world, *member);
  }
}

void Add(World& world, Party& party, const Role& role) {
  party.members.push_back(role.id());
  party.nextMemberAt = world.Now() + kBetweenMembers;
  SendToParty(world, party);
}

void LeaveParty(World& world, Role& role) {
  const std::shared_ptr<Party> party = std::exchange(NoteOf<Match>(role).party, nullptr);
  if (!party || party->IsWhole()) return;
  std::erase(party->members, role.id());
  SendToParty(world, *party);
}

// Those of his team who are played, himself among them.
std::vector<Role*> MatesOf(World& world, Role& role) {
  std::vector<Role*> mates = world.TeamOf(role);
  std::erase_if(mates, [&world](const Role* mate) { return world.IsSilent(*mate); });
  return mates;
}

// The one that a mate has found for them all. Only who plays alone joins strangers, as long as they
// have room.
std::shared_ptr<Party> FindParty(World& world, Role& role, int dungeon) {
  const std::vector<Role*> mates = MatesOf(world, role);
  for (Role* other : world.AwakeRoles()) {
    const std::shared_ptr<Party>& party = NoteOf<Match>(*other).party;
    if (!party || party->dungeon != dungeon) continue;
    const bool isMate = std::ranges::count(mates, other) > 0;
    const bool isOpen = isMate ? party->HasAll(mates)
                               : mates.size() == 1 && !party->IsWhole() && world.IsPresent(*other);
    if (isOpen) return party;
  }
  return nullptr;
}

// Mates who look for the same, but have found others, come over, and the comrades among these stay
// as long as there is room.
std::shared_ptr<Party> BeginParty(World& world, Role& role, int dungeon) {
  const auto party = std::make_shared<Party>();
  party->dungeon = dungeon;
  party->nextMemberAt = world.Now() + kBetweenMembers;
  std::vector<std::int64_t> found;
  for (Role* mate : MatesOf(world, role)) {
    party->members.push_back(mate->id());
    const std::shared_ptr<Party> former = NoteOf<Match>(*mate).party;
    if (!former || former->dungeon != dungeon || !IsOnOwnMap(*mate)) continue;
    std::ranges::copy(former->members, std::back_inserter(found));
    LeaveParty(world, *mate);
    NoteOf<Match>(*mate).party = party;
  }
  for (const std::int64_t id : found) {
    const Role* other = world.FindRole(id);
    if (other && other->IsComrade() && !party->Has(other) && !party->IsWhole()) {
      party->members.push_back(id);
    }
  }
  SendToParty(world, *party);
  return party;
}

void Look(World& world, Role& role, int dungeon) {
  std::shared_ptr<Party> party = FindParty(world, role, dungeon);
  if (!party) party = BeginParty(world, role, dungeon);
  if (NoteOf<Match>(role).party == party) return;
  LeaveParty(world, role);
  NoteOf<Match>(role).party = party;
  if (party->Has(&role)) return SendMatch(world, role);
  Add(world, *party, role);
}

void RepeatIfLost(World& world, Role& role) {
  if (std::exchange(NoteOf<Match>(role).mustRepeat, false)) SendMatch(world, role);
}

// Somebody else takes the place of a deleted hero.
void ForgetDeleted(World& world, Party& party) {
  std::erase_if(party.members, [&](std::int64_t member) { return !world.FindRole(member); });
}

bool MissesMates(World& world, Role& role, const Party& party) {
  return !world.IsSilent(role) && !party.HasAll(MatesOf(world, role));
}

// The rest of the role's team comes first, then those whom nobody plays.
void AddNext(World& world, Role& role, Party& party) {
  std::vector<Role*> others = world.TeamOf(role);
  std::ranges::copy_if(world.AwakeRoles(), std::back_inserter(others), &Role::IsComrade);
  const auto next =
      std::ranges::find_if(others, [&](const Role* other) { return !party.Has(other); });
  if (next != others.end()) Add(world, party, **next);
}

void FindMembers(World& world) {
  const std::int64_t now = world.Now();  // the same for all: a mate of the first comes first
  for (Role* role : world.AwakeRoles()) {
    const std::shared_ptr<Party> party = NoteOf<Match>(*role).party;
    if (!party) continue;
    if (IsOnOwnMap(*role)) {  // else the fight has begun
      RepeatIfLost(world, *role);
      ForgetDeleted(world, *party);
      if (MissesMates(world, *role, *party)) {  // who have joined his team since
        Look(world, *role, party->dungeon);
        continue;
      }
    }
    if (!party->IsWhole() && now >= party->nextMemberAt) AddNext(world, *role, *party);
  }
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
  World& world = player.world;
  Role& role = player.role;
  const std::shared_ptr<Party> former = NoteOf<Match>(role).party;
  const bool isCopy = former && former->dungeon == index;
  if (isCopy) return SendMatch(world, role);
  Look(world, role, index);
}

void OnCancel(Player player) {
  LeaveParty(player.world, player.role);
  player.client.Send(EMatchCancelList);
}

// The client may show a party that has gone since, or miss who joined it last.
void OnReturn(Player player) {
  if (!NoteOf<Match>(player.role).party) return player.client.Send(EMatchCancelList);
  NoteOf<Match>(player.role).mustRepeat = true;
}

// Parties for instant dungeons do not form: no message tells a client of one.
void OnInstantDungeonStatus(Player player) {
  player.client.Send(EInstantDungeonStatus, proto::DungeonState());
}

}  // namespace

void SendMatch(World& world, Role& role) {
  const std::shared_ptr<Party> party = NoteOf<Match>(role).party;
  if (!party) return;
  proto::MatchData match;
  match.set_matchtype(kDungeonMatch);
  match.set_matchindex(party->dungeon);
  for (const std::int64_t id : party->members) {
    const Role* member = world.FindRole(id);
    if (member) *match.add_teammembervalues() = ValueFor(world, *member, role);
  }
  world.Send(role, party->IsWhole() ? EMatchSuccess : EMatchData, match);
}

void EndMatch(World& world, Role& role) {
  if (!NoteOf<Match>(role).party) return;
  LeaveParty(world, role);
  world.Send(role, EMatchCancelList);
}

bool HasParty(Role& role, int dungeon) {
  const std::shared_ptr<Party> party = NoteOf<Match>(role).party;
  return party && party->IsWhole() && party->dungeon == dungeon;
}

std::vector<Role*> PartyOf(World& world, Role& role) {
  std::vector<Role*> members;
  const std::shared_ptr<Party> party = NoteOf<Match>(role).party;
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
