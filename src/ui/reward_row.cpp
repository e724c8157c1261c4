/*
 * Fills a row with an item's picture and coloured name, and collects the items that a boss may
 * drop.
 */
#include "ui/reward_row.h"

#include "core/data/boss_templates.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "engine/text/format.h"

namespace game {

void UiBossRewardsItem::SetData(const ItemTemplate& item) {
  icon->SetSprite(item.sprite);
  // The cell is optional, while the icon and the label must be set.
  if (cell) cell->SetItem(item);
  txName->SetText(item.GetColoredName());
}

// Leaves the cell as it is. N0 groups the digits of the count by thousands.
void UiBossRewardsItem::SetData(const ItemTemplate& item, int count) {
  icon->SetSprite(item.sprite);
  txName->SetText(ItemTexts::GetInstance().ColorizeByRarity(
      item.rarity, engine::Format("{0} x{1:N0}", item.GetName(), count)));
}

// The pointers aren't owned by the caller. An item that stands in several groups comes back
// several times.
std::vector<const ItemTemplate*> DropsOf(const WorldBossTemplate& boss) {
  std::vector<const ItemTemplate*> items;
  for (const auto* groups : {&boss.dropDetail.allDropValues, &boss.dropDetail.randomDropValues}) {
    for (const DropInfoValue& group : *groups) {
      for (const DropInfoWeightValue& drop : group.dropInfoWeightValues) {
        if (drop.itemTemplate) items.push_back(drop.itemTemplate);
      }
    }
  }
  return items;
}

}  // namespace game
