#pragma once

#include <cstdint>
#include <memory>

#include "base/singletons.h"
#include "combat/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/text/ordered_map.h"

namespace engine {
class Label;
}

namespace game {

// Measures the damage that the current target of one actor takes, from whomever, for each second of
// game time. A tool for tuning the fight: its scene names the actor to watch.
class DpsModule : public SingletonComponent<DpsModule> {
 public:
  // Also sets the speed of the game.
  void Init(CombatModule* module);

  engine::Handle<engine::Label> txDps;
  float timeScale = 1;

  FIELDS(txDps, timeScale)

 private:
  void OnTargetChanged(const UnitRef& target);
  void RefreshDpsText(CombatModule* damaged, const UnitRef& attacker, int skillIndex, int damage);

  engine::Handle<CombatModule> watchedModule_;
  std::weak_ptr<CombatUnit> currentTarget_;
  std::int64_t targetStartTime_ = 0;              // in elapsed milliseconds
  std::int64_t totalDamage_ = 0;                  // of the current target
  engine::OrderedMap<int, float> damageBySkill_;  // 0 and below: normal attacks
  int killCount_ = 0;
  std::int64_t totalKillTime_ = 0;  // milliseconds
};

}  // namespace game
