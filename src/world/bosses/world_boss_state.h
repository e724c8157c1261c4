#pragma once

#include <cstdint>

#include "engine/data/fields.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"

namespace game {

enum class WorldBossChangeType : std::int32_t;

// Stays under the party while it fights a boss of the open world, wandering or summoned: who it is,
// what is left of it, and the way out. The managers of the two fights show and hide it, silently.
class WorldBossStateDialog : public BaseDialog<WorldBossStateDialog> {
 public:
  void Show() override { object().SetShown(true); }

  void RefreshState(const proto::WorldBossValue& boss);
  // The time to fight a summoned one can be bought.
  void RefreshState(const proto::SummonWorldBossValue& boss);

  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Image> imgIcon;
  engine::Handle<engine::Label> txHp;
  engine::Handle<engine::Slider> slHp;
  engine::Handle<engine::Button> btExtendTime;
  engine::Handle<engine::Button> btExitChallenge;

  FIELDS(txName, imgIcon, txHp, slHp, btExtendTime, btExitChallenge)

 protected:
  void SetupDialog() override;

 private:
  void ShowBoss(int index, std::int64_t hp, std::int64_t highest);
  void OnWorldBossChanged(WorldBossChangeType type, const proto::WorldBossValue* boss);
  void OnSummonWorldBossChanged(WorldBossChangeType type, const proto::SummonWorldBossValue* boss);
  void OnExtendTimeClick();
  void OnExitChallengeClick();
};

}  // namespace game
