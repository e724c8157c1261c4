/*
 * Leads from the number of free hunts to the choice of a strength and on to the fight. Show asks
 * the server for the number, and RefreshLeftTimes takes the answer and frees the button.
 * OpenBossSelect then hands the first boss's strengths to the selection, where a tap on a row
 * calls the fight.
 */
#include "screens/guild/hunter_boss.h"

#include <algorithm>

#include "core/data/boss_templates.h"
#include "core/data/item_texts.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "net/orders.h"
#include "net/reliable_requests.h"
#include "proto/message_ids.h"
#include "screens/guild/boss_lock.h"
#include "ui/item_pool.h"
#include "ui/picture_size.h"

namespace game {

// --- How often.

void GuildHunterBossDialog::InitDialog() {
  btOpen->on_click.Add({this, &GuildHunterBossDialog::OpenBossSelect});
}

void GuildHunterBossDialog::Show() {
  // Until the answer comes, leftTimes_ still holds 0 or the number of an earlier visit, so the
  // selection can't be opened yet.
  btOpen->SetInteractable(false);
  txLeftTimes->SetText(engine::Format("{0}:--", Word("免费次数")));
  ReliableRequestManager::GetInstance().SendForPage(object(), EGuildBossChallengeLeftTimes);
  BaseDialog::Show();
}

void GuildHunterBossDialog::RefreshLeftTimes(const proto::Int32Data& times) {
  btOpen->SetInteractable(true);
  // A negative number is shown as 0, and 0 doesn't lock the button.
  leftTimes_ = std::max(times.value(), 0);
  txLeftTimes->SetText(engine::Format("{0}:{1}", Word("免费次数"), leftTimes_));
}

void GuildHunterBossDialog::OpenBossSelect() {
  if (OrderManager::GetInstance().MustWait(EGuildBossChallenge)) return;
  // The list needs at least one boss, as at(0) throws on an empty one.
  GuildHunterBossSelectDialog::GetInstance().Show(
      guildHunterBossInfos_.at(0).guildHunterBossTemplates, leftTimes_);
  Hide();
}

// --- How strong.

void UiGuildHunterBossSelectItem::OnStart() {
  SetSwitchedOn(false);
  button->on_click.Add({this, &UiGuildHunterBossSelectItem::SelectGuildHunterBoss});
}

void UiGuildHunterBossSelectItem::SetData(const GuildHunterBossTemplate& boss, int freeTimes) {
  // The row keeps the address alone, so the template must outlive it.
  template_ = &boss;
  freeTimes_ = freeTimes;
  const ItemTexts& texts = ItemTexts::GetInstance();
  txName->SetText(texts.GetDifficultyName(boss.diffType));
  icon->SetSprite(Drawing(boss.sprite, "face"));
  diffIcon->SetColour(texts.GetDifficultyColor(boss.diffType));
  button->SetInteractable(IsUnlocked(boss, *guildLimit, *txGuildLimit));
}

void UiGuildHunterBossSelectItem::SelectGuildHunterBoss() {
  // If the call is turned down, the selection stays open for another try.
  if (CallGuildBoss(*template_, EGuildBossChallenge)) {
    GuildHunterBossSelectDialog::GetInstance().Hide();
  }
}

// The last of the list stands on top.
void GuildHunterBossSelectDialog::Show(const std::vector<const GuildHunterBossTemplate*>& bosses,
                                       int freeTimes) {
  // Strengths listed as 1, 2, 3 are handed to the rows as 3, 2, 1.
  const std::vector<const GuildHunterBossTemplate*> downward(bosses.rbegin(), bosses.rend());
  ShowRows<UiGuildHunterBossSelectItem>(
      uiGuildHunterBossSelectItemTemplate, *content, downward,
      [freeTimes](UiGuildHunterBossSelectItem& row, const GuildHunterBossTemplate* boss) {
        row.SetData(*boss, freeTimes);
      });
  Show();
}

}  // namespace game
