/*
 * Holds the plain data of adventures, artifacts, dungeons and shops, and two records for active
 * details and map fragments. Those that build on IndexTemplate carry an index, by which the data
 * check names them in its messages; the last two have none. The field lists repeat the members, so
 * a new member belongs in both places.
 */
#pragma once

#include <vector>

#include "base/values.h"
#include "core/data/fwd.h"
#include "core/data/index_template.h"
#include "core/data/reward_records.h"
#include "core/data/skill_records.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/template.h"
#include "engine/text/vectors.h"

namespace game {

// A run through rooms put together by chance.
struct AdventureTemplate : IndexTemplate {
  IntValue unlockLevel;
  bool isOpen = false;
  engine::Template startBaseMapModule;
  // A record that sets neither this nor the next number keeps 3 and 1.
  int baseMobNumber = 3;
  int extraMobNumber = 1;
  std::vector<AdventureRarityRateInfo> adventureRarityRateInfos;
  std::vector<AdventureRandomMobInfo> normalMobs;
  std::vector<AdventureRandomMobInfo> specialMobs;
  std::vector<AdventureRandomMobInfo> lastBoss;
  std::vector<AdventureGlobalMobInfo> globalMobInfos;
  // Refers to nodes that live elsewhere; the adventure does not own them.
  std::vector<const MapNodeTemplate*> mapNodeTemplates;

  FIELDS_OF(IndexTemplate, unlockLevel, isOpen, startBaseMapModule, baseMobNumber, extraMobNumber,
            adventureRarityRateInfos, normalMobs, specialMobs, lastBoss, globalMobInfos,
            mapNodeTemplates)
};

struct ArtifactTemplate : IndexTemplate {
  // The order counts: the data check wants the rows numbered 1, 2, 3 and so on, each with values.
  std::vector<ArtifactStateInfo> artifactInfos;

  FIELDS_OF(IndexTemplate, artifactInfos)
};

struct DungeonTemplate : IndexTemplate {
  MapType mapType{};
  IntValue unlockLevel;
  IntValue defaultTimes;  // tries
  IntValue resetGem;
  IntValue during;
  IntValue soulStoneCost;  // of one entry; without it `gemCost`
  IntValue gemCost;
  bool hideInMap = false;
  engine::Template mapModulePrefab;
  engine::Vec2 mapNodePosition;
  SpawnDetail spawnDetail;

  FIELDS_OF(IndexTemplate, mapType, unlockLevel, defaultTimes, resetGem, during, soulStoneCost,
            gemCost, hideInMap, mapModulePrefab, mapNodePosition, spawnDetail)
};

struct ShopTemplate : IndexTemplate {
  // The data check wants an item, a number above 0 and some price for each of these.
  std::vector<ShopItemDetail> shopItemDetails;

  FIELDS_OF(IndexTemplate, shopItemDetails)
};

struct AdventureActiveTemplate {
  std::vector<ActiveDetail> activeDetails;

  FIELDS(activeDetails)
};

struct MapCombineTemplate {
  std::vector<engine::Sprite> fragments;

  FIELDS(fragments)
};

}  // namespace game
