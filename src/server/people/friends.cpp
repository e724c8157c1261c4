/*
 * Keeps two lists for each role, friends and blocked, in a saved note, and answers requests about
 * them. Access goes through FriendsOf, which fills the friends on first use and drops those whose
 * roles no longer exist. Friendship is one-sided: adding somebody changes only the list of the one
 * who asks. Chat uses HasBlocked to leave out listeners, and TellFriends announces a role to those
 * who have it in their list.
 */
#include "server/people/friends.h"

#include <algorithm>

#include "server/base/members.h"
#include "server/base/notes.h"
#include "server/base/pages.h"
#include "server/people/guilds.h"

namespace game::server {

namespace {

struct Friends {
  static constexpr char kName[] = "friends";
  bool hasBegun = false;  // everybody begins with those whom nobody plays
  std::vector<std::int64_t> friends;
  std::vector<std::int64_t> blocked;
  FIELDS(hasBegun, friends, blocked)
};

// Returns the saved record itself, so what callers change in it stays.
Friends& FriendsOf(World& world, Role& role) {
  Friends& known = NoteOf<Friends>(role);
  if (!known.hasBegun) {
    // Saved with the lists, so comrades whom the player removes later aren't added again.
    known.hasBegun = true;
    for (const auto& [id, other] : world.roles) {
      if (other.IsComrade()) known.friends.push_back(id);
    }
  }
  // OnFriendList relies on this when it uses FindRole without a check. The blocked list isn't
  // trimmed, which is why OnBlackList does check.
  std::erase_if(known.friends, [&](std::int64_t id) { return !world.FindRole(id); });
  return known;
}

bool Has(const std::vector<std::int64_t>& roles, std::int64_t id) {
  return std::ranges::count(roles, id) > 0;
}

void OnFriendList(Player player, const proto::Int32Data& wanted) {
  const auto& friends = FriendsOf(player.world, player.role).friends;
  // The client counts pages from 1 and FindPage from 0: a wish for 3 becomes 2, while 0 or a
  // negative number becomes the first page.
  const Page page = FindPage(friends.size(), std::max(wanted.value(), 1) - 1);
  proto::FriendListData list;
  list.set_pageindex(page.number + 1);
  list.set_pagemax(page.count);
  list.set_version(player.world.NextNumber());
  for (std::size_t i = page.first; i < page.end; ++i) {
    const Role& role = *player.world.FindRole(friends[i]);
    proto::FriendValue& value = *list.add_friendvalues();
    value.set_roleid(role.id());
    value.set_rolelevel(role.MeasureFor(player.role).state().level());
    value.set_rolejobindex(role.state().jobid());
    value.set_roleskinindex(role.state().skinindex());
    value.set_rolename(role.state().name());
    value.set_isonline(player.world.IsPresent(role));
  }
  player.client.Send(EGetFriendList, list);
}

void OnAddFriend(Player player, const proto::Int64Data& id) {
  if (!player.world.FindRole(id.value())) return player.client.Tell(Notice::kGone);
  auto& friends = FriendsOf(player.world, player.role).friends;
  // Adding oneself or somebody who is in the list already changes nothing, and is still answered
  // as done.
  if (id.value() == player.role.id() || Has(friends, id.value())) {
    return player.client.Tell(Notice::kDone);
  }
  friends.push_back(id.value());
  player.client.Send(ERemoveFriend);  // the list has changed
  player.client.Tell(Notice::kDone);
}

void OnRemoveFriend(Player player, const proto::Int64Data& id) {
  // Nothing happens to the list if the id isn't in it; the answers are the same.
  std::erase(FriendsOf(player.world, player.role).friends, id.value());
  player.client.Send(ERemoveFriend);
  player.client.Tell(Notice::kDone);
}

void OnBlackList(Player player) {
  proto::RoleFriendList list;
  for (const std::int64_t id : FriendsOf(player.world, player.role).blocked) {
    const Role* role = player.world.FindRole(id);
    if (!role) continue;
    proto::RoleFriendValue& value = *list.add_rolefriendvalues();
    value.set_roleid(id);
    value.set_rolename(role->state().name());
  }
  player.client.Send(EGetBlackList, list);
}

// Blocks, and lifts it again.
void OnBlock(Player player, const proto::Int64Data& id) {
  auto& blocked = FriendsOf(player.world, player.role).blocked;
  // If erasing removed something, the role was blocked and the request has lifted it. Only when
  // nothing was removed is the id added, and only for a role that exists.
  if (std::erase(blocked, id.value()) == 0 && player.world.FindRole(id.value())) {
    blocked.push_back(id.value());
  }
  player.client.Tell(Notice::kDone);
}

void OnCheckBlocked(Player player, const proto::Int64Data& id) {
  // The id comes back only if it is blocked; otherwise nothing is sent.
  if (Has(FriendsOf(player.world, player.role).blocked, id.value())) {
    player.client.Send(ECheckBlack, id);
  }
}

void OnCheckOther(Player player, const proto::Int64Data& id) {
  const Role* role = player.world.FindRole(id.value());
  if (!role) return player.client.Tell(Notice::kGone);
  proto::OtherPlayerInfo info;
  *info.mutable_teammembervalue() = ValueFor(player.world, *role, player.role);
  // Friendship is read from the list of the one who asks, not from the list of the role he looks
  // at.
  info.set_isfriend(Has(FriendsOf(player.world, player.role).friends, id.value()));
  info.set_isinviteguild(CanInvite(player.world, player.role, *role));
  player.client.Send(ECheckOtherPlayerInfo, info);
}

}  // namespace

// Looks in the list of the first role: whether the second has blocked the first plays no part.
bool HasBlocked(World& world, Role& role, const Role& other) {
  return Has(FriendsOf(world, role).blocked, other.id());
}

void TellFriends(World& world, const Role& role) {
  proto::StringArrayData name;
  name.add_values(role.state().name());
  for (Role* other : world.AwakeRoles()) {
    // Comrades are awake too but have no player to tell, so their lists aren't even made here.
    if (other->IsComrade() || !world.IsPresent(*other)) continue;
    if (Has(FriendsOf(world, *other).friends, role.id())) {
      world.Send(*other, EServerFriendOnline, name);
    }
  }
}

Topic FriendTopic() {
  return {.routes = {{EGetFriendList, &OnFriendList},
                     {EAddFriend, &OnAddFriend},
                     {ERemoveFriend, &OnRemoveFriend},
                     {EGetBlackList, &OnBlackList},
                     {EAddBlack, &OnBlock},
                     {ECheckBlack, &OnCheckBlocked},
                     {ECheckOtherPlayerInfo, &OnCheckOther}}};
}

}  // namespace game::server
