#pragma once

#include "base/singletons.h"
#include "base/values.h"
#include "proto/default_data.pb.h"

namespace game {

// Fights over places of the world, for which a role needs challenge points.
class MapBattleManager : public LazySingleton<MapBattleManager> {
 public:
  IntValue GetChallengeValue() const { return challengeValue_; }

  void OnInt32Data(const proto::Int32Data& points);

 private:
  IntValue challengeValue_;
};

}  // namespace game
