#include <gmock/gmock.h>

#include <algorithm>
#include <string>
#include <vector>

#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "world/maps/map_module.h"
#include "world_test.h"

namespace game {
namespace {

using engine::Vec2;
using engine::Vec3;

bool IsBlocked(const BaseMapModule& map, Vec2 place) {
  return std::ranges::any_of(map.fullTileColliders, [&](TileCell cell) {
    return place.x > static_cast<float>(cell.x) - 0.5f &&
           place.x < static_cast<float>(cell.x) + 1.5f &&
           place.y > static_cast<float>(cell.y) - 0.5f &&
           place.y < static_cast<float>(cell.y) + 1.5f;
  });
}

// What keeps a role from living on the map of a node.
std::vector<std::string> FindFaults(const MapNodeTemplate& node) {
  const BaseMapModule* map = BaseMapModule::Find(node.mapModulePrefab);
  if (!map) return {"has no scene"};
  std::vector<std::string> faults;
  const bool fights = !node.spawnDetail.turnValues.empty();
  const std::vector<Vec3>& points = fights ? map->spawnPoints : map->villageHeroSpawnPoints;
  if (points.size() < 3) faults.push_back("has too few spawn points");
  // Everybody appears somewhere around a point, and the party around the middle.
  const float scatter = fights ? 2 : 1;
  const auto want_free = [&](Vec2 place) {
    if (IsBlocked(*map, place)) faults.push_back("spawns somebody in a blocked cell");
  };
  for (const Vec3& point : points) {
    for (const Vec2 away : {Vec2{scatter, 0}, {-scatter, 0}, {0, scatter}, {0, -scatter}}) {
      want_free(Vec2{point.x, point.y} + away);
    }
  }
  for (float x = -3; x <= 3; x += 0.5f) want_free({x, 0});

  for (const NpcInfo& npc : map->npcInfos) {
    for (const Vec3& point : points) {
      if (Distance(point, npc.position) < 2.5f) faults.push_back(npc.npcName + " is too near");
    }
    for (const NpcInfo& other : map->npcInfos) {
      if (&npc != &other &&
          Distance(npc.position, other.position) < npc.areaRadius + other.areaRadius) {
        faults.push_back(npc.npcName + " overlaps " + other.npcName);
      }
    }
  }
  return faults;
}

using MapDataTest = WorldTest;

TEST_F(MapDataTest, ARoleCanLiveOnEveryMap) {
  for (const auto& node : ScriptObjectManager::GetInstance().GetMapNodeTemplates()) {
    if (!node) continue;
    EXPECT_THAT(FindFaults(*node), testing::IsEmpty()) << node->name;
  }
}

}  // namespace
}  // namespace game
