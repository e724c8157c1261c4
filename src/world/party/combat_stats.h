#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/singletons.h"
#include "base/values.h"
#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/text/ordered_map.h"

namespace game {

// What one combatant has dealt since its first hit. Sums over several need 64 bits.
struct CombatantFigures {
  int damageTotal = 0;  // stops at the largest number
  LongValue damagePerSecond;
  std::int64_t firstHitSecond = 0;  // of elapsed time
};

// Counts the damage that the player's side deals. Whoever places heroes on a map adds them here;
// the figures of one who falls stay until the next reset.
class CombatStatsManager : public LazySingleton<CombatStatsManager> {
 public:
  // By name: one who returns has another actor, and his old one may serve somebody else.
  using Figures = engine::OrderedMap<std::string, CombatantFigures>;

  // In place of an earlier combatant of the same name.
  void AddCombatant(CombatModule& combatant);
  void ClearCombatants();
  // Listeners see the figures one last time.
  void ResetStats();
  void RemoveCombatantStats(const CombatModule& combatant);

  // Told at the first hit after a pause and about once a second while hits follow. Adding one tells
  // all.
  void AddStatsListener(engine::Action<const Figures&> listener);
  void RemoveStatsListener(const engine::Action<const Figures&>& listener);

 protected:
  void Init() override;

 private:
  void OnDamageDealt(CombatModule* attacker, const UnitRef& target, int skillIndex, int damage);
  void OnCombatantStateChanged(CombatModule* combatant, ActionState state);
  void NotifyTick();

  void StopFollowing(CombatModule& combatant);
  void UpdateRates(std::int64_t now);
  void Notify() { statsChanged_.Fire(figures_); }

  std::vector<engine::Handle<CombatModule>> combatants_;
  Figures figures_;
  engine::Event<const Figures&> statsChanged_;
  bool hasPendingChange_ = false;     // a hit since the tick last told the listeners
  float notifyTimer_ = 0;             // seconds
  std::int64_t lastRateSecond_ = -1;  // of elapsed time
};

}  // namespace game
