/*
 * Keeps for each role the moment at which its cards end, and tells the client how many days are
 * left. GiveCard and CountCardDays both reach that moment through EndOf, which first turns an
 * older record by day into a moment.
 */
#include "server/hero/cards.h"

#include <algorithm>

#include "proto/numbers.h"
#include "server/base/notes.h"

namespace game::server {

namespace {

constexpr std::int64_t kDay = 86'400 * kSecond;

struct Cards {
  static constexpr char kName[] = "cards";
  std::map<int, std::int64_t> ends;      // by card
  std::map<int, std::int64_t> lastDays;  // of those that were given when cards ended at midnight
  FIELDS(ends, lastDays)
};

// Extracting the old record makes the change happen once: a last day of 100 becomes the end 101 *
// kDay. A card never given gets an entry of 0, which counts as ended.
std::int64_t& EndOf(Role& role, Card card) {
  Cards& cards = NoteOf<Cards>(role);
  const int index = static_cast<int>(card);
  if (const auto former = cards.lastDays.extract(index)) {
    cards.ends[index] = (former.mapped() + 1) * kDay;
  }
  return cards.ends[index];
}

void SendDays(const World& world, Role& role, Card card) {
  world.Send(role, EGetRoleVipLeftTimes,
             Numbers({static_cast<int>(card), CountCardDays(world, role, card)}));
}

void OnDaysLeft(Player player, const proto::Int32Data& card) {
  SendDays(player.world, player.role, static_cast<Card>(card.value()));
}

}  // namespace

void GiveCard(World& world, Role& role, Card card, int days) {
  std::int64_t& end = EndOf(role, card);
  // Adds to what is left, or starts from now if the card has ended.
  end = std::max(end, world.DeviceTime()) + days * kDay;
  SendDays(world, role, card);
}

int CountCardDays(const World& world, Role& role, Card card) {
  const std::int64_t left = std::max<std::int64_t>(EndOf(role, card) - world.DeviceTime(), 0);
  // Rounds up, so 36 hours count as 2 days and a card shows 0 only once it has ended.
  return static_cast<int>((left + kDay - 1) / kDay);
}

Topic CardTopic() {
  return {.routes = {{EGetRoleVipLeftTimes, &OnDaysLeft}}};
}

}  // namespace game::server
