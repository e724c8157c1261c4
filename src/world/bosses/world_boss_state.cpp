/*
 * Shows the boss being fought and lets the player leave or buy more time. A fight shows the dialog
 * and fills it through one of the RefreshState overloads; after that the Update events of both
 * managers keep it current, filtered by the boss that the manager says is being fought. Both
 * buttons ask first and act on the answer. The dialog keeps no boss of its own, so each handler
 * asks the manager anew.
 */
#include "world/bosses/world_boss_state.h"

#include "combat/battle_modes.h"
#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "ui/confirm_dialog.h"
#include "world/bosses/boss_lines.h"
#include "world/bosses/summoned_boss.h"
#include "world/bosses/world_boss.h"

namespace game {

namespace {

// Only of the fight that the player was asked about; it may have ended since.
void ExtendTime(std::int64_t id) {
  const proto::SummonWorldBossValue* fought =
      SummonWorldBossManager::GetInstance().GetCurrentBossValue();
  if (!fought || fought->id() != id) return;
  OrderManager::GetInstance().Send(LongNumber(id), ESummonWorldBossExtendTime);
}

}  // namespace

void WorldBossStateDialog::SetupDialog() {
  // Both managers are heard from setup on, also between fights, so the handlers themselves check
  // that one is on.
  WorldBossManager::GetInstance().AddChangeListener(
      {this, &WorldBossStateDialog::OnWorldBossChanged});
  SummonWorldBossManager::GetInstance().AddSummonBossListener(
      {this, &WorldBossStateDialog::OnSummonWorldBossChanged});
  btExtendTime->on_click.Add({this, &WorldBossStateDialog::OnExtendTimeClick});
  btExitChallenge->on_click.Add({this, &WorldBossStateDialog::OnExitChallengeClick});
}

// --- What is shown

void WorldBossStateDialog::RefreshState(const proto::WorldBossValue& boss) {
  ShowBoss(boss.index(), boss.currenthp(), boss.maxhp());
  // The same dialog serves both kinds of fight, so each overload has to set the button, whatever
  // the last one left.
  btExtendTime->object().SetShown(false);
}

void WorldBossStateDialog::RefreshState(const proto::SummonWorldBossValue& boss) {
  ShowBoss(boss.index(), boss.currenthp(), boss.maxhp());
  btExtendTime->object().SetShown(true);
}

void WorldBossStateDialog::ShowBoss(int index, std::int64_t hp, std::int64_t highest) {
  const auto* boss = ScriptObjectManager::GetInstance().GetWorldBossTemplate(index);
  // With an unknown index the texts and the picture of the boss before stay.
  if (!boss) return;
  txName->SetText(engine::Format("Lv.{0} {1}", boss->level, boss->GetName()));
  ShowBossHp(*txHp, *slHp, hp, highest);
  ShowBossPicture(*imgIcon, boss->sprite);
}

// The server tells of all bosses; here only the one that is being fought counts.
void WorldBossStateDialog::OnWorldBossChanged(WorldBossChangeType type,
                                              const proto::WorldBossValue* boss) {
  const proto::WorldBossValue* fought = WorldBossManager::GetInstance().GetCurrentBoss();
  // Tested before boss is touched: RefreshList brings a null pointer.
  if (type != WorldBossChangeType::Update || !fought) return;
  if (boss->index() == fought->index()) RefreshState(*boss);
}

void WorldBossStateDialog::OnSummonWorldBossChanged(WorldBossChangeType type,
                                                    const proto::SummonWorldBossValue* boss) {
  const proto::SummonWorldBossValue* fought =
      SummonWorldBossManager::GetInstance().GetCurrentBossValue();
  if (type != WorldBossChangeType::Update || !fought) return;
  // Summoned bosses are told apart by id; their index just picks the template.
  if (boss->id() == fought->id()) RefreshState(*boss);
}

// --- Buttons

void WorldBossStateDialog::OnExtendTimeClick() {
  const proto::SummonWorldBossValue* fought =
      SummonWorldBossManager::GetInstance().GetCurrentBossValue();
  const auto* boss =
      fought ? ScriptObjectManager::GetInstance().GetWorldBossTemplate(fought->index()) : nullptr;
  if (!boss || OrderManager::GetInstance().MustWait(ESummonWorldBossExtendTime)) return;
  // The step holds a copy of the id, because what fought points to may be gone when the player
  // answers.
  Ask(*this,
      engine::Format("{0}\n<color=#59C134>{1}:{2:N0}<sprite=20></color>",
                     engine::Format(Word("是否消耗魂石,延长挑战时间{0}秒?"), kBossExtension),
                     Word("价格"), boss->extendTimeCost),
      [id = fought->id()] { ExtendTime(id); });
}

void WorldBossStateDialog::OnExitChallengeClick() {
  // Goes through BattleModes, where WorldBossManager has registered its end, so the dialog needn't
  // know which kind of boss it is.
  Ask(*this, Word("确定退出吗?"), [] { BattleModes::GetInstance().EndForJourney(true); });
}

}  // namespace game
