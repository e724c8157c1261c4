/*
 * Adds up damage by combatant name and tells listeners at a bounded pace. AddCombatant hooks two
 * listeners onto each fighter: hits feed figures_, and a change of state to dead or inactive ends
 * the following. The first hit after a pause notifies at once and sets hasPendingChange_;
 * NotifyTick tells of the later ones and clears the flag. Rates are worked out at most once per
 * elapsed second.
 */
#include "world/party/combat_stats.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "base/time_helper.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_unit.h"
#include "core/game_manager.h"
#include "engine/scene/clocks.h"

namespace game {

void CombatStatsManager::Init() {
  GameManager::GetInstance().AddFixedUpdateEvent({this, &CombatStatsManager::NotifyTick});
}

void CombatStatsManager::AddCombatant(CombatModule& combatant) {
  // Following the same combatant twice would count its hits double.
  if (std::ranges::find(combatants_, &combatant) != combatants_.end()) return;
  std::erase_if(combatants_, [&](const auto& other) {
    return other->GetCombatName() == combatant.GetCombatName();
  });
  StopFollowing(combatant);  // one that was replaced is still followed
  combatant.AddCombatActionStateListener({this, &CombatStatsManager::OnCombatantStateChanged});
  combatant.GetCombat()->AddDamageDealtListener({this, &CombatStatsManager::OnDamageDealt});
  combatants_.emplace_back(combatant);
}

void CombatStatsManager::StopFollowing(CombatModule& combatant) {
  combatant.RemoveCombatActionStateListener({this, &CombatStatsManager::OnCombatantStateChanged});
  combatant.GetCombat()->RemoveDamageDealtListener({this, &CombatStatsManager::OnDamageDealt});
}

void CombatStatsManager::OnCombatantStateChanged(CombatModule* combatant, ActionState) {
  if (!combatant->GetCombat()->IsDeadOrInactive()) return;
  StopFollowing(*combatant);
  // Only the list forgets the combatant; its entry in figures_ is left alone.
  std::erase(combatants_, combatant);
}

void CombatStatsManager::OnDamageDealt(CombatModule* attacker, const UnitRef&, int, int damage) {
  // Goes out before this hit is added, so it carries the earlier sums; NotifyTick brings the new
  // ones.
  if (!std::exchange(hasPendingChange_, true)) Notify();

  const std::int64_t now = TimeHelper::GetInstance().ElapsedMillis() / 1000;
  const std::string& name = attacker->GetCombatName();
  CombatantFigures* figures = figures_.Find(name);
  if (!figures) {
    // The rate stays 0 until a later hit leads to UpdateRates.
    figures_[name] = {.damageTotal = damage, .firstHitSecond = now};
    return;
  }
  // Added in 64 bits and then capped: 2147483000 + 1000 would overflow an int and becomes
  // 2147483647.
  figures->damageTotal = static_cast<int>(std::min<std::int64_t>(
      std::numeric_limits<int>::max(), std::int64_t{figures->damageTotal} + damage));
  if (std::exchange(lastRateSecond_, now) != now) UpdateRates(now);
}

void CombatStatsManager::UpdateRates(std::int64_t now) {
  for (auto& [name, figures] : figures_) {
    // At least one second, so a hit in the first second doesn't divide by 0. 900 damage since
    // second 10 gives 300 at second 13.
    const std::int64_t elapsed = std::max<std::int64_t>(1, now - figures.firstHitSecond);
    figures.damagePerSecond = figures.damageTotal / elapsed;
  }
}

void CombatStatsManager::NotifyTick() {
  if (!hasPendingChange_) return;
  notifyTimer_ += engine::Clocks::kFixedStep;
  if (notifyTimer_ <= 1) return;
  // Takes off one second instead of starting at 0, so the part beyond it counts towards the next
  // notice.
  notifyTimer_ -= 1;
  hasPendingChange_ = false;
  Notify();
}

void CombatStatsManager::ClearCombatants() {
  // Comes before the clearing, since the list is the way to reach the combatants whose listeners
  // must go.
  for (const auto& combatant : combatants_) StopFollowing(*combatant);
  combatants_.clear();
  ResetStats();
}

void CombatStatsManager::ResetStats() {
  // Otherwise the tick could tell of a pending hit after the figures are gone.
  hasPendingChange_ = false;
  Notify();
  figures_.Clear();
}

void CombatStatsManager::RemoveCombatantStats(const CombatModule& combatant) {
  // The combatant is still followed, so its next hit begins a new entry.
  if (figures_.Remove(combatant.GetCombatName())) Notify();
}

void CombatStatsManager::AddStatsListener(engine::Action<const Figures&> listener) {
  statsChanged_.Add(std::move(listener));
  Notify();
}

void CombatStatsManager::RemoveStatsListener(const engine::Action<const Figures&>& listener) {
  statsChanged_.Remove(listener);
}

}  // namespace game
