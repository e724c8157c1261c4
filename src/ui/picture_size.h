#pragma once

#include "engine/draw/sprite.h"
#include "engine/ui/image.h"

namespace game {

// Shows a picture in its own proportions, as high as this whatever its size.
void ShowAtHeight(engine::Image& image, const engine::Sprite& picture, float height);

}  // namespace game
