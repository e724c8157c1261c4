#pragma once

#include "engine/data/fields.h"
#include "proto/game_data.pb.h"
#include "proto/message_ids.h"
#include "screens/worldmap/boss_dialog.h"
#include "world/bosses/world_boss.h"

namespace game {

// A boss that wanders the world map. It can be fought from the places around it.
class WorldBossDialog : public BossDialog<WorldBossDialog> {
 public:
  static constexpr std::int32_t kBossList = EWorldBossList;

  using BossDialog::Show;
  void Show(const proto::WorldBossValue& boss);

  FIELDS(icon, btCloseBoosChallenge, btChallenge, txUnlockCover, txName, txHp, slHp,
         rewardsTransform, uiBossRewardsItemPrefab)

 protected:
  void SetupDialog() override;
  void Challenge() override;

 private:
  void OnBossesChanged(WorldBossChangeType type, const proto::WorldBossValue* boss);

  proto::WorldBossValue worldBossValue_;
};

}  // namespace game
