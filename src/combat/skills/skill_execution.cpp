/*
 * Works out what a skill does at the moment it takes effect. ResolveSkillOnTarget first settles
 * which skill and level apply, since buffs can replace both, then collects the units reached and
 * rolls for each of them. Hits and restores go to DamageApplyManager; buffs, pushes and areas
 * follow unit by unit. The choice made for the unit aimed at fixes the reach, the pushes, the
 * areas and the visuals, while a unit reached may still get the hits, restores and buffs of a
 * substitute.
 */
#include "combat/skills/skill_execution.h"

#include <algorithm>
#include <span>
#include <vector>

#include "base/growth_values.h"
#include "combat/effects/visual_effects.h"
#include "combat/fighters/combat_module.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/movement.h"
#include "combat/fighters/unit_buffs.h"
#include "combat/skills/area_effects.h"
#include "combat/skills/damage_apply.h"
#include "combat/skills/skill_rolls.h"
#include "core/data/skill_template.h"
#include "core/sound/sound_effects.h"
#include "engine/scene/runtime.h"

namespace game {
namespace {

using engine::Vec3;

// The units that a skill reaches.
std::vector<UnitRef> FindAffected(const UnitRef& user, const UnitRef& target,
                                  const SkillTargetDetail& detail, int level) {
  if (detail.targetInfluenceType == TargetInfluenceType::Own) return {user};
  const float area = detail.influenceArea.ValueAtLevel(level);
  if (area == 0) return {target};

  const bool enemies = detail.targetInfluenceType == TargetInfluenceType::Enemy;
  const bool withUser = detail.targetInfluenceType == TargetInfluenceType::Friendly;
  // The range goes in squared, so an area of 3 is passed as 9. The user is handed over as the one
  // to leave out, except when the skill is Friendly.
  return CombatTargetManager::GetInstance().FindInRange(
      enemies ? user->enemyTags : user->friendlyTags, target->GetPosition(), area * area,
      detail.influenceNumber.ValueAtLevel(level),
      withUser ? std::span<const UnitRef>() : std::span(&user, 1));
}

void GiveBuffs(const UnitRef& giver, CombatUnit& unit, const std::vector<SkillBuffDetail>& buffs,
               int level) {
  for (const SkillBuffDetail& detail : buffs) {
    // The draw must fall below the rate: with a rate of 30, 29 gives the buff and 30 does not.
    // Each buff in the list has its own draw.
    if (engine::Chance().Whole(0, 100) >= detail.buffRate.ValueAtLevel(level)) continue;
    unit.buffComponent->AddBuff({
        .buffCreator = giver,
        .buffTemplate = detail.buffTemplate,
        .buffLevel = detail.buffLevel.ValueAtLevel(level),
        .stack = detail.stack.ValueAtLevel(level),
        .buffLeftDuring = static_cast<float>(detail.during.ValueAtLevel(level)),
    });
  }
}

void EndBuffs(CombatUnit& unit, const std::vector<KeyValue<IntValue, const BuffTemplate*>>& buffs) {
  for (const auto& [percent, buff] : buffs) {
    if (engine::Chance().Whole(0, 100) < percent.Value()) unit.buffComponent->ExpireBuff(*buff);
  }
}

// Shown once over the whole area, not on each unit.
bool IsAoeEffect(const engine::Template& effect) {
  const auto* model = effect ? effect.model().FindBelow<AnimationEffect>() : nullptr;
  return model && model->IsAoeEffect;
}

void ShowEffect(const engine::Template& effect, const Vec3& from, const Vec3& to) {
  EffectManager::GetInstance().CreateEffect(effect, from, to, {}, 0, 0, nullptr, 1, 1);
}

}  // namespace

void SkillExecutionManager::ResolveSkillOnTarget(const UnitRef& user, const Vec3& releasePosition,
                                                 const UnitRef& target,
                                                 const CombatSkillData& skill, bool isTrigger,
                                                 int amountFactor) {
  if (!target) return;

  // What the user uses decides whom it reaches; a unit with a special buff may get something else.
  struct Use {
    const SkillTemplate* skill;
    int level;
  };
  // The lookup goes by the skill that was cast, not by the one in `use`, so it still works after
  // strengthening has changed `use`. A substitute level of 0 keeps the current one: with level 5
  // in `use`, 0 gives 5 and 3 gives 3.
  const auto onUnit = [&](const CombatUnit& unit, Use use) {
    const SpecialSkillEffectDetail* special = GetSpecialSkillEffect(*user, unit, skill);
    if (!special) return use;
    const int level = special->skillLevel.Value();
    return Use{special->skillTemplate, level != 0 ? level : use.level};
  };
  Use use = onUnit(*target, {skill.skillTemplate, skill.skillLevel.Value()});
  // Strengthening comes after the substitution, so a substitute can be strengthened too. It
  // changes the skill but not the level.
  use.skill = user->buffComponent->GetStrengthenedSkill(use.skill);

  const std::vector<UnitRef> affected =
      FindAffected(user, target, use.skill->skillTargetDetail, use.level);
  // Made before the loop, so the stats of the user that are copied there, such as its critical
  // chance, stay the same for each unit, whatever buffs the loop gives the user.
  const SkillRolls rolls(*user, *target, isTrigger, amountFactor);
  const GFXDetail& gfx = use.skill->gfxDetail;
  const bool showOnce = IsAoeEffect(gfx.effect);
  Vec3 middle;

  for (const UnitRef& unit : affected) {
    const auto [done, level] = onUnit(*unit, use);
    middle += unit->GetPosition();

    const std::vector<HitData> hits = rolls.RollHits(*unit, *done, level);
    if (!hits.empty()) {
      DamageApplyManager::GetInstance().ApplyHits(user, unit, hits, &done->gfxDetail);
    }
    const std::vector<RestoreData> restores = rolls.RollRestores(*done, level);
    if (!restores.empty()) {
      DamageApplyManager::GetInstance().ApplyRestore(user, unit, restores, &done->gfxDetail);
    }
    GiveBuffs(user, *unit, done->targetSkillBuffDetails, level);
    EndBuffs(*unit, done->targetRemoveBuffs);

    // Enemies give way only to what hurt them.
    if (use.skill->skillTargetDetail.targetInfluenceType != TargetInfluenceType::Enemy ||
        std::ranges::any_of(hits, [](const HitData& hit) { return hit.damage > 0; })) {
      // A miss carries 0 damage and a landed hit at least 1, so one landed hit is enough. A use on
      // enemies that rolls no hits moves nobody.
      StartTargetMove(user, unit, releasePosition, use.skill->targetMoveDetail);
    }
    for (const AoeDetail& area : use.skill->aoeEffects) {
      SpawnSkillArea(user, *unit, level, use.skill->index.Value(), area);
    }
    // Inside the loop, so the user's own buffs are drawn once per unit reached: three units give
    // three draws, and nobody reached gives none.
    GiveBuffs(user, *user, done->ownerSkillBuffDetails, level);
    EndBuffs(*user, done->ownerRemoveBuffs);
    if (!showOnce) ShowEffect(gfx.effect, user->GetPosition(), unit->GetHitPoint());
  }

  if (showOnce) {
    // The effect stands at the mean of the units' positions: x of 0, 4 and 2 gives 2. With nobody
    // reached the target's position is used, which also avoids dividing by zero.
    ShowEffect(
        gfx.effect, user->GetPosition(),
        affected.empty() ? target->GetPosition() : middle / static_cast<float>(affected.size()));
  }
  AudioManager::GetInstance().PlayOnce(gfx.effectVoice);
}

const SpecialSkillEffectDetail* SkillExecutionManager::GetSpecialSkillEffect(
    const CombatUnit& user, const CombatUnit& target, const CombatSkillData& skill) const {
  // The order of the list decides when several buffs match. The result points into the skill
  // template and is good only while that lives.
  for (const SpecialSkillEffectDetail& detail : skill.skillTemplate->specialSkillEffectDetails) {
    const bool own = detail.specialCheckTarget == SpecialCheckTargetType::Own;
    if ((own ? user : target).buffComponent->HasBuff(detail.targetBuffTemplate)) return &detail;
  }
  return nullptr;
}

void SkillExecutionManager::SpawnSkillArea(const UnitRef& creator, const CombatUnit& centreUnit,
                                           int level, int skillIndex, const AoeDetail& detail) {
  const auto randomPoint = [] {
    const engine::Vec2 point = engine::Chance().InDisc();
    return Vec3{point.x, point.y, 0};
  };
  Vec3 centre = centreUnit.GetPosition();
  if (detail.randomCenterRadius > 0) {
    centre = InField(centre + randomPoint() * detail.randomCenterRadius);
  }

  // A creator without a combat module has no current target, and the two target cases then fall
  // back to a random direction.
  const CombatModule* actor = creator->combatModule.get();
  const UnitRef aim = actor ? actor->GetCurrentTarget() : nullptr;
  Vec3 direction;
  float speed = detail.moveSpeed;
  switch (detail.aoeMoveType) {
    case AoeMoveType::NoMove:
      speed = 0;
      break;
    case AoeMoveType::Target:
      direction = aim ? aim->GetPosition() - creator->GetPosition() : randomPoint();
      break;
    case AoeMoveType::ReverseTarget:
      direction = aim ? creator->GetPosition() - aim->GetPosition() : randomPoint();
      break;
    case AoeMoveType::MoveDirection:
      if (actor) direction = actor->GetMovementModule()->GetMoveDirection();
      break;
  }
  AOEManager::GetInstance().Create(level, creator, centre, detail, direction, speed, skillIndex);
}

}  // namespace game
