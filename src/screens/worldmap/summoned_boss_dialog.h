#pragma once

#include "engine/data/fields.h"
#include "proto/game_data.pb.h"
#include "screens/worldmap/boss_dialog.h"

namespace game {

// A boss that a player has called up. It can be fought from anywhere while it lasts.
class SummonWorldBossDialog : public BossDialog<SummonWorldBossDialog> {
 public:
  engine::Handle<engine::Label> txLeftTime;

  using BaseDialog::Show;
  void Show(const proto::SummonWorldBossValue& boss);

  FIELDS(icon, btCloseBoosChallenge, btChallenge, txUnlockCover, txName, txLeftTime, txHp, slHp,
         rewardsTransform, uiBossRewardsItemPrefab)

 protected:
  void Challenge() override;

 private:
  proto::SummonWorldBossValue summonWorldBossValue_;
};

}  // namespace game
