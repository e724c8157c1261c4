/*
 * Gathers the buffs that count for the hero and shows them as icons or in words. HeroBuffs decides
 * when a refresh is due and collects the buffs anew for it, and BuffListDialog asks it at fixed
 * steps while open. Refresh notes whether anything was shown, which lets IsRefreshDue grant one
 * more round to clear the rows.
 */
#include "screens/hud/buff_list.h"

#include <cmath>
#include <cstdint>

#include "base/time_helper.h"
#include "combat/battle_modes.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/local_hero.h"
#include "combat/fighters/server_buffs.h"
#include "core/game_manager.h"
#include "engine/scene/clocks.h"
#include "engine/text/format.h"

namespace game {

namespace {

// None without a hero.
const UnitBuffComponent::BuffList* OwnBuffs() {
  const CombatModule* hero = LocalHeroManager::GetInstance().GetLocalHero();
  // This is the address of the hero's own list, not a copy, so it is fetched afresh for each use.
  return hero ? &hero->GetCombat()->buffComponent->buffs() : nullptr;
}

}  // namespace

void UiBuffIcon::SetData(const CombatBuffData& buff) {
  icon->SetSprite(buff.buffTemplate->sprite);
  txStack->SetText(engine::Format("{0}", buff.stack));
  txStack->object().SetShown(buff.stack > 1);
}

void UiBuffDetailItem::SetData(const CombatBuffData& buff) {
  const TimeHelper& time = TimeHelper::GetInstance();
  const std::int64_t end = buff.buffOverTime.Value();
  buffIcon->SetSprite(buff.buffTemplate->sprite);
  txBuffName->SetText(buff.buffTemplate->GetName());
  // A buff with an end gives the seconds until then: end 1000 at time 940 leaves 60. Without one,
  // its remaining time is rounded, 12.6 to 13.
  txLeftDuring->SetText(time.FormatShortDuration(
      end >= 1 ? end - time.UnixNowSeconds() : std::llrint(buff.buffLeftDuring.Value())));
}

bool HeroBuffs::IsRefreshDue() {
  const UnitBuffComponent::BuffList* own = OwnBuffs();
  const bool any = (own && !own->empty()) || !BuffManager::GetInstance().buffs().empty();
  if (!any && !showsAny_) return false;
  timer_ += engine::Clocks::kFixedStep;
  if (timer_ <= 1) return false;
  // Taking off 1 instead of starting from 0 keeps the excess, so the refreshes don't drift: 1.02
  // leaves 0.02.
  timer_ -= 1;
  return true;
}

HeroBuffs::Kinds HeroBuffs::Collect() {
  Kinds kinds;
  const auto add = [&kinds](const UnitBuffComponent::BuffList& buffs) {
    // A later buff of the same kind replaces an earlier one, so the server's wins over the hero's
    // own.
    for (const auto& buff : buffs) kinds[buff->buffTemplate->index.Value()] = buff;
  };
  if (const auto* own = OwnBuffs()) add(*own);
  if (!BattleModes::GetInstance().IsBusyWith(BattleMode::kMapBattle)) {
    add(BuffManager::GetInstance().buffs());
  }
  return kinds;
}

void BuffListDialog::InitDialog() {
  LocalHeroManager::GetInstance().AddHeroBuffsListener({this, &BuffListDialog::OnHeroBuffsChanged});
}

void BuffListDialog::Show() {
  GameManager::GetInstance().AddFixedUpdateEvent({this, &BuffListDialog::TickBuffRefresh});
  BaseDialog::Show();
  // Rows are drawn at once, without waiting for the timer.
  RefreshBuffRows();
}

void BuffListDialog::Hide() {
  BaseDialog::Hide();
  GameManager::GetInstance().RemoveFixedUpdateEvent({this, &BuffListDialog::TickBuffRefresh});
  hideListener_();
}

void BuffListDialog::OnHeroBuffsChanged(BuffChangeKind, const UnitBuffComponent::BuffList& buffs) {
  // The listener stays when the dialog is hidden, hence the test. Changes that leave some buffs
  // wait for the timed refresh.
  if (buffs.empty() && object().shown()) RefreshBuffRows();
}

void BuffListDialog::TickBuffRefresh() {
  if (buffs_.IsRefreshDue()) RefreshBuffRows();
}

void BuffListDialog::RefreshBuffRows() {
  buffs_.Refresh<UiBuffDetailItem>(uiBuffDetailItemPrefab, *content);
}

}  // namespace game
