#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/key_values.h"
#include "base/values.h"
#include "core/data/fwd.h"
#include "core/data/index_template.h"
#include "core/data/reward_records.h"
#include "core/data/skill_records.h"
#include "core/data/state_values.h"
#include "engine/scene/template.h"
#include "engine/text/vectors.h"

namespace game {

struct BossDropDetail {
  IntValue spriteStone;
  IntValue exp;
  std::vector<DropInfoValue> allDropValues;  // for everybody
  std::vector<DropInfoValue> randomDropValues;

  template <class F>
  void Fields(F&& field) {
    field("spriteStone", spriteStone);
    field("exp", exp);
    field("allDropValues", allDropValues);
    field("randomDropValues", randomDropValues);
  }
};

// A boss that wanders the world map or is summoned.
struct WorldBossTemplate : IndexTemplate {
  std::string spawnDialogue;
  std::string deadDialogue;
  std::vector<KeyValue<LanguageType, std::string>> spawnDialogues;
  std::vector<KeyValue<LanguageType, std::string>> deadDialogues;
  std::vector<MapAreaType> mapAreaTypes;
  MapType mapType{};
  std::vector<const MapNodeTemplate*> mapNodeTemplates;
  engine::Template mapModulePrefab;
  IntValue rebornTime;  // seconds
  std::vector<engine::Vec2> spawnPositions;
  engine::Template combatModulePrefab;
  engine::Template uiWorldBossMapFlag;
  const ItemTemplate* summonItemTemplate = nullptr;
  IntValue summonLifeTime;  // seconds
  IntValue extendTimeCost;
  IntValue level;
  FloatValue hpStrength;
  LongValue maxHp;
  MobMoveType mobMoveType{};
  FloatValue mapMoveSpeed;
  DamageElementType attackDamageElementType{};
  std::vector<KeyValue<StateType, IntValue>> states;
  std::vector<MobSkillDetail> mobSkillDetails;
  BossDropDetail dropDetail;

  std::string GetSpawnDialogue() const;
  std::string GetDeadDialogue() const;
  // The first entry of that kind; 0 without one.
  IntValue GetStateValue(StateType type) const;

  // Built at the first call and shared; a later entry of `states` wins.
  const StateValues& GetStateDictionary() const;
  // New ones at each call, since each unit counts its own cool-downs. They start full.
  std::vector<CombatSkillData> BuildCombatSkills() const;

  template <class F>
  void Fields(F&& field) {
    IndexTemplate::Fields(field);
    field("spawnDialogue", spawnDialogue);
    field("deadDialogue", deadDialogue);
    field("spawnDialogues", spawnDialogues);
    field("deadDialogues", deadDialogues);
    field("mapAreaTypes", mapAreaTypes);
    field("mapType", mapType);
    field("mapNodeTemplates", mapNodeTemplates);
    field("mapModulePrefab", mapModulePrefab);
    field("rebornTime", rebornTime);
    field("spawnPositions", spawnPositions);
    field("combatModulePrefab", combatModulePrefab);
    field("uiWorldBossMapFlag", uiWorldBossMapFlag);
    field("summonItemTemplate", summonItemTemplate);
    field("summonLifeTime", summonLifeTime);
    field("extendTimeCost", extendTimeCost);
    field("level", level);
    field("hpStrength", hpStrength);
    field("maxHp", maxHp);
    field("mobMoveType", mobMoveType);
    field("mapMoveSpeed", mapMoveSpeed);
    field("attackDamageElementType", attackDamageElementType);
    field("states", states);
    field("mobSkillDetails", mobSkillDetails);
    field("dropDetail", dropDetail);
  }

 private:
  mutable std::optional<StateValues> monsterStateDictionary;
};

struct GuildHunterBossDropDetail {
  IntValue exp;
  IntValue guildCoinsNumber;
  IntValue calculateHP;
  std::vector<DropInfoValue> allDropValues;
  std::vector<DropInfoValue> randomDropValues;

  template <class F>
  void Fields(F&& field) {
    field("exp", exp);
    field("guildCoinsNumber", guildCoinsNumber);
    field("calculateHP", calculateHP);
    field("allDropValues", allDropValues);
    field("randomDropValues", randomDropValues);
  }
};

struct GuildHunterBossTemplate : IndexTemplate {
  IntValue unlockLevel;  // of the guild
  IntValue challengeTime;
  IntValue challengeCost;
  DifficultyLevel diffType{};
  GuildBossType guildBossType{};
  IntValue level;
  FloatValue hpStrength;
  MobMoveType mobMoveType{};
  DamageElementType attackDamageElementType{};
  engine::Template mapModulePrefab;
  engine::Template combatModulePrefab;
  std::vector<KeyValue<StateType, IntValue>> states;
  std::vector<MobSkillDetail> mobSkillDetails;
  GuildHunterBossDropDetail dropDetail;

  // Built at the first call and shared; a later entry of `states` wins.
  const StateValues& GetStateDictionary() const;
  // New ones at each call, since each unit counts its own cool-downs. They start full.
  std::vector<CombatSkillData> BuildCombatSkills() const;

  template <class F>
  void Fields(F&& field) {
    IndexTemplate::Fields(field);
    field("unlockLevel", unlockLevel);
    field("challengeTime", challengeTime);
    field("challengeCost", challengeCost);
    field("diffType", diffType);
    field("guildBossType", guildBossType);
    field("level", level);
    field("hpStrength", hpStrength);
    field("mobMoveType", mobMoveType);
    field("attackDamageElementType", attackDamageElementType);
    field("mapModulePrefab", mapModulePrefab);
    field("combatModulePrefab", combatModulePrefab);
    field("states", states);
    field("mobSkillDetails", mobSkillDetails);
    field("dropDetail", dropDetail);
  }

 private:
  mutable std::optional<StateValues> monsterStateDictionary;
};

}  // namespace game
