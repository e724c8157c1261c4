/*
 * Draws a sprite or a plain patch of colour into the box of its object. What a control has set
 * through ShowState is kept apart from the image's own sprite and colour, so the next state
 * replaces it without anything to restore.
 */
#include "engine/ui/image.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/blend.h"
#include "engine/draw/canvas.h"
#include "engine/ui/box.h"

namespace engine {

void Image::ShowState(const Sprite& instead, const Colour& tint) {
  state_sprite_ = instead;
  state_tint_ = tint;
}

void Image::Draw(Canvas& canvas) const {
  const Sprite& sprite = state_sprite_ ? state_sprite_ : sprite_;
  const Colour colour = colour_ * state_tint_ * animated_colour;
  const Box* box = object().Find<Box>();
  if (!box || colour.a <= 0 || !(sprite || plain_)) return;
  Rect rect = box->rect();
  if (sprite && proportional_) {
    const auto width = static_cast<float>(sprite.width());
    const auto height = static_cast<float>(sprite.height());
    const float fits = std::min(rect.width / width, rect.height / height);
    // Whole pixels; a small picture may have every second one doubled.
    const float part = fits < 2 ? 0.5f : 1;
    // With a border scale of 3, a fit of 2.7 gives 2 and one of 1.7 gives 1.5. Below 1 the picture
    // shrinks to exactly what fits.
    const float scale = fits < 1 ? fits : std::floor(std::min(fits, border_scale_) / part) * part;
    const Vec2 size = {width * scale, height * scale};
    rect = {rect.x + (rect.width - size.x) / 2, rect.y + (rect.height - size.y) / 2, size.x,
            size.y};
  }
  canvas.DrawStretched(sprite, object().space(), rect, colour, border_scale_);
}

}  // namespace engine
