/*
 * Writes a price with its picture and colours the amount by whether it can be paid.
 */
#include "ui/price.h"

#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "engine/text/format.h"
#include "engine/ui/box.h"

namespace game {

void ShowPayable(engine::Label& amount, bool payable) {
  constexpr engine::Colour kAsUsual = {0, 0, 0, 0};
  // Borrows the colour of Ancient goods, so changing that rarity's colour changes unpayable prices
  // too.
  amount.ShowState(payable ? kAsUsual
                           : ItemTexts::GetInstance().GetRarityColor(ItemRarity::Ancient));
}

void Price::SetItem(const ItemTemplate& item, std::int64_t amount, bool payable) {
  Set(amount, item.sprite, 56, payable);
}

void Price::Set(std::int64_t amount, const engine::Sprite& picture, float size, bool payable) {
  // N0 groups the digits and leaves out decimals, as in 1,234,567.
  amount_->SetText(engine::Format("{0:N0}", amount));
  ShowPayable(*amount_, payable);
  icon_->SetSprite(picture);
  engine::Box::Of(*icon_).SetSize({size, size});
}

}  // namespace game
