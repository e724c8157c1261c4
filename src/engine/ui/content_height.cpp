/*
 * Sizes a box to the height of its content, between a lower limit and an upper one that is given
 * or taken from the room around the board.
 */
#include "engine/ui/content_height.h"

#include <algorithm>

#include "engine/scene/object.h"
#include "engine/ui/box.h"
#include "engine/ui/image.h"

namespace engine {

void ContentHeight::FitContent() {
  Box& box = Box::Of(*this);
  const float most = most_ > 0 ? most_ : box.size().y + RoomLeft();
  // std::clamp needs its limits in order, so least_ wins when there is less room than that.
  box.SetSize({box.size().x, std::clamp(content_->size().y, least_, std::max(least_, most))});
}

float ContentHeight::RoomLeft() const {
  constexpr float kMargin = 6;  // above and below the board
  const Object* board = object().parent();
  const auto is_board = [](const Object& around) {
    const Image* image = around.Find<Image>();
    return image && image->blocks();
  };
  while (!is_board(*board)) board = board->parent();
  // A board of 500 in a box of 600 leaves 600 - 12 - 500 = 88. A board that is too high gives a
  // negative result, which shrinks the window.
  return board->parent()->Find<Box>()->size().y - 2 * kMargin - board->Find<Box>()->size().y;
}

}  // namespace engine
