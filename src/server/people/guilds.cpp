/*
 * Runs the guilds, which live in one saved note of the world, keyed by guild id. Handlers find the
 * player's guild by searching the member lists with FindGuild, check his office, change the guild
 * and send its page anew through RenewGuild. Joining and leaving go through Join and Leave, which
 * keep the guild's name in the role's state in step with the member list. A role is in one guild
 * at most, which OnCreate and OnJoinGuild check before they call Join. Whether a player's page may
 * be renewed is noted per role in GuildPage.
 */
#include "server/people/guilds.h"

#include <algorithm>

#include "core/rules.h"
#include "engine/text/texts.h"
#include "proto/meanings.h"
#include "proto/numbers.h"
#include "server/base/members.h"
#include "server/base/news.h"
#include "server/base/notes.h"
#include "server/base/pages.h"
#include "server/hero/inventory.h"
#include "server/people/invitation.h"

namespace game::server {

namespace {

// The sum in today counts only while day is the present day. It isn't cleared at midnight:
// OnDonate resets it at the next gift, and OnMembers shows 0 until then.
struct Member {
  std::int64_t joined = 0;  // seconds, as the client wants it
  std::int64_t contribution = 0;
  std::int64_t day = 0;
  std::int64_t today = 0;  // given on that day
  FIELDS(joined, contribution, day, today)
};

// The leader is also in members but not in managers; OnHandOver and Forget take a new leader out
// of the managers.
struct Guild {
  std::string name;
  std::string notice;
  std::int64_t leader = 0;
  std::vector<std::int64_t> managers;
  std::map<std::int64_t, Member> members;
  int level = 1;
  std::int64_t exp = 0;

