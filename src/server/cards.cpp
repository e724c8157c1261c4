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

void OnDaysLeft(Player player, const proto::Int32Data& card) {
  const int days = CountCardDays(player.world, player.role, static_cast<Card>(card.value()));
  player.client.Send(EGetRoleVipLeftTimes, Numbers({card.value(), days}));
}

}  // namespace

void GiveCard(const World& world, Role& role, Card card, int days) {
  std::int64_t& last = NoteOf<Cards>(role).lastDays[static_cast<int>(card)];
  last = std::max(last, world.Today() - 1) + days;
}

int CountCardDays(const World& world, Role& role, Card card) {
  const std::map<int, std::int64_t>& lastDays = NoteOf<Cards>(role).lastDays;
  const auto last = lastDays.find(static_cast<int>(card));
  if (last == lastDays.end()) return 0;
  return static_cast<int>(std::max<std::int64_t>(last->second - world.Today() + 1, 0));
}

Topic CardTopic() {
  return {.routes = {{EGetRoleVipLeftTimes, &OnDaysLeft}}};
}

}  // namespace game::server
