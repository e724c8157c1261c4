#pragma once

#include <string>
#include <vector>

#include "base/key_values.h"
#include "base/values.h"
#include "core/data/fighter_template.h"
#include "core/data/fwd.h"
#include "core/data/reward_records.h"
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
struct WorldBossTemplate : FighterTemplate {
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
  engine::Template uiWorldBossMapFlag;
  const ItemTemplate* summonItemTemplate = nullptr;
  IntValue summonLifeTime;  // seconds
  IntValue extendTimeCost;
  LongValue maxHp;
  FloatValue mapMoveSpeed;
  BossDropDetail dropDetail;

  std::string GetSpawnDialogue() const;
  std::string GetDeadDialogue() const;
  // The first entry of that kind; 0 without one.
  IntValue GetStateValue(StateType type) const;

  template <class F>
  void Fields(F&& field) {
    FighterTemplate::Fields(field);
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
    field("uiWorldBossMapFlag", uiWorldBossMapFlag);
    field("summonItemTemplate", summonItemTemplate);
    field("summonLifeTime", summonLifeTime);
    field("extendTimeCost", extendTimeCost);
    field("maxHp", maxHp);
    field("mapMoveSpeed", mapMoveSpeed);
    field("dropDetail", dropDetail);
  }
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

struct GuildHunterBossTemplate : FighterTemplate {
  IntValue unlockLevel;  // of the guild
  IntValue challengeTime;
  IntValue challengeCost;
  DifficultyLevel diffType{};
  GuildBossType guildBossType{};
  engine::Template mapModulePrefab;
  GuildHunterBossDropDetail dropDetail;

  template <class F>
  void Fields(F&& field) {
    FighterTemplate::Fields(field);
    field("unlockLevel", unlockLevel);
    field("challengeTime", challengeTime);
    field("challengeCost", challengeCost);
    field("diffType", diffType);
    field("guildBossType", guildBossType);
    field("mapModulePrefab", mapModulePrefab);
    field("dropDetail", dropDetail);
  }
};

}  // namespace game
