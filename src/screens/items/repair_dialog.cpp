/*
 * Lets the player repair a broken piece for gems or stones, with or without a spare piece as
 * material. Show stores the piece, lists the spares and works out the cost; choosing a spare
 * stores it, marks its row and works out the cost again. Both buttons send the same two ids under
 * different requests. Clear resets this state before each showing and after hiding.
 */
#include "screens/items/repair_dialog.h"

#include <string>
#include <utility>

#include "core/data/data_store.h"
#include "core/data/item_rules.h"
#include "core/data/item_template.h"
#include "core/data/item_texts.h"
#include "core/rules.h"
#include "core/text/language.h"
#include "engine/text/format.h"
#include "engine/ui/box.h"
#include "net/orders.h"
#include "proto/message_ids.h"
#include "proto/numbers.h"
#include "screens/items/item_detail.h"
#include "stores/inventory.h"
#include "ui/item_pool.h"

namespace game {

void UiChooseItem::OnStart() {
  SetSwitchedOn(false);
  // Entry and action are read at the click, not captured, so a row that gets new data through
  // SetData acts on the new entry.
  button->on_click.Add({this, [this] { onChosen_(itemData_); }});
}

void UiChooseItem::SetData(const ItemSnapshot& item, engine::Action<const ItemSnapshot&> onChosen) {
  itemData_ = item;
  onChosen_ = std::move(onChosen);
  cell->SetItem(*item);
}

void RepairEquipmentDialog::InitDialog() {
  btRepair->on_click.Add({this, [this] { Send(ERepairEquipment); }});
  btStoneRepair->on_click.Add({this, [this] { Send(EStoneRepairEquipment); }});
}

void RepairEquipmentDialog::Show(const ItemSnapshot& piece) {
  // Clearing first means that an unknown piece leaves no old piece or material behind when Show
  // returns early.
  Clear();
  const EquipmentTemplate* known =
      ScriptObjectManager::GetInstance().GetEquipmentTemplate(piece->ItemIndex.Value());
  if (!known) return;
  // ShowMaterials and RefreshCost both follow this pointer, so it has to be set before them.
  repairItem_ = piece;
  ShowMaterials();

  const int level = piece->ItemExtraValue.Value();
  txName->SetText(level > 0 ? engine::Format("{0} +{1}", known->GetName(), level)
                            : known->GetName());
  txName->SetColour(ItemTexts::GetInstance().GetRarityColor(known->rarity));
  icon->SetItem(*piece);
  txDesc->SetText(ItemDetailManager::GetInstance().GetItemDataText(piece) +
                  engine::Format("\n<color=#f33>* {0}</color>", Word("修复后,装备强化归0")));
  Show();
  RefreshCost();
  engine::Box::Of(*txDesc).Rebuild();
}

void RepairEquipmentDialog::Hide() {
  BaseDialog::Hide();
  Clear();
}

void RepairEquipmentDialog::Clear() {
  repairItem_ = nullptr;
  materialItem_ = nullptr;
  chooseItems_.clear();
  HideRows(uiChooseItemTemplate, *costListContent);
}

void RepairEquipmentDialog::ShowMaterials() {
  RowRefresh rows(uiChooseItemTemplate, costListContent.get());
  for (const ItemSnapshot& piece : InventoryManager::GetInstance().GetEquipments()) {
    if (!IsSpareFor(*repairItem_->origin, *piece->origin)) continue;
    // Rows are keyed by the piece's own id, as several spares may share one item index.
    auto& row = rows.Row<UiChooseItem>(piece->Id.Value());
    row.SetData(piece, {this, &RepairEquipmentDialog::OnMaterialChosen});
    chooseItems_.push_back(row);
  }
}

void RepairEquipmentDialog::OnMaterialChosen(const ItemSnapshot& material) {
  materialItem_ = material;
  ItemDetailManager::GetInstance().ShowEquipmentSlotDetail(material);
  for (const auto& row : chooseItems_) {
    // Comparing ids marks the new choice and unmarks the former one in the same pass.
    row->SetChosen(row->GetLocalItemData()->Id.Value() == material->Id.Value());
  }
  RefreshCost();
}

void RepairEquipmentDialog::RefreshCost() {
  const ScriptObjectManager& data = ScriptObjectManager::GetInstance();
  const EquipmentTemplate* piece = data.GetEquipmentTemplate(repairItem_->ItemIndex.Value());
  const ItemTemplate* stone = data.GetItemTemplate(kStoneGem);
  if (!piece || !stone) return;
  // The price depends on whether there is a material, not on which one was chosen.
  const auto price = ItemTexts::GetRepairPrice(*piece, materialItem_ != nullptr);
  const InventoryManager& inventory = InventoryManager::GetInstance();
  // Without a price both tests are false. The 0 passed on below therefore never makes the repair
  // look free, and SetUnknown then replaces it.
  const bool isGemPayable = price && inventory.roleInventoryData().gem() >= *price;
  const bool isStonePayable = price && inventory.GetItemCount(*stone) >= *price;
  txCostGem->SetGems(price.value_or(0), isGemPayable);
  txCostStoneGem->SetItem(*stone, price.value_or(0), isStonePayable);
  if (!price) {
    txCostGem->SetUnknown();
    txCostStoneGem->SetUnknown();
  }
  btRepair->SetInteractable(isGemPayable);
  btStoneRepair->SetInteractable(isStonePayable);
}

void RepairEquipmentDialog::Send(int request) {
  if (!repairItem_) return;
  // An id of 0 stands for no material; the piece to repair comes first in the order.
  const std::int64_t material = materialItem_ ? materialItem_->Id.Value() : 0;
  const proto::Int64Array2Data order = LongNumbers({repairItem_->Id.Value(), material});
  // Hide also clears the stored piece and material, so the order is built before it. If nothing
  // was sent, the choice stays.
  if (OrderManager::GetInstance().Send(order, request)) Hide();
}

}  // namespace game
