/*
 * Mirrors the server's word on worn pieces and on bags. A full list replaces all pieces; later
 * messages swap, append or erase a single one, found by its id. Listeners are called after the
 * change is in place, so they can read the new state from the manager.
 */
#include "stores/worn_equipment.h"

#include <algorithm>

namespace game {

bool EquipmentManager::IsWorn(std::int64_t id) const {
  return std::ranges::any_of(wornEquipments_,
                             [id](const ItemSnapshot& piece) { return piece->Id.Value() == id; });
}

void EquipmentManager::OnRoleEquipmentData(const proto::RoleEquipmentData& data) {
  wornEquipments_.clear();
  for (const proto::RoleEquipmentValue& value : data.equipmentvalue()) {
    wornEquipments_.push_back(
        RoleSnapshotBuilder::GetInstance().FromItemData(value.equipmentdata()));
  }
  onWornEquipmentsChanged_.Fire();
}

// A piece that is not in the list is not added here, yet the listeners are still called.
void EquipmentManager::OnRoleEquipmentValue62000(const proto::RoleEquipmentValue& value) {
  const auto worn = Find(value.equipmentdata().id());
  if (worn != wornEquipments_.end()) {
    *worn = RoleSnapshotBuilder::GetInstance().FromItemData(value.equipmentdata());
  }
  onWornEquipmentsChanged_.Fire();
}

void EquipmentManager::OnRoleEquipmentValue62001(const proto::RoleEquipmentValue& value) {
  wornEquipments_.push_back(RoleSnapshotBuilder::GetInstance().FromItemData(value.equipmentdata()));
  onWornEquipmentsChanged_.Fire();
}

void EquipmentManager::OnInt64Data(const proto::Int64Data& id) {
  const auto worn = Find(id.value());
  if (worn != wornEquipments_.end()) wornEquipments_.erase(worn);
  onWornEquipmentsChanged_.Fire();
}

// Gives end() when no piece has the id, so callers compare before they write or erase. The
// iterator holds only until the vector next changes.
std::vector<ItemSnapshot>::iterator EquipmentManager::Find(std::int64_t id) {
  return std::ranges::find(wornEquipments_, id,
                           [](const ItemSnapshot& piece) { return piece->Id.Value(); });
}

// Listeners get the stored copy, so bagData() agrees with what they are passed.
void BagManager::OnBagData(const proto::BagData& data) {
  bagData_ = data;
  onBagDataChanged_.Fire(bagData_);
}

}  // namespace game
