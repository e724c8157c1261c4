#pragma once

#include "engine/data/fields.h"
#include "proto/game_data.pb.h"
#include "screens/worldmap/boss_dialog.h"

namespace game {

// A boss that wanders the world map. It can be fought from the places around it.
class WorldBossDialog : public BossDialog<WorldBossDialog> {
 public:
  using BaseDialog::Show;
  void Show(const proto::WorldBossValue& boss);

  FIELDS(icon, btCloseBoosChallenge, btChallenge, txUnlockCover, txName, txHp, slHp,
         rewardsTransform, uiBossRewardsItemPrefab)

 protected:
  void Challenge() override;

 private:
  proto::WorldBossValue worldBossValue_;
};

}  // namespace game
