#include "screens/worldmap/map_input.h"

#include <utility>

#include "engine/ui/input.h"

namespace game {

InputModule::Point InputModule::PointUnder(engine::Vec2 pointer) const {
  const engine::Vec2 point = worldMapCamera->ToWorld(pointer);
  return {point.x, point.y, 0};
}

void InputModule::OnFrame() {
  const engine::Input& input = engine::Input::Get();
  // The dialog that was tapped may have closed in this very frame.
  if (!worldMapTouch || input.selected() || input.on_interface()) {
    dragging_ = false;
    return;
  }
  if (input.released()) {
    // The pointer may have been held since before the map opened.
    const bool isTap = std::exchange(dragging_, false) || input.pressed();
    if (isTap) tapEvent_.Fire(PointUnder(input.position()));
    if (!worldMapTouch) return;  // the tap has closed the map
  }
  if (input.pressed() && input.held()) {
    dragging_ = true;
    lastDragPoint_ = PointUnder(input.pressed_at());
  }
  if (!dragging_) return;
  const Point point = PointUnder(input.position());
  dragEvent_.Fire(point, lastDragPoint_ - point);
  lastDragPoint_ = PointUnder(input.position());  // through the camera as the listeners left it
}

}  // namespace game
