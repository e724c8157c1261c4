#pragma once

#include <vector>

#include "base/singletons.h"
#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/draw/line_view.h"
#include "engine/scene/handle.h"

namespace game {

// Draws the way of a journey on the world map, from where the role stands to its target.
class UiMoveLine : public SingletonComponent<UiMoveLine> {
 public:
  // Both ends included; empty when no road leads there.
  using Route = std::vector<const MapNodeTemplate*>;

  // No target: no line.
  void ShowMoveLine(const MapNodeTemplate* target);
  void HideMoveLine();
  // The one shown last, also while the line is hidden.
  const Route& moveLines() const { return moveLines_; }

  // Up from one node to the first that lies above both, and down to the other.
  static Route GetMoveLineMapNodeTemplates(const MapNodeTemplate& from, const MapNodeTemplate& to);

  engine::Handle<engine::LineView> lineRenderer;

  FIELDS(lineRenderer)

 private:
  Route moveLines_;
};

}  // namespace game
