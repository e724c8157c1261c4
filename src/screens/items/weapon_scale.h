#pragma once

#include "base/values.h"
#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/component.h"
#include "engine/scene/handle.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"

namespace game {

// How much of each kind of damage is done with a piece that is held in a hand; red for what it
// takes away. Hidden for all else.
class WeaponScale : public engine::Component {
 public:
  engine::Handle<engine::Slider> slMelee;
  engine::Handle<engine::Slider> slRange;
  engine::Handle<engine::Slider> slMagic;
  engine::Handle<engine::Image> imgMelee;
  engine::Handle<engine::Image> imgRange;
  engine::Handle<engine::Image> imgMagic;
  engine::Handle<engine::Label> txMelee;
  engine::Handle<engine::Label> txRange;
  engine::Handle<engine::Label> txMagic;

  void SetPiece(const EquipmentTemplate* piece);

  FIELDS(slMelee, slRange, slMagic, imgMelee, imgRange, imgMagic, txMelee, txRange, txMagic, more_,
         less_)

 private:
  void ShowScale(engine::Slider& bar, engine::Image& fill, engine::Label& text, IntValue percent);

  engine::Sprite more_;
  engine::Sprite less_;
};

}  // namespace game
