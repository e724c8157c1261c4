#pragma once

#include <cstdint>

#include "engine/draw/sprite.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"

namespace game {

// What every box about a boss shows alike.

// In its own proportions, at most 32 times `scale` wide.
void ShowBossPicture(engine::Image& image, const engine::Sprite& picture, float scale = 3);
// "1,234,567(61.73%)", and the bar beside it.
void ShowBossHp(engine::Label& text, engine::Slider& bar, std::int64_t hp, std::int64_t highest);

}  // namespace game
