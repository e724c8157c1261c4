#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/singletons.h"
#include "combat/effects/effect_showing.h"
#include "combat/fwd.h"
#include "combat/jobs/aoe_target_job.h"
#include "combat/unit_records.h"
#include "core/data/fwd.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/scene/template.h"
#include "engine/text/vectors.h"

namespace game {

struct AoeBuffInfo;
struct AoeSkillInfo;

// When an area fires and what each firing does.
struct TriggerSkillDetail {
  float triggerCounter = 0;  // seconds towards the next firing
  float triggerFrequency = 0;
  float delay = 0;  // seconds from a firing to its effect
  const std::vector<AoeSkillInfo>* skillInfos = nullptr;
  const std::vector<AoeBuffInfo>* buffInfos = nullptr;
};

// A live area on the ground. The firings under way share it: they read it when it has ended too.
struct AoeEffect {
  int targetLevel = 0;  // of the skill that made it
  UnitRef creator;
  engine::Vec3 position;
  engine::Vec3 moveDirection;  // of length 1
  float moveSpeed = 0;         // units per second
  bool isRandomTarget = false;
  float duringTime = 0;    // seconds left
  int targetNumber = 0;    // most units of one firing; 0: any
  int maxEffectCount = 0;  // most hits in all; 0 or less: any
  int effectCount = 0;
  engine::Template areaEffect;  // the warning of a firing
  float effectArea = 0;
  engine::Template effectAnimationEffect;
  float radius = 0;
  TargetInfluenceType targetInfluenceType{};
  std::vector<CombatTag> teamTags;
  TriggerSkillDetail triggerSkillDetail;
  int skillIndex = 0;
  SkillSpecialEffectType skillSpecialEffectType{};
  EffectShowing visual;  // of the area itself, while it lives
};

// Keeps the areas that skills leave on the ground. An area may drift; from time to time it fires:
// at every unit inside it, or at random points.
class AOEManager : public SingletonComponent<AOEManager> {
 public:
  // Refused when the creator, unless it is a player's hero, has as many areas of this skill as the
  // detail allows; a hero's oldest one ends instead.
  void Create(int level, const UnitRef& creator, const engine::Vec3& centre,
              const AoeDetail& detail, const engine::Vec3& direction, float speed, int skillIndex);
  // Whether the unit stands in an area of its enemies, and that point lies outside it.
  bool LeadsOut(const CombatUnit& unit, const engine::Vec3& point) const;
  // Ends all areas and all firings under way.
  void Clear();

  static std::uint32_t Trans(CombatTag tag);

  void OnFixedStep() override;

  // Warnings for areas that bring none of their own.
  engine::Template areaEffectEnemy;
  engine::Template areaEffectPlayer;

  FIELDS(areaEffectEnemy, areaEffectPlayer)

 private:
  using Area = std::shared_ptr<AoeEffect>;

  // Ends the oldest area of the skill if need be. False when the creator may have no more.
  bool MakeRoom(const CombatUnit& creator, int skillIndex, int most);
  void Check(float elapsed);
  void StartFirings(float elapsed);
  void FindUnitsInside();
  void FireAtUnits();
  void Age(float elapsed);
  void FireAtRandom(const Area& area);
  void Fire(const Area& area, const engine::Vec3& point, const UnitRef& unit);

  std::vector<Area> activeAreas_;
  float checkTimer_ = 0;

  // Filled anew at each check.
  std::vector<Area> checked_;
  std::vector<UnitRef> units_;
  AoeTargetJob job_;
};

}  // namespace game
