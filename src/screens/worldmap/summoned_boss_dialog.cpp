#include "screens/worldmap/summoned_boss_dialog.h"

#include "base/time_helper.h"
#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "world/maps/map_entry.h"

namespace game {

void SummonWorldBossDialog::Show(const proto::SummonWorldBossValue& boss) {
  const WorldBossTemplate* record =
      ScriptObjectManager::GetInstance().GetWorldBossTemplate(boss.index());
  if (!record) return;
  summonWorldBossValue_ = boss;
  ShowBoss(*record, boss.currenthp(), boss.maxhp());
  ShowReason(LacksPower(*record));
  ShowRewards(*record);
  const std::string left =
      boss.lifetime() < 1 ? "0s" : TimeHelper::GetInstance().FormatClock(boss.lifetime());
  txLeftTime->SetText(engine::Format("{0}:{1}", Word("剩余时间"), left));
  Show();
}

void SummonWorldBossDialog::Challenge() {
  MapEntryManager::GetInstance().EnterSummonWorldBossBattle(summonWorldBossValue_);
}

}  // namespace game
