/*
 * Tells a client how many of its three daily challenges are left, from a note on the role that
 * starts afresh when the day changes.
 */
#include "server/map_battles.h"

#include "proto/numbers.h"
#include "server/notes.h"

namespace game::server {

namespace {

constexpr int kChallengesADay = 3;

struct Challenges {
  static constexpr char kName[] = "challenges";
  std::int64_t day = 0;
  int made = 0;  // on that day
  NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Challenges, day, made)
};

void OnGetChallengeValue(Player player) {
  const int left = CountChallenges(player.world, player.role);
  player.client.Send(EMapBattleGetChallengeValue, Number(left));
}

}  // namespace

int CountChallenges(const World& world, Role& role) {
  Challenges& challenges = NoteOf<Challenges>(role);
  // Any other day resets, an earlier one too: with 2 made yesterday, today gives 3 - 0 = 3.
  if (challenges.day != world.Today()) challenges = {world.Today(), 0};
  return kChallengesADay - challenges.made;
}

Topic MapBattleTopic() {
  return {.routes = {{EMapBattleGetChallengeValue, &OnGetChallengeValue}}};
}

}  // namespace game::server
