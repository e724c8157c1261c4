#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/data/fields.h"
#include "engine/draw/sprite.h"
#include "engine/scene/component.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"

namespace game {

// The ways in which one kind of items can be sorted: a picture and a title, a Chinese key, for
// each.
struct SortItem {
  int itemType = 0;
  std::vector<engine::Sprite> sprites;
  std::vector<std::string> titleStrings;

  FIELDS(itemType, sprites, titleStrings)
};

// An entry of a list of ways to sort. Tells its index when it is picked.
class UiExSortType : public engine::Component {
 public:
  engine::Handle<engine::Button> btClick;
  engine::Handle<engine::Image> icon;
  engine::Handle<engine::Label> txTitle;

  void SetData(const engine::Sprite& sprite, std::string_view title, int index,
               engine::Action<int> onPicked);

  void OnStart() override;

  FIELDS(btClick, icon, txTitle)

 private:
  void OnSortTypeClick() { onPicked_(sortIndex_); }

  int sortIndex_ = 0;
  engine::Action<int> onPicked_;
};

// Shows how a page is sorted and lets the player pick another way from a list that drops down. The
// page itself does the sorting.
class UiSortButton : public engine::Component {
 public:
  engine::Handle<engine::Button> btSort;
  engine::Handle<engine::Image> sortImage;
  engine::Handle<engine::Label> txSortTitle;
  engine::Handle<engine::Object> sortListContent;
  engine::Template uiExSortTypeTemplate;

  // Offers the ways of another page, and shows its first one. Tells nobody.
  void SetPageItemType(int type);
  // Closes the list.
  void HideSortTypeItems();
  // Gets the page's type and the index picked.
  void AddOnActionListener(engine::Action<int, int> listener) {
    onAction_.Add(std::move(listener));
  }

  void OnCreate() override;

  FIELDS(btSort, sortImage, txSortTitle, sortListContent, uiExSortTypeTemplate, sortItems_)

 private:
  void ToggleSortList();
  void OnSortTypePicked(int index);
  void ShowSortType(int index);
  UiExSortType& GetUiExSortType();

  std::vector<engine::Handle<UiExSortType>> sortTypeItems_;
  std::vector<SortItem> sortItems_;  // by page type
  int pageItemType_ = 0;
  int sortType_ = 0;
  engine::Event<int, int> onAction_;
};

}  // namespace game
