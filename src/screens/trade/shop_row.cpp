/*
 * Draws the goods of a shop and their prices. The list adapter gives a row its goods through
 * SetData, and calls RefreshPrice when the inventory changes, so that the mark for what the player
 * can't pay stays current. A tap passes the goods and the shop's index to the purchase dialog.
 */
#include "screens/trade/shop_row.h"

#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/data/skill_template.h"
#include "engine/text/format.h"
#include "screens/trade/buy_dialog.h"
#include "stores/skills.h"

namespace game {

void ShowPrice(Price& price, const ShopItemDetail& goods) {
  const InventoryManager& inventory = InventoryManager::GetInstance();
  const int stones = goods.price.Value();
  const int gems = goods.gem.Value();
  // Without an item the count is 0, so the last branch dereferences costItem only when it is set.
  const int pieces = goods.costItem ? goods.costItemNum.Value() : 0;
  price.object().SetShown(stones > 0 || gems > 0 || pieces > 0);
  // One currency is shown, stones before gems before items: goods with price 100 and gem 5 read
  // 100 stones.
  if (stones > 0) {
    price.SetStones(stones, inventory.GetSoulStones() >= stones);
  } else if (gems > 0) {
    price.SetGems(gems, inventory.roleInventoryData().gem() >= gems);
  } else if (pieces > 0) {
    price.SetItem(*goods.costItem, pieces, inventory.GetItemCount(*goods.costItem) >= pieces);
  }
}

void GoodsRow::OnStart() {
  SetSwitchedOn(false);
  btClick->on_click.Add({this, &GoodsRow::OnClick});
}

void GoodsRow::SetData(const ShopItemDetail* goods) {
  shopItemDetail_ = goods;
  const ItemTemplate& item = *goods->itemTemplate;
  // Equipment counts as 1 whatever num says.
  icon->SetItem(item, item.itemType == ItemType::Equipment ? 1 : goods->num.Value());
  txName->SetText(item.GetName());
  RefreshPrice();
}

void GoodsRow::RefreshPrice() {
  // A row has no goods until its first SetData.
  if (shopItemDetail_) ShowPrice(*txPrice, *shopItemDetail_);
}

void GoodsRow::OnClick() {
  if (shopItemDetail_) BuyItemDialog::GetInstance().Show(shopIndex_, *shopItemDetail_);
}

void UiShopItem::SetData(const ShopItemDetail* goods) {
  // Must come first, as it writes the plain name that the coloured one replaces.
  GoodsRow::SetData(goods);
  const ItemTemplate& item = *goods->itemTemplate;
  txName->SetText(ItemTexts::GetInstance().ColorizeByRarity(item.rarity, item.GetName()));

  const std::vector<SkillUnlockDetail>& lessons = item.suppliesDetail.skillUnlockDetails;
  const SkillTemplate* skill = lessons.empty() ? nullptr : lessons.front().skillTemplate;
  // Set both ways, so a row that showed a skill book before loses its icon and level.
  skillIcon->object().SetShown(skill != nullptr);
  txSkillLevel->object().SetShown(skill != nullptr);
  if (!skill) return;
  const int level = lessons.front().skillLevel;
  const bool isNew = SkillManager::GetInstance().CanUnlockSkillLevel(skill->index.Value(), level);
  skillIcon->SetSprite(skill->sprite);
  txSkillLevel->SetText(engine::Format(isNew ? "L{0}" : "<color=#f33>L{0}</color>", level));
}

}  // namespace game
