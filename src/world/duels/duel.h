#pragma once

#include <string>
#include <vector>

#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "core/data/role_snapshots.h"
#include "engine/scene/action.h"
#include "world/fights/borrowed_map.h"

namespace game {

// A duel on the arena, which both sides fight by themselves. When one of them has fallen, or the
// player gives up, the result is shown for 2 seconds, and then the duel is over.
class Duel {
 public:
  using Side = std::vector<MemberSnapshot>;

  // `decided` hears whether the player has won; `over` ends the duel.
  Duel(BattleMode mode, std::string tag, engine::Action<bool> decided, engine::Action<> over);

  // When the curtain hides everything. What comes then calls Stage.
  void Cover(engine::Action<> step) { map_.Cover(std::move(step)); }
  bool IsOpen() const { return map_.IsOpen(); }

  // In place of a duel that is still on. Both stand that far from the middle.
  void Stage(const Side& own, const Side& others, float distance);
  // The first result stands.
  void Decide(bool won);
  bool ShowsResult() const { return phase_ == Phase::kResult; }
  void End(bool travelBack);

 private:
  using Fighters = std::vector<UnitRef>;
  enum class Phase { kFight, kResult, kOver };

  void Watch(CombatModule* fighter, Fighters& side);
  void OnActionState(CombatModule* fighter, ActionState state);

  BorrowedMap map_;
  engine::Action<bool> onDecided_;
  engine::Action<> onOver_;
  Fighters own_;  // who still stands
  Fighters others_;
  Phase phase_ = Phase::kFight;
};

}  // namespace game
