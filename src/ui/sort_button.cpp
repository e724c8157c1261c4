/*
 * Runs a button that shows how a page is sorted, and the list that drops down from it.
 * ToggleSortList fills the list from the entry of sortItems_ for the page's type. A pressed entry
 * calls back OnSortTypePicked, which updates the button, tells the listeners and closes the list,
 * in that order.
 */
#include "ui/sort_button.h"

#include <utility>

#include "core/text/language.h"
#include "engine/ui/input.h"
#include "ui/kept_rows.h"

namespace game {

void UiExSortType::SetData(const engine::Sprite& sprite, std::string_view title, int index,
                           engine::Action<int> onPicked) {
  onPicked_ = std::move(onPicked);
  sortIndex_ = index;
  icon->SetSprite(sprite);
  txTitle->SetText(Word(title));
}

// Added apart from SetData, which runs each time the list opens: a click uses the index and action
// that were set last.
void UiExSortType::OnStart() {
  btClick->on_click.Add({this, &UiExSortType::OnSortTypeClick});
}

void UiSortButton::OnCreate() {
  btSort->on_click.Add({this, &UiSortButton::ToggleSortList});
  // Titles are translated when they are set, so a new language has to set the button's title
  // again.
  LanguageManager::GetInstance().AddChangeLanguageTypeListener(
      {this, [this](LanguageType) { ShowSortType(sortType_); }});
}

void UiSortButton::SetPageItemType(int type) {
  pageItemType_ = type;
  ShowSortType(0);
  HideSortTypeItems();
}

void UiSortButton::ToggleSortList() {
  engine::Input::Get().HoldBackClicked();
  if (sortListContent->shown()) {
    sortListContent->SetShown(false);
    return;
  }
  if (pageItemType_ < 0 || static_cast<std::size_t>(pageItemType_) >= sortItems_.size()) return;
  const SortItem& ways = sortItems_[static_cast<std::size_t>(pageItemType_)];
  // Clears the rows of the last opening. After a page with 4 ways, one with 2 would otherwise
  // still show the other two.
  HideSortTypeItems();
  for (std::size_t i = 0; i < ways.sprites.size(); ++i) {
    GetUiExSortType().SetData(ways.sprites[i], ways.titleStrings.at(i), static_cast<int>(i),
                              {this, &UiSortButton::OnSortTypePicked});
  }
  sortListContent->SetShown(true);
}

void UiSortButton::OnSortTypePicked(int index) {
  ShowSortType(index);
  onAction_.Fire(pageItemType_, index);
  HideSortTypeItems();
}

// The page's type must have an entry, and index a sprite and a title in it: at() throws otherwise.
void UiSortButton::ShowSortType(int index) {
  const SortItem& ways = sortItems_.at(static_cast<std::size_t>(pageItemType_));
  const auto way = static_cast<std::size_t>(index);
  sortType_ = index;
  sortImage->SetSprite(ways.sprites.at(way));
  txSortTitle->SetText(Word(ways.titleStrings.at(way)));
}

void UiSortButton::HideSortTypeItems() {
  sortListContent->SetShown(false);
  for (const auto& item : sortTypeItems_) item->object().SetShown(false);
}

UiExSortType& UiSortButton::GetUiExSortType() {
  return ShowRow(sortTypeItems_, uiExSortTypeTemplate, *sortListContent);
}

}  // namespace game
