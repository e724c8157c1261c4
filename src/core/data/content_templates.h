#pragma once

#include <vector>

#include "base/values.h"
#include "core/data/fwd.h"
#include "core/data/index_template.h"
#include "core/data/reward_records.h"
#include "core/data/skill_records.h"
#include "engine/draw/sprite.h"
#include "engine/scene/template.h"
#include "engine/text/vectors.h"

namespace game {

// A run through rooms put together by chance.
struct AdventureTemplate : IndexTemplate {
  IntValue unlockLevel;
  bool isOpen = false;
  engine::Template startBaseMapModule;
  int baseMobNumber = 3;
  int extraMobNumber = 1;
  std::vector<AdventureRarityRateInfo> adventureRarityRateInfos;
  std::vector<AdventureRandomMobInfo> normalMobs;
  std::vector<AdventureRandomMobInfo> specialMobs;
  std::vector<AdventureRandomMobInfo> lastBoss;
  std::vector<AdventureGlobalMobInfo> globalMobInfos;
  std::vector<const MapNodeTemplate*> mapNodeTemplates;

  template <class F>
  void Fields(F&& field) {
    IndexTemplate::Fields(field);
    field("unlockLevel", unlockLevel);
    field("isOpen", isOpen);
    field("startBaseMapModule", startBaseMapModule);
    field("baseMobNumber", baseMobNumber);
    field("extraMobNumber", extraMobNumber);
    field("adventureRarityRateInfos", adventureRarityRateInfos);
    field("normalMobs", normalMobs);
    field("specialMobs", specialMobs);
    field("lastBoss", lastBoss);
    field("globalMobInfos", globalMobInfos);
    field("mapNodeTemplates", mapNodeTemplates);
  }
};

struct ArtifactTemplate : IndexTemplate {
  std::vector<ArtifactStateInfo> artifactInfos;

  template <class F>
  void Fields(F&& field) {
    IndexTemplate::Fields(field);
    field("artifactInfos", artifactInfos);
  }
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

  template <class F>
  void Fields(F&& field) {
    IndexTemplate::Fields(field);
    field("mapType", mapType);
    field("unlockLevel", unlockLevel);
    field("defaultTimes", defaultTimes);
    field("resetGem", resetGem);
    field("during", during);
    field("soulStoneCost", soulStoneCost);
    field("gemCost", gemCost);
    field("hideInMap", hideInMap);
    field("mapModulePrefab", mapModulePrefab);
    field("mapNodePosition", mapNodePosition);
    field("spawnDetail", spawnDetail);
  }
};

struct ShopTemplate : IndexTemplate {
  std::vector<ShopItemDetail> shopItemDetails;

  template <class F>
  void Fields(F&& field) {
    IndexTemplate::Fields(field);
    field("shopItemDetails", shopItemDetails);
  }
};

struct AdventureActiveTemplate {
  std::vector<ActiveDetail> activeDetails;

  template <class F>
  void Fields(F&& field) {
    field("activeDetails", activeDetails);
  }
};

struct MapCombineTemplate {
  std::vector<engine::Sprite> fragments;

  template <class F>
  void Fields(F&& field) {
    field("fragments", fragments);
  }
};

}  // namespace game
