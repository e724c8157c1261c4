/*
 * Prepares the panel seen during play and keeps its role, currencies, buffs and fight clock up to
 * date. InitPanel binds the listeners; from then on the stores report changes of role and
 * inventory, while OnGameStep drives the buff icons and the clock. The icons give way to
 * BuffListDialog while it is open and return through its hide listener.
 */
#include "screens/hud/in_game_panel.h"

#include "base/time_helper.h"
#include "combat/fighters/local_hero.h"
#include "core/game_manager.h"
#include "engine/text/format.h"
#include "stores/inventory.h"

namespace game {

void InGamePanel::InitPanel() {
  BasePanel::InitPanel();
  SetUpChat();
  SetUpNotices();
  SetUpRole();
  SetUpMenu();
  SetUpParty();
}

void InGamePanel::SetUpRole() {
  btBuffCheckArea->on_click.Add({this, &InGamePanel::OpenBuffList});
  // The dialog holds a single listener. If another screen set its own, the icons would stay hidden
  // after the list closes.
  BuffListDialog::GetInstance().AddHideListener({this, &InGamePanel::OnBuffListClosed});
  LocalHeroManager::GetInstance().AddHeroBuffsListener({this, &InGamePanel::OnHeroBuffsChanged});

  RoleStateManager& roles = RoleStateManager::GetInstance();
  roles.AddCurrentRoleListener({this, &InGamePanel::ShowRole});
  roles.AddRoleChangedListener({this, &InGamePanel::ShowRole});
  InventoryManager::GetInstance().AddInventoryDataListener({this, &InGamePanel::RefreshCurrencies});
  MobSpawnManager::GetInstance().SetSpawnAction({this, &InGamePanel::OnSpawnEvent});
  GameManager::GetInstance().AddFixedUpdateEvent({this, &InGamePanel::OnGameStep});
}

// The store also tells of the account's other roles.
void InGamePanel::ShowRole(const RoleProfile& role) {
  const RoleProfile& played = RoleStateManager::GetInstance().CurrentRole();
  // With no role in play there is nothing to show.
  if (!played || role->id.Value() != played->id.Value()) return;
  const std::int64_t exp = role->exp.Value();
  const std::int64_t need = LocalHeroManager::GetLevelUpExp(role->level.Value());
  // Text and bar share this fraction: 250 of 1000 gives 0.25.
  const float ratio = static_cast<float>(exp) / static_cast<float>(need);
  txExp->SetText(engine::Format("Lv.{0}[{1}]({2}/{3} {4:P2})\n", role->level, role->unlockLevel,
                                exp, need, ratio));
  slExp->SetValue(ratio);
  txSoulExp->SetText(engine::Format("{0:N0}", role->soulExp));
}

void InGamePanel::RefreshCurrencies() {
  const proto::RoleInventoryData& held = InventoryManager::GetInstance().roleInventoryData();
  txGold->SetText(engine::Format("{0:N0}", held.spritestones()));
  txGem->SetText(engine::Format("{0}", held.gem()));
}

// --- Buffs.

void InGamePanel::OnHeroBuffsChanged(BuffChangeKind, const UnitBuffComponent::BuffList& buffs) {
  // The last buff's icon goes at once; other changes appear with the next timed refresh.
  if (buffs.empty()) RefreshBuffIcons();  // those that the server gives stay
}

void InGamePanel::RefreshBuffIcons() {
  buffs_.Refresh<UiBuffIcon>(uiBuffIconPrefab, *buffListParent);
  // Counted after the refresh, so the area can be tapped just when there are icons in it.
  btBuffCheckArea->SetInteractable(buffListParent->child_count() > 0);
}

void InGamePanel::OpenBuffList() {
  buffListParent->SetShown(false);
  BuffListDialog::GetInstance().Show();
}

void InGamePanel::OnBuffListClosed() {
  buffListParent->SetShown(true);
}

// --- How long the monsters of the map have been fought.

void InGamePanel::OnSpawnEvent(MobSpawnEvent event) {
  // StartSpawn starts the clock and NotSpawn hides it. Any other event stops it but leaves the
  // last time to be read.
  battleTimerRunning_ = event == MobSpawnEvent::StartSpawn;
  txBattleTimes->object().SetShown(event != MobSpawnEvent::NotSpawn);
  if (!battleTimerRunning_) return;
  battleStartMillis_ = TimeHelper::GetInstance().ElapsedMillis();
  txBattleTimes->SetText("0.00s");
}

void InGamePanel::OnGameStep() {
  // This stands before the return below, so that buffs are refreshed outside fights, too.
  if (buffs_.IsRefreshDue()) RefreshBuffIcons();
  if (!battleTimerRunning_) return;
  // Time is measured from the start instead of summed up by steps, so no error builds up: from
  // 10000 to 12500 makes 2.5 seconds.
  const std::int64_t passed = TimeHelper::GetInstance().ElapsedMillis() - battleStartMillis_;
  txBattleTimes->SetText(engine::Format("{0:N}s", static_cast<float>(passed) / 1000));
}

}  // namespace game
