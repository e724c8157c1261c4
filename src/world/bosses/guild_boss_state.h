#pragma once

#include "engine/data/fields.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "proto/game_data.pb.h"
#include "ui/base_dialog.h"
#include "world/bosses/time_left_line.h"

namespace game {

// Stays under the party while a guild fights its boss: who it is, what is left of it and of the
// time, and the way out. The fight shows, refreshes and hides it.
class GuildBossStateDialog : public BaseDialog<GuildBossStateDialog> {
 public:
  void RefreshState(const proto::GuildBossValue& boss);
  void Hide() override;

  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Image> imgIcon;
  engine::Handle<engine::Label> txHp;
  engine::Handle<engine::Label> txLeftTime;
  engine::Handle<engine::Slider> slHp;
  engine::Handle<engine::Button> btExitChallenge;

  FIELDS(txName, imgIcon, txHp, txLeftTime, slHp, btExitChallenge)

 protected:
  void SetupDialog() override;

 private:
  void OnExitChallengeClick();

  TimeLeftLine time_;
};

}  // namespace game
