#include "combat/skills/area_trigger.h"

#include <algorithm>
#include <vector>

#include "combat/battle_modes.h"
#include "combat/effects/visual_effects.h"
#include "combat/fighters/combat_targets.h"
#include "combat/fighters/combat_unit.h"
#include "combat/fighters/unit_buffs.h"
#include "combat/skills/area_effects.h"
#include "combat/skills/skill_execution.h"
#include "core/data/area_records.h"
#include "core/data/buff_template.h"
#include "core/data/charge_records.h"
#include "core/sound/sound_effects.h"
#include "engine/draw/animator.h"
#include "engine/scene/runtime.h"

namespace game {
namespace {

using engine::Vec3;

constexpr engine::ParameterId kSpeed("Speed");
constexpr int kMostUnits = 9;

AnimationEffect* ShowEffect(const engine::Template& effect, const Vec3& from, const Vec3& to,
                            float size) {
  AnimationEffect* shown =
      EffectManager::GetInstance().CreateEffect(effect, from, to, {}, 0, 0, nullptr, 1, 1);
  if (shown) {
    shown->object().SetScale({size, size});
    shown->RefreshMaterialScale();
  }
  return shown;
}

// Everyone around the point whom the area reaches. Some areas end a fight when they find somebody.
std::vector<UnitRef> FindUnits(const AoeEffect& area, const Vec3& point) {
  const CombatTag own = area.creator->GetCombatTag();
  std::span<const CombatTag> tags(&own, 1);
  if (area.targetInfluenceType == TargetInfluenceType::Enemy) tags = area.creator->enemyTags;
  if (area.targetInfluenceType == TargetInfluenceType::Friendly) tags = area.creator->friendlyTags;
  std::vector<UnitRef> units =
      CombatTargetManager::GetInstance().FindInRange(tags, point, area.effectArea, kMostUnits);
  if (units.empty()) return units;
  if (area.skillSpecialEffectType == SkillSpecialEffectType::ExitWorldBossBattle) {
    BattleModes::GetInstance().End(BattleMode::kWorldBoss, true);
  } else if (area.skillSpecialEffectType == SkillSpecialEffectType::ExitAdventureBossBattle) {
    BattleModes::GetInstance().End(BattleMode::kAdventure, true);
  }
  return units;
}

// A buff's time by the attributes of who gives it and who gets it. AddBuff counts the same
// attributes after this. So those for buffs count twice; those for debuffs go the other way round
// here and nearly take back what AddBuff does: a debuff that lies on the ground is much the same
// for everybody.
float Duration(const AoeBuffInfo& info, const CombatUnit& giver, const CombatUnit& unit) {
  const auto percent = [](const CombatUnit& who, StateType type) {
    return static_cast<float>(who.GetState(type)) / 100;
  };
  const bool debuff = info.buffTemplate->buffType == BuffType::DeBuff;
  const float given = debuff ? 1 - percent(giver, StateType::ReleaseDeBuffDuring)
                             : 1 + percent(giver, StateType::ReleaseBuffDuring);
  const float taken =
      1 + percent(unit, debuff ? StateType::DeBuffDecreaseDuring : StateType::BuffDuring);
  return info.during * std::max(given, 0.0f) * std::max(taken, 0.0f);
}

void GiveBuff(const AoeBuffInfo& info, const AoeEffect& area, CombatUnit& unit) {
  unit.buffComponent->AddBuff({
      .buffCreator = area.creator,
      .buffTemplate = info.buffTemplate,
      .buffLevel = info.level != 0 ? info.level : area.targetLevel,
      .stack = info.stack,
      .buffLeftDuring = Duration(info, *area.creator, unit),
  });
}

// Tries the entry on each unit by its chance; its sound comes either way.
template <class Info, class F>
void TryOnEach(const Info& info, const std::vector<UnitRef>& units, F&& apply) {
  for (const UnitRef& unit : units) {
    if (engine::Chance().Between(0, 1) < info.effectChance) apply(unit);
  }
  AudioManager::GetInstance().PlayOnce(info.effectAudioClip);
}

}  // namespace

engine::Routine AreaTriggerRoutine(std::shared_ptr<AoeEffect> area, Vec3 targetPosition,
                                   UnitRef targetCombat) {
  const CombatUnit& user = *area->creator;
  const TriggerSkillDetail& trigger = area->triggerSkillDetail;
  const float size = area->effectArea;

  if (trigger.delay > 0 && area->areaEffect) {
    AnimationEffect* warning =
        ShowEffect(area->areaEffect, user.GetPosition(), targetPosition, size);
    if (engine::Animator* animator = warning ? warning->GetAnimator() : nullptr) {
      // It is drawn for 60 frames a second and ends with the delay.
      animator->SetFloat(kSpeed, static_cast<float>(warning->frameCount) / 60 / trigger.delay);
    }
    co_yield engine::Wait::GameSeconds(trigger.delay);
  }

  ShowEffect(area->effectAnimationEffect, user.GetPosition(), targetPosition, size);
  std::vector<UnitRef> units;
  if (trigger.delay > 0 || !targetCombat) {
    units = FindUnits(*area, targetPosition);
  } else {
    units.push_back(targetCombat);
  }

  for (const AoeSkillInfo& info : *trigger.skillInfos) {
    TryOnEach(info, units, [&](const UnitRef& unit) {
      const int level = info.level != 0 ? info.level : area->targetLevel;
      SkillExecutionManager::GetInstance().ResolveSkillOnTarget(
          area->creator, area->position, unit, {info.skillTemplate, level}, info.isTrigger, 1);
    });
  }
  for (const AoeBuffInfo& info : *trigger.buffInfos) {
    TryOnEach(info, units, [&](const UnitRef& unit) { GiveBuff(info, *area, *unit); });
  }
}

}  // namespace game
