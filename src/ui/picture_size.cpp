/*
 * Finds another drawing of a picture by its name, and fits a picture to a given height.
 */
#include "ui/picture_size.h"

#include "engine/ui/box.h"

namespace game {

engine::Sprite Drawing(const engine::Sprite& picture, const char* kind) {
  if (!picture) return picture;
  const engine::Sprite other = engine::Sprite::Find(picture.name() + "_" + kind);
  return other ? other : picture;
}

void ShowAtHeight(engine::Image& image, const engine::Sprite& picture, float height) {
  image.SetSprite(picture);
  if (!picture) return;
  engine::Box& box = engine::Box::Of(image);
  // With both anchors at one point, the offset below is the whole size: 200 by 100 at height 50
  // becomes 100 by 50.
  box.SetAnchors(box.lower_anchor(), box.lower_anchor());
  box.SetSizeOffset(
      {height * static_cast<float>(picture.width()) / static_cast<float>(picture.height()),
       height});
}

}  // namespace game
