#pragma once

#include <vector>

#include "base/key_values.h"
#include "base/values.h"
#include "core/data/fwd.h"
#include "core/data/index_template.h"
#include "core/data/skill_records.h"
#include "engine/data/fields.h"

namespace game {

// A character class.
struct JobTemplate : IndexTemplate {
  RaceType raceType{};
  bool isOpenCreate = false;
  IntValue baseThreatValue;
  IntValue pvpFont;  // how far from the middle its heroes stand in team battles
  engine::Template combatModulePrefab;
  std::vector<JobSkinInfo> skins;
  DamageElementType attackDamageElementType{};
  std::vector<KeyValue<StateType, IntValue>> states;
  std::vector<KeyValue<IntValue, const SkillTemplate*>> skillTemplates;  // by place in the list
  std::vector<const SkillTemplate*> shareSkills;
  const ShopTemplate* shopTemplate = nullptr;

  // The skin with this number, or none.
  const JobSkinInfo* FindSkin(int number) const;
  // Of a role in this skin; the job's own for 0.
  engine::Sprite PictureOf(int skin) const;

  FIELDS_OF(IndexTemplate, raceType, isOpenCreate, baseThreatValue, pvpFont, combatModulePrefab,
            skins, attackDamageElementType, states, skillTemplates, shareSkills, shopTemplate)
};

}  // namespace game
