/*
 * Stretches a sprite over the area of a label's text and a margin around it. The size is read from
 * the label at each draw, so none is kept here.
 */
#include "engine/ui/text_plate.h"

#include "engine/draw/canvas.h"
#include "engine/scene/object.h"

namespace engine {

void TextPlate::Draw(Canvas& canvas) const {
  if (!label || label->text().empty()) return;
  const Vec2 size = label->layout().size();
  const Vec2 corner = label->corner();  // the upper left one
  // The y axis points up: a corner at y 2, a text 0.5 high and a margin of 0.05 put the lower edge
  // at 1.45 and make the height 0.6.
  canvas.DrawStretched(sprite, label->object().space(),
                       {corner.x - margin.x, corner.y - size.y - margin.y, size.x + 2 * margin.x,
                        size.y + 2 * margin.y},
                       animated_colour, pixel);
}

}  // namespace engine
