/*
 * Shows the equipment of a role, one view for each place, and passes a tapped piece on to the item
 * details. ShowWornPieces empties all views before filling those that have a piece, so nothing is
 * left over from a role shown earlier.
 */
#include "screens/items/equipment_slot.h"

#include <algorithm>

#include "screens/items/item_detail.h"

namespace game {

void EquipmentSlotView::OnStart() {
  SetSwitchedOn(false);
  btClick->on_click.Add({this, &EquipmentSlotView::OnSlotClick});
}

void EquipmentSlotView::Clear() {
  piece_ = nullptr;
  icon->Clear();
}

void EquipmentSlotView::SetData(const proto::RoleEquipmentValue& piece) {
  Clear();
  // Without equipment data the place stays empty, as Clear has just left it.
  if (!piece.has_equipmentdata()) return;
  piece_ = RoleSnapshotBuilder::GetInstance().FromItemData(piece.equipmentdata());
  icon->SetItem(*piece_);
  // Either value above 0 keeps the number on the icon, so a piece with 0 and 5 still shows it.
  const bool isForged = piece_->ItemExtraValue > 0 || piece_->ItemExtraValue2 > 0;
  if (!isForged) icon->SetNumber({});
}

void EquipmentSlotView::OnSlotClick() {
  ItemDetailManager::GetInstance().ShowEquipmentSlotDetail(piece_);
}

void ShowWornPieces(const std::vector<engine::Handle<EquipmentSlotView>>& views,
                    const proto::RoleEquipmentData& worn) {
  for (const auto& view : views) view->Clear();
  for (const proto::RoleEquipmentValue& piece : worn.equipmentvalue()) {
    const auto view = std::ranges::find_if(views, [&](const auto& candidate) {
      return static_cast<int>(candidate->equipmentType) == piece.equipmenttype();
    });
    if (view != views.end()) (*view)->SetData(piece);
  }
}

}  // namespace game
