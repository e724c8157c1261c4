/*
 * Declares a repair dialog and the cell in which it lists the pieces to choose from. A cell takes
 * a snapshot together with an action that receives a snapshot, and can be shown as chosen or not.
 * The dialog keeps one snapshot for the piece under repair and one for the material, next to the
 * handles of such cells.
 */
#pragma once

#include <vector>

#include "core/data/role_snapshots.h"
#include "engine/data/fields.h"
#include "engine/scene/event.h"
#include "engine/scene/handle.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "ui/base_dialog.h"
#include "ui/item_cell.h"
#include "ui/price.h"

namespace game {

// A piece that can be used up for a repair.
class UiChooseItem : public engine::Component {
 public:
  engine::Handle<engine::Button> button;
  engine::Handle<ItemCell> cell;

  void SetData(const ItemSnapshot& item, engine::Action<const ItemSnapshot&> onChosen);
  // Only passes the mark on and stores nothing, so the caller has to know which piece is chosen
  // and unmark the one before.
  void SetChosen(bool chosen) { cell->ShowChosen(chosen); }
  // The reference points into this component, so copy the snapshot if it has to outlive the cell.
  const ItemSnapshot& GetLocalItemData() const { return itemData_; }

  void OnStart() override;

  FIELDS(button, cell)

 private:
  ItemSnapshot itemData_;
  engine::Action<const ItemSnapshot&> onChosen_;
};

// Repairs a broken piece of equipment, for gems or stone gems. Another piece of the same kind makes
// it cheaper.
class RepairEquipmentDialog : public BaseDialog<RepairEquipmentDialog> {
 public:
  engine::Handle<engine::Label> txName;
  engine::Handle<ItemCell> icon;
  engine::Handle<engine::Button> btRepair;
  engine::Handle<engine::Button> btStoneRepair;
  engine::Handle<engine::Label> txDesc;
  engine::Handle<Price> txCostGem;
  engine::Handle<Price> txCostStoneGem;
  engine::Handle<engine::Object> costListContent;
  engine::Template uiChooseItemTemplate;

  using BaseDialog::Show;
  // Without the using line above, this overload would hide the inherited ones.
  void Show(const ItemSnapshot& piece);
  void Hide() override;

  FIELDS(btClose, txName, icon, btRepair, btStoneRepair, txDesc, txCostGem, txCostStoneGem,
         costListContent, uiChooseItemTemplate)

 protected:
  void InitDialog() override;

 private:
  void Clear();
  void ShowMaterials();
  void OnMaterialChosen(const ItemSnapshot& material);
  void RefreshCost();
  void Send(int request);

  ItemSnapshot repairItem_;
  ItemSnapshot materialItem_;
  std::vector<engine::Handle<UiChooseItem>> chooseItems_;
};

}  // namespace game
