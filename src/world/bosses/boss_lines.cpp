/*
 * Puts a boss's picture and hit points into controls that the caller passes in, and keeps no state
 * of its own.
 */
#include "world/bosses/boss_lines.h"

#include <algorithm>

#include "engine/text/format.h"
#include "engine/ui/box.h"

namespace game {

void ShowBossPicture(engine::Image& image, const engine::Sprite& picture, float scale) {
  image.SetSprite(picture);
  if (!picture) return;
  const float width = static_cast<float>(picture.width());
  // At scale 3, a picture of 50 by 100 pixels with 100 pixels per unit becomes 63 wide and 126
  // high; one 100 pixels wide is capped at 96.
  const float side = std::min(42 * width / picture.pixels_per_unit(), 32.0f) * scale;
  engine::Box& box = engine::Box::Of(image);
  box.SetAnchors(box.lower_anchor(), box.lower_anchor());
  box.SetSize({side, side * static_cast<float>(picture.height()) / width});
}

void ShowBossHp(engine::Label& text, engine::Slider& bar, std::int64_t hp, std::int64_t highest) {
  const float part = highest == 0 ? 0 : static_cast<float>(hp) / static_cast<float>(highest);
  text.SetText(engine::Format("{0:N0}({1:P})", hp, part));
  bar.SetValue(part);
}

}  // namespace game
