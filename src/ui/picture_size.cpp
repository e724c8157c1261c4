#include "ui/picture_size.h"

#include "engine/ui/box.h"

namespace game {

void ShowAtHeight(engine::Image& image, const engine::Sprite& picture, float height) {
  image.SetSprite(picture);
  if (!picture) return;
  engine::Box& box = engine::Box::Of(image);
  box.SetAnchors(box.lower_anchor(), box.lower_anchor());
  box.SetSizeOffset(
      {height * static_cast<float>(picture.width()) / static_cast<float>(picture.height()),
       height});
}

}  // namespace game
