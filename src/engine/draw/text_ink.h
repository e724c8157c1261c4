#pragma once

#include <vector>

#include "engine/draw/picture.h"
#include "engine/draw/text_layout.h"

namespace engine {

// Writes a text that is set into pixels, `scale` of them for a unit and `margin` more on every
// side. `outline` is the width of its dark edge in pixels.
Surface WriteText(const std::vector<TextLayout::Run>& runs, Vec2 size, float scale, float outline,
                  int margin);

}  // namespace engine
