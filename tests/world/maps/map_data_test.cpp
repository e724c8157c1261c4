/*
 * Runs the check of map data over the real maps, which must give no complaint, and over a small
 * sound map that is spoiled in one way at a time. Each case changes either the node or its scene
 * and names the single line that the check has to answer with.
 */
#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <string>

#include "../world_test.h"
#include "core/data/data_store.h"
#include "core/data/map_node_template.h"
#include "world/maps/map_check.h"
#include "world/maps/map_module.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using MapDataTest = WorldTest;

TEST_F(MapDataTest, ARoleCanLiveOnEveryMap) {
  EXPECT_THAT(CheckMaps(ScriptObjectManager::GetInstance().GetMapNodeTemplates()), IsEmpty());
}

TEST_F(MapDataTest, TellsWhatAMapLacks) {
  const struct {
    std::function<void(MapNodeTemplate&, BaseMapModule&)> spoil;
    std::string line;
  } cases[] = {
      {[](MapNodeTemplate& node, BaseMapModule&) { node.mapModulePrefab = {}; },
       "7.mapModulePrefab: a map scene is wanted"},
      {[](MapNodeTemplate& node, BaseMapModule&) { node.rodeNode.weight = 1; },
       "7.rodeNode.parent: only a root has no road to it"},
      {[](MapNodeTemplate&, BaseMapModule& map) { map.spawnPoints.pop_back(); },
       "7.field.spawnPoints: three points are wanted"},
      {[](MapNodeTemplate&, BaseMapModule& map) {
         // Cell (5, 1) lies right beside the spawn point at (4, 1).
         map.fullTileColliders = {{5, 1}};
       },
       "7.field.spawnPoints: a blocked cell is too near"},
      {[](MapNodeTemplate& node, BaseMapModule&) { node.spawnDetail = {}; },
       "7.field.villageHeroSpawnPoints: three points are wanted"},
  };
  for (const auto& [spoil, line] : cases) {
    // Only place 7 is filled; the empty ones before it must bring no complaint.
    TemplateList<MapNodeTemplate> nodes(8);
    MapNodeTemplate& node = *(nodes[7] = std::make_unique<MapNodeTemplate>());
    node.index = 7;
    node.spawnDetail.turnValues.resize(1);
    auto scene = std::make_unique<engine::Object>("field");
    auto& map = scene->Add<BaseMapModule>();
    map.spawnPoints = {{-4, 1, 0}, {4, 1, 0}, {0, -1, 0}};
    // Moves the scene out, so this prefab can be made only once. The spoiling below comes before
    // that, while map still refers to a living scene.
    node.mapModulePrefab = {"field", [&] { return std::move(scene); }};
    spoil(node, map);
    EXPECT_THAT(CheckMaps(nodes), ElementsAre("map_nodes.json: " + line));
  }
}

}  // namespace
}  // namespace game
