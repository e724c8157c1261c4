/*
 * Carries chat lines, shown items and complaints. OnChat and OnShowItem both build a line with
 * LineOf and hand it to Say, which picks the listeners by channel, remembers the line, leaves out
 * those who have blocked the speaker and sends it. Comrades among the listeners of a team, private
 * or guild line answer at once. A complaint finds its line by chat id among those remembered in a
 * note of the world.
 */
#include "server/people/chat.h"

#include <algorithm>
#include <deque>

#include "core/rules.h"
#include "engine/text/format.h"
#include "engine/text/log.h"
#include "engine/text/texts.h"
#include "proto/meanings.h"
#include "server/base/notes.h"
#include "server/hero/inventory.h"
#include "server/people/friends.h"
#include "server/people/guilds.h"

namespace game::server {

namespace {

// What has been said lately, for those who report it.
struct LastLines {
  std::deque<proto::RoleChatData> lines;
};

// Without the speaker.
std::vector<Role*> ListenersOf(Player speaker, const proto::RoleChatData& line) {
  World& world = speaker.world;
  std::vector<Role*> listeners;
  switch (line.chattype()) {
    case kWorldChat:
      listeners = world.AwakeRoles();
      break;
    case kTeamChat:
      listeners = world.TeamOf(speaker.role);
      break;
    case kPrivateChat:
      if (Role* partner = world.FindRole(line.targetroleid())) listeners = {partner};
      break;
    case kGuildChat:
      listeners = GuildOf(world, speaker.role);
      break;
  }
  // The lists may hold the speaker himself, as GuildOf does. He gets his line separately in Say.
  std::erase(listeners, &speaker.role);
  return listeners;
}

proto::RoleChatData LineOf(World& world, const Role& speaker, int channel, std::int64_t partner) {
  proto::RoleChatData line;
  line.set_chatname(speaker.state().name());
  line.set_roleid(speaker.id());
  // OnComplaint finds the line again by this number.
  line.set_chatid(world.NextNumber());
  line.set_chattype(channel);
  line.set_targetroleid(partner);
  return line;
}

void Remember(World& world, const proto::RoleChatData& line) {
  constexpr std::size_t kMostLines = 300;
  std::deque<proto::RoleChatData>& lines = NoteOf<LastLines>(world).lines;
  lines.push_back(line);
  // The 301st line pushes out the first, which can then no longer be reported.
  if (lines.size() > kMostLines) lines.pop_front();
}

// Also to the speaker, whose client shows nothing else of it.
void Say(Player speaker, const proto::RoleChatData& line) {
  World& world = speaker.world;
  if (line.chattype() < 0 || line.chattype() > kGuildChat) return;
  std::vector<Role*> listeners = ListenersOf(speaker, line);
  const auto isThere = [&](const Role* listener) { return world.IsPresent(*listener); };
  // World chat goes out even if nobody else is there. On the other channels one present listener
  // is enough; an empty list, as for a role without a guild, counts as nobody.
  if (line.chattype() != kWorldChat && std::ranges::none_of(listeners, isThere)) {
    return speaker.client.Tell(Notice::kNotOnline);
  }
  Remember(world, line);
  // This comes after the check for presence, so the speaker gets his line back as usual and isn't
  // told that he is blocked.
  std::erase_if(listeners, [&](Role* listener) {
    return !listener->IsComrade() && HasBlocked(world, *listener, speaker.role);
  });
  speaker.client.Send(ERoleChat, line);
  for (const Role* listener : listeners) world.Send(*listener, ERoleChat, line);
  if (line.chattype() == kWorldChat) return;
  for (const Role* listener : listeners) {
    if (!listener->IsComrade()) continue;
    // A private answer names the speaker as its partner; one to the team or guild has partner 0.
    proto::RoleChatData answer = LineOf(world, *listener, line.chattype(),
                                        line.chattype() == kPrivateChat ? speaker.role.id() : 0);
    answer.set_chatmsg("Hi! ^_^");
    // The answer goes straight to the speaker and not through Say, which would let comrades answer
    // each other without end.
    Remember(world, answer);
    speaker.client.Send(ERoleChat, answer);
  }
}

void OnChat(Player player, const proto::RoleChatData& said) {
  // Counted in UTF-16 units, so a character outside the basic plane counts as two.
  if (engine::Utf16Length(said.chatmsg()) > kLongestChatLine) {
    return player.client.Tell(Notice::kTextTooLong);
  }
  proto::RoleChatData line =
      LineOf(player.world, player.role, said.chattype(), said.targetroleid());
  line.set_chatmsg(said.chatmsg());
  Say(player, line);
}

void OnShowItem(Player player, const proto::IntArrayData& item) {
  if (item.int32values_size() < 2 || item.int64values_size() < 2) return;
  // The first number of each list finds the item in the player's own inventory; the second ones
  // are the channel and the partner.
  const proto::ItemData* shown = FindItem(player.role, item.int32values(0), item.int64values(0));
  if (!shown) return player.client.Tell(Notice::kGone);
  proto::RoleChatData line =
      LineOf(player.world, player.role, item.int32values(1), item.int64values(1));
  *line.add_items() = *shown;
  Say(player, line);
}

void OnComplaint(Player player, const proto::Int64Data& id) {
  const auto& lines = NoteOf<LastLines>(player.world).lines;
  const auto line = std::ranges::find(lines, id.value(), &proto::RoleChatData::chatid);
  // Either the number was never given to a line or 300 newer lines have pushed it out.
  if (line == lines.end()) return player.client.Tell(Notice::kGone);
  engine::LogError(
      engine::Format("{0} reports {1}", player.role.id(), nlohmann::json(*line).dump()));
  player.client.Tell(Notice::kReported);
}

}  // namespace

Topic ChatTopic() {
  return {.routes = {{ERoleChat, &OnChat},
                     {EChatComplaint, &OnComplaint},
                     {EInventoryShowItem2Other, &OnShowItem}}};
}

}  // namespace game::server