  // Level 1 has 24 places, level 2 has 28.
  std::size_t Slots() const { return 20 + 4 * static_cast<std::size_t>(level); }
  bool IsManager(std::int64_t role) const { return std::ranges::count(managers, role) > 0; }
  bool Leads(std::int64_t role) const { return role == leader || IsManager(role); }
  FIELDS(name, notice, leader, managers, members, level, exp)
};

struct Guilds {
  static constexpr char kName[] = "guilds";
  std::map<std::int64_t, Guild> guilds;
  FIELDS(guilds)
};

struct GuildInvitations : Invitations {};
// Without a kName this isn't saved, so after a restart WhyOutOfGuild gives the default reason
// again.
struct Farewell {
  Notice reason = Notice::kOutOfGuild;
};
// Whether the player has had the guild's page since he began the game.
struct GuildPage {
  static constexpr char kName[] = "guildPage";
  bool isKnown = false;
  FIELDS(isKnown)
};
struct Welcome {
  std::int64_t askedAt = 0;  // by those whom nobody plays
};

// Those whom nobody plays have founded the first one.
std::map<std::int64_t, Guild>& GuildsOf(World& world) {
  auto& guilds = NoteOf<Guilds>(world).guilds;
  // The first guild is founded whenever there is none, so also after the last one has been
  // disbanded.
  if (!guilds.empty()) return guilds;
  Guild first{.name = "Acorn Club", .notice = "Welcome! (^_^)/", .level = 2, .exp = 12000};
  for (auto& [id, role] : world.roles) {
    if (!role.IsComrade()) continue;
    // The first comrade in the order of world.roles becomes the leader.
    if (first.leader == 0) first.leader = id;
    first.members[id] = {.joined = world.Now() / kSecond, .contribution = 500};
    role.state().set_guildname(first.name);
  }
  guilds[world.NextNumber()] = first;
  return guilds;
}

// Gives the whole map entry, since callers need the id as well as the guild, or null for a role
// without one. The pointer holds until that guild is erased, even if others are added.
std::pair<const std::int64_t, Guild>* FindGuild(World& world, std::int64_t role) {
  for (auto& entry : GuildsOf(world)) {
    if (entry.second.members.contains(role)) return &entry;
  }
  return nullptr;
}

// The id is taken by value because OnDisband passes the key of the very entry that is erased here.
// The leader field isn't touched, so callers must see to it that a guild that goes on has a
// leader.
void Leave(World& world, Guild& guild, std::int64_t id, Notice reason = Notice::kOutOfGuild) {
  guild.members.erase(id);
  std::erase(guild.managers, id);
  // A member whose role no longer exists is still removed from the lists; there is just nobody to
  // tell.
  if (Role* role = world.FindRole(id)) {
    NoteOf<Farewell>(*role).reason = reason;
    role->state().clear_guildname();
    SendMember(world, *role);
  }
}

// For whom others have decided it.
void SendAway(World& world, Guild& guild, std::int64_t id, Notice reason = Notice::kOutOfGuild) {
  Leave(world, guild, id, reason);
  if (Role* role = world.FindRole(id)) Inform(world, *role, reason);
}

// For a role without a guild the info goes out empty, with id 0, and the page counts as unknown
// again.
void SendGuild(World& world, Role& role) {
  proto::RoleGuildInfo info;
  if (const auto* entry = FindGuild(world, role.id())) {
    const Guild& guild = entry->second;
    info.set_guildid(entry->first);
    info.set_guildname(guild.name);
    info.set_guildlevel(guild.level);
    info.set_guildexp(guild.exp);
    info.set_guildslots(static_cast<int>(guild.Slots()));
    info.set_guildmembernumber(static_cast<int>(guild.members.size()));
    info.set_leaderroleid(guild.leader);
    info.mutable_managerroleids()->Add(guild.managers.begin(), guild.managers.end());
    // The rank is one more than the number of guilds ahead. Level decides before experience: level
    // 3 with 100 is ahead of level 2 with 900. Guilds that are equal in both share a rank.
    const auto before = std::ranges::count_if(GuildsOf(world), [&](const auto& other) {
      return std::pair(other.second.level, other.second.exp) > std::pair(guild.level, guild.exp);
    });
    info.set_guildrank(static_cast<int>(before) + 1);
    info.set_guildnotice(guild.notice);
  }
  NoteOf<GuildPage>(role).isKnown = info.guildid() != 0;
  world.Send(role, ECheckGuildInfo, info);
}

// To all members whose page may be open. It would open before anybody else.
void RenewGuild(World& world, const Guild& guild) {
  for (const auto& [id, member] : guild.members) {
    Role* role = world.FindRole(id);
    if (role && NoteOf<GuildPage>(*role).isKnown) SendGuild(world, *role);
  }
}

// For a player who comes back: the page is sent only if he is still a member and has had it
// before.
void SendGuildAgain(Player player) {
  const bool isMember = FindGuild(player.world, player.role.id()) != nullptr;
  if (isMember && NoteOf<GuildPage>(player.role).isKnown) SendGuild(player.world, player.role);
}

void Join(World& world, Guild& guild, Role& role) {
  guild.members[role.id()] = {.joined = world.Now() / kSecond};
  role.state().set_guildname(guild.name);
  SendMember(world, role);
  proto::StringArrayData name;
  name.add_values(role.state().name());
  // The newcomer is in the list by now, so his own name goes to him as well.
  for (const auto& [id, member] : guild.members) {
    if (const Role* other = world.FindRole(id)) world.Send(*other, EGuildInviteAccept, name);
  }
  // Must be set before RenewGuild, which passes over roles whose page isn't known and would leave
  // out the newcomer.
  NoteOf<GuildPage>(role).isKnown = true;  // from now on
  RenewGuild(world, guild);
}

// What the inviter is told of it.
Notice Invite(World& world, const Role& inviter, Role& invited) {
  // The inviter must be in a guild, since the result isn't checked. OnInviteToGuild makes sure
  // with CanInvite, and OnInfo passes the leader of a guild it has just found.
  const auto& [id, guild] = *FindGuild(world, inviter.id());
  proto::GuildInviteData question;
  question.set_guildid(id);
  question.set_targetroleid(invited.id());
  question.set_inviterolename(inviter.state().name());
  question.set_inviteguildname(guild.name);
  question.set_createtime(world.Now());
  // The guild's id goes along, so that OnJoinGuild can look up the guild from the answer.
  return NoteOf<GuildInvitations>(invited).Ask(world, inviter, invited, id, EGuildInvite, question);
}

// Those who have been deleted. Another member takes the place of a leader.
void Forget(World& world) {
  auto& guilds = GuildsOf(world);
  for (auto& [number, guild] : guilds) {
    // The order matters: members without a role go first, then managers who are no longer members,
    // and only then is a leader sought among those who remain.
    std::erase_if(guild.members, [&](const auto& entry) { return !world.FindRole(entry.first); });
    std::erase_if(guild.managers, [&](std::int64_t id) { return !guild.members.contains(id); });
    // An empty guild is passed over because it has no first member to promote; it is erased after
    // the loop.
    if (guild.members.empty() || guild.members.contains(guild.leader)) continue;
    // The first manager in the list follows, or without managers the member with the lowest id.
    // With members 5 and 9 and 9 as manager, 9 leads and is taken out of the managers.
    guild.leader = guild.managers.empty() ? guild.members.begin()->first : guild.managers.front();
    std::erase(guild.managers, guild.leader);
    SendNews(world, *world.FindRole(guild.leader), Notice::kLeadsGuild);
  }
  std::erase_if(guilds, [](const auto& entry) { return entry.second.members.empty(); });
}

void OnInfo(Player player) {
  // Done first, so the page shows no deleted members and a lost leader has been replaced.
  Forget(player.world);
  SendGuild(player.world, player.role);
  if (FindGuild(player.world, player.role.id())) return;
  constexpr std::int64_t kPause = 60 * kSecond;
  std::int64_t& askedAt = NoteOf<Welcome>(player.role).askedAt;
  // Asking for the page again after 59 seconds brings no new invitation; after 60 it does.
  if (player.world.Now() - askedAt < kPause) return;
  for (const auto& [id, guild] : GuildsOf(player.world)) {
    const Role* leader = player.world.FindRole(guild.leader);
    if (!leader || !leader->IsComrade()) continue;
    const Notice answer = Invite(player.world, *leader, player.role);
    // The pause begins only if the question was really put. Otherwise the next request for the
    // page tries again.
    if (answer == Notice::kAsked) askedAt = player.world.Now();
    // Only the first guild led by a comrade invites, whatever came of it.
    return;
  }
}

void OnCreate(Player player, const proto::StringArrayData& names) {
  World& world = player.world;
  const std::string name = names.values().empty() ? "" : engine::WithoutSpaces(names.values(0));
  const std::size_t length = engine::Utf16Length(name);
  auto& guilds = GuildsOf(world);
  const bool isTaken =
      std::ranges::any_of(guilds, [&](const auto& entry) { return entry.second.name == name; });
  // The length is that of the name without spaces, in UTF-16 units, so padding doesn't help a name
  // that is too short.
  if (length < kShortestGuildName || length > kLongestGuildName || isTaken ||
      FindGuild(world, player.role.id())) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  // Paid after the other checks, so a refused name or an existing guild costs nothing.
  if (!PaySoulStones(world, player.role, kGuildFee)) return;
  Guild& guild = guilds[world.NextNumber()];
  guild.name = name;
  // Set before Join, which sends the page and with it the leader's id.
  guild.leader = player.role.id();
  Join(world, guild, player.role);
}

void OnInviteToGuild(Player player, const proto::Int64Data& id) {
  Role* invited = player.world.FindRole(id.value());
  if (!invited) return player.client.Tell(Notice::kGone);
  if (!player.world.IsPresent(*invited)) return player.client.Tell(Notice::kNotOnline);
  // Asked before Invite, which needs the player to have a guild.
  if (!CanInvite(player.world, player.role, *invited)) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  player.client.Tell(Invite(player.world, player.role, *invited));
}

void OnJoinGuild(Player player) {
  auto& guilds = GuildsOf(player.world);
  const auto entry = guilds.find(NoteOf<GuildInvitations>(player.role).Answer());
  // The guild may have been disbanded since the invitation, or there was none to answer.
  if (entry == guilds.end()) return player.client.Tell(Notice::kGone);
  if (FindGuild(player.world, player.role.id())) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  // Places may have been taken between the question and the answer, so they are counted anew here.
  if (entry->second.members.size() >= entry->second.Slots()) {
    return player.client.Tell(Notice::kNoRoom);
  }
  Join(player.world, entry->second, player.role);
}

void OnMembers(Player player, const proto::Int32Data& wanted) {
  auto* entry = FindGuild(player.world, player.role.id());
  if (!entry) {
    proto::GuildMemberListData nobody;  // ends his waiting
    nobody.set_pageindex(1);
    nobody.set_pagemax(1);
    player.client.Send(EGetGuildMember, nobody);
    return player.client.Tell(WhyOutOfGuild(player.role));
  }
  Guild& guild = entry->second;
  // The leader and those who have given most come first.
  std::vector<std::int64_t> order;
  for (const auto& [id, member] : guild.members) {
    // Leaves out members whose roles are gone, so that FindRole needs no check further down.
    if (player.world.FindRole(id)) order.push_back(id);
  }
  // Compared in turn: leader, manager, contribution. A manager who gave 10 stands before a member
  // who gave 900. Equal members stay in the order of their ids.
  std::ranges::stable_sort(order, std::ranges::greater(), [&](std::int64_t id) {
    return std::tuple(id == guild.leader, guild.IsManager(id), guild.members[id].contribution);
  });
  const Page page = FindPage(order.size(), std::max(wanted.value(), 1) - 1);
  proto::GuildMemberListData list;
  list.set_pageindex(page.number + 1);
  list.set_pagemax(page.count);
  for (std::size_t i = page.first; i < page.end; ++i) {
    const Role& role = *player.world.FindRole(order[i]);
    const Member& member = guild.members[order[i]];
    const bool isPresent = player.world.IsPresent(role);
    proto::GuildMemberValue& value = *list.add_guildmembervalues();
    value.set_roleid(role.id());
    value.set_jointime(member.joined);
    value.set_rolelevel(role.MeasureFor(player.role).state().level());
    value.set_rolejobindex(role.state().jobid());
    value.set_roleskinindex(role.state().skinindex());
    value.set_rolename(role.state().name());
    value.set_isonline(isPresent);
    value.set_contribution(member.contribution);
    // With 300 given yesterday and nothing since, this shows 0.
    value.set_contributiondaily(member.day == player.world.Today() ? member.today : 0);
    // Whoever is there was last online just now; for others it is the time they were last heard.
    // Both are turned into seconds.
    value.set_recentonlinetime((isPresent ? player.world.Now() : role.heardAt) / kSecond);
  }
  player.client.Send(EGetGuildMember, list);
}

// --- What those who lead may do. Nobody touches himself or those above him.

// The guild of the player, if its leader asks about another member; else the player is refused.
Guild* GuildLedBy(Player player, std::int64_t member) {
  auto* entry = FindGuild(player.world, player.role.id());
  if (entry && entry->second.leader == player.role.id() && member != player.role.id() &&
      entry->second.members.contains(member)) {
    return &entry->second;
  }
  player.client.Tell(Notice::kConditionUnmet);
  return nullptr;
}

void OnExit(Player player) {
  auto* entry = FindGuild(player.world, player.role.id());
  // A leader cannot simply leave: he hands the guild over first or disbands it.
  if (!entry || entry->second.leader == player.role.id()) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  Leave(player.world, entry->second, player.role.id());
  // The player is out of the list already, so only those who stay get the page.
  RenewGuild(player.world, entry->second);
}

void OnDisband(Player player) {
  auto* entry = FindGuild(player.world, player.role.id());
  if (!entry || entry->second.leader != player.role.id()) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  // Copied, so that the key given to erase doesn't lie in the entry being erased.
  const std::int64_t id = entry->first;
  // The leader goes first and by Leave alone, since he decided it himself; the others are told
  // that the guild was disbanded.
  Leave(player.world, entry->second, player.role.id());
  // Each round removes the first member, so the loop ends with an empty list.
  while (!entry->second.members.empty()) {
    SendAway(player.world, entry->second, entry->second.members.begin()->first,
             Notice::kGuildDisbanded);
  }
  GuildsOf(player.world).erase(id);
}

// The members are another page of what opens.
void ShowDone(Player player, const Guild& guild) {
  RenewGuild(player.world, guild);
  player.client.Tell(Notice::kDone);
}

void OnHandOver(Player player, const proto::Int64Data& id) {
  Guild* guild = GuildLedBy(player, id.value());
  if (!guild) return;
  guild->leader = id.value();
  // A leader is never also a manager. The one who hands over becomes a plain member, not a
  // manager.
  std::erase(guild->managers, id.value());
  ShowDone(player, *guild);
  if (Role* leader = player.world.FindRole(id.value())) {
    SendNews(player.world, *leader, Notice::kLeadsGuild);
  }
}

void OnManager(Player player, const proto::Int64Data& id) {
  Guild* guild = GuildLedBy(player, id.value());
  if (!guild) return;
  // The same request gives the office and takes it away: if nothing was erased, the member wasn't
  // a manager and becomes one, provided there is room.
  if (std::erase(guild->managers, id.value()) == 0) {
    if (guild->managers.size() >= kMostGuildManagers) return player.client.Tell(Notice::kNoRoom);
    guild->managers.push_back(id.value());
  }
  ShowDone(player, *guild);
  if (Role* member = player.world.FindRole(id.value())) {
    SendNews(player.world, *member, Notice::kGuildOfficeChanged);
  }
}

void OnExpel(Player player, const proto::Int64Data& id) {
  auto* entry = FindGuild(player.world, player.role.id());
  // The leader may expel any other member. A manager may expel plain members, but neither the
  // leader nor another manager.
  const bool may =
      entry && entry->second.members.contains(id.value()) && id.value() != player.role.id() &&
      (entry->second.leader == player.role.id() ||
       (entry->second.IsManager(player.role.id()) && !entry->second.Leads(id.value())));
  if (!may) return player.client.Tell(Notice::kConditionUnmet);
  SendAway(player.world, entry->second, id.value());
  ShowDone(player, entry->second);
}

void OnEditNotice(Player player, const proto::StringArrayData& texts) {
  auto* entry = FindGuild(player.world, player.role.id());
  // The check for an empty list stands before the first text is read.
  if (!entry || !entry->second.Leads(player.role.id()) || texts.values().empty()) {
    return player.client.Tell(Notice::kConditionUnmet);
  }
  if (engine::Utf16Length(texts.values(0)) > kLongestGuildNotice) {
    return player.client.Tell(Notice::kTextTooLong);
  }
  entry->second.notice = texts.values(0);
  RenewGuild(player.world, entry->second);
}

void OnDonate(Player player, const proto::Int32Data& kind) {
  constexpr int kForGems = 1000;
  World& world = player.world;
  const int stones = GetStonesForGuild(player.role.state().level());
  auto* entry = FindGuild(world, player.role.id());
  if (!entry) return player.client.Tell(WhyOutOfGuild(player.role));
  // Only the payment that fits the kind is tried. An unknown kind pays nothing and ends below
  // without a change.
  const bool isPaid = (kind.value() == kStoneGift && PaySoulStones(world, player.role, stones)) ||
                      (kind.value() == kGemGift && PayGems(world, player.role, kGemsForGuild));
  if (!isPaid) return;
  // Gems bring a fixed 1000, soul stones as much as was paid, which depends on the role's level.
  const int gain = kind.value() == kGemGift ? kForGems : stones;
  Guild& guild = entry->second;
  Member& member = guild.members[player.role.id()];
  // The old sum is dropped before the day is renewed: after 300 yesterday, a gift of 50 makes
  // today 50 and not 350.
  if (member.day != world.Today()) member.today = 0;
  member.day = world.Today();
  member.today += gain;
  member.contribution += gain;
  guild.exp += gain;
  const auto level = static_cast<std::size_t>(guild.level);
  // The entry for level 1 has index 0. What is left over is kept: if a level needs 5000 and the
  // guild has 5200, it rises and keeps 200. One gift raises the guild by one level at most, and
  // the level stops at the size of the table.
  if (level < kGuildLevelExp.size() && guild.exp >= kGuildLevelExp.at(level - 1)) {
    guild.exp -= kGuildLevelExp.at(level - 1);
    ++guild.level;
  }
  player.client.Send(EGainGuildExp, Number(gain));  // first: his client adds it to what it knows
  RenewGuild(world, guild);
}

}  // namespace

// A role without a guild gets a list with only itself. Members whose roles are gone are left out.
std::vector<Role*> GuildOf(World& world, Role& role) {
  const auto* entry = FindGuild(world, role.id());
  if (!entry) return {&role};
  std::vector<Role*> members;
  for (const auto& [id, member] : entry->second.members) {
    if (Role* other = world.FindRole(id)) members.push_back(other);
  }
  return members;
}

// 0 stands for no guild, here and in GuildLevelOf.
std::int64_t GuildIdOf(World& world, const Role& role) {
  const auto* guild = FindGuild(world, role.id());
  return guild ? guild->first : 0;
}

int GuildLevelOf(World& world, const Role& role) {
  const auto* guild = FindGuild(world, role.id());
  return guild ? guild->second.level : 0;
}

// The reason left behind by Leave, or kOutOfGuild if the role hasn't left a guild since the server
// started.
Notice WhyOutOfGuild(Role& role) {
  return NoteOf<Farewell>(role).reason;
}

// Any member may invite, whatever his office. The guild needs a free place, and the other must not
// be in a guild, be it this one or another.
bool CanInvite(World& world, const Role& role, const Role& other) {
  const auto* entry = FindGuild(world, role.id());
  return entry && entry->second.members.size() < entry->second.Slots() &&
         !FindGuild(world, other.id());
}

// Entering the game clears the mark for the page, so changes in the guild don't open it until the
// player has asked for it or joined. Coming back leaves the mark alone and sends the page again.
Topic GuildTopic() {
  return {.routes = {{ECheckGuildInfo, &OnInfo},
                     {ECreateGuild, &OnCreate},
                     {EGuildInvite, &OnInviteToGuild},
                     {EGuildInviteAccept, &OnJoinGuild},
                     {EGetGuildMember, &OnMembers},
                     {EExitGuild, &OnExit},
                     {EDisbandGuild, &OnDisband},
                     {ETransferGuildLeader, &OnHandOver},
                     {ESetGuildManager, &OnManager},
                     {EGuildKick, &OnExpel},
                     {EGuildDonate, &OnDonate},
                     {EEditGuildNotice, &OnEditNotice}},
          .welcomeBack = &SendGuildAgain,
          .enter = [](World&, Role& role) { NoteOf<GuildPage>(role) = {}; }};
}

}  // namespace game::server
