/*
 * Checks which map nodes a route passes, in a small tree where each node knows just its parent: up
 * to the nearest node both ends share, then down again.
 */
#include <gtest/gtest.h>

#include <string>

#include "core/data/map_node_template.h"
#include "world/travel/route_line.h"

namespace game {
namespace {

TEST(Route, LeadsOverTheNodeWhereBothRoadsMeet) {
  // R - P - A, B and R - Q; X lies on an island.
  MapNodeTemplate r, p, q, a, b, x;
  const auto place = [](MapNodeTemplate& node, const char* name, const MapNodeTemplate* parent) {
    node.name = name;
    node.rodeNode.parent = parent;
  };
  place(r, "R", nullptr);
  place(p, "P", &r);
  place(q, "Q", &r);
  place(a, "A", &p);
  place(b, "B", &p);
  place(x, "X", nullptr);

  const struct {
    const MapNodeTemplate &from, &to;
    const char* route;
  } cases[] = {
      {a, b, "APB"}, {a, q, "APRQ"}, {p, a, "PA"}, {a, r, "APR"},
      {r, b, "RPB"}, {a, a, ""},     {r, r, ""},   {a, x, ""},
  };
  // From A to Q the way climbs A, P, R and goes down to Q. From A to B it turns at P without
  // reaching R. A node to itself, or to one with another root, gives an empty route.
  for (const auto& [from, to, expected] : cases) {
    std::string route;
    for (const auto* node : UiMoveLine::GetMoveLineMapNodeTemplates(from, to)) route += node->name;
    EXPECT_EQ(route, expected);
  }
}

}  // namespace
}  // namespace game
