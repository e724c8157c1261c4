/*
 * Shows the living boss with the smallest share of hit points left. Damage and death only set
 * looksDue_; TickBossRefresh uses it up, one RefreshUi at a time. Hide also forgets the bosses, so
 * they must be added again to be seen.
 */
#include "world/bosses/boss_health_dialog.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "core/data/monster_template.h"
#include "core/game_manager.h"
#include "engine/scene/clocks.h"
#include "world/bosses/boss_lines.h"

namespace game {

void CommonBossStateDialog::AddBossCombat(const MonsterTemplate& record, CombatModule& boss) {
  const UnitRef& unit = boss.GetCombat();
  if (std::ranges::find(bosses_, unit, &Boss::unit) != bosses_.end()) return;
  timer_ = 0;
  unit->AddDamageTakenListener({this, &CommonBossStateDialog::OnBossDamaged});
  boss.AddCombatActionStateListener({this, &CommonBossStateDialog::OnBossState});
  bosses_.push_back({unit, &record});
  RefreshUi();
  // RefreshUi hides the dialog and empties the list if none of them lives; then it must not be
  // shown again.
  if (!bosses_.empty()) Show();
}

const CommonBossStateDialog::Boss* CommonBossStateDialog::FindWeakest() const {
  const Boss* weakest = nullptr;
  float least = 2;
  // Going backwards with a strict comparison lets the newest win a tie. Shares count, not points:
  // 300 of 1000 comes before 50 of 100. The start value of 2 lies above any normal share.
  for (const Boss& boss : std::views::reverse(bosses_)) {
    if (boss.unit->IsDeadOrInactive()) continue;
    const float part = static_cast<float>(boss.unit->vitals.hp.Value()) /
                       static_cast<float>(boss.unit->GetState(StateType::MaxHp));
    if (part < least) {
      least = part;
      weakest = &boss;
    }
  }
  return weakest;
}

void CommonBossStateDialog::RefreshUi() {
  const Boss* boss = FindWeakest();
  if (!boss) return Hide();
  txName->SetText(boss->record->GetName());
  ShowBossPicture(*imgIcon, boss->record->sprite);
  ShowBossHp(*txHp, *slHp, boss->unit->vitals.hp.Value(), boss->unit->GetState(StateType::MaxHp));
}

void CommonBossStateDialog::TickBossRefresh() {
  if (looksDue_ < 1 || bosses_.empty()) return;
  // Hits refill looksDue_ but leave the timer alone, so steady fire can't put off the next look.
  // After the last hit five more follow, over about two and a half seconds.
  timer_ += engine::Clocks::kFixedStep;
  if (timer_ <= 0.5f) return;
  timer_ = 0;
  --looksDue_;
  RefreshUi();
}

void CommonBossStateDialog::Show() {
  BaseDialog::Show();
  GameManager::GetInstance().AddFixedUpdateEvent({this, &CommonBossStateDialog::TickBossRefresh});
}

void CommonBossStateDialog::Hide() {
  BaseDialog::Hide();
  GameManager::GetInstance().RemoveFixedUpdateEvent(
      {this, &CommonBossStateDialog::TickBossRefresh});
  for (const Boss& boss : std::exchange(bosses_, {})) {
    boss.unit->RemoveDamageTakenListener({this, &CommonBossStateDialog::OnBossDamaged});
  }
}

}  // namespace game
