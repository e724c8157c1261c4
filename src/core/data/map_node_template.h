#pragma once

#include <vector>

#include "base/values.h"
#include "core/data/fwd.h"
#include "core/data/index_template.h"
#include "core/data/reward_records.h"
#include "engine/data/fields.h"
#include "engine/scene/template.h"
#include "engine/text/vectors.h"

namespace game {

// The place of a map node in the tree of roads.
struct RodeNode {
  const MapNodeTemplate* parent = nullptr;  // none: a root
  int weight = 0;                           // depth in the tree
  std::vector<const MapNodeTemplate*> childMapNodeTemplates;

  FIELDS(parent, weight, childMapNodeTemplates)
};

// A place that a role can travel to.
struct MapNodeTemplate : IndexTemplate {
  IntValue unlockLevel;  // soul power needed to enter
  MapAreaType mapAreaType{};
  MapType mapType{};
  engine::Template mapModulePrefab;
  engine::Vec2 mapNodePosition;
  MapPvpType mapPvpType{};
  IntValue maxPlayer;
  const MapNodeTemplate* backMapNode = nullptr;
  IntValue challengeValue;
  IntValue challengeValueModify;
  IntValue attackPower;  // hunting value needed to enter
  SpawnDetail spawnDetail;
  RodeNode rodeNode;
  const AdventureTemplate* adventureTemplate = nullptr;

  // Where its roads begin; itself when it has no parent.
  const MapNodeTemplate* GetRoadRoot() const;

  FIELDS_OF(IndexTemplate, unlockLevel, mapAreaType, mapType, mapModulePrefab, mapNodePosition,
            mapPvpType, maxPlayer, backMapNode, challengeValue, challengeValueModify, attackPower,
            spawnDetail, rodeNode, adventureTemplate)
};

}  // namespace game
