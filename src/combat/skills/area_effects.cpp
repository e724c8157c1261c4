/*
 * Skills drop areas into activeAreas_ through Create, and the fixed step moves them and checks
 * them about every tenth of a second. A check works on a copy of the list: it picks the areas that
 * are due, lets a parallel job find the units inside, fires at those, then ages and removes areas.
 * Random areas skip the job and fire at points instead. Each firing is a routine that shares the
 * area, so it can go on after the area has left the list. The list runs from oldest to newest,
 * which the limit per skill depends on.
 */
#include "combat/skills/area_effects.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "combat/effects/visual_effects.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/jobs/measures.h"
#include "combat/skills/area_trigger.h"
#include "core/data/area_records.h"
#include "engine/jobs/parallel.h"
#include "engine/scene/runtime.h"

namespace game {
namespace {

using engine::Vec3;

// Seconds between two looks at who stands where.
constexpr float kCheckInterval = 0.1f;

// The tags are fixed when the area is made. An influence or tag without a case gives an empty
// list, which leaves the area's mask for the job at 0. Random firings do without this list: their
// routine takes the tags from the creator.
std::vector<CombatTag> TeamTags(const CombatUnit& creator, TargetInfluenceType influence) {
  const CombatTag tag = creator.GetCombatTag();
  if (influence == TargetInfluenceType::Enemy) return creator.enemyTags;
  if (influence == TargetInfluenceType::Own) return {tag};
  if (influence != TargetInfluenceType::Friendly) return {};
  switch (tag) {
    case CombatTag::PlayerHero:
    case CombatTag::PlayerBattlePet:
      return {CombatTag::PlayerHero, CombatTag::PlayerBattlePet};
    case CombatTag::Mob:
      return {CombatTag::Mob, CombatTag::EnemyHero};
    default:
      return {};
  }
}

// Once at most, however much time has passed.
bool IsDue(TriggerSkillDetail& trigger, float elapsed) {
  // The rest is carried over, so late checks do not stretch the rhythm. With a frequency of 0.25
  // and checks of 0.12 seconds, the counter reaches 0.36 at the third check, fires and keeps 0.11;
  // two checks later it fires again at 0.35.
  trigger.triggerCounter += elapsed;
  if (trigger.triggerCounter < trigger.triggerFrequency) return false;
  trigger.triggerCounter -= trigger.triggerFrequency;
  return true;
}

}  // namespace

std::uint32_t AOEManager::Trans(CombatTag tag) {
  switch (tag) {
    case CombatTag::PlayerHero:
      return CombatTagMask::Player;
    case CombatTag::Mob:
      return CombatTagMask::Mob;
    case CombatTag::EnemyHero:
      return CombatTagMask::EnemyHero;
    case CombatTag::PlayerBattlePet:
      return CombatTagMask::PlayerBattlePet;
    case CombatTag::EnemyHeroBattlePet:
      return CombatTagMask::EnemyHeroBattlePet;
    default:
      return 0;
  }
}

bool AOEManager::MakeRoom(const CombatUnit& creator, int skillIndex, int most) {
  const bool hero = creator.GetCombatTag() == CombatTag::PlayerHero;
  // A limit of 0 means one area for others but no limit for a player's hero; a negative one means
  // no limit for either.
  if (most == 0 && !hero) most = 1;
  if (most <= 0) return true;
  // From newest to oldest: with a limit of 3 and three live areas, the third one found is the
  // oldest. A hero's is ended, anyone else is refused.
  for (const auto& area : activeAreas_ | std::views::reverse) {
    if (area->creator.get() != &creator || area->skillIndex != skillIndex) continue;
    // An area ended early waits in the list at exactly 0 until the next check, and must not be
    // counted again if more are made before then.
    if (area->duringTime == 0 || --most > 0) continue;
    if (hero) area->duringTime = 0;
    return hero;
  }
  return true;
}

void AOEManager::Create(int level, const UnitRef& creator, const Vec3& centre,
                        const AoeDetail& detail, const Vec3& direction, float speed,
                        int skillIndex) {
  if (!MakeRoom(*creator, skillIndex, detail.aoeMaxCount)) return;

  // SkillArea is a percentage on top: 20 gives a factor of 1.2, so a targetArea of 3 reaches 3.6.
  const float size = 1 + static_cast<float>(creator->GetState(StateType::SkillArea)) / 100;
  const bool hero = creator->GetCombatTag() == CombatTag::PlayerHero;
  auto area = std::make_shared<AoeEffect>();
  area->targetLevel = level;
  area->creator = creator;
  area->position = centre;
  area->moveDirection = Normalized(direction);
  area->moveSpeed = speed;
  area->isRandomTarget = detail.isRandomTarget;
  area->duringTime = detail.duringTime;
  area->targetNumber = detail.targetNumber;
  area->maxEffectCount = detail.effectCount;
  area->areaEffect = !detail.useDefaultEffect ? detail.areaEffect
                     : hero                   ? areaEffectPlayer
                                              : areaEffectEnemy;
  area->effectArea = detail.effectArea * size;
  area->effectAnimationEffect = detail.effectAnimationEffect;
  area->radius = detail.targetArea * size;
  area->targetInfluenceType = detail.targetInfluenceType;
  area->teamTags = TeamTags(*creator, detail.targetInfluenceType);
  // The last two point into the detail's own lists, so the detail must outlive the area and its
  // last firing.
  area->triggerSkillDetail = {0, detail.triggerFrequency, detail.effectDelay,
                              &detail.triggerSkillInfos, &detail.triggerBuffInfos};
  area->skillIndex = skillIndex;
  area->skillSpecialEffectType = detail.skillSpecialEffectType;

  AnimationEffect* visual = EffectManager::GetInstance().CreateEffect(
      detail.aoeEffect, creator->GetPosition(), centre, {}, 0, 0, nullptr, 1, detail.targetArea);
  if (visual) {
    visual->object().SetScale(visual->object().scale() * detail.targetArea);
    visual->RefreshMaterialScale();
    area->visual = EffectShowing(visual);
  }
  activeAreas_.push_back(std::move(area));
}

// Each area is judged by itself, so the point may still lie in another one. The edge counts as
// inside.
bool AOEManager::LeadsOut(const CombatUnit& unit, const Vec3& point) const {
  return std::ranges::any_of(activeAreas_, [&](const Area& area) {
    const auto reaches = [&area](const Vec3& place) {
      return AreaDistanceSq(area->position, place) <= area->radius * area->radius;
    };
    return area->targetInfluenceType == TargetInfluenceType::Enemy &&
           std::ranges::count(area->teamTags, unit.GetCombatTag()) > 0 &&
           reaches(unit.GetPosition()) && !reaches(point);
  });
}

void AOEManager::OnFixedStep() {
  // The check gets the time that has really gathered, not kCheckInterval, so counters and ages do
  // not lose the overshoot.
  if (checkTimer_ >= kCheckInterval) {
    Check(checkTimer_);
    checkTimer_ = 0;
  }
  constexpr float kStep = engine::Clocks::kFixedStep;
  for (const auto& area : activeAreas_) {
    if (!(area->moveSpeed > 0)) continue;
    const Vec3 way = area->moveDirection * (kStep * area->moveSpeed);
    area->position += way;
    AnimationEffect* visual = area->visual.get();
    if (visual) visual->object().MoveTo(visual->object().world_position() + way);
  }
  checkTimer_ += kStep;
}

// Firings may make areas, which wait for the next check, and may end all of them.
void AOEManager::Check(float elapsed) {
  if (activeAreas_.empty()) return;
  CombatTargetManager::GetInstance().GetAllUnits(units_);
  if (units_.empty()) return;
  // The job's rows follow this copy by index. It also keeps each area alive while a firing or Age
  // takes it off activeAreas_.
  checked_ = activeAreas_;
  StartFirings(elapsed);
  FindUnitsInside();
  FireAtUnits();
  Age(elapsed);
  checked_.clear();
  units_.clear();
}

void AOEManager::StartFirings(float elapsed) {
  const std::size_t areas = checked_.size();
  job_.aoeTriggerArray.assign(areas, false);
  job_.aoeArray.assign(areas, {});
  job_.aoeTargetCountArray.assign(areas, 0);
  job_.aoeRadiusArray.assign(areas, 0);
  job_.aoeTargetTagArray.assign(areas, 0);
  for (std::size_t i = areas; i-- > 0;) {
    const Area& area = checked_[i];
    if (!IsDue(area->triggerSkillDetail, elapsed)) continue;
    if (area->isRandomTarget) {
      FireAtRandom(area);
      continue;
    }
    job_.aoeTriggerArray[i] = true;
    job_.aoeArray[i] = area->position;
    job_.aoeTargetCountArray[i] = std::max(area->targetNumber, 0);
    job_.aoeRadiusArray[i] = area->radius;
    for (const CombatTag tag : area->teamTags) job_.aoeTargetTagArray[i] |= Trans(tag);
  }
}

void AOEManager::FindUnitsInside() {
  const std::size_t units = units_.size();
  job_.targetIsDead.resize(units);
  job_.targetTeamTagArray.resize(units);
  job_.targetPositionArray.resize(units);
  job_.targetBodySizeArray.assign(units, 0);
  for (std::size_t i = 0; i < units; ++i) {
    job_.targetIsDead[i] = units_[i]->IsDeadOrInactive();
    job_.targetTeamTagArray[i] = Trans(units_[i]->GetCombatTag());
    job_.targetPositionArray[i] = units_[i]->GetPosition();
  }
  job_.result.assign(checked_.size() * units, 0);
  engine::ParallelFor(static_cast<int>(checked_.size()), 32, [this](int i) { job_.Execute(i); });
}

void AOEManager::FireAtUnits() {
  auto row = job_.result.cbegin();
  for (const Area& area : checked_) {
    // An entry is a unit's index plus 1, and 0 ends the row. With 5 units the third area's row
    // starts at entry 10; if it holds 3, 1, 0, then units_[2] and units_[0] are fired at.
    for (auto found = row; found != row + std::ssize(units_) && *found != 0; ++found) {
      const auto unit = static_cast<std::size_t>(*found - 1);
      Fire(area, job_.targetPositionArray[unit], units_[unit]);
      if (area->maxEffectCount > 0 && ++area->effectCount >= area->maxEffectCount) break;
    }
    row += std::ssize(units_);
  }
}

void AOEManager::Age(float elapsed) {
  for (const Area& area : checked_) {
    area->duringTime -= elapsed;
    const bool spent = area->maxEffectCount > 0 && area->effectCount >= area->maxEffectCount;
    if (area->duringTime > 0 && !spent) continue;
    area->visual.End();
    // Finds nothing if a firing has already cleared the list.
    std::erase(activeAreas_, area);
  }
}

void AOEManager::FireAtRandom(const Area& area) {
  const int points = std::max(area->targetNumber, 1);
  for (int i = 0; i < points; ++i) {
    const engine::Vec2 point = engine::Chance().InDisc();
    // The factors make an ellipse: with a radius of 10, the point (1, 0) lands 5.77 along x and
    // (0, 1) lands 4.08 along y. Without a unit, the routine looks for units around the point
    // itself.
    Fire(area,
         area->position +
             Vec3{point.x * area->radius * 0.577f, point.y * area->radius * 0.4079967f, 0},
         nullptr);
  }
}

void AOEManager::Fire(const Area& area, const Vec3& point, const UnitRef& unit) {
  // An earlier firing of the same check may have cleared the areas; without this test the
  // remaining ones would still start new routines.
  const bool live = std::ranges::find(activeAreas_, area) != activeAreas_.end();
  if (live) Run(AreaTriggerRoutine(area, point, unit));
}

void AOEManager::Clear() {
  StopRoutines();
  for (const auto& area : activeAreas_) area->visual.End();
  activeAreas_.clear();
}

}  // namespace game
