/*
 * Fills the panel of a guild boss from each value the server sends, and lets the player leave
 * after a question.
 */
#include "world/bosses/guild_boss_state.h"

#include "combat/battle_modes.h"
#include "core/data/boss_templates.h"
#include "core/data/data_store.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "ui/confirm_dialog.h"
#include "world/bosses/boss_lines.h"

namespace game {

void GuildBossStateDialog::SetupDialog() {
  btExitChallenge->on_click.Add({this, &GuildBossStateDialog::OnExitChallengeClick});
}

void GuildBossStateDialog::RefreshState(const proto::GuildBossValue& boss) {
  const GuildHunterBossTemplate* record =
      ScriptObjectManager::GetInstance().GetGuildHunterBossTemplate(boss.index());
  if (!record) return;
  txName->SetText(engine::Format("Lv.{0} {1}", record->level, record->GetName()));
  ShowBossHp(*txHp, *slHp, boss.currenthp(), boss.maxhp());
  ShowBossPicture(*imgIcon, record->sprite);
  // Started anew with each value, so the countdown follows the server's time.
  time_.Start(*txLeftTime, boss.lefttime());
}

void GuildBossStateDialog::Hide() {
  BaseDialog::Hide();
  time_.Stop();
}

void GuildBossStateDialog::OnExitChallengeClick() {
  // Both kinds of guild fight share this dialog, so it ends whichever runs through BattleModes.
  // That way the end registered with LeftBy also reports the last damage.
  Ask(*this, Word("确定退出吗?"), [] { BattleModes::GetInstance().EndForJourney(true); });
}

}  // namespace game
