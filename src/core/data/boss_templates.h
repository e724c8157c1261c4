/*
 * Describes world bosses and guild bosses as data records on top of FighterTemplate, each kind
 * with a drop record of its own. The lists in FIELDS and FIELDS_OF repeat the members by name, so
 * a new member has to be added there as well. Pointers to other templates are plain ones: the
 * records refer to them and do not own them.
 */
#pragma once

#include <string>
#include <vector>

#include "base/key_values.h"
#include "base/values.h"
#include "core/data/fighter_template.h"
#include "core/data/fwd.h"
#include "core/data/reward_records.h"
#include "engine/data/fields.h"
#include "engine/scene/template.h"
#include "engine/text/vectors.h"

namespace game {

struct BossDropDetail {
  IntValue spriteStone;
  IntValue exp;
  std::vector<DropInfoValue> allDropValues;  // for everybody
  std::vector<DropInfoValue> randomDropValues;

  FIELDS(spriteStone, exp, allDropValues, randomDropValues)
};

// A boss that wanders the world map or is summoned.
struct WorldBossTemplate : FighterTemplate {
  // The single text and the list by language below go to Translated together, which picks the one
  // to speak.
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
  // Null unless the data name an item.
  const ItemTemplate* summonItemTemplate = nullptr;
  IntValue summonLifeTime;  // seconds
  IntValue extendTimeCost;
  // Separate from the MaxHp entry in the states of the fighter, which the data check wants above 0
  // whatever stands here.
  LongValue maxHp;
  FloatValue mapMoveSpeed;
  BossDropDetail dropDetail;

  std::string GetSpawnDialogue() const;
  std::string GetDeadDialogue() const;
  // The first entry of that kind; 0 without one.
  IntValue GetStateValue(StateType type) const;

  // Names the base first, then only the members added here.
  FIELDS_OF(FighterTemplate, spawnDialogue, deadDialogue, spawnDialogues, deadDialogues,
            mapAreaTypes, mapType, mapNodeTemplates, mapModulePrefab, rebornTime, spawnPositions,
            uiWorldBossMapFlag, summonItemTemplate, summonLifeTime, extendTimeCost, maxHp,
            mapMoveSpeed, dropDetail)
};

struct GuildHunterBossDropDetail {
  IntValue exp;
  IntValue guildCoinsNumber;
  IntValue calculateHP;
  std::vector<DropInfoValue> allDropValues;
  std::vector<DropInfoValue> randomDropValues;

  FIELDS(exp, guildCoinsNumber, calculateHP, allDropValues, randomDropValues)
};

// Unlike a world boss it has no lookups of its own, just data.
struct GuildHunterBossTemplate : FighterTemplate {
  IntValue unlockLevel;  // of the guild
  IntValue challengeTime;
  IntValue challengeCost;
  DifficultyLevel diffType{};
  GuildBossType guildBossType{};
  engine::Template mapModulePrefab;
  GuildHunterBossDropDetail dropDetail;

  FIELDS_OF(FighterTemplate, unlockLevel, challengeTime, challengeCost, diffType, guildBossType,
            mapModulePrefab, dropDetail)
};

}  // namespace game
