/*
 * Shows the three damage percentages of a weapon, each as a bar with a label. SetPiece hides the
 * whole object for null and for pieces of other slots, and otherwise passes each percentage to
 * ShowScale.
 */
#include "screens/items/weapon_scale.h"

#include <cmath>

#include "core/data/item_template.h"
#include "engine/scene/object.h"
#include "engine/text/format.h"

namespace game {

void WeaponScale::SetPiece(const EquipmentTemplate* piece) {
  const bool isHeld = piece && (piece->equipmentType == EquipmentSlotType::MainHands ||
                                piece->equipmentType == EquipmentSlotType::SubHands);
  object().SetShown(isHeld);
  if (!isHeld) return;
  ShowScale(*slMelee, *imgMelee, *txMelee, piece->meleeDamageScale);
  ShowScale(*slRange, *imgRange, *txRange, piece->rangeDamageScale);
  ShowScale(*slMagic, *imgMagic, *txMagic, piece->magicDamageScale);
}

void WeaponScale::ShowScale(engine::Slider& bar, engine::Image& fill, engine::Label& text,
                            IntValue percent) {
  // For -30 the share is -0.3: the bar stands at 0.3, with the less_ sprite and a coloured text.
  // Zero counts as positive.
  const auto share = static_cast<float>(percent.Value()) / 100;
  bar.SetQuietly(std::abs(share));
  fill.SetSprite(share < 0 ? less_ : more_);
  text.SetText(engine::Format(share < 0 ? "<color=#ff7070>{0}%</color>" : "{0}%", percent));
}

}  // namespace game
