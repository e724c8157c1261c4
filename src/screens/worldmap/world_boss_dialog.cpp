/*
 * Shows one wandering boss and keeps its health current while the dialog is shown. Show copies the
 * boss's value and fills the view from it and its template; later list changes find the boss again
 * by index. Challenge passes the latest copy on.
 */
#include "screens/worldmap/world_boss_dialog.h"

#include <algorithm>

#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "stores/roles.h"
#include "world/travel/map_entry.h"

namespace game {

void WorldBossDialog::SetupDialog() {
  BossDialog::SetupDialog();
  WorldBossManager::GetInstance().AddChangeListener({this, &WorldBossDialog::OnBossesChanged});
}

// One that has fallen can't be fought.
void WorldBossDialog::OnBossesChanged(WorldBossChangeType, const proto::WorldBossValue*) {
  if (!object().shown()) return;
  const auto& bosses = WorldBossManager::GetInstance().GetWorldBossData()->worldbossvalues();
  const auto boss =
      std::ranges::find(bosses, worldBossValue_.index(), &proto::WorldBossValue::index);
  if (boss == bosses.end()) return Hide();
  worldBossValue_ = *boss;
  ShowHp(boss->currenthp(), boss->maxhp());
}

void WorldBossDialog::Show(const proto::WorldBossValue& boss) {
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  const WorldBossTemplate* record = data.GetWorldBossTemplate(boss.index());
  if (!record) return;
  worldBossValue_ = boss;
  ShowBoss(*record, boss.currenthp(), boss.maxhp());

  const MapNodeTemplate* here = CurrentNode();
  // Near means that the role's node is one of those that the template lists. Without a current
  // node the boss counts as too far.
  const bool isNear = here && std::ranges::count(record->mapNodeTemplates, here) > 0;
  // Distance comes first: a role that is too far away isn't told about power.
  ShowReason(isNear ? LacksPower(*record) : std::string(Word("距离过远")));
  // Strictly above: a boss whose rebornTime equals kSeldomBossTime brings no extra reward.
  ShowRewards(*record, record->rebornTime > kSeldomBossTime
                           ? data.GetItemTemplate(kSeldomBossReward)
                           : nullptr);
  Show();
}

void WorldBossDialog::Challenge() {
  MapEntryManager::GetInstance().EnterWorldBossBattle(worldBossValue_);
}

}  // namespace game
