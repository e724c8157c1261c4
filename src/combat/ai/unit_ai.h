#pragma once

#include <limits>
#include <memory>

#include "combat/fwd.h"
#include "engine/scene/component.h"
#include "engine/text/vectors.h"

namespace game {

// Every actor fights by itself, the player's heroes too: it looks for a target, walks up to it,
// uses a skill when one is ready and attacks. The player steers a hero with forced moves, during
// which it does nothing else.
class AiModule : public engine::Component {
 public:
  void OnCreate() override;
  void OnFixedStep() override;

  void StartRunning() { SetRunning(true); }
  void StopRunning() { SetRunning(false); }
  bool IsForceMoving() const { return isForceMoving_; }
  // A stopped one still looks for targets and obeys forced moves.
  void StartBattle() { isBattleStopped_ = false; }
  void StopBattle() { isBattleStopped_ = true; }
  // Walks to the point, also out of an attack. Ends early when something is in the way.
  void ForceMove(float x, float y, float z);
  // Walks up to the enemy until it is in reach; if it is already, a blow under way goes on.
  void ForceMoveTo(const UnitRef& enemy);
  // Back to the last point if it has left it, but not out of an attack.
  void RepeatForceMove();
  // Whether the last one led there, or nearly so, and it has stayed and found an enemy. Never while
  // the way there leads out of burning ground.
  bool FightsAt(const engine::Vec3& point) const;
  // How far it looks for targets, as a squared distance of the target search.
  void SetPatrolDistance(float distance) { patrolDistance_ = distance; }

 private:
  void OnFight(bool begins);
  void SetRunning(bool running);
  void FindTarget();
  void StartForceMove(const engine::Vec3& point);
  void ContinueForceMove();
  // Whether its figure is on the point of the last forced move.
  bool IsThere() const;
  bool IsInReach(const UnitRef& target) const;
  // Whether the target is in reach.
  bool Chase(const UnitRef& target);
  // Whether it has used one.
  bool TrySkill();
  void TryAttack(const UnitRef& target);
  void StepTowards(const engine::Vec3& point);
  void Face(const engine::Vec3& point);

  CombatModule* combatModule_ = nullptr;
  std::weak_ptr<CombatUnit> currentTarget_;
  float checkCounter_ = 0;       // seconds since the last search for a target
  float skillCheckCounter_ = 0;  // seconds since the last look at the skills
  bool isRunning_ = false;
  bool isBattleStopped_ = false;
  float patrolDistance_ = std::numeric_limits<float>::max();

  bool isForceMoving_ = false;
  engine::Vec3 forceMovePosition_;
  UnitRef forceMoveEnemy_;  // whom it leads to; none for a mere point
  float nearest_ = 0;       // how near it has come to the point
  float stuckCounter_ = 0;  // seconds since it last came nearer
};

}  // namespace game
