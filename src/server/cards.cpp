/*
 * Keeps for each role the last day on which each card is good, in the days that World::Today
 * counts, and tells the client how many are left. GiveCard moves that day on, and CountCardDays
 * turns it back into a number. Both a gift and a client's question are answered through SendDays.
 */
#include "server/cards.h"

#include <algorithm>

#include "proto/numbers.h"
#include "server/notes.h"

namespace game::server {

namespace {

struct Cards {
  static constexpr char kName[] = "cards";
  std::map<int, std::int64_t> lastDays;  // by card
  NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Cards, lastDays)
};

void SendDays(const World& world, Role& role, Card card) {
  world.Send(role, EGetRoleVipLeftTimes,
             Numbers({static_cast<int>(card), CountCardDays(world, role, card)}));
}

void OnDaysLeft(Player player, const proto::Int32Data& card) {
  SendDays(player.world, player.role, static_cast<Card>(card.value()));
}

}  // namespace

void GiveCard(World& world, Role& role, Card card, int days) {
  std::int64_t& last = NoteOf<Cards>(role).lastDays[static_cast<int>(card)];
  // Today counts as the first day. On day 100, 3 days without a card give 102, so 3 are left; a
  // card good until 105 goes on to 108.
  last = std::max(last, world.Today() - 1) + days;
  SendDays(world, role, card);
}

int CountCardDays(const World& world, Role& role, Card card) {
  const std::map<int, std::int64_t>& lastDays = NoteOf<Cards>(role).lastDays;
  const auto last = lastDays.find(static_cast<int>(card));
  // Looked up without adding an entry, so asking changes nothing.
  if (last == lastDays.end()) return 0;
  return static_cast<int>(std::max<std::int64_t>(last->second - world.Today() + 1, 0));
}

Topic CardTopic() {
  return {.routes = {{EGetRoleVipLeftTimes, &OnDaysLeft}}};
}

}  // namespace game::server
