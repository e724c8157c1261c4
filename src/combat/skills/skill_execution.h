#pragma once

#include <memory>
#include <string>

#include "base/singletons.h"
#include "combat/fwd.h"
#include "core/data/fwd.h"
#include "engine/text/vectors.h"

namespace game {

struct SkillMoveDetail;
struct TargetMoveDetail;

// Carries skills out: whom a skill is used on, what using it costs, and what it does to everyone it
// reaches.
class SkillExecutionManager : public LazySingleton<SkillExecutionManager> {
 public:
  // The unit on which the user would use the skill now, perhaps itself; none when it would not.
  // Changes nothing.
  UnitRef FindSkillTarget(CombatUnit& user, const SkillTemplate& skill, int level) const;

  // One use: pays the cost, starts the cool-down, moves the user and plays its animation, whose
  // hit moments resolve the skill. Does nothing when the cost cannot be paid.
  void CastSkill(const UnitRef& user, const UnitRef& target,
                 const std::shared_ptr<CombatSkillData>& skill, bool isTrigger);
  // All of the cost, or nothing and false.
  bool TryPaySkillCost(CombatUnit& user, const SkillTemplate& skill, int level);

  // What the skill does: hits, restores, buffs, moves and areas for each unit around the target
  // that it reaches. Hits of a trigger skill charge further triggers. The factor multiplies damage
  // and restores.
  void ResolveSkillOnTarget(const UnitRef& user, const engine::Vec3& releasePosition,
                            const UnitRef& target, const CombatSkillData& skill, bool isTrigger,
                            int amountFactor);

  // The first substitute of the skill whose buff the user or the target carries; none without one.
  const SpecialSkillEffectDetail* GetSpecialSkillEffect(const CombatUnit& user,
                                                        const CombatUnit& target,
                                                        const CombatSkillData& skill) const;
  void SpawnSkillArea(const UnitRef& creator, const CombatUnit& centre, int level, int skillIndex,
                      const AoeDetail& detail);
  void StartTargetMove(const UnitRef& user, const UnitRef& target,
                       const engine::Vec3& releasePosition, const TargetMoveDetail& detail);

  // The passive bonuses of that level in one line of rich text.
  std::string BuildPassivesText(const SkillTemplate& skill, int level) const;

 private:
  void MoveUser(const UnitRef& user, const UnitRef& target, const SkillMoveDetail& detail);
};

}  // namespace game
