/*
 * Lists the bosses that the guild fights together, with the health they have left. Show builds a
 * row for each template, files it under the boss's index and asks the server about those indexes.
 * RefreshStatus hands the answers to the rows by the same index and then lets the rows offer the
 * fight, which SetData had switched off.
 */
#include "screens/guild/shared_boss.h"

#include <algorithm>
#include <ranges>

#include "core/data/boss_templates.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "screens/guild/boss_lock.h"
#include "screens/guild/damage_ranking.h"
#include "screens/guild/hunter_boss.h"
#include "ui/item_pool.h"

namespace game {

// --- A boss.

void UiShareBossItem::OnStart() {
  SetSwitchedOn(false);
  btRank->on_click.Add({this, &UiShareBossItem::OnRankClick});
  btClick->on_click.Add({this, &UiShareBossItem::OnChallengeClick});
}

void UiShareBossItem::SetData(const GuildHunterBossTemplate& boss) {
  // The row may have shown another boss.
  if (guildHunterBossTemplate_ != &boss) guildBossValue_.reset();
  guildHunterBossTemplate_ = &boss;
  txDropContent->SetText(Word(dropContentString));
  txName->SetText(engine::Format("Lv.{0} {1}", boss.level.Value(), boss.GetName()));
  sprite->SetSprite(boss.sprite);
  const auto hp =
      std::ranges::find(boss.states, StateType::MaxHp, &KeyValue<StateType, IntValue>::key);
  // A status kept from an earlier showing is drawn at once. Otherwise the boss is taken to be at
  // full health, as the template gives it; a template without MaxHp leaves bar and text as they
  // were.
  if (guildBossValue_) {
    RefreshStatus(*guildBossValue_);
  } else if (hp != boss.states.end()) {
    slider->SetValue(1);
    txHp->SetText(engine::Format("{0}(100%)", hp->value.Value()));
  }
  IsUnlocked(boss, *guildLimit, *txGuildLimit);
  // The fight waits for OfferFight, after the server's answer.
  btClick->SetInteractable(false);
}

void UiShareBossItem::OfferFight() {
  // A boss about which nothing has been told counts as alive.
  const bool isDead = guildBossValue_ && guildBossValue_->isdead();
  btClick->SetInteractable(!guildLimit->shown() && !isDead);
}

void UiShareBossItem::RefreshStatus(const proto::GuildBossValue& status) {
  guildBossValue_ = status;
  // Death empties the bar whatever health is reported, and a maximum of 0 is caught before the
  // division. With 250 of 1000 left the bar stands at 0.25.
  const float left =
      status.isdead() || status.maxhp() == 0
          ? 0
          : static_cast<float>(status.currenthp()) / static_cast<float>(status.maxhp());
  slider->SetValue(left);
  txHp->SetText(status.isdead() ? engine::Format("<color=#f33>{0}</color>", Word("已被击杀"))
                                : engine::Format("{0}({1:P0})", status.currenthp(), left));
}

void UiShareBossItem::OnRankClick() {
  GuildBossDamageRankDialog::GetInstance().Show(*guildHunterBossTemplate_);
}

void UiShareBossItem::OnChallengeClick() {
  if (!CallGuildBoss(*guildHunterBossTemplate_, EGuildHunterBossChallenge)) return;
  GuildShareBossDialog::GetInstance().Hide();
  GuildHunterBossSelectDialog::GetInstance().Hide();
}

// --- The list.

void GuildShareBossDialog::Show() {
  BaseDialog::Show();
  proto::Int32Array2Data indexes;
  const auto show = [&](UiShareBossItem& row, const GuildHunterBossTemplate* boss) {
    row.SetData(*boss);
    // Showing the dialog again replaces the entry with the row now in use, so that answers don't
    // go to an earlier one.
    rows_[boss->index.Value()] = &row;
    indexes.add_values(boss->index.Value());
  };
  const auto& bosses = guildHunterBossTemplates_;
  // Of three bosses, the first gets the special template and the other two the common one. An
  // empty list passes through both calls without a row.
  ShowRows<UiShareBossItem>(firstBossTemplate, *content, bosses | std::views::take(1), show);
  ShowRows<UiShareBossItem>(uiShareBossItemTemplate, *content, bosses | std::views::drop(1), show);
  ReliableRequestManager::GetInstance().SendForPage(object(), EGuildHunterBossInfo, indexes);
}

void GuildShareBossDialog::RefreshStatus(const proto::GuildShareBossInfo& info) {
  for (const proto::GuildBossValue& boss : info.guildbossvalues()) {
    const auto row = rows_.find(boss.index());
    // An index without a row is passed over.
    if (row != rows_.end()) row->second->RefreshStatus(boss);
  }
  // This comes after all the statuses are in, so a boss reported dead just now isn't offered.
  for (const auto& [index, row] : rows_) row->OfferFight();
}

}  // namespace game
