#pragma once

#include <memory>
#include <vector>

#include "combat/fwd.h"
#include "combat/unit_records.h"
#include "engine/scene/action.h"
#include "engine/text/vectors.h"
#include "proto/game_data.pb.h"

namespace game {

// Monsters that the server has asked for and whose deaths it wants to know. Each lowers the count
// in the very message that asked for it, which whoever brings them then sends back:
//
//   for (proto::MobDamage& kind : *state_->mutable_mobdamages()) {
//     for (int left = kind.mobleftnum(); left > 0; --left) {
//       if (!mobs_.Spawn({state_, &kind}, place)) break;
//     }
//   }
class CountedMobs {
 public:
  // An entry of a message. It keeps the message, so that a monster that outlives its list does not
  // count in the next one.
  using Entry = std::shared_ptr<proto::MobDamage>;

  static constexpr int kMost = 1000;  // at a time; the others come later

  // Told of each kill, when it has been counted.
  explicit CountedMobs(engine::Action<> on_kill);

  // None for a kind that the data doesn't have, nor when there are too many.
  CombatModule* Spawn(Entry entry, const engine::Vec3& position);
  // They die like any others, but nobody has killed them.
  void Clear();
  // The server has counted one kind to its end: its first monster goes.
  void EndKind(int mob_index);

  // Also when there are none.
  bool AreDead() const;
  bool HaveFallen() const { return !mobs_.empty() && AreDead(); }

 private:
  // The unit is the monster's own for good; its actor may serve another one later.
  struct Mob {
    UnitRef unit;
    Entry entry;
    bool counted = false;
  };

  void OnActionState(CombatModule* actor, ActionState state);

  std::vector<Mob> mobs_;  // the dead too, until the next clear
  engine::Action<> onKill_;
};

}  // namespace game
