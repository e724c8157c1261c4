/*
 * Shows the recipes of one tab and sort choice in rows of five and opens CraftDialog for the one
 * tapped. Show, SelectTab and OnSortChanged all end in RefreshCraftList, which filters with
 * IsListed, sorts by OrderOf, pads some categories with FillRows and hands the result to the
 * adapter. The adapter fills its cells through UiCraftBoxItem::SetData, where a null recipe stands
 * for an empty place. The steps after the filter dereference the product unchecked, so they rely
 * on IsListed having dropped recipes without one.
 */
#include "screens/craft/craft_panel.h"

#include <algorithm>
#include <array>
#include <string>
#include <utility>

#include "core/data/item_template.h"
#include "core/data/recipes.h"
#include "core/data/skill_template.h"
#include "engine/text/format.h"
#include "screens/craft/craft_dialog.h"
#include "screens/items/item_lines.h"
#include "stores/inventory.h"
#include "ui/tabs.h"

namespace game {

namespace {

using Recipe = const CombineTargetDetail*;

// FillRows pads by this number and InitItemView places the trays by it, so it has to agree with
// the columns the list really shows.
constexpr int kColumns = 5;

// A material without a template counts as missing; a recipe that lists no materials at all passes.
bool HasMaterials(const CombineTargetDetail& recipe) {
  return std::ranges::all_of(recipe.materialItems, [](const MaterialItem& material) {
    return material.itemTemplate && InventoryManager::GetInstance().GetItemCount(
                                        *material.itemTemplate) >= material.requireNum.Value();
  });
}

// Where the sort button offers products of this kind.
int SortTypeOf(const ItemTemplate& product) {
  // The added 1 keeps 0 free, which IsListed takes as no sorting choice: equipment type 0 is
  // offered as 1, type 1 as 2.
  const auto* piece = dynamic_cast<const EquipmentTemplate*>(&product);
  return piece ? static_cast<int>(piece->equipmentType) + 1
               : static_cast<int>(product.itemSortType);
}

// Recipes stand in the order of these numbers, the first that differs.
std::array<int, 7> OrderOf(const ItemTemplate& product) {
  // Arrays compare from the left, so an earlier place outweighs all later ones. The index stands
  // last to settle ties.
  const int rarity = static_cast<int>(product.rarity);
  const int index = product.index.Value();
  if (const auto* piece = dynamic_cast<const EquipmentTemplate*>(&product)) {
    const bool isWeapon = piece->equipmentType == EquipmentSlotType::MainHands;
    return {static_cast<int>(piece->equipmentType),
            isWeapon ? static_cast<int>(piece->weaponType) : 0,
            static_cast<int>(piece->subHandsType),
            static_cast<int>(piece->armorType),
            piece->level.Value(),
            rarity,
            index};
  }
  const auto lessons = static_cast<int>(product.suppliesDetail.skillUnlockDetails.size());
  // The lessons are negated to bring products that teach more to the front: two lessons give -2,
  // which sorts before 0. The three places not given here are 0.
  return {-lessons, static_cast<int>(product.itemSortType), rarity, index};
}

// Products of one kind share rows. Kinds are only told apart within a family.
enum Family { kArmour, kWeapon, kSubHand, kOther };

std::pair<Family, int> KindOf(const ItemTemplate& product) {
  // The numbers come from different enums and may coincide, so a kind means something only
  // together with its family. Hats, armour and boots share one family and are told apart by armour
  // type alone.
  const auto* piece = dynamic_cast<const EquipmentTemplate*>(&product);
  if (!piece) return {kOther, static_cast<int>(product.itemSortType)};
  switch (piece->equipmentType) {
    case EquipmentSlotType::Hat:
    case EquipmentSlotType::Armor:
    case EquipmentSlotType::Boots:
      return {kArmour, static_cast<int>(piece->armorType)};
    case EquipmentSlotType::MainHands:
      return {kWeapon, static_cast<int>(piece->weaponType)};
    case EquipmentSlotType::SubHands:
      return {kSubHand, static_cast<int>(piece->subHandsType)};
    default:
      return {kOther, static_cast<int>(piece->equipmentType)};
  }
}

// Puts empty places between the kinds, so that each begins a row. After a full row a whole empty
// one follows.
std::vector<Recipe> FillRows(const std::vector<Recipe>& recipes) {
  // The start values decide what a family's first product does. Armour or a sub-hand piece of kind
  // 0 matches its start and continues the current row; 999 forces a new row unless a kind has that
  // very number.
  std::array<int, 4> lastKinds = {0, 999, 0, 999};  // by family
  std::vector<Recipe> places;
  std::size_t count = 0;
  for (const Recipe recipe : recipes) {
    const auto [family, kind] = KindOf(*recipe->targetItemTemplate);
    int& last = lastKinds.at(family);
    if (count > 0 && kind != last) {
      // With 7 recipes since the last break, 7 % 5 is 2 and 3 empty places follow; with 5 the
      // remainder is 0 and 5 follow. Either way the size becomes a multiple of five, which is why
      // count may restart at 0.
      places.resize(places.size() + kColumns - count % kColumns);
      count = 0;
    }
    last = kind;
    ++count;
    places.push_back(recipe);
  }
  return places;
}

}  // namespace

void UiCraftBoxItem::OnStart() {
  SetSwitchedOn(false);
  // Bound once: the handler reads combineTargetDetail_ at the time of the click, so a later
  // SetData needs no new binding.
  button->on_click.Add({this, &UiCraftBoxItem::OnClickItem});
}

void UiCraftBoxItem::SetData(const CombineTargetDetail* recipe) {
  combineTargetDetail_ = recipe;
  cell->object().SetShown(recipe != nullptr);
  // Level and badge are cleared before the early return, because ShowLevel and ShowSkill leave
  // them untouched when they have nothing to show.
  txLevel->SetText({});
  skillBadge->SetShown(false);
  if (!recipe) return;
  const ItemTemplate& product = *recipe->targetItemTemplate;
  cell->SetPicture(product.sprite, product.rarity);
  if (product.itemType != ItemType::Equipment) {
    cell->SetNumber(engine::Format("{0}", recipe->craftNum));
  }
  ShowLevel(product);
  ShowSkill(product);
  ShowCraftable(HasMaterials(*recipe));
}

void UiCraftBoxItem::ShowLevel(const ItemTemplate& product) {
  const auto* piece = dynamic_cast<const EquipmentTemplate*>(&product);
  if (!piece) return;
  txLevel->SetText(
      engine::Format(IsLevelReached(piece->level.Value()) ? "Lv.{0}" : "<color=#f33>Lv.{0}</color>",
                     piece->level));
}

void UiCraftBoxItem::ShowSkill(const ItemTemplate& product) {
  const std::vector<SkillUnlockDetail>& lessons = product.suppliesDetail.skillUnlockDetails;
  // The badge has room for one lesson, so a product that teaches several shows its first.
  if (lessons.empty() || !lessons.front().skillTemplate) return;
  skillIcon->SetSprite(lessons.front().skillTemplate->sprite);
  txSkillLevel->SetText(engine::Format("L{0}", lessons.front().skillLevel));
  skillBadge->SetShown(true);
}

void UiCraftBoxItem::ShowCraftable(bool craftable) {
  // Both cases set the colours, so a cell that was dim gets its normal look back when it is filled
  // with a craftable recipe.
  const engine::Colour picture = craftable ? engine::Colour{} : engine::Colour{1, 0.9f, 0.9f, 0.5f};
  const engine::Colour frame = craftable ? engine::Colour{} : engine::Colour{0.6f, 0.54f, 0.54f, 1};
  button->object().Find<engine::Image>()->SetColour(frame);
  cell->icon->SetColour(picture);
  skillIcon->SetColour(picture);
}

void UiCraftBoxItem::OnClickItem() {
  if (combineTargetDetail_) CraftDialog::GetInstance().ShowCraftDetail(*combineTargetDetail_);
}

void UiCraftAdapter::InitItemView(const Recipe& recipe, int position, UiCraftBoxItem& item) {
  item.SetData(recipe);
  // Positions 0, 5, 10 and so on begin a row. A wholly empty row from FillRows has no recipe there
  // and gets no tray.
  item.tray->SetShown(recipe && position % kColumns == 0);
}

void CraftPanel::InitPanel() {
  BasePanel::InitPanel();
  InventoryManager::GetInstance().AddInventoryDataListener({this, &CraftPanel::RefreshCurrency});
  OnTabPicked(tabButtons, {this, [this](int tab) { SelectTab(static_cast<ItemType>(tab)); }});
  uiSortButton->AddOnActionListener({this, &CraftPanel::OnSortChanged});
}

void CraftPanel::SetupPanel() {
  SelectTab(category_);
}

void CraftPanel::Show() {
  BasePanel::Show();
  RefreshCurrency();
  RefreshCraftList();
}

void CraftPanel::RefreshCurrency() {
  const proto::RoleInventoryData& purse = InventoryManager::GetInstance().roleInventoryData();
  txGold->SetText(engine::Format("{0:N0}", purse.spritestones()));
  txGem->SetText(engine::Format("{0:N0}", purse.gem()));
}

void CraftPanel::SelectTab(ItemType category) {
  // Sort numbers mean equipment types on one tab and item sort types on others, so an old choice
  // can't be carried over. Both fields must be set before RefreshCraftList reads them.
  sortType_ = 0;
  category_ = category;
  uiSortButton->SetPageItemType(static_cast<int>(category));
  RefreshCraftList();
}

void CraftPanel::OnSortChanged(int, int sortType) {
  sortType_ = sortType;
  RefreshCraftList();
}

bool CraftPanel::IsListed(const CombineTargetDetail& recipe) const {
  const ItemTemplate* product = recipe.targetItemTemplate;
  return product && recipe.craftNum.Value() != 0 && !recipe.craftHide &&
         product->itemType == category_ && (sortType_ <= 0 || SortTypeOf(*product) == sortType_);
}

void CraftPanel::RefreshCraftList() {
  std::vector<Recipe> recipes;
  for (const CombineTargetDetail& recipe :
       CombineManager::GetInstance().GetAllCombineTargetDetail()) {
    // The list keeps pointers to the manager's recipes, not copies, so those must stay in place as
    // long as the adapter holds them.
    if (IsListed(recipe)) recipes.push_back(&recipe);
  }
  std::ranges::sort(recipes, {},
                    [](Recipe recipe) { return OrderOf(*recipe->targetItemTemplate); });
  const bool isFilled = category_ == ItemType::Equipment || category_ == ItemType::Item;
  uiCraftAdapter->datas = isFilled ? FillRows(recipes) : std::move(recipes);
  uiCraftAdapter->NotifyDataReplaced();
}

}  // namespace game
