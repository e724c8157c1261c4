#pragma once

#include <vector>

#include "core/data/fwd.h"
#include "core/enums.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "ui/base_panel.h"
#include "ui/item_cell.h"
#include "ui/list_adapter.h"
#include "ui/sort_button.h"

namespace game {

// What a recipe makes, or an empty place that fills up a row. Dim while materials are missing.
class UiCraftBoxItem : public engine::Component {
 public:
  engine::Handle<engine::Object> tray;  // behind the whole row that begins here
  engine::Handle<engine::Button> button;
  engine::Handle<ItemCell> cell;
  engine::Handle<engine::Label> txLevel;
  engine::Handle<engine::Object> skillBadge;
  engine::Handle<engine::Image> skillIcon;
  engine::Handle<engine::Label> txSkillLevel;

  // None: an empty place.
  void SetData(const CombineTargetDetail* recipe);

  void OnStart() override;

  FIELDS(tray, button, cell, txLevel, skillBadge, skillIcon, txSkillLevel)

 private:
  void ShowSkill(const ItemTemplate& product);
  void ShowLevel(const ItemTemplate& product);
  void ShowCraftable(bool craftable);
  void OnClickItem();

  const CombineTargetDetail* combineTargetDetail_ = nullptr;
};

class UiCraftAdapter : public BaseListAdapter<const CombineTargetDetail*, UiCraftBoxItem> {
 public:
  engine::Template GetItemTemplate(int) override { return cellTemplate_; }

  FIELDS(cellTemplate_)

 protected:
  void InitItemView(const CombineTargetDetail* const& recipe, int position,
                    UiCraftBoxItem& item) override;

 private:
  engine::Template cellTemplate_;
};

// All that can be crafted, by kind of item. A tap tells what it takes.
class CraftPanel : public BasePanel {
 public:
  engine::Handle<engine::Label> txGem;
  engine::Handle<engine::Label> txGold;  // soul stones
  engine::Handle<UiCraftAdapter> uiCraftAdapter;
  std::vector<engine::Handle<engine::Toggle>> tabButtons;  // by ItemType
  engine::Handle<UiSortButton> uiSortButton;

  void Show() override;

  FIELDS(btClose, txGem, txGold, uiCraftAdapter, tabButtons, uiSortButton)

 protected:
  void InitPanel() override;
  void SetupPanel() override;

 private:
  void RefreshCurrency();
  void RefreshCraftList();
  void SelectTab(ItemType category);
  void OnSortChanged(int page, int sortType);
  bool IsListed(const CombineTargetDetail& recipe) const;

  ItemType category_ = ItemType::Equipment;
  int sortType_ = 0;  // 0: all; else what the sort button offers at this place
};

}  // namespace game
