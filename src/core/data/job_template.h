#pragma once

#include <vector>

#include "base/key_values.h"
#include "base/values.h"
#include "core/data/fwd.h"
#include "core/data/index_template.h"
#include "core/data/skill_records.h"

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

  template <class F>
  void Fields(F&& field) {
    IndexTemplate::Fields(field);
    field("raceType", raceType);
    field("isOpenCreate", isOpenCreate);
    field("baseThreatValue", baseThreatValue);
    field("pvpFont", pvpFont);
    field("combatModulePrefab", combatModulePrefab);
    field("skins", skins);
    field("attackDamageElementType", attackDamageElementType);
    field("states", states);
    field("skillTemplates", skillTemplates);
    field("shareSkills", shareSkills);
    field("shopTemplate", shopTemplate);
  }
};

}  // namespace game
