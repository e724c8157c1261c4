#include "world/duels/map_battle.h"

#include "world/mobs/mob_counter.h"

namespace game {

void MapBattleManager::OnInt32Data(const proto::Int32Data& points) {
  challengeValue_ = points.value();
  UiSpawnMobNumController::GetInstance().SetChallengeLife(points.value());
}

}  // namespace game
