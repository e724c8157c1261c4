/*
 * Fills one cell with a picture, a frame, a number and marks. The other calls build on SetPicture,
 * which empties the number and hides all five marks, so nothing stays from what the cell showed
 * before; the SetItem calls then add what applies.
 */
#include "ui/item_cell.h"

#include <cstddef>

#include "core/data/data_store.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "engine/text/format.h"
#include "engine/ui/box.h"

namespace game {

// SetPicture puts up the frame of the default rarity, so the empty frame has to come after it.
void ItemCell::Clear() {
  SetPicture({});
  frame_->SetSprite(empty_);
}

void ItemCell::SetPicture(const engine::Sprite& sprite, ItemRarity rarity) {
  icon->SetSprite(sprite);
  // A rarity without a frame in the list throws std::out_of_range.
  frame_->SetSprite(frames_.at(static_cast<std::size_t>(rarity)));
  number->SetText({});
  for (const auto& mark : {lock_, bound_, new_, broken_, chosen_}) mark->SetShown(false);
}

void ItemCell::SetItem(const ItemTemplate& item, int count) {
  SetPicture(item.sprite, item.rarity);
  if (count != 1) SetNumber(engine::Format("{0}", count));
}

void ItemCell::SetItem(const EncryptionItemData& item) {
  const bool worn = item.ItemType.Value() == static_cast<int>(ItemType::Equipment);
  const ItemTemplate* known = ScriptObjectManager::GetInstance().GetItemTemplate(item);
  Clear();
  // An item without a template keeps the empty look but still gets its number and marks.
  if (known) SetPicture(known->sprite, known->rarity);
  SetNumber(worn ? engine::Format("<color=#fdea8e>{0}</color>",
                                  ItemTexts::GetInstance().FormatForgeLevelShowBroken(item))
                 : engine::Format("{0}", item.ItemParam));
  lock_->SetShown(item.IsLocked);
  bound_->SetShown(item.IsBinding);
  // In the corner, or under the lock there.
  const auto& lock = *lock_->Find<engine::Box>();
  // With the lock at y 0 and 20 high, the bound mark goes to y -20 on a locked item and to y 0 on
  // any other.
  const engine::Vec2 corner = lock.position();
  bound_->Find<engine::Box>()->SetPosition(
      {corner.x, corner.y - (item.IsLocked ? lock.size().y : 0)});
  broken_->SetShown(item.IsBroken);
}

}  // namespace game
