/*
 * Packs the shown boxes downwards, row by row, below the first one; while that is hidden, nothing
 * moves.
 */
#include "ui/top_stack.h"

#include <algorithm>
#include <utility>

#include "engine/scene/object.h"

namespace game {

void TopStack::FitContent() {
  if (rows_.empty() || !rows_.front().value->object().active()) return;
  int row = rows_.front().key;
  float above = rows_.front().value->world_rect().y;  // where the next row may begin
  float lowest = above;
  for (const auto& [number, box] : rows_) {
    if (number == rows_.front().key || !box->object().active()) continue;
    // A new number starts below the lowest edge so far, so equal numbers must stand together in
    // rows_.
    if (std::exchange(row, number) != number) above = lowest;
    const engine::Rect now = box->world_rect();
    const float top = above - spacing_;
    // With above 100 and spacing 4, a box whose top edge is at 90 moves up by 6.
    box->SetPosition(box->position() + engine::Vec2{0, top - (now.y + now.height)});
    lowest = std::min(lowest, top - now.height);
  }
}

}  // namespace game
