/*
 * Finds the way between two map nodes through their parents and draws it as a line. The route
 * found last stays in moveLines_, where its length tells how many changes a journey takes.
 */
#include "world/travel/route_line.h"

#include "core/data/map_node_template.h"
#include "stores/roles.h"

namespace game {

namespace {

// Begins with the node itself, so the result is never empty and back() is the root.
UiMoveLine::Route WayToRoot(const MapNodeTemplate& node) {
  UiMoveLine::Route way;
  for (const MapNodeTemplate* step = &node; step; step = step->rodeNode.parent) way.push_back(step);
  return way;
}

}  // namespace

void UiMoveLine::ShowMoveLine(const MapNodeTemplate* target) {
  const MapNodeTemplate* start = CurrentNode();
  moveLines_ = start && target ? GetMoveLineMapNodeTemplates(*start, *target) : Route();
  lineRenderer->points.clear();
  for (const MapNodeTemplate* node : moveLines_) {
    lineRenderer->points.push_back({node->mapNodePosition.x, node->mapNodePosition.y, 0});
  }
}

void UiMoveLine::HideMoveLine() {
  lineRenderer->points.clear();
}

UiMoveLine::Route UiMoveLine::GetMoveLineMapNodeTemplates(const MapNodeTemplate& from,
                                                          const MapNodeTemplate& to) {
  Route up = WayToRoot(from);
  Route down = WayToRoot(to);
  // With different roots no road joins the two. Past this check the loop runs at least once and
  // sets meeting. For D under B under A, and E under A, the ways D, B, A and E, A become D, B, A,
  // E.
  if (&from == &to || up.back() != down.back()) return {};
  // What both have in common ends where the ways meet; that node stays in the first one alone.
  const MapNodeTemplate* meeting = nullptr;
  while (!up.empty() && !down.empty() && up.back() == down.back()) {
    meeting = up.back();
    up.pop_back();
    down.pop_back();
  }
  up.push_back(meeting);
  up.insert(up.end(), down.rbegin(), down.rend());
  return up;
}

}  // namespace game
