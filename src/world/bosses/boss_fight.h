#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "combat/fwd.h"
#include "core/data/fwd.h"
#include "engine/scene/action.h"
#include "engine/scene/template.h"
#include "world/fights/borrowed_map.h"

namespace game {

// The party against one boss on a map of its own. The server keeps the boss's hit points, so here
// it is only hit: what it takes is summed up and told every two seconds. A manager holds one, and
// knows by itself which boss it is and what the player sees of it:
//
//   Challenge:  fight_.Enter(record->mapModulePrefab, [this] { ... });  current_ = value;
//   Start:      fight_.Start(*record);  dialog.Show();
//   End:        current_.reset();  dialog.Hide();  fight_.End(travelBack);
class BossFight {
 public:
  // Of all bosses that wait to appear under the same tag, only the newest does. `report` sends what
  // the boss has taken since the last report.
  BossFight(BattleMode mode, std::string tag, engine::Action<std::int64_t> report)
      : map_(mode, std::move(tag)), report_(std::move(report)) {}

  // Takes the map, brings the party to the arena and lets the manager start a second later.
  void Enter(const engine::Template& arena, engine::Action<> start);

  // The boss appears, in place of an earlier one.
  void Start(const FighterTemplate& boss);
  // It has been killed: `end` comes when its fall has been seen, or at once before it has appeared.
  void Win(engine::Action<> end);
  void End(bool travelBack);
  // The same `end` for a player who leaves: the last blows are told first, while they still count.
  engine::Action<bool> LeftBy(engine::Action<bool> end);

 private:
  void Report();
  void OnDamaged(CombatModule* boss, const UnitRef& attacker, int skill_index, int damage);

  BorrowedMap map_;
  engine::Action<std::int64_t> report_;
  UnitRef boss_;                 // none before it appears; falls when it has been killed
  std::int64_t damage_ = 0;      // not yet told
  std::int64_t lastReport_ = 0;  // or the boss's appearance, in elapsed milliseconds
};

}  // namespace game
