/*
 * Climbs the parent links of the road tree until a node has none.
 */
#include "core/data/map_node_template.h"

namespace game {

const MapNodeTemplate* MapNodeTemplate::GetRoadRoot() const {
  const MapNodeTemplate* node = this;
  while (node->rodeNode.parent) node = node->rodeNode.parent;
  return node;
}

}  // namespace game
