/*
 * Runs the dialog of one summoned boss from a copy of its value, taken in Show. While the dialog
 * is shown, each change of the boss list looks the copy up again and renews health and countdown,
 * or hides the dialog when the boss is no longer listed. Challenge takes the latest copy into
 * battle.
 */
#include "screens/worldmap/summoned_boss_dialog.h"

#include <algorithm>

#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "world/bosses/summoned_boss.h"
#include "world/travel/map_entry.h"

namespace game {

void SummonWorldBossDialog::SetupDialog() {
  BossDialog::SetupDialog();
  SummonWorldBossManager::GetInstance().AddSummonBossListener(
      {this, &SummonWorldBossDialog::OnBossesChanged});
}

// One that has fallen or gone can't be fought.
void SummonWorldBossDialog::OnBossesChanged(WorldBossChangeType,
                                            const proto::SummonWorldBossValue*) {
  if (!object().shown()) return;
  const auto& bosses =
      SummonWorldBossManager::GetInstance().GetSummonBossData()->summonworldbossvalues();
  // The index only picks the template, so the id tells apart two bosses that share one.
  const auto boss =
      std::ranges::find(bosses, summonWorldBossValue_.id(), &proto::SummonWorldBossValue::id);
  if (boss == bosses.end()) return Hide();
  summonWorldBossValue_ = *boss;
  ShowHp(boss->currenthp(), boss->maxhp());
  time_.Start(*txLeftTime, boss->lifetime());
}

void SummonWorldBossDialog::Show(const proto::SummonWorldBossValue& boss) {
  const WorldBossTemplate* record =
      ScriptObjectManager::GetInstance().GetWorldBossTemplate(boss.index());
  // Without a template the dialog keeps the boss that it had.
  if (!record) return;
  summonWorldBossValue_ = boss;
  ShowBoss(*record, boss.currenthp(), boss.maxhp());
  ShowReason(LacksPower(*record));
  ShowRewards(*record);
  time_.Start(*txLeftTime, boss.lifetime());
  // The base's overload without arguments; it comes after the contents are filled.
  Show();
}

void SummonWorldBossDialog::Hide() {
  BossDialog::Hide();
  time_.Stop();
}

void SummonWorldBossDialog::Challenge() {
  MapEntryManager::GetInstance().EnterSummonWorldBossBattle(summonWorldBossValue_);
}

}  // namespace game
