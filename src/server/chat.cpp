/*
 * Passes chat lines and shown items on to those who are to see them. Both requests build a line
 * with LineOf and hand it to Say, which refuses it, or picks the listeners by channel, drops
 * players who have blocked the speaker, and sends it. Comrades among the listeners then answer,
 * except on the channel for everybody.
 */
#include "server/chat.h"

#include "engine/text/texts.h"
#include "server/friends.h"
#include "server/guilds.h"
#include "server/inventory.h"

namespace game::server {

namespace {

// A line of exactly this length still passes.
constexpr std::size_t kLongestLine = 200;

// These are the numbers that chattype carries in the messages, so their order must stay.
enum Channel { kEverybody, kTeam, kPrivate, kGuild };

// For a private line the partner must exist, as his pointer goes into the list unchecked; Say sees
// to that first. A channel that is not listed has no listeners.
std::vector<Role*> Listeners(Player speaker, const proto::RoleChatData& line) {
  World& world = speaker.world;
  switch (line.chattype()) {
    case kTeam:
      return world.TeamOf(speaker.role);
    case kPrivate: {
      Role* partner = world.FindRole(line.targetroleid());
      // Whoever writes to himself gets the line once, not twice.
      if (partner == &speaker.role) return {partner};
      return {&speaker.role, partner};
    }
    case kGuild:
      return GuildOf(world, speaker.role);
    case kEverybody: {
      std::vector<Role*> everybody;
      for (auto& [id, role] : world.roles) everybody.push_back(&role);
      return everybody;
    }
  }
  return {};
}

// Name, role id and chat id are set here and not taken from what the client sent.
proto::RoleChatData LineOf(World& world, const Role& speaker, int channel, std::int64_t partner) {
  proto::RoleChatData line;
  line.set_chatname(speaker.state().name());
  line.set_roleid(speaker.id());
  line.set_chatid(world.NextNumber());
  line.set_chattype(channel);
  line.set_targetroleid(partner);
  return line;
}

// Also to the speaker, whose client shows nothing else of it.
void Say(Player speaker, const proto::RoleChatData& line) {
  const Role* partner = speaker.world.FindRole(line.targetroleid());
  if (line.chattype() == kPrivate && (!partner || !speaker.world.IsPresent(*partner))) {
    return speaker.client.Tell(Notice::kGone);
  }
  if (line.chattype() == kGuild && GuildLevelOf(speaker.world, speaker.role) == 0) {
    return speaker.client.Tell(Notice::kConditionUnmet);
  }
  std::vector<Role*> listeners = Listeners(speaker, line);
  std::erase_if(listeners, [&](Role* listener) {
    return !listener->IsComrade() && HasBlocked(speaker.world, *listener, speaker.role);
  });
  for (const Role* listener : listeners) speaker.world.Send(*listener, ERoleChat, line);
  // Here every comrade in the world is a listener, and each of them would answer each line.
  if (line.chattype() == kEverybody) return;
  for (const Role* listener : listeners) {
    if (!listener->IsComrade()) continue;
    // Only the speaker gets the answer. In private it is addressed to him; on other channels the
    // partner is 0.
    proto::RoleChatData answer = LineOf(speaker.world, *listener, line.chattype(),
                                        line.chattype() == kPrivate ? speaker.role.id() : 0);
    answer.set_chatmsg("Hi! ^_^");
    speaker.world.Send(speaker.role, ERoleChat, answer);
  }
}

void OnChat(Player player, const proto::RoleChatData& said) {
  if (engine::Utf16Length(said.chatmsg()) > kLongestLine) {
    return player.client.Tell(Notice::kTextTooLong);
  }
  proto::RoleChatData line =
      LineOf(player.world, player.role, said.chattype(), said.targetroleid());
  line.set_chatmsg(said.chatmsg());
  Say(player, line);
}

void OnShowItem(Player player, const proto::IntArrayData& item) {
  // The first number of each list finds the item, the second ones are the channel and the partner.
  // Anything shorter is dropped without an answer.
  if (item.int32values_size() < 2 || item.int64values_size() < 2) return;
  // Others see the item as the server has it, not as the client describes it.
  const proto::ItemData* shown = FindItem(player.role, item.int32values(0), item.int64values(0));
  if (!shown) return player.client.Tell(Notice::kGone);
  proto::RoleChatData line =
      LineOf(player.world, player.role, item.int32values(1), item.int64values(1));
  *line.add_items() = *shown;
  Say(player, line);
}

}  // namespace

Topic ChatTopic() {
  return {.routes = {{ERoleChat, &OnChat}, {EInventoryShowItem2Other, &OnShowItem}}};
}

}  // namespace game::server
