#pragma once

#include "core/data/supplies_records.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "ui/base_dialog.h"

namespace game {

// Shows the boss that an item calls, and calls it; the player says who may join.
class SummonBossInfoDialog : public BaseDialog<SummonBossInfoDialog> {
 public:
  engine::Handle<engine::Image> icon;
  engine::Handle<engine::Label> txName;
  engine::Handle<engine::Label> txHp;
  engine::Handle<engine::Label> txChallengeTime;
  engine::Handle<engine::Label> txUnlockCover;  // why the boss can't be called yet
  engine::Handle<engine::Toggle> tgTeam;
  engine::Handle<engine::Toggle> tgGuild;
  engine::Handle<engine::Toggle> tgAll;
  engine::Handle<engine::Object> rewardsTransform;
  engine::Template uiBossRewardsItemModel;
  engine::Handle<engine::Button> btSummon;

  using BaseDialog::Show;
  // The details must last as long as the dialog shows them.
  void Show(const BossSummonDetail& details);

  FIELDS(btClose, icon, txName, txHp, txChallengeTime, txUnlockCover, tgTeam, tgGuild, tgAll,
         rewardsTransform, uiBossRewardsItemModel, btSummon)

 protected:
  void SetupDialog() override;

 private:
  void ShowWhoMayJoin();
  void SummonBoss();

  const WorldBossTemplate* boss_ = nullptr;
};

}  // namespace game
