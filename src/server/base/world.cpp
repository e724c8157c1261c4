/*
 * Keeps a time that does not run backwards, and finds accounts, roles, teams and clients. Roles
 * are tied to their teams and clients by id and looked up anew on each call, so one that is gone
 * yields null or is left out. Messages to a role go through ClientOf and are dropped, not kept,
 * when it has no client.
 */
#include "server/base/world.h"

#include <algorithm>
#include <utility>

namespace game::server {

void Role::SetMap(int index) {
  state().set_mapindex(index);
  data.mutable_mapdata()->set_mapindex(index);
  position.reset();
}

World::World(const std::vector<Topic>& topics, std::unique_ptr<DataTemplate> templates, Clock clock,
             std::uint64_t seed)
    : topics(topics), data(std::move(templates)), random(seed), clock_(std::move(clock)) {}

std::int64_t World::Now() const {
  const std::int64_t now = clock_();
  // When the clock falls back, the gap is added on: after 1000, a clock at 400 sets ahead_ to 600
  // and still gives 1000, and at 500 it gives 1100. Once the clock itself has caught up with
  // lastNow_, the gap is dropped.
  ahead_ = now < lastNow_ ? std::max(ahead_, lastNow_ - now) : 0;
  return lastNow_ = now + ahead_;
}

bool World::IsDue(std::int64_t& moment, std::int64_t wait) const {
  // Brings a moment that lies too far ahead closer: at 10000 with a wait of 5000, 90000 becomes
  // 15000. An earlier one is left alone, so it stays due until the caller sets a later one.
  moment = std::min(moment, Now() + wait);
  return Now() >= moment;
}

std::int64_t World::NextNumber() {
  // Follows the time but never repeats: two calls at 5000 give 5000 and 5001 if the last number
  // was lower.
  return lastNumber = std::max(lastNumber + 1, Now());
}

Account* World::FindAccount(std::int64_t id, std::int64_t pass) {
  const auto found = accounts.find(id);
  if (found == accounts.end()) return nullptr;
  Account& account = found->second;
  const bool isGood = account.pass == pass || std::ranges::count(account.formerPasses, pass) > 0;
  return isGood ? &account : nullptr;
}

Role* World::FindRole(std::int64_t id) {
  const auto found = roles.find(id);
  return found != roles.end() ? &found->second : nullptr;
}

// Without those that were deleted.
std::vector<Role*> World::Find(const std::set<std::int64_t>& ids) {
  std::vector<Role*> found;
  found.reserve(ids.size());
  for (const std::int64_t id : ids) {
    if (Role* role = FindRole(id)) found.push_back(role);
  }
  return found;
}

std::vector<Role*> World::AwakeRoles() {
  return Find(awake);
}

std::vector<Role*> World::RolesOf(const Account& account) {
  std::vector<Role*> found;
  for (auto& [id, role] : roles) {
    if (role.accountId == account.id) found.push_back(&role);
  }
  return found;
}

std::vector<Role*> World::TeamOf(Role& role) {
  // A team's id is the role id of its leader, whose role holds the set of members.
  const Role* leader = FindRole(role.state().teamid());
  if (!leader) return {&role};
  std::vector<Role*> members = Find(leader->team);
  // Puts the leader first and leaves the others by rising id: 3, 7, 9 under leader 7 become 7, 3,
  // 9.
  std::ranges::stable_partition(members, [leader](const Role* member) { return member == leader; });
  return members;
}

void World::SetTeam(Role& role, std::int64_t team) {
  // Has to come before set_teamid, which overwrites the id that leads to the former leader.
  if (Role* former = FindRole(role.state().teamid())) former->team.erase(role.id());
  role.state().set_teamid(team);
  if (Role* leader = FindRole(team)) leader->team.insert(role.id());
}

Client* World::ClientOf(const Role& role) const {
  const auto found = std::ranges::find(clients, role.id(), &Client::roleId);
  return found != clients.end() ? *found : nullptr;
}

bool World::IsPresent(const Role& role) const {
  const Client* client = ClientOf(role);
  return role.IsComrade() || (client && client->isInWorld);
}

bool World::IsSilent(const Role& role) const {
  return Now() - role.heardAt >= 60 * kSecond;
}

bool World::IsHeard(const Role& role) const {
  constexpr std::int64_t kBetweenWords = 6 * kSecond;  // a client says something every five
  const Client* client = ClientOf(role);
  return client && client->isInWorld && Now() - role.heardAt < kBetweenWords;
}

void World::Send(const Role& role, std::int32_t id,
                 const google::protobuf::MessageLite& body) const {
  if (Client* client = ClientOf(role)) client->Send(id, body);
}

void World::Send(const Role& role, std::int32_t id) const {
  if (Client* client = ClientOf(role)) client->Send(id);
}

void World::Tell(const Role& role, Notice notice) const {
  if (Client* client = ClientOf(role)) client->Tell(notice);
}

void World::SendToAll(std::int32_t id, const google::protobuf::MessageLite& body) const {
  for (Client* client : clients) {
    if (client->isInWorld) client->Send(id, body);
  }
}

}  // namespace game::server
