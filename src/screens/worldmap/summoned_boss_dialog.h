#pragma once

#include "engine/data/fields.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "screens/worldmap/boss_dialog.h"
#include "world/bosses/time_left_line.h"
#include "world/bosses/world_boss.h"

namespace game {

// A boss that a player has called up. It can be fought from anywhere while it lasts.
class SummonWorldBossDialog : public BossDialog<SummonWorldBossDialog> {
 public:
  static constexpr std::int32_t kBossList = ESummonWorldBossList;

  engine::Handle<engine::Label> txLeftTime;

  using BossDialog::Show;
  void Show(const proto::SummonWorldBossValue& boss);
  void Hide() override;

  FIELDS(icon, btCloseBoosChallenge, btChallenge, txUnlockCover, txName, txLeftTime, txHp, slHp,
         rewardsTransform, uiBossRewardsItemPrefab)

 protected:
  void SetupDialog() override;
  void Challenge() override;

 private:
  void OnBossesChanged(WorldBossChangeType type, const proto::SummonWorldBossValue* boss);

  proto::SummonWorldBossValue summonWorldBossValue_;
  TimeLeftLine time_;
};

}  // namespace game
