#pragma once

#include "engine/draw/sprite.h"
#include "engine/ui/image.h"

namespace game {

// A boss is drawn three times: "face", small and "large". The picture itself where there is no
// other.
engine::Sprite Drawing(const engine::Sprite& picture, const char* kind);

// Shows a picture in its own proportions, as high as this whatever its size.
void ShowAtHeight(engine::Image& image, const engine::Sprite& picture, float height);

}  // namespace game
