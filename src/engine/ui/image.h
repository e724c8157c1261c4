#pragma once

#include "engine/draw/drawn.h"
#include "engine/draw/sprite.h"
#include "engine/text/colour.h"

namespace engine {

// A picture that fills its rectangle. Without a sprite it shows nothing, unless it is plain.
class Image final : public Drawn {
 public:
  const Sprite& sprite() const { return sprite_; }
  void SetSprite(const Sprite& sprite) { sprite_ = sprite; }
  const Colour& colour() const { return colour_; }
  void SetColour(const Colour& colour) { colour_ = colour; }

  // What lies behind it gets no press.
  bool blocks() const { return blocks_; }

  // How a control shows its state: in place of the sprite and on top of the colour.
  void ShowState(const Sprite& instead, const Colour& tint);

  void Draw(Canvas& canvas) const override;
  void ShowFrame(const Sprite& frame) override { sprite_ = frame; }

  template <class F>
  void Fields(F&& field) {
    field("sprite", sprite_);
    field("colour", colour_);
    field("plain", plain_);
    field("proportional", proportional_);
    field("border", border_scale_);
    field("blocks", blocks_);
  }

 private:
  Sprite sprite_;
  Colour colour_;
  bool plain_ = false;         // a patch of colour
  bool proportional_ = false;  // in its own shape, as large as fits and no larger than its scale
  float border_scale_ = 3;     // design pixels for a pixel of the sprite, or of its borders
  bool blocks_ = false;

  Sprite state_sprite_;
  Colour state_tint_;
};

}  // namespace engine
