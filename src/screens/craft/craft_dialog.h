#pragma once

#include "core/data/fwd.h"
#include "engine/data/fields.h"
#include "engine/scene/handle.h"
#include "engine/scene/template.h"
#include "engine/ui/box.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"
#include "ui/item_cell.h"

namespace game {

struct MaterialItem;

// A material of a recipe: how many it takes, and how many the player has.
class UiCraftItem : public engine::Component {
 public:
  engine::Handle<ItemCell> icon;
  engine::Handle<engine::Label> txText;

  // Whether the player has too few.
  bool SetData(const MaterialItem& material);

  FIELDS(icon, txText)
};

// What a recipe makes and what it takes. Stays open while the player crafts, and follows what is
// left of his materials.
class CraftDialog : public BaseDialog<CraftDialog> {
 public:
  engine::Handle<engine::Label> txLevel;
  engine::Handle<engine::Label> txTitle;
  engine::Handle<ItemCell> imgIcon;
  engine::Handle<engine::Label> txState;
  engine::Handle<engine::Label> txCost;
  engine::Handle<engine::Image> imgFlag;
  engine::Handle<engine::Box> content;
  engine::Handle<engine::Object> materialListContent;
  engine::Template uiCraftItemPrefab;
  engine::Handle<engine::Button> btCraft;

  void ShowCraftDetail(const CombineTargetDetail& recipe);
  void ShowCraftDetail(int index);
  void Hide() override;

  FIELDS(btClose, txLevel, txTitle, imgIcon, txState, txCost, imgFlag, content, materialListContent,
         uiCraftItemPrefab, btCraft)

 protected:
  void InitDialog() override;

 private:
  void ShowProduct(const ItemTemplate& product);
  // Whether the player has enough of everything.
  bool ShowMaterials();
  void OnCraftClick();
  void RefreshCurrent();

  const CombineTargetDetail* combineTargetDetail_ = nullptr;  // none while it is hidden
};

}  // namespace game
