#include "server/map_battles.h"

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
  Challenges& challenges = NoteOf<Challenges>(player.role);
  if (challenges.day != player.world.Today()) challenges = {player.world.Today(), 0};
  proto::Int32Data left;
  left.set_value(kChallengesADay - challenges.made);
  player.client.Send(EMapBattleGetChallengeValue, left);
}

}  // namespace

Topic MapBattleTopic() {
  return {.routes = {{EMapBattleGetChallengeValue, &OnGetChallengeValue}}};
}

}  // namespace game::server
