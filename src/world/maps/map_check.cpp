/*
 * Tests map templates against the room that figures need and turns each failed demand into a line
 * of text. CheckMaps makes a Check for each node, whose constructor does all the work: it reads
 * the map module from the template, without opening the map, and hands every condition to Want,
 * which adds a line when one doesn't hold.
 */
#include "world/maps/map_check.h"

#include <algorithm>
#include <iterator>
#include <string_view>

#include "core/data/map_node_template.h"
#include "engine/text/format.h"
#include "world/maps/map_module.h"

namespace game {

namespace {

using engine::Vec2;
using engine::Vec3;

constexpr float kBody = 0.5f;     // so much room a figure needs on each side
constexpr float kNpcRoom = 2.5f;  // so far from each other people come to life and trade

bool IsBlocked(const BaseMapModule& map, Vec2 place) {
  return std::ranges::any_of(map.fullTileColliders, [&](TileCell cell) {
    const Vec2 corner = {static_cast<float>(cell.x), static_cast<float>(cell.y)};
    return place.x > corner.x - kBody && place.x < corner.x + 1 + kBody &&
           place.y > corner.y - kBody && place.y < corner.y + 1 + kBody;
  });
}

class Check {
 public:
  explicit Check(const MapNodeTemplate& node) : node_(node) {
    Want(node.rodeNode.parent || node.rodeNode.weight == 0, "rodeNode.parent",
         "only a root has no road to it");
    const BaseMapModule* map = BaseMapModule::Find(node.mapModulePrefab);
    Want(map, "mapModulePrefab", "a map scene is wanted");
    // All further checks read the module, so they are left out without one.
    if (!map) return;
    if (node.spawnDetail.turnValues.empty()) {
      CheckPoints(*map, "villageHeroSpawnPoints", map->villageHeroSpawnPoints, 1);
    } else {
      CheckPoints(*map, "spawnPoints", map->spawnPoints, 2);
    }
    CheckMiddle(*map);
    CheckNpcs(map->npcInfos);
  }

  std::vector<std::string> lines;

 private:
  void Want(bool good, std::string_view field, std::string_view wanted) {
    if (good) return;
    lines.push_back(engine::Format("map_nodes.json: {0}.{1}: {2}", node_.index, field, wanted));
  }

  // Where the party stands first.
  void CheckMiddle(const BaseMapModule& map) {
    // Each blocked spot gives its own line: cell (0, 0) covers x = 0 and x = 1 and is told twice.
    for (int x = -3; x <= 3; ++x) {
      Want(!IsBlocked(map, {static_cast<float>(x), 0}), "mapModulePrefab",
           "a blocked cell is too near to the middle");
    }
  }

  // Everybody else comes to life somewhere around one of them.
  void CheckPoints(const BaseMapModule& map, std::string_view field,
                   const std::vector<Vec3>& points, float scatter) {
    const auto isFree = [&](Vec2 place) { return !IsBlocked(map, place); };
    const std::string place = engine::Format("{0}.{1}", node_.mapModulePrefab.name(), field);
    Want(points.size() >= 3, place, "three points are wanted");
    for (const Vec3& point : points) {
      const Vec2 middle = {point.x, point.y};
      // With a scatter of 2 the point (5, 0) needs (7, 0), (3, 0), (5, 2) and (5, -2) free.
      Want(isFree(middle + Vec2{scatter, 0}) && isFree(middle - Vec2{scatter, 0}) &&
               isFree(middle + Vec2{0, scatter}) && isFree(middle - Vec2{0, scatter}),
           place, "a blocked cell is too near");
    }
    for (const NpcInfo& npc : map.npcInfos) {
      Want(
          std::ranges::all_of(
              points, [&](const Vec3& point) { return Distance(point, npc.position) >= kNpcRoom; }),
          place, engine::Format("{0} stands too near", npc.npcName));
    }
  }

  void CheckNpcs(const std::vector<NpcInfo>& npcs) {
    for (auto npc = npcs.begin(); npc != npcs.end(); ++npc) {
      // Starting behind npc compares each pair once and nobody with himself.
      for (auto other = std::next(npc); other != npcs.end(); ++other) {
        // Areas may touch but not overlap: radii 1 and 1.5 need a distance of 2.5. BaseMapModule
        // remembers just one person as current.
        Want(Distance(npc->position, other->position) >= npc->areaRadius + other->areaRadius,
             "mapModulePrefab",
             engine::Format("{0} and {1} share a place", npc->npcName, other->npcName));
      }
    }
  }

  const MapNodeTemplate& node_;
};

}  // namespace

std::vector<std::string> CheckMaps(const TemplateList<MapNodeTemplate>& nodes) {
  std::vector<std::string> lines;
  for (const auto& node : nodes) {
    if (!node) continue;
    // The Check is a temporary, so its lines move into found before it ends.
    std::vector<std::string> found = Check(*node).lines;
    std::ranges::move(found, std::back_inserter(lines));
  }
  return lines;
}

}  // namespace game
